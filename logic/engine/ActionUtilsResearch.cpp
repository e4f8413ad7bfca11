/*
 * Covers score, technology and tasks; each function throws NotBuilt with its own name.
 */
#include "logic/engine/ActionUtils.h"

#include "logic/NotBuilt.h"

namespace ActionUtils {

void AddScore(GameState&, PlayerState&, int32_t) { throw NotBuilt("ActionUtils::AddScore"); }

// Gets the player alone, while AddScore gets the game state too.
void RemoveScore(PlayerState&, int32_t) { throw NotBuilt("ActionUtils::RemoveScore"); }

void LearnTech(GameState&, PlayerState&, TechData::Type, int32_t, bool) { throw NotBuilt("ActionUtils::LearnTech"); }

void EnableTask(GameState&, const PlayerState&, TaskData::Type) { throw NotBuilt("ActionUtils::EnableTask"); }

} // namespace ActionUtils
