#include "logic/rules/city/ChangeCityConnectionAction.h"

#include "logic/NotBuilt.h"

void ChangeCityConnectionAction::Execute(GameState&) { throw NotBuilt("ChangeCityConnectionAction::Execute"); }

std::string ChangeCityConnectionAction::ToString() const { return Text("{0} (PlayerId: {1}, Coordinates: {2})", Coordinates); }
