#include "logic/rules/unit/ConvertAction.h"

#include "logic/NotBuilt.h"

void ConvertAction::Execute(GameState&) { throw NotBuilt("ConvertAction::Execute"); }

std::string ConvertAction::ToString() const { return Text("{0} (PlayerId: {1}, Origin: {2}, Target: {3})", Origin, Target); }
