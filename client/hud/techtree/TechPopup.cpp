/*
 * Fills the popup's row with one button for each unlock, and on reset takes them away and hides
 * the cost.
 */
#include "client/hud/techtree/TechPopup.h"

#include "client/core/GameManager.h"

void TechPopup::SetTechData(const TechData& data)
{
    for (const TechUnlocks::Unlock& unlock : TechUnlocks::Of(data, *GameManager::LocalPlayer())) GetNewButton().SetData(unlock);
    techContainer->object.SetActive(!buttons.empty());
}

void TechPopup::SetCost(float cost)
{
    resourceWidget->object.SetActive(cost >= 0);
    resourceWidget->SetAmount(cost);
}

TechUnlockButton& TechPopup::GetNewButton()
{
    return *buttons.emplace_back(unlockButtonTemplate->Make(techContainer->object).Get<TechUnlockButton>());
}

void TechPopup::ResetPopup()
{
    BasicPopup::ResetPopup();
    // std::exchange empties the member first, so UnlockButtons no longer lists a button that is
    // being destroyed.
    for (const Ref<TechUnlockButton>& button : std::exchange(buttons, {})) button->object.Destroy();
    SetCost(-1);
}
