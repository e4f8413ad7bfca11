#pragma once

#include "stage/core/Kind.h"

/// While its object is active, that lies over the stack of screens and under the popups: keys, pad and focus are its own, and the
/// screens hear nothing. Beside it stands an ISelectableContainer.
class ScreenCover final : public Kind<ScreenCover> {
public:
    /// Null while the screens lie open.
    static Object* Current() { return current && current->IsOn() ? &current->object : nullptr; }

    void OnEnabled() override { current = this; }

private:
    static inline Ref<ScreenCover> current;
};
