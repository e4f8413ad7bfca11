#pragma once

#include "logic/engine/TileAction.h"

/// A tile freezes: water becomes ice, land becomes cold.
class FreezeTileAction : public Action<ActionType::FreezeTile, TileAction> {
public:
    static constexpr int32_t DEFAULT_TIME_MILLISECONDS = 50;

    using Action::Action;

    bool IsValid(const GameState& gameState) const override;
    void Execute(GameState& gameState) override;
    std::string ToString() const override;
};
