#pragma once

#include "logic/engine/CommandBase.h"

#include <functional>

/// Runs a match: a command is checked and joins the list; running it pushes actions, and those are run from the top of the stack
/// until nothing is left to do.
///
///     ActionManager manager(gameState);
///     std::string error;
///     if (!manager.ExecuteCommand(std::make_shared<EndTurnCommand>(1), error)) …
///
/// While the current player owes a decision, actions wait; the answer is a command. A class of one's own decides the pace by
/// overriding Update: it does one step and asks for the next one with RequestUpdate, at once or later.
class ActionManager {
public:
    using Callback = std::function<void()>;

    explicit ActionManager(::GameState& gameState);
    virtual ~ActionManager() = default;
    ActionManager(const ActionManager&) = delete;
    ActionManager& operator=(const ActionManager&) = delete;

    ::GameState& GameState() const { return *gameState; }
    void SetGameState(::GameState& state) { gameState = &state; }

    /// Stands in front of its lines in the log.
    virtual std::string_view LOG_PREFIX() const { return "<color=#ff7b7b>[ActionManager]</color>"; }

    /// Goes on with another state, or the same one read anew.
    virtual void Reset(::GameState& gameState);
    /// False and an error when the command may not run now; then nothing has changed.
    virtual bool ExecuteCommand(std::shared_ptr<CommandBase> command, std::string& error);
    /// Takes commands that were checked elsewhere.
    virtual void ExecuteCommands(std::vector<std::shared_ptr<CommandBase>> commands);
    /// Does one step: the top action, or else the next command.
    virtual void Update();
    /// Goes on after something held the steps up.
    virtual void ForceUpdate() { RequestUpdate(); }
    /// Calls back as soon as nothing runs any more.
    virtual void AbortExecution(Callback onAborted);

    virtual bool IsProcessing() const { return processing; }
    virtual void StartProcessing();
    virtual void StopProcessing();

    Callback OnStartedProcessing;
    Callback OnFinishedProcessing;
    Callback OnAbortedProcessing;

    // Asked and called by the client's own manager.
    Callback OnStartedRecap;
    Callback OnInterruptCommand;
    std::function<bool()> ShouldInterruptCommand;

protected:
    /// Another step has to follow. It never begins inside of the one that asks.
    void RequestUpdate();

    bool processing = false;
    bool isAborting = false;
    bool shouldResetAfterAbort = false;

private:
    void WarnWhileAborting();
    void StartIfIdle();

    ::GameState* gameState;
    int32_t actionsOfCommand = 0;
    bool isUpdating = false;
    bool isUpdateRequested = false;
};
