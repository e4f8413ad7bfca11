/*
 * Drives a match step by step: commands join a list, and each one that runs pushes actions onto a
 * stack. All of these are worked off before the next command, unless the current player owes a
 * decision. Steps are asked for through RequestUpdate, whose loop runs them one after another, so
 * a long chain of actions does not nest calls. The processing flag marks a run, and the callbacks
 * tell of its start and end.
 */
#include "logic/engine/ActionManager.h"

#include "base/Log.h"
#include "logic/engine/ActionBase.h"
#include "logic/model/GameState.h"

namespace {

constexpr size_t MAX_COMMANDS = std::numeric_limits<uint16_t>::max(); // saved with a count of 16 bits
constexpr int32_t MAX_ACTIONS = 100'000; // of one command, which has a few hundred at most. In a broken match they may never end.
constexpr std::string_view NO_ROOM = "The match has no room for another command";

} // namespace

ActionManager::ActionManager(::GameState& gameState) : gameState(&gameState)
{
    Log::Verbose("{0} Initialized", ActionManager::LOG_PREFIX());
}

void ActionManager::Reset(::GameState& newState)
{
    gameState = &newState;
    actionsOfCommand = 0;
    processing = false;
    isAborting = false;
}

void ActionManager::WarnWhileAborting()
{
    if (!isAborting) return;
    Log::Warning("Trying to execute command while aborting");
    shouldResetAfterAbort = true;
}

bool ActionManager::ExecuteCommand(std::shared_ptr<CommandBase> command, std::string& error)
{
    WarnWhileAborting();
    std::string_view validationError = NO_ROOM;
    // The room is checked first, so a full list skips IsValid and leaves NO_ROOM as the error.
    if (gameState->CommandStack.size() >= MAX_COMMANDS || !command->IsValid(*gameState, validationError)) {
        error = Format("Player {0} played an invalid command {1} with error {2}", command->PlayerId, *command, validationError);
        Log::Warning("{0}", error);
        return false;
    }
    error.clear();
    gameState->CommandStack.push_back(std::move(command));
    StartIfIdle();
    return true;
}

void ActionManager::ExecuteCommands(std::vector<std::shared_ptr<CommandBase>> commands)
{
    WarnWhileAborting();
    // The count is checked for the whole batch before anything is added, so either all commands
    // join or none.
    if (gameState->CommandStack.size() + commands.size() > MAX_COMMANDS) throw DerevuvoException(std::string(NO_ROOM));
    gameState->CommandStack.insert(gameState->CommandStack.end(), std::make_move_iterator(commands.begin()),
                                   std::make_move_iterator(commands.end()));
    StartIfIdle();
}

void ActionManager::StartIfIdle()
{
    // A command added during a run is only queued; the steps under way will reach it.
    if (processing) return;
    StartProcessing();
    RequestUpdate();
}

void ActionManager::RequestUpdate()
{
    // A request made inside a step only sets this flag, and the outer loop makes the next step
    // once the current one has returned.
    isUpdateRequested = true;
    if (isUpdating) return; // the loop below comes back to it
    isUpdating = true;
    try {
        while (std::exchange(isUpdateRequested, false)) Update();
    } catch (...) {
        // What failed stays where it is. The next command begins a new run and meets it again.
        isUpdating = isUpdateRequested = processing = false;
        throw;
    }
    isUpdating = false;
}

void ActionManager::Update()
{
    ActionList& actions = gameState->ActionStack;
    // With a decision pending, control falls through to the commands, because the answer arrives
    // as one. If none is queued, the run ends with the actions still on the stack, and the next
    // command starts it again.
    if (!actions.empty() && !gameState->TryGetPendingCommandTrigger(gameState->CurrentPlayer())) {
        if (actionsOfCommand >= MAX_ACTIONS) throw DerevuvoException("The actions of a command never end");
        ++actionsOfCommand;
        const size_t top = actions.size() - 1;
        // The copied pointer also keeps the action alive while it runs.
        const std::shared_ptr<ActionBase> action = actions[top]; // pushing may move the list
        const bool isValid = action->IsValid(*gameState);
        Log::Spam(isValid ? "{0} Executing action ({2}):\t{1}" : "{0} Action is invalid ({2}):\t{1}", LOG_PREFIX(), *action,
                  top + 1);
        if (isValid) action->Execute(*gameState);
        // The index is fixed before Execute. With three actions, top is 2; if it pushes two more
        // at 3 and 4, erasing 2 moves them down to 2 and 3, and the last one pushed runs next.
        // Popping the back would remove the wrong one.
        actions.erase(actions.begin() + static_cast<std::ptrdiff_t>(top)); // what it pushed lies above
        RequestUpdate();
    } else if (gameState->HasQueuedCommands()) {
        const std::shared_ptr<CommandBase> command = gameState->CommandStack[gameState->CurrentCommand++];
        Log::Spam("{0} Executing command ({2}):\t{1}", LOG_PREFIX(), *command,
                  gameState->CommandStack.size() - gameState->CurrentCommand + 1);
        // The limit holds for each command by itself, so a long match does not use it up.
        actionsOfCommand = 0;
        command->Execute(*gameState);
        RequestUpdate();
    } else {
        Log::Verbose("{0} Finished processing", LOG_PREFIX());
        StopProcessing();
    }
}

void ActionManager::AbortExecution(Callback onAborted)
{
    isAborting = true;
    if (IsProcessing()) {
        Log::Info("{0} Aborting processing...", LOG_PREFIX());
        OnAbortedProcessing = std::move(onAborted);
    } else if (onAborted)
        onAborted();
}

void ActionManager::StartProcessing()
{
    // A run that is still open is finished first, so its end is told before the new start.
    StopProcessing();
    processing = true;
    if (OnStartedProcessing) OnStartedProcessing();
}

void ActionManager::StopProcessing()
{
    // The flag falls before the callback, so the end is told once per run, and a command given
    // inside the callback can start a new run.
    if (!std::exchange(processing, false)) return;
    if (OnFinishedProcessing) OnFinishedProcessing();
}
