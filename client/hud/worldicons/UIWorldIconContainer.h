#pragma once

#include "client/hud/worldicons/HintIcon.h"

/// Holds the bubbles, on the world's canvas. What it hands out is not shown yet, and has to be before the next one is asked for.
/// Without a container, or without the pool HintIcon, there are none.
class UIWorldIconContainer final : public Kind<UIWorldIconContainer, UIBasicComponent> {
public:
    static inline Ref<UIWorldIconContainer> instance;

    static HintIcon* GetHintIcon();
    static HintIcon* GetHintIcon(WorldCoordinates coordinate);
    static HintIcon* GetHintIcon(Vec2 position);
    static HintIcon* GetHintIcon(Box& uiElement);
    /// A bubble over a tile, or over the head of whoever is seen there. It goes with the token.
    static Token ShowHint(HintIconType type, WorldCoordinates tile, std::function<void()> callback);

    void OnCreated() override { instance = this; }
};
