/*
 * Makes the six classes of the replay screen known to the template system with a single call.
 */
#include "client/session/replay/Classes.h"

#include "client/session/replay/ReplayInterface.h"
#include "client/session/replay/SelectViewmodePopup.h"
#include "client/session/replay/Timeline.h"
#include "client/session/replay/TimelinePlaybackControls.h"
#include "client/session/replay/TimelineTurnContainer.h"
#include "client/ui/buttons/UIRoundButton.h"
#include "client/ui/lists/QuennoriaScrollRect.h"
#include "client/ui/lists/ScrollingColumn.h"
#include "client/ui/popups/PopupButtonContainer.h"
#include "stage/canvas/text/Label.h"
#include "stage/core/Template.h"

// A new class of this folder that templates should find has to be added to this list as well.
void KnowReplays()
{
    Know<ReplayInterface, SelectViewmodePopup, Timeline, TimelinePlaybackControls, TimelineTurnContainer, TimelineTurnSegment>();
}
