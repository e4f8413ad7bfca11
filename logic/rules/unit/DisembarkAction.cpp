#include "logic/rules/unit/DisembarkAction.h"

#include "logic/NotBuilt.h"

void DisembarkAction::Execute(GameState&) { throw NotBuilt("DisembarkAction::Execute"); }

std::string DisembarkAction::ToString() const { return Text("{0} (PlayerId: {1}, Coordiantes: {2})", Coordinates); }
