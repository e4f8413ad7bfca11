/*
 * Adds a button that shows one test icon at each press and moves the position on, even if no icon
 * came.
 */
#include "client/diagnostics/harnesses/range/WorldTestIcon.h"

#include "client/diagnostics/harnesses/PanelButton.h"
#include "client/mapview/icons/WorldIconContainer.h"

void WorldIconTester::OnCreated()
{
    PanelButton::Add(object, "World icon", [this] {
        if (UIWorldIconBase* const icon = WorldIconContainer::GetTestIcon(position)) icon->Show();
        position = position + Vec2{0.8f, 0.3f};
    });
}
