#pragma once

#include "logic/engine/TileAction.h"

/// The passenger of a ship takes its place on the tile.
class DisembarkAction : public Action<ActionType::Disembark, TileAction> {
public:
    using Action::Action;

    void Execute(GameState& gameState) override;
    std::string ToString() const override;
};
