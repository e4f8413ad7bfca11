#pragma once

#include "base/Token.h"
#include "logic/model/WorldCoordinates.h"

#include <functional>

enum class HintIconType : int32_t;

/// What lies in front of the map: the interface with its scale, popups and icons.
struct IMapScreen {
    virtual ~IMapScreen() = default;

    virtual float InvertedScale() { return 1; }
    /// How much of the screen's height something covers.
    virtual float CoveredTop() { return 0; }
    virtual float CoveredBottomAt(float) { return 0; }
    virtual bool ShowsLabels() { return true; }
    virtual bool AllowsPanning() { return true; }
    virtual bool AllowsWheel() { return true; }
    virtual void HidePopup() {}
    /// An icon above a tile that can be tapped; it goes with the token.
    [[nodiscard]] virtual Token ShowHint(HintIconType, WorldCoordinates, std::function<void()>) { return {}; }
};
