#include "logic/rules/tile/DestroyResourceAction.h"

#include "logic/NotBuilt.h"

void DestroyResourceAction::Execute(GameState&) { throw NotBuilt("DestroyResourceAction::Execute"); }
