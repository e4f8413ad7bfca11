#include "logic/rules/tile/BreakIceAreaAction.h"

#include "logic/NotBuilt.h"

void BreakIceAreaAction::Execute(GameState&) { throw NotBuilt("BreakIceAreaAction::Execute"); }

std::string BreakIceAreaAction::ToString() const
{
    return Text("{0} (PlayerId: {1}, Coordinates: {2}, Radius: {3})", Coordinates, Radius);
}
