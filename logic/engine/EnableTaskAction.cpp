/*
 * Running this action throws NotBuilt before the state is touched.
 */
#include "logic/engine/EnableTaskAction.h"

#include "logic/NotBuilt.h"

void EnableTaskAction::Execute(GameState&) { throw NotBuilt("EnableTaskAction::Execute"); }
