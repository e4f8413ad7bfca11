/*
 * Takes a match forward in small steps, at most one reaction, action or command in each. A command
 * changes the state and may leave actions, an action may bring a reaction, and no further step is
 * made until that reaction has ended. So a waiting reaction goes before the actions, and the
 * actions go before the next command. When nothing is left, a recap ends and processing stops.
 * Pauses and aborts asked for in the middle are kept as flags, which the next step takes up.
 */
#include "client/session/ClientActionManager.h"

#include "base/ThrowPlace.h"
#include "client/core/GameManager.h"
#include "client/core/events/GameEvents.h"
#include "client/hud/handover/HotSeatOverlay.h"
#include "client/hud/notifications/NotificationManager.h"
#include "client/hud/rewards/CommandTriggerUIUtils.h"
#include "client/input/InputManager.h"
#include "client/mapview/MapRenderer.h"
#include "client/platform/analytics/AnalyticsManager.h"
#include "client/session/ClientBase.h"
#include "client/session/FreeLater.h"
#include "client/session/reactions/ReactionManager.h"
#include "client/session/reactions/ReactionUtils.h"
#include "client/session/reactions/story/EndMatchReaction.h"
#include "client/session/reactions/story/PassPlayerReaction.h"
#include "logic/commands/CommandTriggerUtils.h"
#include "logic/engine/ActionBase.h"
#include "logic/engine/CommandEvents.h"
#include "logic/model/GameState.h"
#include "stage/core/Frame.h"

ClientActionManager::ClientActionManager(::GameState& gameState, ClientBase& session)
    : ActionManager(gameState), CommandsWhenOpened(gameState.CommandStack.size()), session(session), roundBegan(Frame::Time())
{}

ClientActionManager::~ClientActionManager() { LetGo(); }

void ClientActionManager::Reset(::GameState& gameState)
{
    ActionManager::Reset(gameState);
    // An AbortForUpdate() begun before this reset sees the changed number and reports Overtaken.
    ++resetCount;
    nextReaction.reset();
    isSimulating = shouldResetAfterAbort = false;
    ReleaseAbortCallbacks();
    UpdateMapBlock();
}

void ClientActionManager::Close()
{
    LetGo();
    DropReaction();
    OnStartedProcessing = OnFinishedProcessing = OnStartedRecap = OnInterruptCommand = nullptr;
    ShouldInterruptCommand = nullptr;
    ReleaseAbortCallbacks();
    UpdateMapBlock();
}

bool ClientActionManager::CanReceiveCommand(const CommandBase& command, const ::GameState& gameState)
{
    ClientBase* const client = GameManager::Client();
    // Validity is judged on the state as it stands, so it is asked last, when no queued command
    // can still change that state.
    return client && !client->IsWaitingForCommand() && !gameState.HasQueuedCommands() && command.IsValid(gameState);
}

bool ClientActionManager::IsWaitingForCommandTrigger(uint8_t playerId) const
{
    return GameState().TryGetPendingCommandTrigger(playerId);
}

// LastSeenCommand is the number of commands done and also the index of the next one: at 3 of 5,
// those at 3 and 4 are still to come.
bool ClientActionManager::HasUnseenCommands() const { return LastSeenCommand < GameState().CommandStack.size(); }

// ---- One step. Every hook and event may replace the state or close the pump, so nothing is held across them.

void ClientActionManager::Update()
{
    if (IsGone()) return;
    try {
        Step();
    } catch (const std::exception& error) {
        OnStepFailed(error);
    }
}

