#pragma once

#include "logic/engine/TileAction.h"

/// The resource on a tile is gone.
class DestroyResourceAction : public Action<ActionType::DestroyResource, TileAction> {
public:
    using Action::Action;

    void Execute(GameState& gameState) override;
};
