/*
 * Selects a starting control, hides both testers and the console, and adds two buttons: one only
 * ever shows its tester, the other shows and hides its own in turn.
 */
#include "client/diagnostics/harnesses/range/UITestRangeManager.h"

#include "client/diagnostics/console/DebugConsole.h"
#include "client/diagnostics/harnesses/PanelButton.h"
#include "client/ui/screens/UINavigationManager.h"

void UITestRangeManager::OnCreated()
{
    UINavigationManager::Select(startSelection.Get());
    explicitNavTester->SetActive(false);
    cubicBezierTester->SetActive(false);
    DebugConsole::Hide();
    PanelButton::Add(object, "Test explicit navigation", [this] { TestExplicitNavigation(); });
    PanelButton::Add(object, "Test cubic Bezier", [this] { TestCubicBezier(); });
}