void ClientActionManager::Step()
{
    // Holds for aborts and pauses as well: they wait until OnReactionEnded() asks for another
    // update.
    if (currentReaction) return Log::Info("Reaction {0} still playing, update aborted", *currentReaction);
    // Taken out so that it happens once, after the reaction and before anything else changes the
    // state.
    const Refresh refresh = std::exchange(refreshAfterReaction, Refresh::None);
    if (MapRenderer* const map = MapRenderer::Current(); map && refresh != Refresh::None)
        refresh == Refresh::Everything ? map->Refresh(true) : map->RefreshIfNeeded(true);

    if (isAborting) {
        // Goes first, because ending a recap starts processing again, and OnExecutionAborted() has
        // to turn that off.
        EndRecap();
        return OnExecutionAborted();
    }
    SettlePause();
    if (!IsProcessing() || isSimulating || isHolding || session.isStateBroken) return;
    if (nextReaction) return ExecuteReaction();

    // A decision that is owed holds the actions back, but not the commands: the next one is the answer.
    while ((session.HasLocalAI() || isRecapping) && CommandTriggerUtils::DropUnanswerableTrigger(GameState())) {
    }
    // Asked only after the loop, which may have dropped the trigger that was owed.
    const bool isDecisionOwed = IsWaitingForCommandTrigger(GameState().CurrentPlayer());
    if (!GameState().ActionStack.empty() && !isDecisionOwed) return ExecuteAction();

    // The hook is asked only when a command or a decision comes next. Without a hook nothing is
    // interrupted.
    const bool isInterrupted = (isDecisionOwed || HasUnseenCommands()) && ShouldInterruptCommand && ShouldInterruptCommand();
    if (HasUnseenCommands() && !isInterrupted) return ExecuteNextCommand();
    // In this order, as ending a recap starts processing again: the other way round it would stay
    // on with nothing left to do.
    EndRecap();
    StopProcessing();
    if (isInterrupted && OnInterruptCommand) OnInterruptCommand();
    // Checked again because the hooks just called may have closed the pump or begun a new batch.
    if (!isInterrupted && isDecisionOwed && !IsGone() && !IsProcessing()) CommandTriggerUIUtils::TryShowNextCommandTrigger();
}

/// Without the reactions to these, the device is never handed on and the match never ends.
static bool LeadsOn(ActionType type) { return type == ActionType::PassPlayer || type == ActionType::EndMatch; }

bool ClientActionManager::IsBehindCurtain(ActionType type) const
{
    // While the overlay is up, actions still change the state but bring no reaction, except in a
    // recap or if the match needs it to go on.
    return HotSeatOverlay::IsActive() && !isRecapping && !LeadsOn(type);
}

void ClientActionManager::ExecuteAction()
{
    ActionList& actions = GameState().ActionStack;
    const size_t top = actions.size() - 1;
    const std::shared_ptr<ActionBase> action = actions[top]; // pushing may move the list

    // Stays true if something below throws. OnStepFailed() passes it to the session, which so
    // learns that the state may be half changed.
    isChangingState = true;
    // The index is what is compared: 65,535 waiting actions still pass, 65,536 throw.
    if (top >= std::numeric_limits<uint16_t>::max()) throw DerevuvoException("More actions wait than a match can hold");
    const bool isValid = action->IsValid(GameState());
    LogStep(isValid ? "Executing action" : "Action is invalid", *action, top + 1);
    if (isValid) action->Execute(GameState());
    // Erased by index, not from the end. If B in [A, B] pushes C and D, the list is [A, B, C, D],
    // and taking out index 1 leaves [A, C, D], with D next.
    actions.erase(actions.begin() + static_cast<std::ptrdiff_t>(top)); // what it pushed lies above
    isChangingState = false;

    RequestUpdate();
    if (!isValid) return;
    if (GameManager::debugShouldSkipReactions && !isRecapping && !LeadsOn(action->GetActionType())) {
        // No reaction will show what this action changed, so the next step refreshes the whole
        // map.
        refreshAfterReaction = Refresh::Everything;
        return session.RefreshWallets();
    }
    if (!IsBehindCurtain(action->GetActionType())) nextReaction = ReactionManager::GetReaction(action);
    // Can turn the flag off but not on: the first reaction that concerns people here ends it.
    if (nextReaction && isAmongOthers) isAmongOthers = !ConcernsPeopleHere(action->GetDescription(), action.get());
}

