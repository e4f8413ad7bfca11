#pragma once

#include "client/ui/screens/UIBasicComponent.h"
#include "stage/canvas/Group.h"
#include "stage/motion/Tween.h"

/// Shows that the game is busy, but only when that lasts (kit/overlays/Busy). Work counts itself in and out; without a spinner
/// that does nothing.
class UISpinner final : public Kind<UISpinner, UIBasicComponent> {
public:
    float showDelay = 1; // seconds
    Ref<Object> spinnerComponent;
    Ref<Group> spinnerCnvsGroup;
    FIELDS_OF(UISpinner, showDelay, spinnerComponent, spinnerCnvsGroup)

    std::string info; // for developers to look at

    static void IncreaseSpinnerCount();
    static void DecreaseSpinnerCount();
    static void ResetSpinnerCount();

    void Init() override;

private:
    void SetCount(int count);

    static inline Ref<UISpinner> instance;
    int count = 0;
    Tween showWaiter, fadeTween;
};
