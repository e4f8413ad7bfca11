/*
 * IsValid and Execute throw NotBuilt; the text form still tells which player and which Coordinates
 * are meant.
 */
#include "logic/engine/ExploreAction.h"

#include "logic/NotBuilt.h"

bool ExploreAction::IsValid(const GameState&) const { throw NotBuilt("ExploreAction::IsValid"); }

void ExploreAction::Execute(GameState&) { throw NotBuilt("ExploreAction::Execute"); }

std::string ExploreAction::ToString() const { return Text("{0} (PlayerId: {1}, Coordinates: {2})", Coordinates); }
