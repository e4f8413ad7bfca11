#pragma once

#include "logic/model/GameState.h"
#include "logic/model/bytes/StateDigest.h"

/// Equal for a match that was shown and one that was only run: the map turns units to where they go.
inline uint64_t DigestWithoutLooks(const GameState& match)
{
    GameState copy = match.Copy();
    for (TileData& tile : copy.Map.tiles)
        for (UnitState* unit = tile.unit.TryGet(); unit; unit = unit->passengerUnit.TryGet()) unit->flipped = false;
    return StateDigest(copy);
}
