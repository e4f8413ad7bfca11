#include "logic/rules/city/CityLevelUpAction.h"

#include "logic/NotBuilt.h"

void CityLevelUpAction::Execute(GameState&) { throw NotBuilt("CityLevelUpAction::Execute"); }

std::string CityLevelUpAction::ToString() const { return Text("{0} (PlayerId: {1}, Coordinates: {2})", Coordinates); }
