#pragma once

#include "logic/engine/TileAction.h"

/// A player sees a tile for the first time, and whoever lives there.
class ExploreAction : public Action<ActionType::Explore, TileAction> {
public:
    using Action::Action;

    bool IsValid(const GameState& gameState) const override;
    void Execute(GameState& gameState) override;
    std::string ToString() const override;
};
