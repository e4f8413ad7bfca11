#pragma once

#include "logic/engine/TileAction.h"

/// The unit on a tile becomes invisible to others.
class HideAction : public Action<ActionType::Hide, TileAction> {
public:
    using Action::Action;

    void Execute(GameState& gameState) override;
};
