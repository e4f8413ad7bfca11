/*
 * Moves a match to a chosen command by taking a state at or before it and simulating the rest.
 * SeekToCommand first has waiting actions aborted; SeekToCommandImmediate then picks the state to
 * start from, resets the pump, blocks game input and simulates. Going back keeps the state that
 * was left in targetGameState, which ApplyTargetState can put in place again. Seeks are numbered,
 * so that only the newest one releases the input and reports its end.
 */
#include "client/core/GameManager.h"
#include "client/input/InputManager.h"
#include "client/session/ClientActionManager.h"
#include "client/session/ClientBase.h"
#include "client/session/FreeLater.h"
#include "client/ui/popups/PopupManager.h"
#include "client/ui/text/Localization.h"
#include "logic/engine/ActionManagerUtils.h"
#include "logic/model/GameState.h"
#include "logic/model/bytes/Serialization.h"

// Going to another command of the match: from the nearest state before it, the rest is run without being shown.

void ClientBase::SeekToCommand(uint16_t commandIndex, SeekCompletion onComplete)
{
    // Replaced by an empty function, so that every path below can call it without a check.
    if (!onComplete) onComplete = [](bool) {};
    if (actionManager && actionManager->IsAborting()) {
        Log::Error("Cannot rewind while the action manager is aborting");
        return onComplete(false);
    }
    if (!HasQueuedActions()) return SeekToCommandImmediate(commandIndex, onComplete);
    // The seek waits until the running actions are aborted. If it may not go on then, the caller
    // still hears false.
    WhenAborted([this, commandIndex, onComplete](bool mayGoOn) {
        mayGoOn ? SeekToCommandImmediate(commandIndex, onComplete) : onComplete(false);
    });
}

void ClientBase::SeekToCommandImmediate(uint16_t commandIndex, SeekCompletion onComplete)
{
    if (!onComplete) onComplete = [](bool) {};
    const Ref pump = actionManager.get();
    // A state left by an earlier seek is put back first, so that position and command count below
    // are taken from it.
    ApplyTargetState();
    if (!pump || !initialGameState) return onComplete(false);
    Log::Info("{0} Rewinding to command {1}, (last processed command {2}, command stack count {3}, lastseencommand {4}, "
              "actionmanager lastseencommand {5})",
              LOG_PREFIX, commandIndex, currentGameState->CurrentCommand, currentGameState->CommandStack.size(),
              GetLastSeenCommand(), pump->LastSeenCommand);

    const auto commandCount = static_cast<uint16_t>(currentGameState->CommandStack.size());
    // Kept within the match: with a start at command 1 and 20 commands, a wish for 0 becomes 1 and
    // one for 50 becomes 20.
    const uint16_t wanted = std::min(std::max(commandIndex, initialGameState->CurrentCommand), commandCount);
    const bool isUpToDate = BringStateUpToDate();
    // Read after the waiting actions have run.
    const uint16_t position = currentGameState->CurrentCommand;
    const int32_t nearestKeyFrame = keyFrames.GetCommandIndexAtTurn(keyFrames.GetCachedTurnBeforeCommand(wanted));
    // The present state is replaced if it is broken, lies past the goal, or a key frame is nearer.
    // From 10 to 40 with a frame at 30, only 10 commands are left to simulate instead of 30; with
    // a frame at 8, it goes on from 10.
    if (!isUpToDate || wanted < position || nearestKeyFrame > position) {
        auto left = std::exchange(currentGameState, std::make_unique<GameState>(RestoreStateBefore(wanted)));
        // Worth keeping only when it is whole and lies ahead of the goal. Otherwise left still
        // owns it, and FreeLater gets it.
        if (isUpToDate && wanted < position) targetGameState = std::move(left);
        FreeLater(std::move(left));
        // The restored state is whole again, so the mark is lifted, unless the session has given
        // up.
        isStateBroken = hasGivenUp;
    }
    CreateOrResetActionManager(currentGameState->CurrentCommand);

    seekBlock = InputManager::Block(InputManager::GameInputs);
    const bool isThereAlready = isUpToDate && wanted == position;
    // If seek 4 starts while seek 3 runs, the end of 3 finds seekCount at 4 and leaves the block
    // to the newer one. The pump is tested before any member is read.
    const auto end = [this, pump, seek = ++seekCount, isThereAlready, onComplete](bool hasArrived) {
        const bool isNewest = pump && seek == seekCount;
        if (isNewest) seekBlock.End();
        if (isNewest && hasArrived) OnSeekEnded(isThereAlready);
        onComplete(hasArrived && pump);
    };
    // The distance is 0 if the state is already there; the end is still reported through the same
    // callback.
    GameManager::Simulate(*pump, wanted - currentGameState->CurrentCommand, end);
}

