/*
 * Checking and running the choice of reward both throw NotBuilt; the log line shows Reward as {2}
 * and Coordinates as {3}.
 */
#include "logic/engine/CityRewardCommand.h"

#include "logic/NotBuilt.h"

CommandError CityRewardCommand::Validate(const GameState&) const { throw NotBuilt("CityRewardCommand::IsValid"); }

void CityRewardCommand::Execute(GameState&) const { throw NotBuilt("CityRewardCommand::Execute"); }

std::string CityRewardCommand::ToString() const
{
    return Text("{0} (PlayerId: {1}, Reward: {2}, Coordinates: {3})", Reward, Coordinates);
}
