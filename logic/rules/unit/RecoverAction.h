#pragma once

#include "logic/engine/TileAction.h"

/// The unit on a tile rests for this turn.
class RecoverAction : public Action<ActionType::Recover, TileAction> {
public:
    using Action::Action;

    void Execute(GameState& gameState) override;
};
