#include "logic/rules/tile/BuildAction.h"

#include "logic/NotBuilt.h"

void BuildAction::Execute(GameState&) { throw NotBuilt("BuildAction::Execute"); }

std::string BuildAction::ToString() const { return Text("{0} (PlayerId: {1}, Type: {2}, Coordinates: {3})", Type, Coordinates); }
