/*
 * Floods the tile that TileAction holds. The player counts as well, because the flood is made in
 * their name.
 */
#pragma once

#include "logic/engine/TileAction.h"

/// Water covers a tile of land.
class FloodTileAction : public Action<ActionType::FloodTile, TileAction> {
public:
    static constexpr int32_t DEFAULT_TIME_MILLISECONDS = 50;

    using Action::Action;

    bool IsValid(const GameState& gameState) const override;
    void Execute(GameState& gameState) override;
    std::string ToString() const override;
};
