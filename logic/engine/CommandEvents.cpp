/*
 * Both functions throw NotBuilt with their own qualified name, so no handler is registered and no
 * command is announced.
 */
#include "logic/engine/CommandEvents.h"

#include "logic/NotBuilt.h"

namespace CommandEvents {

std::shared_ptr<void> OnCommandExecuted(Handler) { throw NotBuilt("CommandEvents::OnCommandExecuted"); }

void CommandExecuted(const CommandBase&) { throw NotBuilt("CommandEvents::CommandExecuted"); }

} // namespace CommandEvents
