#include "logic/rules/tile/ExamineRuinsAction.h"

#include "logic/NotBuilt.h"

void ExamineRuinsAction::Execute(GameState&) { throw NotBuilt("ExamineRuinsAction::Execute"); }

std::string ExamineRuinsAction::ToString() const
{
    return Text("{0} (PlayerId: {1}, Coordinates: {2}, Reward: {3})", Coordinates, Reward);
}