void ClientActionManager::ExecuteNextCommand()
{
    ::GameState& state = GameState();
    if (session.clientType != ClientBase::ClientType::Local) session.keyFrames.updateCurrentKeyFrame(state);
    // Shares ownership of the command, which is still needed below when listeners may already have
    // replaced the state.
    const std::shared_ptr<CommandBase> command = state.CommandStack[LastSeenCommand];
    // Raised before the command runs, so it counts as seen even if it throws. Of 5 commands, the
    // one at index 3 runs as number 4, and the log gives 5 - 4 + 1 = 2 remaining, itself included.
    state.CurrentCommand = ++LastSeenCommand;
    LogStep("Executing command", *command, state.CommandStack.size() - LastSeenCommand + 1);
    NoteForPace(*command);
    // Noted before the command runs, so that a crash inside it is reported with the right command.
    AnalyticsManager::SetCrashMetaData("last_executed_command_number", LastSeenCommand);
    AnalyticsManager::SetCrashMetaData("last_executed_command_type", EnumText(command->GetCommandType()));
    AnalyticsManager::SetCrashMetaData("last_executed_command_frame", Frame::Number());

    isChangingState = true;
    command->Execute(state);
    isChangingState = false;

    session.SetLastSeenCommand(LastSeenCommand);
    RequestUpdate();
    CommandEvents::CommandExecuted(*command);
    GameEvents::OnCommandExecuted.Raise();
}

void ClientActionManager::ExecuteReaction()
{
    // The list owns the reaction until OnReactionEnded(), while currentReaction only points to it.
    // A dropped one can therefore outlast its time as the current one.
    ReactionBase* const reaction = reactions.emplace_back(std::move(nextReaction)).get();
    currentReaction = reaction;
    LogStep("Executing reaction", *reaction, 1);
    const auto end = [self = Ref(this), reaction](bool wasDropped) {
        if (self) self->OnReactionEnded(reaction, wasDropped);
    };
    const Completion onComplete([end] { end(false); }, [end] { end(true); });
    if (!reaction->ShouldFocusCamera()) return reaction->Execute(onComplete);
    // If the pump or the reaction has gone before the camera arrives, nothing is played.
    const Completion play([self = Ref(this), waiting = Ref(reaction), onComplete] {
        if (self && waiting) self->PlayReaction(*waiting, onComplete);
    });
    ReactionUtils::CameraFocusIfExplored(ReactionUtils::LocalPlayerId(), reaction->GetCameraFocusCoordinates(),
                                         reaction->ShouldNudgeToCenter(), reaction->GetCameraFocusSpeed(), play);
}

/// The camera arrives outside of any step.
void ClientActionManager::PlayReaction(ReactionBase& reaction, const Completion& onComplete)
{
    // Update() is not there to catch what is thrown here, so it is handled in the same way on the
    // spot.
    try {
        reaction.Execute(onComplete);
    } catch (const std::exception& error) {
        OnStepFailed(error);
    }
}

void ClientActionManager::DropReaction()
{
    // Cleared before Drop(), so the end that follows no longer matches in OnReactionEnded(): the
    // reaction is freed, but brings no refresh and no update.
    if (ReactionBase* const reaction = std::exchange(currentReaction, nullptr)) reaction->Drop();
}

void ClientActionManager::OnReactionEnded(const ReactionBase* reaction, bool wasDropped)
{
    Log::Spam("Ending reaction {0}, (frame {1})", *reaction, Frame::Number());
    const auto kept = std::find_if(reactions.begin(), reactions.end(), [&](const auto& each) { return each.get() == reaction; });
    // Not destroyed at once: the call may come from the reaction's own code, and the message below
    // still reads it.
    FreeLater(std::move(*kept));
    reactions.erase(kept);
    if (reaction != currentReaction)
        return Log::Verbose("Mismatching reaction. Expected {0}, was {1}", currentReaction ? currentReaction->ToString() : "",
                            *reaction);
    currentReaction = nullptr;
    // A dropped reaction may have left the map halfway, hence the full refresh.
    refreshAfterReaction = wasDropped ? Refresh::Everything : Refresh::IfNeeded;
    RequestUpdate();
}

void ClientActionManager::OnStepFailed(const std::exception& error)
{
    Log::Error("{0} Update Failed, reason: {1}\n{2}", LOG_PREFIX(), error, ThrowPlace(error));
    if (IsGone()) return;
    // Otherwise the failed reaction would stay the current one, and every later step would return
    // at once.
    DropReaction();
    nextReaction.reset();
    session.OnStepFailed(std::exchange(isChangingState, false));
}

