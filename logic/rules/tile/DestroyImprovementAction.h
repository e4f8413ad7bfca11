#pragma once

#include "logic/engine/TileAction.h"

/// An improvement is torn down, and what it gave is taken back.
class DestroyImprovementAction : public Action<ActionType::DestroyImprovement, TileAction> {
public:
    using Action::Action;

    void Execute(GameState& gameState) override;
    std::string ToString() const override;
};
