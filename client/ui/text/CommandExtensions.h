#pragma once

#include <string>

class CommandBase;

/// What a command of the open match does, in the player's language. Empty for none.
namespace CommandExtensions {

/// For its button.
std::string GetShortInfo(const CommandBase* command);
/// As a suggestion; empty for those that are never suggested.
std::string GetInfo(const CommandBase* command);
/// For the question whether the player is sure.
std::string GetConfirmInfo(const CommandBase* command);

} // namespace CommandExtensions
