#include "logic/rules/tile/ImprovementLevelDownAction.h"

#include "logic/NotBuilt.h"

bool ImprovementLevelDownAction::IsValid(const GameState&) const { throw NotBuilt("ImprovementLevelDownAction::IsValid"); }

void ImprovementLevelDownAction::Execute(GameState&) { throw NotBuilt("ImprovementLevelDownAction::Execute"); }

std::string ImprovementLevelDownAction::ToString() const { return Text("{0} (PlayerId: {1}, Coordinates: {2})", Coordinates); }
