#include "logic/rules/unit/TrainAction.h"

#include "logic/NotBuilt.h"

void TrainAction::Execute(GameState&) { throw NotBuilt("TrainAction::Execute"); }

std::string TrainAction::ToString() const
{
    return Text("{0} (PlayerId: {1}, Type: {2}, Coordinates: {3}, Cost: {4})", Type, Coordinates, Cost);
}
