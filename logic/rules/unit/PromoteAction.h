#pragma once

#include "logic/engine/TileAction.h"

/// The unit on a tile becomes a veteran.
class PromoteAction : public Action<ActionType::Promote, TileAction> {
public:
    using Action::Action;

    void Execute(GameState& gameState) override;
};