/// Runs the actions that wait, unseen. False when the state is of no use afterwards.
bool ClientBase::BringStateUpToDate()
{
    // A broken state is not run any further; a seek replaces it with a restored one.
    if (isStateBroken) return false;
    try {
        return ActionManagerUtils::PerformAllQueuedActions(*currentGameState);
    } catch (const std::exception& error) {
        Log::Error("Failed to bring state up to date with {0}", error);
        isStateBroken = true;
        return false;
    }
}

GameState ClientBase::RestoreStateBefore(uint16_t commandIndex) const
{
    // A negative turn means that no key frame comes before the command, so the start of the match
    // is used.
    const int32_t turn = keyFrames.GetCachedTurnBeforeCommand(commandIndex);
    GameState state = turn < 0 ? initialGameState->Copy()
                               : SerializationHelpers::FromByteArray<GameState>(keyFrames.GetKeyFrameAtTurn(turn)).value();
    // The restored state needs the full stack, as the commands after it are the ones to be
    // simulated.
    state.CommandStack = currentGameState->CommandStack;
    // Before its first command a match has no phase of its own, and would be taken for a new one.
    if (state.CurrentCommand == 0) state.CurrentState = currentGameState->CurrentState;
    Log::Verbose("{0} Seeking from command {1} to {2}", LOG_PREFIX, state.CurrentCommand, commandIndex);
    return state;
}

void ClientBase::OnSeekEnded(bool wasThereAlready)
{
    if (actionManager->IsProcessing()) return actionManager->ForceUpdate(); // somebody has resumed it meanwhile
    // No command was simulated in this case, so the seen command and the update are set here.
    if (!wasThereAlready) return;
    SetLastSeenCommand(currentGameState->CurrentCommand);
    OnStateUpdated(StateUpdateReason::ReplayFinished, false);
}

/// Until the worker is done, seeks use those that playing and seeking have left.
Task<> ClientBase::TakeAllKeyFrames()
{
    std::stop_source leaving;
    const Token endsWithTheReplay([&leaving] { leaving.request_stop(); });
    // The worker plays through a copy, because the live state goes on changing while it runs.
    GameState copy = initialGameState->Copy();
    copy.LoadCommandStack(currentGameState->GetCommandStack());
    auto running = OnWorker([state = std::make_shared<GameState>(std::move(copy)), stop = leaving.get_token()] {
        return KeyFrameCache::OfWholeMatch(*state, stop);
    });
    keyFrames = co_await running;
}

void ClientBase::EndReplayAtFailure()
{
    // With 7 as the last seen command, the stack is cut to 6 and the replay ends there. The
    // maximum keeps 0 from wrapping around and gives an empty stack.
    const size_t sound = std::max<size_t>(actionManager->LastSeenCommand, 1) - 1;
    isStateBroken = true;
    // The kept state may lie past the cut, so it must not be applied any more.
    ClearTargetState();
    if (sound >= currentGameState->CommandStack.size()) return;
    currentGameState->CommandStack.resize(sound);
    const bool isFirst = failures.empty(); // a seek is stricter than the pump, and may stumble earlier
    ++failures[sound];
    if (isFirst) PopupManager::ShowErrorPopup(Localization::Get("misc.errorloadinggame"));
}

void ClientBase::ClearTargetState() { FreeLater(std::move(targetGameState)); }

bool ClientBase::ShouldApplyTargetState() const
{
    return targetGameState && targetGameState->CurrentCommand == actionManager->LastSeenCommand;
}

void ClientBase::ApplyTargetState()
{
    if (!targetGameState) return;
    // Moved out first, so that targetGameState is already empty while the update runs and a nested
    // call returns at once.
    const std::unique_ptr<GameState> target = std::move(targetGameState);
    // Read before the state is moved away; the seen command is set from it at the end.
    const uint16_t reached = target->CurrentCommand;
    target->CommandStack = currentGameState->CommandStack; // more may have come meanwhile
    if (target->CurrentState == GameState::State::Unknown) target->CurrentState = currentGameState->CurrentState;
    Log::Verbose("Setting target state. Should continue {0}", target->HasQueuedCommands());
    UpdateGameStateImmediate(std::move(*target), StateUpdateReason::ReplayFinished);
    SetLastSeenCommand(reached);
}
