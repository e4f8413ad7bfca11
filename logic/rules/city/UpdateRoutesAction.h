#pragma once

#include "logic/engine/ActionBase.h"
#include "logic/model/map/WorldCoordinates.h"

/// Finds the trade routes of the whole map anew.
class UpdateRoutesAction : public Action<ActionType::UpdateRoutes> {
public:
    // Not in the bytes.
    std::vector<WorldCoordinates> newRoutePathTiles; // tiles that a route leads over since then

    using Action::Action;

    void Execute(GameState& gameState) override;
};
