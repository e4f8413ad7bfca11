#include "logic/rules/city/ExpandCityAction.h"

#include "logic/NotBuilt.h"

void ExpandCityAction::Execute(GameState&) { throw NotBuilt("ExpandCityAction::Execute"); }
