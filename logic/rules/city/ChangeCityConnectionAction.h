#pragma once

#include "logic/engine/TileAction.h"

/// A city that was connected to one capital now is to another.
class ChangeCityConnectionAction : public Action<ActionType::ChangeCityConnection, TileAction> {
public:
    using Action::Action;

    void Execute(GameState& gameState) override;
    std::string ToString() const override;
};
