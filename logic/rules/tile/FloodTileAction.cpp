#include "logic/rules/tile/FloodTileAction.h"

#include "logic/NotBuilt.h"

bool FloodTileAction::IsValid(const GameState&) const { throw NotBuilt("FloodTileAction::IsValid"); }

void FloodTileAction::Execute(GameState&) { throw NotBuilt("FloodTileAction::Execute"); }

std::string FloodTileAction::ToString() const { return Text("{0} (PlayerId: {1}, Coordinates: {2})", Coordinates); }
