/*
 * Ties each kind of popup to the id under which GetPopup finds it, and offers two getters that
 * also fill the popup from a data struct. Three ids share the class BasicPopup, so the id and not
 * the type tells them apart.
 */
#include "client/ui/popups/IconPopup.h"
#include "client/ui/popups/PopupManager.h"
#include "client/ui/popups/SpecialPopups.h"

// Whoever owns a popup has its getter, too: here are those of this room.

BasicPopup& PopupManager::GetBasicPopup() { return GetPopup<BasicPopup>("basicPopup"); }
BasicPopup& PopupManager::GetMoreGameInfoPopup() { return GetPopup<BasicPopup>("moreGameInfoPopup"); }
BasicPopup& PopupManager::GetMoreTournamentInfoPopup() { return GetPopup<BasicPopup>("moreTournamentInfoPopup"); }
IconPopup& PopupManager::GetIconPopup() { return GetPopup<IconPopup>("iconPopup"); }
DiplomacyPopup& PopupManager::GetDiplomacyPopup() { return GetPopup<DiplomacyPopup>("diplomacyPopup"); }
WhatsNewPopup& PopupManager::GetWhatsNewPopup() { return GetPopup<WhatsNewPopup>("whatsNewPopup"); }
DebugInfoPopup& PopupManager::GetDebugInfoPopup() { return GetPopup<DebugInfoPopup>("debugInfoPopup"); }

// Fills in texts and buttons but does not show the popup; that is left to the caller.
BasicPopup& PopupManager::GetBasicPopup(const BasicPopupData& data)
{
    BasicPopup& popup = GetBasicPopup();
    popup.SetHeader(data.header);
    popup.SetDescription(data.description);
    popup.SetButtonData(data.buttonData);
    return popup;
}

IconPopup& PopupManager::GetIconPopup(const IconPopupData& data)
{
    IconPopup& popup = GetIconPopup();
    popup.SetHeader(data.header);
    popup.SetDescription(data.description);
    // A sprite goes before icon content. With neither, the picture is not touched here. Icon
    // content must have a Box, as it is dereferenced unchecked.
    if (data.sprite)
        popup.SetSprite(data.sprite);
    else if (data.iconContent)
        popup.SetIconContent(*data.iconContent->Get<Box>());
    popup.SetCost(static_cast<float>(data.cost));
    popup.SetButtonData(data.buttonData);
    return popup;
}
