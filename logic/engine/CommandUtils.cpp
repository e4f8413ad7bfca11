/*
 * Each function throws NotBuilt with its own qualified name, so no list comes back, not even an
 * empty one. The parameters are unnamed because the bodies read none of them.
 */
#include "logic/engine/CommandUtils.h"

#include "logic/NotBuilt.h"

namespace CommandUtils {

CommandList GetUnitActions(const GameState&, const PlayerState&, const TileData&, bool)
{
    throw NotBuilt("CommandUtils::GetUnitActions");
}

// The list is typed to TrainCommand, as in GetTrainableAgents, so callers need no cast as they
// would with a CommandList.
std::vector<std::shared_ptr<TrainCommand>> GetTrainableUnits(const GameState&, const PlayerState&, const TileData&, bool)
{
    throw NotBuilt("CommandUtils::GetTrainableUnits");
}

std::vector<std::shared_ptr<TrainCommand>> GetTrainableAgents(const GameState&, const PlayerState&, const TileData&, bool)
{
    throw NotBuilt("CommandUtils::GetTrainableAgents");
}

std::vector<std::shared_ptr<BuildCommand>> GetBuildableImprovements(const GameState&, const PlayerState&, const TileData&, bool)
{
    throw NotBuilt("CommandUtils::GetBuildableImprovements");
}

CommandList GetImprovementAbilities(const GameState&, const PlayerState&, const TileData&, bool)
{
    throw NotBuilt("CommandUtils::GetImprovementAbilities");
}

// Takes player ids as plain bytes and no tile, unlike the others here.
CommandList GetDiplomacyCommandsForOpponents(const GameState&, const PlayerState&, const std::vector<uint8_t>&, bool)
{
    throw NotBuilt("CommandUtils::GetDiplomacyCommandsForOpponents");
}

} // namespace CommandUtils
