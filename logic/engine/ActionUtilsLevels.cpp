/*
 * Covers the levels of improvements and ice banks; each function throws NotBuilt with its own name
 * and returns no level.
 */
#include "logic/engine/ActionUtils.h"

#include "logic/NotBuilt.h"

namespace ActionUtils {

void CheckSurroundingArea(GameState&, uint8_t, const TileData&) { throw NotBuilt("ActionUtils::CheckSurroundingArea"); }

// Takes a game state that may be changed, while CalculateImprovementLevel takes a constant one.
int32_t UpdateImprovementLevel(GameState&, uint8_t, const TileData&) { throw NotBuilt("ActionUtils::UpdateImprovementLevel"); }

int32_t CalculateImprovementLevel(const GameState&, const TileData&) { throw NotBuilt("ActionUtils::CalculateImprovementLevel"); }

int32_t GetIcebankTilesPerLevel(const GameState&) { throw NotBuilt("ActionUtils::GetIcebankTilesPerLevel"); }

int32_t GetIceBankLevel(const GameState&) { throw NotBuilt("ActionUtils::GetIceBankLevel"); }

void CheckIceBankLevels(GameState&) { throw NotBuilt("ActionUtils::CheckIceBankLevels"); }

} // namespace ActionUtils
