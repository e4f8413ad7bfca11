#include "client/hud/actionbar/UnitPopup.h"
#include "client/hud/players/PlayerInfoPopup.h"
#include "client/hud/rewards/IconRewardPopup.h"
#include "client/hud/rewards/RewardPopup.h"
#include "client/hud/techtree/TechPopup.h"
#include "client/mapview/units/Unit.h"
#include "client/multiplayer/matches/popups/GameInfoPopup.h"
#include "client/multiplayer/matches/popups/LobbyPopup.h"
#include "client/session/replay/SelectViewmodePopup.h"
#include "client/ui/popups/IconPopup.h"
#include "client/ui/popups/PopupManager.h"
#include "client/ui/popups/SpecialPopups.h"

// One getter for each line of assets/data/Popups.stage.

BasicPopup& PopupManager::GetBasicPopup() { return GetPopup<BasicPopup>("basicPopup"); }
BasicPopup& PopupManager::GetMoreGameInfoPopup() { return GetPopup<BasicPopup>("moreGameInfoPopup"); }
BasicPopup& PopupManager::GetMoreTournamentInfoPopup() { return GetPopup<BasicPopup>("moreTournamentInfoPopup"); }
IconPopup& PopupManager::GetIconPopup() { return GetPopup<IconPopup>("iconPopup"); }
UnitPopup& PopupManager::GetUnitPopup() { return GetPopup<UnitPopup>("unitPopup"); }
DiplomacyPopup& PopupManager::GetDiplomacyPopup() { return GetPopup<DiplomacyPopup>("diplomacyPopup"); }
RewardPopup& PopupManager::GetRewardPopup() { return GetPopup<RewardPopup>("rewardPopup"); }
IconRewardPopup& PopupManager::GetIconRewardPopup() { return GetPopup<IconRewardPopup>("iconRewardPopup"); }
TechPopup& PopupManager::GetTechPopup() { return GetPopup<TechPopup>("techPopup"); }
PlayerInfoPopup& PopupManager::GetPlayerInfoPopup() { return GetPopup<PlayerInfoPopup>("playerInfoPopup"); }
GameInfoPopup& PopupManager::GetGameInfoPopup() { return GetPopup<GameInfoPopup>("gameInfoPopup"); }
LobbyPopup& PopupManager::GetLobbyPopup() { return GetPopup<LobbyPopup>("lobbyPopup"); }
SelectViewmodePopup& PopupManager::GetSelectViewmodePopup() { return GetPopup<SelectViewmodePopup>("viewmodePopup"); }
WhatsNewPopup& PopupManager::GetWhatsNewPopup() { return GetPopup<WhatsNewPopup>("whatsNewPopup"); }
DebugInfoPopup& PopupManager::GetDebugInfoPopup() { return GetPopup<DebugInfoPopup>("debugInfoPopup"); }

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
    if (data.sprite)
        popup.SetSprite(data.sprite);
    else if (data.iconContent)
        popup.SetIconContent(*data.iconContent->Get<Box>());
    popup.SetCost(static_cast<float>(data.cost));
    popup.SetButtonData(data.buttonData);
    return popup;
}

UnitPopup& PopupManager::GetUnitPopup(const UnitPopupData& data)
{
    UnitPopup& popup = GetUnitPopup();
    if (data.unitData) popup.SetUnitData(data.unitData);
    if (data.unit) popup.SetUnit(data.unit.Get());
    popup.SetButtonData(data.buttonData);
    return popup;
}
