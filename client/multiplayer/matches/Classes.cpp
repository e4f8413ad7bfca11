/*
 * Registers the classes of the match screens, their rows, popups and login checklist in one call,
 * so that templates can refer to them by name. It keeps no state of its own. The call has to come
 * before templates that use these names are made.
 */
#include "client/multiplayer/matches/Classes.h"

#include "client/multiplayer/matches/checklist/LoginDetails.h"
#include "client/multiplayer/matches/checklist/LoginOverlay.h"
#include "client/multiplayer/matches/checklist/MultiplayerRequirementRow.h"
#include "client/multiplayer/matches/hub/MultiplayerScreen.h"
#include "client/multiplayer/matches/hub/MultiplayerSelectionScreen.h"
#include "client/multiplayer/matches/hub/ReplaysScreen.h"
#include "client/multiplayer/matches/popups/GameInfoPopup.h"
#include "client/multiplayer/matches/popups/LobbyPopup.h"
#include "client/multiplayer/matches/rows/GameInfoRow.h"
#include "client/multiplayer/matches/rows/GameInfoTimer.h"
#include "client/multiplayer/matches/rows/LobbyGameInfoRow.h"
#include "client/multiplayer/matches/rows/LobbyPlayerRow.h"
#include "client/multiplayer/matches/rows/MatchmakingGameInfoRow.h"
#include "client/multiplayer/matches/rows/MultiplayerInfoRow.h"
#include "client/multiplayer/matches/rows/ReplayGameInfoRow.h"
#include "client/multiplayer/people/FaceView.h"
#include "client/ui/buttons/PlayerButton.h"
#include "client/ui/buttons/UIRoundButton.h"
#include "client/ui/lists/ListNotice.h"
#include "client/ui/lists/ScrollingColumn.h"
#include "client/ui/lists/UIHorizontalList.h"
#include "client/ui/popups/PopupButtonContainer.h"
#include "client/ui/text/TextLocalizer.h"
#include "client/ui/widgets/AvatarView.h"
#include "client/ui/widgets/NotificationBadge.h"
#include "client/ui/widgets/PlayerInfoIcon.h"
#include "stage/core/Template.h"

void KnowMatches()
{
    Know<MultiplayerScreen, MultiplayerSelectionScreen, ReplaysScreen>();
    // A class that a row template carries belongs in this list. LoginDetails, for one, takes a
    // MultiplayerInfoRow from its template and uses it without a test.
    Know<GameInfoRow, GameInfoTimer, LobbyGameInfoRow, LobbyPlayerRow, MatchmakingGameInfoRow, MultiplayerInfoRow,
         ReplayGameInfoRow>();
    Know<GameInfoPopup, LobbyPopup>();
    // The same holds for MultiplayerRequirementRow, which the checklist fetches from each row it
    // makes and fills at once.
    Know<LoginDetails, LoginOverlay, MultiplayerRequirementRow>();
}