// Changes the state and nothing more: no events, no reactions, and actions that the command leaves
// are not run here.
void ClientActionManager::SimulateCommand()
{
    if (isAborting) return Log::Error("Trying to SimulateCommand while aborting");
    ::GameState& state = GameState();
    if (session.clientType != ClientBase::ClientType::Local) session.keyFrames.updateCurrentKeyFrame(state);
    // Throws if no command is left.
    const std::shared_ptr<CommandBase> command = state.CommandStack.at(LastSeenCommand++);

    // The first state of a match that was rewound has the phase of the later one, in which no match may start.
    std::string_view error;
    if (command->GetCommandType() != CommandType::StartMatch && !command->IsValid(state, error)) {
        Log::Error("Trying to simulate an invalid command {0} ({1})", *command, error);
        // An invalid command is logged and still executed, unless a decision is owed: then the
        // simulation ends here.
        if (IsWaitingForCommandTrigger(state.CurrentPlayer()))
            throw DerevuvoException("Can't continue simulation if we have commands invalid due to command triggers");
    }
    Log::Spam("{0} {1,-24}\t: {2} ({4} of {5}, {3} commands remaining)", LOG_PREFIX(), "Simulating command", *command,
              state.CommandStack.size() - LastSeenCommand, LastSeenCommand, state.CommandStack.size());
    state.CurrentCommand = LastSeenCommand;
    command->Execute(state);
}

void ClientActionManager::LogStep(std::string_view label, const FormatArgument& what, size_t count) const
{
    // Spares putting the text together on each step when nobody will read it.
    if (!Log::IsWritten(Logger::LoggingLevel::Spam)) return;
    Log::Spam("{0} {1,-24}\t: {2} ({3})", LOG_PREFIX(), Format("{0}{1}", isRecapping ? "(R) " : "", label), what, count);
}

// ---- Batches and recaps

void ClientActionManager::StartProcessing()
{
    if (isSimulating) return Log::Warning("Can't start processing while simulating");
    // A batch still running is finished first, so its OnFinishedProcessing comes before the new
    // OnStartedProcessing.
    StopProcessing();
    Log::Verbose("{0} Starting processing...", LOG_PREFIX());
    processing = true;
    UpdateMapBlock();
    // Called through a copy, since the hook may call Close(), which empties the member while it
    // runs.
    if (const Callback hook = OnStartedProcessing) hook();
}

void ClientActionManager::StopProcessing()
{
    // Lets the hook run once for each batch, however often this is called.
    if (!std::exchange(processing, false)) return;
    Log::Verbose("{0} Finished processing", LOG_PREFIX());
    UpdateMapBlock();
    if (const Callback hook = OnFinishedProcessing) hook();
}

void ClientActionManager::StartRecap()
{
    Log::Verbose("{0} Recap started...", LOG_PREFIX());
    isRecapping = true;
    UpdateMapBlock();
    // Chosen before the hook runs, because after it this object is not touched any more.
    const Event<>& started = session.IsReplay() ? GameEvents::OnReplayStarted : GameEvents::OnRecapStarted;
    if (OnStartedRecap) OnStartedRecap();
    started.Raise();
    NotificationManager::UpdateIngameAlert();
}

void ClientActionManager::EndRecap()
{
    // Does nothing without a recap, so Step() can call it whenever it runs out of work.
    if (IsGone() || !std::exchange(isRecapping, false)) return;
    Log::Verbose("{0} Recap ended", LOG_PREFIX());
    mapBlock.End();
    InputManager::ResetInputBlocker();
    InputManager::BlockInputIfShowingLoadingScreen();
    (session.IsReplay() ? GameEvents::OnReplayEnded : GameEvents::OnRecapEnded).Raise();
    NotificationManager::UpdateIngameAlert();
    if (session.clientType == ClientBase::ClientType::PassAndPlay) PassPlayerReaction::LeadHome();
    // What follows is an ordinary batch, which blocks the map again unless this is a replay.
    StartProcessing();
}

