#include "logic/engine/ResearchAction.h"

#include "logic/NotBuilt.h"

void ResearchAction::Execute(GameState&) { throw NotBuilt("ResearchAction::Execute"); }

std::string ResearchAction::ToString() const { return Format("ResearchAction(PlayerId: {0}, Type: {1})", PlayerId, Type); }
