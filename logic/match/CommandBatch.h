#pragma once

#include "backend/records/CommandResult.h"
#include "logic/engine/CommandBase.h"
#include "logic/model/GameState.h"

class SubtractiveRandom;

/// Runs matches for a server: it hands over what a player sent and learns what became of it. Computer players answer at once, so a
/// batch ends when a person is to move, or with the match.
namespace GameStateUtils {

using Commands = std::vector<std::shared_ptr<CommandBase>>;
using CommandResultEvents = std::vector<CommandResultEvent>;

/// The world and the first units of a match whose players met in a lobby. A map size of 0 leaves the size to the count of players.
void GenerateMap(GameState& gameState, SubtractiveRandom* random = nullptr);

/// Runs the commands and all answers of computer players. Nothing is thrown: what went wrong stands in the result.
///
/// Nothing is taken back either, so a caller works on a copy of the match and keeps it only after a success. And commands do not say
/// who sent them: the caller checks first that the PlayerId of each is the sender's, and that a ResignCommand from a player resigns
/// nobody else.
CommandResult PerformCommands(GameState& gameState, const Commands& commands, Commands& executed, CommandResultEvents& events);
/// The same, but what the current player still owes is first decided as a computer player would.
CommandResult PerformCommandsWithAutoSelectCommandTrigger(GameState& gameState, const Commands& commands, Commands& executed,
                                                          CommandResultEvents& events);

/// False and an error when a command is refused; those before it have run.
bool ExecuteCommands(GameState& gameState, const Commands& commands, Commands& executed, CommandResultEvents& events,
                     std::string& error);
/// What the command has ended, if anything: the match, a turn of its player, a turn of everybody.
std::optional<CommandResultEvent> RegisterCommandResultEvent(const GameState& gameState, GameState::State stateBefore,
                                                             uint32_t turnBefore, const CommandBase& command,
                                                             bool allowComputerEvents);
CommandResult CreateCommandResult(const GameState& gameState, const CommandResultEvents& events, const Commands& executed,
                                  bool wasReadyToStart);

} // namespace GameStateUtils
