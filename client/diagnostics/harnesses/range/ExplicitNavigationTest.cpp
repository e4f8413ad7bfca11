/*
 * Wires the buttons by hand for keys and pad, one frame's end after creation, and then selects the
 * one to start from.
 */
#include "client/diagnostics/harnesses/range/ExplicitNavigationTest.h"

#include "client/ui/kit/PadWiring.h"
#include "client/ui/screens/UINavigationManager.h"
#include "stage/core/Waits.h"

void ExplicitNavigationTest::OnCreated()
{
    buttonRow->buttonComp->OnClickedSignal.Add(*this, &ExplicitNavigationTest::OnBack);
    Wire();
}

Task<> ExplicitNavigationTest::Wire()
{
    co_await EndOfFrame();
    UIUtils::SetExplicitNavigation(object, false, 1);
    Control* const below = buttonRow->GetMainSelectable();
    // These links come after the general wiring, so that it cannot replace them. Both lower
    // buttons lead down to the row, but up from there leads to the right one.
    UIUtils::SetSelectOnDown(*bottomLeftButton->button(), below);
    UIUtils::SetSelectOnDown(*bottomRightButton->button(), below);
    UIUtils::SetSelectOnUp(*below, bottomRightButton->button());
    UINavigationManager::Select(startSelection.Get());
}
