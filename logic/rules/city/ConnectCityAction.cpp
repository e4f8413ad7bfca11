#include "logic/rules/city/ConnectCityAction.h"

#include "logic/NotBuilt.h"

bool ConnectCityAction::IsValid(const GameState&) const { throw NotBuilt("ConnectCityAction::IsValid"); }

void ConnectCityAction::Execute(GameState&) { throw NotBuilt("ConnectCityAction::Execute"); }

std::string ConnectCityAction::ToString() const { return Text("{0} (PlayerId: {1}, Coordinates: {2})", Coordinates); }
