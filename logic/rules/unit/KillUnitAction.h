#pragma once

#include "logic/engine/TileAction.h"

/// The unit on a tile dies.
class KillUnitAction : public Action<ActionType::KillUnit, TileAction> {
public:
    using Action::Action;

    void Execute(GameState& gameState) override;
    std::string ToString() const override;
};
