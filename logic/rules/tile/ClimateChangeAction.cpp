#include "logic/rules/tile/ClimateChangeAction.h"

#include "logic/NotBuilt.h"

bool ClimateChangeAction::IsValid(const GameState&) const { throw NotBuilt("ClimateChangeAction::IsValid"); }

void ClimateChangeAction::Execute(GameState&) { throw NotBuilt("ClimateChangeAction::Execute"); }

std::string ClimateChangeAction::ToString() const { return Text("{0} (PlayerId: {1}, Coordinates: {2})", Coordinates); }
