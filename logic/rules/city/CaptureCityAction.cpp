#include "logic/rules/city/CaptureCityAction.h"

#include "logic/NotBuilt.h"

void CaptureCityAction::Execute(GameState&) { throw NotBuilt("CaptureCityAction::Execute"); }

std::string CaptureCityAction::ToString() const
{
    return Text("{0} (PlayerId: {1}, Coordinates: {2}, PreviousHome: {3})", Coordinates, PreviousHomeTown);
}
