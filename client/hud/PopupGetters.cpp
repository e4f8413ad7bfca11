/*
 * Hands out the hud's popups, each fetched by its type and a fixed name through GetPopup; the
 * overload with data also fills the unit popup before returning it.
 */
#include "client/hud/actionbar/UnitPopup.h"
#include "client/hud/players/PlayerInfoPopup.h"
#include "client/hud/rewards/IconRewardPopup.h"
#include "client/hud/rewards/RewardPopup.h"
#include "client/hud/techtree/TechPopup.h"
#include "client/mapview/units/Unit.h"
#include "client/ui/popups/PopupManager.h"

UnitPopup& PopupManager::GetUnitPopup() { return GetPopup<UnitPopup>("unitPopup"); }
RewardPopup& PopupManager::GetRewardPopup() { return GetPopup<RewardPopup>("rewardPopup"); }
IconRewardPopup& PopupManager::GetIconRewardPopup() { return GetPopup<IconRewardPopup>("iconRewardPopup"); }
TechPopup& PopupManager::GetTechPopup() { return GetPopup<TechPopup>("techPopup"); }
PlayerInfoPopup& PopupManager::GetPlayerInfoPopup() { return GetPopup<PlayerInfoPopup>("playerInfoPopup"); }

UnitPopup& PopupManager::GetUnitPopup(const UnitPopupData& data)
{
    UnitPopup& popup = GetUnitPopup();
    // Data and unit are optional, and a missing one is simply not set here; the buttons are handed
    // over in either case.
    if (data.unitData) popup.SetUnitData(data.unitData);
    if (data.unit) popup.SetUnit(data.unit.Get());
    popup.SetButtonData(data.buttonData);
    return popup;
}
