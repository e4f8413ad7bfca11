#include "logic/engine/ActionManagerUtils.h"

#include "logic/NotBuilt.h"

namespace ActionManagerUtils {

bool SimulateAction(GameState&) { throw NotBuilt("ActionManagerUtils::SimulateAction"); }

bool PerformAllQueuedActions(GameState&) { throw NotBuilt("ActionManagerUtils::PerformAllQueuedActions"); }

} // namespace ActionManagerUtils
