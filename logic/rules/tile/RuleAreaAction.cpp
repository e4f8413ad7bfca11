#include "logic/rules/tile/RuleAreaAction.h"

#include "logic/NotBuilt.h"

void RuleAreaAction::Execute(GameState&) { throw NotBuilt("RuleAreaAction::Execute"); }

std::string RuleAreaAction::ToString() const { return Text("{0} (PlayerId: {1}, Coordinates: {2})", Coordinates); }
