#pragma once

#include "logic/engine/TileAction.h"

/// A tile gets a road.
class BuildRoadAction : public Action<ActionType::BuildRoad, TileAction> {
public:
    // Not in the bytes.
    std::vector<WorldCoordinates> newTransportPathTiles;

    using Action::Action;

    void Execute(GameState& gameState) override;
    std::string ToString() const override;
};
