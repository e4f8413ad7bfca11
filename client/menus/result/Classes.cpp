/*
 * Registers the component classes of the result, records and consent folders, one call for each
 * folder, so that templates which use them can be built.
 */
#include "client/menus/result/Classes.h"

#include "client/menus/consent/GdprNoticeContainer.h"
#include "client/menus/consent/ServerConsentContainer.h"
#include "client/menus/records/EloButton.h"
#include "client/menus/records/ThroneRoomScreen.h"
#include "client/menus/result/ResultHeaderContainer.h"
#include "client/menus/result/ResultLayout.h"
#include "client/menus/result/ResultScreen.h"
#include "stage/core/Template.h"

void KnowResults()
{
    Know<ResultHeaderContainer, ResultLayout, ResultScreen>();
    Know<EloButton, ThroneRoomScreen>();
    Know<GdprNoticeContainer, ServerConsentContainer>();
}
