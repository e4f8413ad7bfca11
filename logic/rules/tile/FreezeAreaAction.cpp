#include "logic/rules/tile/FreezeAreaAction.h"

#include "logic/NotBuilt.h"

void FreezeAreaAction::Execute(GameState&) { throw NotBuilt("FreezeAreaAction::Execute"); }

std::string FreezeAreaAction::ToString() const
{
    return Text("{0} (PlayerId: {1}, Coordinates: {2}, Radius: {3}, FreezeUnits: {4}, OnlyOwnedTiles: {5})", Coordinates, Radius,
                FreezeUnits, OnlyOwnedTiles);
}
