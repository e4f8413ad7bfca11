#include "logic/rules/tile/BuildRoadAction.h"

#include "logic/NotBuilt.h"

void BuildRoadAction::Execute(GameState&) { throw NotBuilt("BuildRoadAction::Execute"); }

std::string BuildRoadAction::ToString() const { return Text("{0} (PlayerId: {1}, Coordinates: {2})", Coordinates); }
