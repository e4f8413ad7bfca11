/*
 * Covers exploring tiles, meeting tribes and revealing capitals; each function throws NotBuilt
 * with its own name before it reads an argument.
 */
#include "logic/engine/ActionUtils.h"

#include "logic/NotBuilt.h"

namespace ActionUtils {

void ExploreFromTile(GameState&, PlayerState&, const TileData&, int32_t, bool) { throw NotBuilt("ActionUtils::ExploreFromTile"); }

void ExploreTile(GameState&, PlayerState&, TileData&, bool) { throw NotBuilt("ActionUtils::ExploreTile"); }

// The span is not looked at, so an empty one ends in the same exception as a full one.
void CheckTribeConnection(GameState&, const PlayerState&, std::span<const TileData* const>)
{
    throw NotBuilt("ActionUtils::CheckTribeConnection");
}

void TryRevealCapital(GameState&, const PlayerState&, const PlayerState&) { throw NotBuilt("ActionUtils::TryRevealCapital"); }

void TryRevealAllCapitals(GameState&, const PlayerState&) { throw NotBuilt("ActionUtils::TryRevealAllCapitals"); }

void OnRevealLighthouseTile(GameState&, PlayerState&, WorldCoordinates) { throw NotBuilt("ActionUtils::OnRevealLighthouseTile"); }

} // namespace ActionUtils
