#pragma once

#include "logic/engine/TileAction.h"

/// A city with enough people reaches its next level, and its owner chooses a reward.
class CityLevelUpAction : public Action<ActionType::CityLevelUp, TileAction> {
public:
    using Action::Action;

    void Execute(GameState& gameState) override;
    std::string ToString() const override;
};
