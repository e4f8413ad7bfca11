#include "logic/rules/unit/EmbarkAction.h"

#include "logic/NotBuilt.h"

void EmbarkAction::Execute(GameState&) { throw NotBuilt("EmbarkAction::Execute"); }

std::string EmbarkAction::ToString() const { return Text("{0} (PlayerId: {1}, Coordiantes: {2})", Coordinates); }
