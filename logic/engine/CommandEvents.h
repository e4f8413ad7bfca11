#pragma once

#include "base/Event.h"

class CommandBase;

/// Tells those who listen that the player's command has been carried out. The client raises it.
namespace CommandEvents {

inline Event<const CommandBase&> OnCommandExecuted;

inline void CommandExecuted(const CommandBase& command) { OnCommandExecuted.Raise(command); }

} // namespace CommandEvents
