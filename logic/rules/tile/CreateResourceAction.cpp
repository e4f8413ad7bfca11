#include "logic/rules/tile/CreateResourceAction.h"

#include "logic/NotBuilt.h"

void CreateResourceAction::Execute(GameState&) { throw NotBuilt("CreateResourceAction::Execute"); }

std::string CreateResourceAction::ToString() const
{
    return Text("{0} (PlayerId: {1}, Type: {2}, Coordinates: {3})", Type, Coordinates);
}
