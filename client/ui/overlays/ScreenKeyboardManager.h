#pragma once

#include "base/Event.h"
#include "stage/core/Kind.h"

/// Tells how much of the window a keyboard on the screen covers, so that popups can move above it.
class ScreenKeyboardManager : public Kind<ScreenKeyboardManager> {
public:
    /// In pixels. Never on a device that has no such keyboard.
    static inline Event<float> OnTouchScreenHeightChanged;

    void Update() override;

private:
    int lastCachedHeight = 0;
};
