/*
 * Runs a batch of commands against a match, lets computer players answer, and packs the outcome
 * into a result. PerformCommands goes through ExecuteCommands, which drives one Batch: a command
 * that the ActionManager accepts is recorded and yields at most one event. After the given
 * commands the computer players move until a person's turn comes or the match ends. The variant
 * with triggers first runs the pending answers, each through ExecuteCommands, and then the sent
 * commands. GenerateMap stands apart and makes the world before any command runs.
 */
#include "logic/match/CommandBatch.h"

#include "backend/records/ErrorCode.h"
#include "logic/ai/AI.h"
#include "logic/commands/CommandTriggerUtils.h"
#include "logic/engine/ActionManager.h"
#include "logic/mapgen/MapGenerator.h"
#include "logic/match/GameStateUtils.h"
#include "logic/model/map/MapDataExtensions.h"

namespace GameStateUtils {

void GenerateMap(GameState& gameState, SubtractiveRandom* random)
{
    const GameSettings& settings = gameState.Settings;
    int32_t side = settings.MapSize();
    if (side == 0) side = MapDataExtensions::GetMinimumMapSize(gameState.PlayerCount());
    gameState.Map = MapData(static_cast<uint16_t>(side), static_cast<uint16_t>(side));
    MapGenerator(random).Generate(gameState, settings.GetMapGeneratorSettings());
    // Comes after the map, because the unit is put on the player's start tile. A player without a
    // known tribe, a starting unit or a tile is passed over.
    for (PlayerState& player : gameState.PlayerStates) TrainStartingUnit(gameState, player);
}

std::optional<CommandResultEvent> RegisterCommandResultEvent(const GameState& gameState, GameState::State stateBefore,
                                                             uint32_t turnBefore, const CommandBase& command,
                                                             bool allowComputerEvents)
{
    // Tested first, since a command yields one event at most and the end of the match outranks the
    // end of a turn. The state before keeps a command that runs after the end from reporting it
    // again.
    if (stateBefore != GameState::State::Ended && gameState.CurrentState == GameState::State::Ended)
        return CommandResultEvent::GameEnded;
    if (command.GetCommandType() == CommandType::EndTurn) {
        const PlayerState* player = gameState.TryGetPlayer(command.PlayerId);
        // This leaves at once, so a silent end of turn does not show up as the end of a whole turn
        // either.
        if (player && player->AutoPlay && !allowComputerEvents) return std::nullopt;
        return CommandResultEvent::PlayerTurnEnded;
    }
    // Reached only by commands other than EndTurn, when they moved the turn counter.
    if (gameState.CurrentTurn != turnBefore) return CommandResultEvent::WholeTurnEnded;
    return std::nullopt;
}

namespace {

/// One batch on its way.
class Batch {
public:
    Batch(GameState& gameState, Commands& executed, CommandResultEvents& events)
        : gameState(gameState), manager(gameState), executed(executed), events(events)
    {}

    bool Execute(const std::shared_ptr<CommandBase>& command, bool allowComputerEvents, std::string& error)
    {
        // Both are read before the command runs, because it changes the match in place and the
        // event is found by comparing.
        const GameState::State stateBefore = gameState.CurrentState;
        const uint32_t turnBefore = gameState.CurrentTurn;
        // A refused command is neither recorded nor does it yield an event.
        if (!manager.ExecuteCommand(command, error)) return false;
        executed.push_back(command);
        if (const auto event = RegisterCommandResultEvent(gameState, stateBefore, turnBefore, *command, allowComputerEvents))
            events.push_back(*event);
        return true;
    }

