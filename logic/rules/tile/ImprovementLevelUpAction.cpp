#include "logic/rules/tile/ImprovementLevelUpAction.h"

#include "logic/NotBuilt.h"

bool ImprovementLevelUpAction::IsValid(const GameState&) const { throw NotBuilt("ImprovementLevelUpAction::IsValid"); }

void ImprovementLevelUpAction::Execute(GameState&) { throw NotBuilt("ImprovementLevelUpAction::Execute"); }

std::string ImprovementLevelUpAction::ToString() const { return Text("{0} (PlayerId: {1}, Coordinates: {2})", Coordinates); }
