#pragma once

#include "logic/engine/TileAction.h"

/// A city takes the land within its border.
class RuleAreaAction : public Action<ActionType::RuleArea, TileAction> {
public:
    using Action::Action;

    void Execute(GameState& gameState) override;
    std::string ToString() const override;
};
