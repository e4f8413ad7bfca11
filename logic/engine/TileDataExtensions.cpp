/*
 * Answers each call about a tile's work, production and neighbours by throwing NotBuilt, without
 * looking at the tile or the game state.
 */
#include "logic/engine/TileDataExtensions.h"

#include "logic/NotBuilt.h"

namespace TileDataExtensions {

int32_t CalculateWork(const TileData&, const GameState&) { throw NotBuilt("TileDataExtensions::CalculateWork"); }

int32_t CalculateWork(const TileData&, const GameState&, int32_t) { throw NotBuilt("TileDataExtensions::CalculateWork"); }

// The three overloads differ in their trailing arguments, and this one also takes a player. They
// share one exception text, so only the call stack shows which was called.
int32_t CalculateWork(const TileData&, const GameState&, const PlayerState&, int32_t)
{
    throw NotBuilt("TileDataExtensions::CalculateWork");
}

bool IsImprovementDoubled(const GameState&, const TileData&) { throw NotBuilt("TileDataExtensions::IsImprovementDoubled"); }

int32_t CalculateRawProduction(const TileData&, const GameState&)
{
    throw NotBuilt("TileDataExtensions::CalculateRawProduction");
}

std::vector<const TileData*> GetNeighboringTilesWithImprovements(const TileData&, ImprovementAbility::Type, const GameState&)
{
    throw NotBuilt("TileDataExtensions::GetNeighboringTilesWithImprovements");
}

// Throws rather than returning an empty vector, so a caller cannot mistake it for a tile without
// options.
std::vector<const TileData*> GetHealOptions(const TileData&, uint8_t, const GameState&, bool)
{
    throw NotBuilt("TileDataExtensions::GetHealOptions");
}

bool HasEmbarkImprovement(const TileData&, const GameState&) { throw NotBuilt("TileDataExtensions::HasEmbarkImprovement"); }

} // namespace TileDataExtensions
