#include "logic/rules/city/CityRewardAction.h"

#include "logic/NotBuilt.h"

void CityRewardAction::Execute(GameState&) { throw NotBuilt("CityRewardAction::Execute"); }

std::string CityRewardAction::ToString() const
{
    return Text("{0} (PlayerId: {1}, Coordinates: {2}, Reward: {3})", Coordinates, Reward);
}