void ClientActionManager::UpdateMapBlock()
{
    // A replay leaves the map free. IsGone() is asked as well because Close() leaves processing as
    // it was. A block already held is kept, not taken twice.
    if (IsGone() || session.IsReplay() || !(processing || isRecapping))
        mapBlock.End();
    else if (!mapBlock)
        mapBlock = InputManager::Block(InputType::Map);
}

// ---- Pausing, holding, aborting

void ClientActionManager::Pause()
{
    if (isAborting) return Log::Warning("Trying to Pause while aborting");
    Log::Verbose("{0} Pausing at Command {1}/{2}", LOG_PREFIX(), LastSeenCommand, GameState().CommandStack.size());
    isHolding = false;
    isPausing = true;
    // In these two cases no later step would settle the pause, so it is done at once. Otherwise a
    // running reaction plays to its end, and the step after it settles the pause.
    if (!IsProcessing() || dynamic_cast<const EndMatchReaction*>(currentReaction)) { // that one never completes
        DropReaction();
        SettlePause();
    } else if (!currentReaction)
        RequestUpdate();
}

// A call without a pause asked for leaves an earlier pause in force.
void ClientActionManager::SettlePause() { isPaused |= std::exchange(isPausing, false); }

void ClientActionManager::Resume()
{
    if (IsGone()) return;
    if (isAborting) return Log::Warning("Trying to Resume while aborting");
    Log::Verbose("{0} Resuming from Command {1}/{2}", LOG_PREFIX(), LastSeenCommand, GameState().CommandStack.size());
    GameManager::CancelDelay();
    // Commands that are still unseen are played as a recap: at 3 of 5 one starts, at 5 of 5 a
    // running one ends.
    HasUnseenCommands() ? StartRecap() : EndRecap();
    isHolding = isPausing = isPaused = false;
    // Set directly, not through StartProcessing(), so no hook is called from here.
    processing = true;
    UpdateMapBlock();
    RequestUpdate();
}

void ClientActionManager::HoldExecution(bool hold)
{
    // Keeps Step() from starting anything new, though it still carries out an abort or a pause.
    isHolding = hold;
    if (!hold) RequestUpdate();
}

void ClientActionManager::AbortExecution(Callback onAborted)
{
    isAborting = true;
    ++abortCount;
    if (onAborted) abortCallbacks.push_back(std::move(onAborted));
    // With nothing in progress the callbacks run before this call returns. Otherwise a later step
    // runs them, once a playing reaction has ended.
    if (!IsProcessing()) return OnExecutionAborted();
    Log::Verbose("{0} Aborting processing...", LOG_PREFIX());
    if (!currentReaction) RequestUpdate();
}

void ClientActionManager::AbortForUpdate(std::function<void(AbortResult)> onAborted)
{
    // The lambda is made before AbortExecution() counts, hence the + 1. From 4, the first call
    // keeps 5. If a second raises the count to 6 before the callbacks run, the first reports
    // Overtaken and the second gets the real result.
    AbortExecution([self = Ref(this), abort = abortCount + 1, reset = resetCount, onAborted] {
        if (!self || self->abortCount != abort || self->resetCount != reset) return onAborted(AbortResult::Overtaken);
        // Uses the flag up. An overtaken abort returns earlier and leaves it for the one that
        // counts.
        onAborted(std::exchange(self->shouldResetAfterAbort, false) ? AbortResult::Touched : AbortResult::Stopped);
    });
}

void ClientActionManager::OnExecutionAborted()
{
    Log::Verbose("{0} Aborted processing", LOG_PREFIX());
    processing = isHolding = false;
    DropReaction();
    SettlePause();
    UpdateMapBlock();
    // The list is emptied before the loop, so a callback may abort again or close the pump without
    // disturbing it.
    for (const Callback& onAborted : std::exchange(abortCallbacks, {})) onAborted();
}

/// The abort has ended in another way than by its step.
void ClientActionManager::ReleaseAbortCallbacks()
{
    // Posted rather than called, as Reset() and Close() are not finished yet. Without this,
    // whoever waits for the abort would never hear of it.
    for (Callback& onAborted : std::exchange(abortCallbacks, {})) Loop::Current().Post(std::move(onAborted));
}
