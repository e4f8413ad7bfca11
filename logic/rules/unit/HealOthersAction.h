#pragma once

#include "logic/engine/TileAction.h"

/// The unit on a tile heals those around it.
class HealOthersAction : public Action<ActionType::HealOthers, TileAction> {
public:
    using Action::Action;

    void Execute(GameState& gameState) override;
};
