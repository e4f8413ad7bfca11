/*
 * Both lookups throw NotBuilt, so a caller cannot take the outcome for "no command" or "no tile",
 * which would be null.
 */
#include "logic/engine/CommandTriggerUtils.h"

#include "logic/NotBuilt.h"

namespace CommandTriggerUtils {

std::shared_ptr<CommandBase> TryGetTriggerCommand(const GameState&)
{
    throw NotBuilt("CommandTriggerUtils::TryGetTriggerCommand");
}

const TileData* GetCityTileThatShouldLevelUp(const std::vector<const TileData*>&)
{
    throw NotBuilt("CommandTriggerUtils::GetCityTileThatShouldLevelUp");
}

} // namespace CommandTriggerUtils
