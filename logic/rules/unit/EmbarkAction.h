#pragma once

#include "logic/engine/TileAction.h"

/// A unit boards a ship on the water tile that it has entered.
class EmbarkAction : public Action<ActionType::Embark, TileAction> {
public:
    using Action::Action;

    void Execute(GameState& gameState) override;
    std::string ToString() const override;
};
