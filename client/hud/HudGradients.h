#pragma once

#include "client/core/events/SystemEvents.h"
#include "client/ui/overlays/ScreenManager.h"
#include "client/ui/screens/UIBasicComponent.h"
#include "client/ui/screens/UICanvasScalerHelper.h"

/// Two dark bands where a device has its notch and its bar. Its box fills the window.
class HudGradients final : public Kind<HudGradients, UIBasicComponent> {
public:
    Ref<Box> solidTop, solidBottom; // each carries its fade
    FIELDS_OF(HudGradients, solidTop, solidBottom)

    void Refresh()
    {
        solidTop->SetLength(1, ScreenManager::SafeTop() * UICanvasScalerHelper::GetInvertedUIScale());
        solidBottom->SetLength(1, ScreenManager::SafeBottom() * UICanvasScalerHelper::GetInvertedUIScale());
    }

    void OnEnabled() override
    {
        heard.push_back(SystemEvents::OnSafeAreaChanged.Add(*this, [this](Rect) { Refresh(); }));
        heard.push_back(SystemEvents::OnScreenSizeChanged.Add(*this, [this](Vec2) { Refresh(); }));
        Refresh();
    }
    void OnDisabled() override { heard.clear(); }

private:
    std::vector<Subscription> heard;
};
