#include "logic/rules/tile/DecomposeAction.h"

#include "logic/NotBuilt.h"

void DecomposeAction::Execute(GameState&) { throw NotBuilt("DecomposeAction::Execute"); }

std::string DecomposeAction::ToString() const { return Text("{0} (PlayerId: {1}, Coordinates: {2})", Coordinates); }
