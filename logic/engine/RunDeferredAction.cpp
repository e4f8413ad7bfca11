/*
 * IsValid and Execute throw NotBuilt. ToString places values by index, so debugDidExecute, the
 * third argument, is printed before PlayerId.
 */
#include "logic/engine/RunDeferredAction.h"

#include "logic/NotBuilt.h"

bool RunDeferredAction::IsValid(const GameState&) const { throw NotBuilt("RunDeferredAction::IsValid"); }

void RunDeferredAction::Execute(GameState&) { throw NotBuilt("RunDeferredAction::Execute"); }

std::string RunDeferredAction::ToString() const
{
    return Format("{0} - has Executed:{2}, (PlayerId: {1})", ClassName(), PlayerId, debugDidExecute ? "true" : "false");
}
