#include "logic/rules/unit/EatAction.h"

#include "logic/NotBuilt.h"

void EatAction::Execute(GameState&) { throw NotBuilt("EatAction::Execute"); }

std::string EatAction::ToString() const { return Text("{0} (PlayerId: {1}, Type: {2}, Coordinates: {3})", Eater, Coordinates); }
