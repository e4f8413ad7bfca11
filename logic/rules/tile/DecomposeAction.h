#pragma once

#include "logic/engine/TileAction.h"

/// An improvement begins to decay. At the end of the turn it falls apart and pays back its price.
class DecomposeAction : public Action<ActionType::Decompose, TileAction> {
public:
    using Action::Action;

    void Execute(GameState& gameState) override;
    std::string ToString() const override;
};
