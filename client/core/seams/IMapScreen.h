#pragma once

#include "base/Enumeration.h"
#include "base/Token.h"
#include "logic/model/map/WorldCoordinates.h"
#include "stage/core/Geometry.h"

#include <functional>

/// What an icon above a tile, a unit or a button says.
ENUMERATION(HintIconType, int32_t, None = 0, CaptureCity = 1, Suggestion = 2, ExamineRuins = 3, Promote = 4, Target = 5,
            CityRewardWorkshop = 6, CityRewardExplorer = 7, CityRewardCityWall = 8, CityRewardResources = 9,
            CityRewardPopulationGrowth = 10, CityRewardBorderGrowth = 11, CityRewardPark = 12, CityRewardSuperUnit = 13,
            StarFishing = 14);

/// What lies in front of the map: the interface with its scale, popups and icons.
struct IMapScreen {
    virtual ~IMapScreen() = default;

    virtual float InvertedScale() { return 1; }
    /// How much of the screen's height something covers between two shares of its width.
    virtual float CoveredTopBetween(float, float) { return 0; }
    virtual float CoveredBottomBetween(float, float) { return 0; }
    virtual bool Covers(Vec2) { return false; } // a bar of the HUD lies there
    virtual bool ShowsLabels() { return true; }
    virtual bool AllowsPanning() { return true; }
    virtual bool AllowsWheel() { return true; }
    virtual void HidePopup() {}
    /// An icon above a tile that can be tapped; it goes with the token.
    [[nodiscard]] virtual Token ShowHint(HintIconType, WorldCoordinates, std::function<void()>) { return {}; }
};
