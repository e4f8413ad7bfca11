#include "logic/rules/unit/MoveAction.h"

#include "logic/NotBuilt.h"

void MoveAction::Execute(GameState&) { throw NotBuilt("MoveAction::Execute"); }

std::string MoveAction::ToString() const
{
    return Text("{0} (PlayerId: {1}, UnitId: {2}, From: {3}, To {4})", UnitId, Path.empty() ? WorldCoordinates() : Path.back(),
                Path.empty() ? WorldCoordinates() : Path.front());
}
