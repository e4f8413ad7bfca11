#pragma once

#include <functional>
#include <memory>

class CommandBase;

/// Tells those who listen that the player's command has been carried out. The client raises it.
namespace CommandEvents {

using Handler = std::function<void(const CommandBase&)>;

/// The handler is called as long as the returned owner lives.
[[nodiscard]] std::shared_ptr<void> OnCommandExecuted(Handler handler);
void CommandExecuted(const CommandBase& command);

} // namespace CommandEvents
