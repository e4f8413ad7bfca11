/*
 * Chooses between two logos by the room there is, on enabling and after each change of the screen
 * size, and sets its own height to match.
 */
#include "client/menus/start/LogoContainer.h"

#include "client/core/events/SystemEvents.h"
#include "client/ui/screens/UIManager.h"
#include "stage/canvas/layout/Layout.h"

void LogoContainer::OnEnabled()
{
    heard = SystemEvents::OnScreenSizeChanged.Add(*this, [this](Vec2) { Refresh(); });
    Refresh();
}

void LogoContainer::Refresh()
{
    constexpr float AIR = 20, UPRIGHT_SHARE = 0.28f; // there it hangs below the buttons in the corners
    const float width = UIManager::GetUIWidth(), height = UIManager::GetUIHeight();
    const bool isBig = bigLogo->size.y + AIR <= height / 3 && bigLogo->size.x <= width;
    bigLogo->object.SetActive(isBig);
    smallLogo->object.SetActive(!isBig);
    const float needed = (isBig ? bigLogo : smallLogo)->size.y + AIR;
    // In an upright window of 800 by 1600 the share gives 448, so a need of 200 still ends as 448.
    rectTransform().SetLength(1, std::max(needed, width < height ? height * UPRIGHT_SHARE : 0));
    Layout::Mark(object);
}
