#include "logic/rules/tile/DestroyImprovementAction.h"

#include "logic/NotBuilt.h"

void DestroyImprovementAction::Execute(GameState&) { throw NotBuilt("DestroyImprovementAction::Execute"); }

std::string DestroyImprovementAction::ToString() const { return Text("{0} (PlayerId: {1}, Coordinates: {2})", Coordinates); }
