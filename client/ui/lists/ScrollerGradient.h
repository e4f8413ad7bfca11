#pragma once

#include "base/Event.h"
#include "client/ui/screens/UIBasicComponent.h"

/// Lets the fade over a list that fills the safe area reach to the edges of the window.
class ScrollerGradient final : public Kind<ScrollerGradient, UIBasicComponent> {
public:
    Ref<Box> solidTop; // over the fade, under the notch
    FIELDS_OF(ScrollerGradient, solidTop)

    void Refresh();

    void OnEnabled() override;
    void OnDisabled() override { heard.End(); }

private:
    Subscription heard;
};
