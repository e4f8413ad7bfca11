/*
 * Supplies only the text form, as the action has nothing to carry out.
 */
#include "logic/match/WipePlayerEndAction.h"

std::string WipePlayerEndAction::ToString() const { return Text("{0} (PlayerId: {1}, TargetPlayerId: {2})", TargetPlayerId); }
