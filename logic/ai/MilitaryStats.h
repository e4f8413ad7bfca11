#pragma once

#include "base/SmallMap.h"

#include <cstdint>
#include <string>

struct GameState;
struct TileData;

/// The strength of an army, or what it lacks.
struct MilitaryStats {
    float Defense = 0;
    float Attack = 0;
    float Movement = 0;
    float Range = 0;

    float GetTotal() const;
    /// At least 0.
    float GetMax() const;
    float GetWeightedTotal() const;
    /// Each value as a part of the largest; what is below 0 counts as 0.
    MilitaryStats GetNormal() const;
    std::string ToString() const;
};

/// Armies by their players, in the order in which they were seen.
using MilitaryStatsMap = SmallMap<uint8_t, MilitaryStats>;

namespace AI {
/// Adds the unit on the tile to the army of its owner.
void CollectMilitaryStatsFromTile(const GameState& gameState, MilitaryStatsMap& stats, const TileData& tile);
} // namespace AI
