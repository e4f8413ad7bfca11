#include "logic/rules/city/DisconnectCityAction.h"

#include "logic/NotBuilt.h"

bool DisconnectCityAction::IsValid(const GameState&) const { throw NotBuilt("DisconnectCityAction::IsValid"); }

void DisconnectCityAction::Execute(GameState&) { throw NotBuilt("DisconnectCityAction::Execute"); }

std::string DisconnectCityAction::ToString() const { return Text("{0} (PlayerId: {1}, Coordinates: {2})", Coordinates); }
