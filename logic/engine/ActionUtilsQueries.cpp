/*
 * Answers questions about embarking, adjacency bonus and population from a constant game state;
 * each function throws NotBuilt with its own name.
 */
#include "logic/engine/ActionUtils.h"

#include "logic/NotBuilt.h"

namespace ActionUtils {

bool CanPlayerEmbark(const GameState&, const PlayerState&) { throw NotBuilt("ActionUtils::CanPlayerEmbark"); }

// The unit is not dereferenced, so null ends in the same exception.
EmbarkStatus WillUnitEmbark(const UnitState*, const TileData&, const GameState&)
{
    throw NotBuilt("ActionUtils::WillUnitEmbark");
}

int32_t GetAdjacencyBonusAt(const GameState&, const TileData&, const ImprovementData&)
{
    throw NotBuilt("ActionUtils::GetAdjacencyBonusAt");
}

int32_t GetPopulationAt(const GameState&, const TileData&, const ImprovementData&)
{
    throw NotBuilt("ActionUtils::GetPopulationAt");
}

} // namespace ActionUtils
