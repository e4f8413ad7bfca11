#include "logic/rules/city/InfiltrationRewardAction.h"

#include "logic/NotBuilt.h"

void InfiltrationRewardAction::Execute(GameState&) { throw NotBuilt("InfiltrationRewardAction::Execute"); }

std::string InfiltrationRewardAction::ToString() const
{
    return Text("{0} (PlayerId: {1}, Coordinates: {2}, Reward: {3})", Coordinates, Reward);
}
