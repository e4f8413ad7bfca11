// What the UIManager of a level leaves to the HUD: how much of the map that covers, and the advisor.

#include "client/hud/HudScreen.h"
#include "client/hud/tutorial/AdvisorManager.h"
#include "client/hud/worldicons/UIWorldIconContainer.h"
#include "client/ui/screens/UIManager.h"

float UIManager::CoveredTop() { return HudScreen::Current() ? 1 - HudScreen::Current()->GetCoveredTopArea() : 0; }
float UIManager::CoveredBottomAt(float x) { return HudScreen::Current() ? HudScreen::Current()->GetCoveredBottomAreaAt(x) : 0; }

Token UIManager::ShowHint(HintIconType hint, WorldCoordinates tile, std::function<void()> callback)
{
    return UIWorldIconContainer::ShowHint(hint, tile, std::move(callback));
}

void UIManager::BlockHints()
{
    if (advisorManager) advisorManager->BlockHints();
}

void UIManager::UnblockHints()
{
    if (advisorManager) advisorManager->UnblockHints();
}

void UIManager::SetTutorialCommandType(CommandType commandType)
{
    if (advisorManager) advisorManager->SetTutorialCommandType(commandType);
}
