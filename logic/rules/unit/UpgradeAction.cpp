#include "logic/rules/unit/UpgradeAction.h"

#include "logic/NotBuilt.h"

void UpgradeAction::Execute(GameState&) { throw NotBuilt("UpgradeAction::Execute"); }

std::string UpgradeAction::ToString() const
{
    return Text("{0} (PlayerId: {1}, Type: {2}, Coordinates: {3}, Cost: {4})", Type, Coordinates, Cost);
}
