#pragma once

#include "logic/engine/TileAction.h"

/// The unit on a tile boosts those around it.
class BoostOthersAction : public Action<ActionType::BoostOthers, TileAction> {
public:
    using Action::Action;

    void Execute(GameState& gameState) override;
};