    /// Until a person is to move, or nobody any more.
    void PlayComputerPlayers(uint8_t firstPlayer)
    {
        std::string error;
        while (gameState.CurrentState != GameState::State::Ended) {
            // Looked up anew in each round, as the last command may have passed the turn to
            // somebody else.
            PlayerState* player = gameState.TryGetPlayer(gameState.CurrentPlayer());
            if (!player || !player->AutoPlay) return;
            const uint8_t id = player->Id;
            // A decision that is still pending goes before an ordinary move of the AI.
            std::shared_ptr<CommandBase> command = CommandTriggerUtils::TryGetTriggerCommand(gameState);
            if (!command) command = AI::GetMove(gameState, *player);
            // Ends of turn by computer players are reported only for the one who was to move when
            // the batch began. If player 2 began and is a computer player, its EndTurn yields an
            // event, while that of computer player 3 stays silent. A refusal throws, since there
            // is no other command to go on with; ExecuteCommands catches it.
            if (!Execute(command, id == firstPlayer, error))
                throw ServerException(ErrorCode::AICommandFailed,
                                      Format("AI Failed to perform command: {0} with error {1})", *command, error));
        }
    }

private:
    GameState& gameState;
    ActionManager manager;
    Commands& executed;
    CommandResultEvents& events;
};

CommandResult Fail(std::string_view text, const GameState& gameState, std::string_view reason)
{
    // Both texts take the version as {0} and the reason as {1}. The exception is stored in the
    // result, not thrown.
    return CommandResult::UnsuccessfulResult(
        std::make_exception_ptr(ServerException(ErrorCode::InvalidUserCommand, Format(text, gameState.Version, reason))));
}

constexpr std::string_view REFUSED = "Could not perform command in game with version {0}, error {1}";
constexpr std::string_view UNEXPECTED = "Encountered unexpected exception in game with version {0}, exception: {1}";

} // namespace

bool ExecuteCommands(GameState& gameState, const Commands& commands, Commands& executed, CommandResultEvents& events,
                     std::string& error)
{
    executed.clear();
    events.clear();
    error.clear();
    try {
        Batch batch(gameState, executed, events);
        // Read before the commands run, because they may pass the turn on.
        const uint8_t firstPlayer = gameState.CurrentPlayer();
        // The first refusal stops the batch, so the computer players do not get to move after it.
        for (const std::shared_ptr<CommandBase>& command : commands)
            if (!batch.Execute(command, false, error)) return false;
        batch.PlayComputerPlayers(firstPlayer);
        return true;
    } catch (const std::exception& exception) {
        Log::Exception(exception);
        error = exception.what();
        // After a refusal the list keeps the commands that ran; after an exception it is emptied,
        // though the match keeps their changes.
        executed.clear();
        return false;
    }
}

CommandResult CreateCommandResult(const GameState& gameState, const CommandResultEvents& events, const Commands& executed,
                                  bool wasReadyToStart)
{
    CommandResult result;
    result.Success = true;
    result.PreviouslyReadyToStart = wasReadyToStart;
    result.ReadyToStart = IsReadyToStart(gameState);
    result.CurrentGameStateData = SerializationHelpers::ToByteArray(gameState, gameState.Version);
    result.GameStateDataBeforeAi = result.CurrentGameStateData;
    result.Events = events;
    result.CurrentUserId = GetCurrentPlayerAccountId(gameState);
    result.FirstHumanPlayerId = GetFirstHumanPlayerAccountId(gameState);
    result.CurrentTurnNumber = static_cast<int32_t>(gameState.CurrentTurn);
    // Takes the executed commands to be the last ones on the stack. With 10 on the stack and 3
    // executed, they get the indices 7, 8 and 9.
    auto index = static_cast<int32_t>(gameState.CommandStack.size() - executed.size());
    auto& sent = result.ExecutedCommands.emplace();
    for (const std::shared_ptr<CommandBase>& command : executed)
        sent.push_back({CommandBase::ToByteArray(*command, gameState.Version), index++});
    return result;
}

CommandResult PerformCommands(GameState& gameState, const Commands& commands, Commands& executed, CommandResultEvents& events)
{
    try {
        // Has to be read before the commands run, so that the result can show both the old and the
        // new answer.
        const bool wasReadyToStart = IsReadyToStart(gameState);
        std::string error;
        if (!ExecuteCommands(gameState, commands, executed, events, error)) return Fail(REFUSED, gameState, error);
        return CreateCommandResult(gameState, events, executed, wasReadyToStart);
    } catch (const std::exception& exception) {
        // ExecuteCommands handles its own exceptions, so this covers the steps around it, such as
        // turning the match into bytes.
        return Fail(UNEXPECTED, gameState, exception.what());
    }
}

CommandResult PerformCommandsWithAutoSelectCommandTrigger(GameState& gameState, const Commands& commands, Commands& executed,
                                                          CommandResultEvents& events)
{
    executed.clear();
    events.clear();
    try {
        const bool wasReadyToStart = IsReadyToStart(gameState);
        std::string error;
        // ExecuteCommands clears the lists it is given, so each call gets its own, which are
        // appended after a success. When it fails, nothing of that call is added, but the entries
        // of earlier calls stay.
        const auto perform = [&](const Commands& some) {
            Commands executedNow;
            CommandResultEvents eventsNow;
            if (!ExecuteCommands(gameState, some, executedNow, eventsNow, error)) return false;
            executed.insert(executed.end(), executedNow.begin(), executedNow.end());
            events.insert(events.end(), eventsNow.begin(), eventsNow.end());
            return true;
        };
        // Asked again after each answer, since one answer may bring up the next decision or end
        // the match.
        while (gameState.CurrentState != GameState::State::Ended) {
            const std::shared_ptr<CommandBase> answer = CommandTriggerUtils::TryGetTriggerCommand(gameState);
            if (!answer) break;
            if (!perform({answer})) return Fail(REFUSED, gameState, error);
        }
        if (!perform(commands)) return Fail(REFUSED, gameState, error);
        return CreateCommandResult(gameState, events, executed, wasReadyToStart);
    } catch (const std::exception& exception) {
        return Fail(UNEXPECTED, gameState, exception.what());
    }
}

} // namespace GameStateUtils
