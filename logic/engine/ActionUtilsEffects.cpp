/*
 * Covers poison, tentacles, bubbles and blocking by unseen units; each function throws NotBuilt
 * with its own name and leaves the game state as it was.
 */
#include "logic/engine/ActionUtils.h"

#include "logic/NotBuilt.h"

namespace ActionUtils {

void CheckStepOnPoison(const TileData&, const UnitState&, GameState&) { throw NotBuilt("ActionUtils::CheckStepOnPoison"); }

void UpdateTentacles(GameState&) { throw NotBuilt("ActionUtils::UpdateTentacles"); }

// The result is a pointer, but no caller gets null from it: the call ends in the throw.
const TileData* getTentacleOwner(const GameState&, const TileData&, const PlayerState&)
{
    throw NotBuilt("ActionUtils::getTentacleOwner");
}

void CheckBubbleStep(const TileData&, const UnitState&, GameState&) { throw NotBuilt("ActionUtils::CheckBubbleStep"); }

void AddBubble(const UnitState&, GameState&) { throw NotBuilt("ActionUtils::AddBubble"); }

void RemoveBubble(const UnitState&, GameState&) { throw NotBuilt("ActionUtils::RemoveBubble"); }

bool ActionIsBlockedByInvisibleUnit(GameState&, const TileData*, uint8_t, bool, bool)
{
    throw NotBuilt("ActionUtils::ActionIsBlockedByInvisibleUnit");
}

} // namespace ActionUtils
