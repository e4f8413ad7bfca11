/*
 * Covers city levels, city connections and embassy levels; each function throws NotBuilt with its
 * qualified name, whatever the arguments.
 */
#include "logic/engine/ActionUtils.h"

#include "logic/NotBuilt.h"

namespace ActionUtils {

void LevelUpCity(GameState&, PlayerState&, TileData&) { throw NotBuilt("ActionUtils::LevelUpCity"); }

void UpdateCityConnections(GameState&, const PlayerState&) { throw NotBuilt("ActionUtils::UpdateCityConnections"); }

void CalculateEmbassyLevel(GameState&, const PlayerState&, PlayerState&) { throw NotBuilt("ActionUtils::CalculateEmbassyLevel"); }

} // namespace ActionUtils
