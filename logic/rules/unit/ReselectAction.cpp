/*
 * Supplies the action's text, with the unit's id added.
 */
#include "logic/rules/unit/ReselectAction.h"

std::string ReselectAction::ToString() const { return Text("{0} (PlayerId: {1}, UnitId: {2})", UnitId); }
