#include "logic/rules/unit/KillUnitAction.h"

#include "logic/NotBuilt.h"

void KillUnitAction::Execute(GameState&) { throw NotBuilt("KillUnitAction::Execute"); }

std::string KillUnitAction::ToString() const { return Text("{0} (PlayerId: {1}, Coordinates: {2})", Coordinates); }
