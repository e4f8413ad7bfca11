/*
 * Covers city areas, ruling them, their population and freezing; each function throws NotBuilt
 * with its own name.
 */
#include "logic/engine/ActionUtils.h"

#include "logic/NotBuilt.h"

namespace ActionUtils {

// Hands out tiles that may be changed, which is why the game state is not constant.
std::vector<TileData*> GetCityArea(GameState&, const TileData&) { throw NotBuilt("ActionUtils::GetCityArea"); }

std::vector<TileData*> GetCityAreaSorted(GameState&, const TileData&) { throw NotBuilt("ActionUtils::GetCityAreaSorted"); }

void RuleArea(GameState&, PlayerState&, TileData&, bool) { throw NotBuilt("ActionUtils::RuleArea"); }

void AddPopulationForTiles(GameState&, std::span<const TileData* const>, uint8_t, WorldCoordinates)
{
    throw NotBuilt("ActionUtils::AddPopulationForTiles");
}

void FreezeTile(GameState&, const PlayerState&, TileData&) { throw NotBuilt("ActionUtils::FreezeTile"); }

} // namespace ActionUtils
