#pragma once

#include "stage/canvas/controls/Control.h"

/// Prepares the range on which parts of the interface are tried out: two of them are only seen when they are asked for.
class UITestRangeManager final : public Kind<UITestRangeManager> {
public:
    Ref<Control> startSelection;
    Ref<Object> explicitNavTester, cubicBezierTester;
    FIELDS_OF(UITestRangeManager, startSelection, explicitNavTester, cubicBezierTester)

    void TestExplicitNavigation() { explicitNavTester->SetActive(true); }
    void TestCubicBezier() { cubicBezierTester->SetActive(!cubicBezierTester->IsActive()); }

    void OnCreated() override;
};
