#pragma once

#include "logic/engine/TileAction.h"

/// An improvement reaches its next level and gives what that level gives.
class ImprovementLevelUpAction : public Action<ActionType::ImprovementLevelUp, TileAction> {
public:
    using Action::Action;

    bool IsValid(const GameState& gameState) const override;
    void Execute(GameState& gameState) override;
    std::string ToString() const override;
};
