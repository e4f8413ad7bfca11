#pragma once

#include "logic/engine/TileAction.h"

/// The unit on a tile becomes stronger and quicker for a while.
class BoostAction : public Action<ActionType::Boost, TileAction> {
public:
    using Action::Action;

    void Execute(GameState& gameState) override;
};
