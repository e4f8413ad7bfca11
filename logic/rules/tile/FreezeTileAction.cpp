#include "logic/rules/tile/FreezeTileAction.h"

#include "logic/NotBuilt.h"

bool FreezeTileAction::IsValid(const GameState&) const { throw NotBuilt("FreezeTileAction::IsValid"); }

void FreezeTileAction::Execute(GameState&) { throw NotBuilt("FreezeTileAction::Execute"); }

std::string FreezeTileAction::ToString() const { return Text("{0} (PlayerId: {1}, Coordinates: {2})", Coordinates); }
