/*
 * Swaps the whole match state of a session and brings the pump, the seen marks, popups and map in
 * line with it. A new state comes as server bytes, from a save or as a copy; UpdateGameState first
 * has running actions aborted, then UpdateGameStateImmediate does the swap, chooses how far the
 * viewer has seen and rebuilds the pump. If commands are still unseen it seeks back to the seen
 * one, and OnStateUpdated then draws and resumes. Resets fetch a state and send it down the same
 * path. The order inside the swap matters, since several steps compare the old state with the new.
 */
#include "base/Clock.h"
#include "client/core/GameManager.h"
#include "client/core/storage/DiskSerializationHelpers.h"
#include "client/core/storage/SyncedGame.h"
#include "client/hud/notifications/NotificationManager.h"
#include "client/mapview/MapRenderer.h"
#include "client/platform/analytics/AnalyticsManager.h"
#include "client/session/ClientActionManager.h"
#include "client/session/ClientBase.h"
#include "client/session/FreeLater.h"
#include "client/session/reactions/story/ResignReaction.h"
#include "client/session/saves/SessionRecords.h"
#include "client/ui/popups/PopupManager.h"
#include "client/ui/text/Localization.h"
#include "logic/engine/ActionBase.h"
#include "logic/queries/PlayerExtensions.h"
#include "stage/core/Frame.h"

#include <charconv>

// The one way by which a session gets another state.

namespace {

GameState DecodeState(std::span<const uint8_t> bytes)
{
    // Throws on undecodable bytes, so callers fail before they have stopped a pump or replaced a
    // state.
    std::optional<GameState> state = SerializationHelpers::FromByteArray<GameState>(bytes);
    if (!state) throw DerevuvoException("These bytes hold no match");
    return std::move(*state);
}

void DescribeForCrashes(const GameSettings& settings, StateUpdateReason reason)
{
    if (reason == StateUpdateReason::GameJoined || reason == StateUpdateReason::GameCreated)
        AnalyticsManager::SetCrashMetaData("last_opened_game_frame", Frame::Number());
    AnalyticsManager::SetCrashMetaData("game_mode", EnumText(settings.baseGameMode));
    AnalyticsManager::SetCrashMetaData("game_type", EnumText(settings.gameType));
}

/// As far as it is shown, which the server's list may be ahead of.
bool PlaysOnline(ClientBase& session)
{
    // Reads the session's state at the moment of the call, so asking before and after a swap tells
    // whether the viewer dropped out in between.
    const bool isOnline = session.clientType == ClientBase::ClientType::Remote;
    const PlayerState* const player = isOnline ? session.GetCurrentLocalPlayer() : nullptr;
    return player && !player->AutoPlay && PlayerExtensions::IsAlive(*player, *session.GetGameState());
}

/// The match was in doubt, and goes on whatever it was doing.
bool IsFreshStart(StateUpdateReason reason)
{
    using enum StateUpdateReason;
    return reason == Unknown || reason == InvalidCommand || reason == StateReset || reason == Reconnect;
}

} // namespace

void ClientBase::UpdateGameState(std::span<const uint8_t> serializedGameState, StateUpdateReason reason)
{
    UpdateGameState(DecodeState(serializedGameState), reason);
}

void ClientBase::UpdateGameState(GameState state, StateUpdateReason reason)
{
    AnalyticsManager::SetCrashMetaData("update_game_state_frame", Frame::Number());
    AnalyticsManager::SetCrashMetaData("update_game_state_reason", EnumText(reason));
    Log::Verbose("{0} Updating GameState... (Reason: {1})", LOG_PREFIX, reason);
    // With an idle pump there is nothing to wait for, and the swap happens within this call.
    if (!HasQueuedActions()) return UpdateGameStateImmediate(std::move(state), reason);
    if (!IsOfThisMatch(state)) return; // no reason to stop this one
    // std::function needs a copyable callable, so the state travels in a shared_ptr rather than
    // being copied itself.
    WhenAborted([this, waiting = std::make_shared<GameState>(std::move(state)), reason](bool mayGoOn) {
        // Must come before any use of the session, which may no longer exist when the answer is
        // false.
        if (!mayGoOn) return;
        const Ref pump = *actionManager;
        const uint32_t resetsBefore = pump->ResetCount();
        UpdateGameStateImmediate(std::move(*waiting), reason);
        // A pump that is gone or has been reset shows that the swap went through. Otherwise the
        // update was turned away, and the aborted pump has to be set up again at its own position
        // or the match would stand still.
        if (!pump || pump->ResetCount() != resetsBefore) return;
        // It was one too many in this frame: the old state plays on.
        CreateOrResetActionManager(pump->LastSeenCommand);
        pump->Resume();
    });
}

/// Stops the pump. With false, something newer has taken the caller's place, and the session may be gone.
void ClientBase::WhenAborted(std::function<void(bool)> goOn)
{
    using Result = ClientActionManager::AbortResult;
    Log::Verbose("{0} State is processing, aborting action manager {0}...", LOG_PREFIX);
    actionManager->AbortForUpdate([this, goOn](Result result) {
        // The position moved on after the abort, so the waiting state is dropped and a new one
        // fetched; goOn then hears false.
        if (result == Result::Touched) {
            Log::Verbose("ActionManager has been touched after abort, resetting state {0}", gameId);
            ResetGameState(StateUpdateReason::Unknown);
        }
        goOn(result == Result::Stopped);
    });
}

void ClientBase::UpdateGameStateImmediate(std::span<const uint8_t> serializedGameState, StateUpdateReason reason)
{
    UpdateGameStateImmediate(DecodeState(serializedGameState), reason);
}

void ClientBase::UpdateGameStateImmediate(GameState state, StateUpdateReason reason)
{
    // The match is checked first, so a foreign state does not use up one of the frame's updates.
    // Both checks come before anything is changed.
    if (!IsOfThisMatch(state) || !CountStateUpdate()) return;
    DescribeForCrashes(state.Settings, reason);
    Log::Info("{0} Updating GameState... (Reason: {1})", LOG_PREFIX, reason);
    // Running actions work on the state that would be replaced; UpdateGameState is the entry that
    // waits for them.
    if (HasQueuedActions())
        throw DerevuvoException(
            Format("Can't do an immediate game state update while the actionmanager is processing, replaying {0}", IsRecap()));
    Log::Verbose("New gamestate has {0} pending actions and {1} pending command triggers", state.ActionStack.size(),
                 state.pendingCommandTriggers.size());

    // Has to be asked before the swap; the answer is compared with the new state further down.
    const bool wasPlaying = isReady && IsCurrent() && PlaysOnline(*this);
    // Needs the old command list, so it precedes the exchange, and it lowers the marks that
    // ChooseLastSeenCommand reads afterwards.
    ForgetLostCommands(state);
    FreeLater(std::exchange(currentGameState, std::make_unique<GameState>(std::move(state))));
    ClearTargetState();                          // it belongs to the state that has gone
    if (IsFreshStart(reason)) keyFrames.Clear(); // and these may come of a command that the server has refused
    // A state that got this far lifts the standstill set by ShowResetFailedPopup.
    isStateBroken = hasGivenUp = false;
    const uint16_t newest = currentGameState->CurrentCommand;
    // The new state may be shorter than what was seen: with a mark of 12 and 10 commands run, 10
    // is taken.
    const uint16_t seen = std::min(newest, ChooseLastSeenCommand(reason));
    CreateOrResetActionManager(seen);

    const Ref pump = *actionManager;
    if (reason == StateUpdateReason::InvalidCommand || reason == StateUpdateReason::StateReset) PopupManager::RemoveAllPopups();
    if (!pump) return;
    // With 14 commands run and 11 seen, the state is taken back to 11 and the remaining 3 are
    // played. This needs the initial state; without it the new state is shown as it is.
    if (seen < newest && initialGameState)
        SeekToCommand(seen, [this, reason](bool hasArrived) {
            if (hasArrived) OnStateUpdated(reason, true);
        });
    else {
        if (wasPlaying && !PlaysOnline(*this)) ResignReaction::TellOfUnseenEnd();
        OnStateUpdated(reason, reason != StateUpdateReason::ReplayFinished && currentGameState->HasQueuedCommands());
    }
}

bool ClientBase::IsOfThisMatch(const GameState& state) const
{
    // The seed identifies the match. A session without a state accepts whichever comes first.
    if (!currentGameState || currentGameState->Seed == state.Seed) return true;
    Log::Error("Trying to update game state with state from a different game");
    return false;
}

/// False when there were too many in this frame: one update may lead to the next.
bool ClientBase::CountStateUpdate()
{
    // The first update of a new frame restarts the count. With a limit of 3, two updates in a
    // frame pass and the third is refused.
    if (std::exchange(lastStateUpdateFrame, Frame::Number()) != Frame::Number()) stateUpdateCount = 0;
    return ++stateUpdateCount < MAX_STATE_UPDATES_PER_FRAME;
}

/// What was shown counts as far as both lists agree: in the place of a lost order may stand something that is still to be seen.
void ClientBase::ForgetLostCommands(const GameState& fromServer)
{
    if (!unconfirmedFrom) return;
    const Commands &ours = currentGameState->CommandStack, &theirs = fromServer.CommandStack;
    // Commands before unconfirmedFrom need no comparing. If it is 5, both lists hold the same
    // command at 5 and differ at 6, agreed ends at 6 and a mark of 8 falls to 6. The exchange
    // clears it, so the next update does not compare again.
    int32_t agreed = *std::exchange(unconfirmedFrom, std::nullopt);
    while (agreed < std::min(std::ssize(ours), std::ssize(theirs)) && AreSame(*ours[agreed], *theirs[agreed])) ++agreed;
    // Both marks are lowered, as either may be chosen later; min keeps a smaller one where it is.
    for (uint16_t* const seen : {&lastSeenCommand, &actionManager->LastSeenCommand})
        *seen = static_cast<uint16_t>(std::min<int32_t>(*seen, agreed));
}

// Called after the swap, so CurrentCommand is the new state's.
uint16_t ClientBase::ChooseLastSeenCommand(StateUpdateReason reason) const
{
    using enum StateUpdateReason;
    // Everything counts as seen here, so nothing is played again.
    if (reason == GameJoined || reason == ReplayFinished || reason == InvalidCommand || reason == StateReset)
        return currentGameState->CurrentCommand;
    // The pump's own position is the freshest while it is running; without a pump the session's
    // mark serves.
    if (actionManager && (reason == PlayerResigned || reason == PlayerKicked || reason == ValidCommand))
        return actionManager->LastSeenCommand;
    return GetLastSeenCommand();
}

void ClientBase::OnStateUpdated(StateUpdateReason reason, bool hasUnseenCommands)
{
    // A session in the background keeps its new state but draws and resumes nothing.
    if (!IsCurrent()) return;
    const Ref pump = *actionManager;
    Log::Info("{0} State updated: {1}, position {2}/{3}", LOG_PREFIX, reason, pump->LastSeenCommand,
              currentGameState->CommandStack.size());
    if (MapRenderer* const map = MapRenderer::Current()) map->RenderMap();
    PopupManager::CloseLapsed();
    if (IsFreshStart(reason)) {
        NotificationManager::UpdateIngameAlert();
        RefreshWallets();
    }
    // A fresh start resumes even with nothing unseen, because the pump was stopped on the way;
    // other updates need unseen commands and no replay.
    if (pump && isReady && (IsFreshStart(reason) || (hasUnseenCommands && !IsReplay()))) pump->Resume();
}

// ---- Resets

void ClientBase::ResetGameState(StateUpdateReason reason)
{
    if (IsReplay() || !currentGameState) return;
    Log::Info("{0} Resetting GameState to latest, reason: {1}...", LOG_PREFIX, reason);
    if (clientType != ClientType::Remote) return ResetFromDisk(reason);
    // A running request blocks another only for RESET_RETRY_TIME, so one that hangs cannot prevent
    // resets for good.
    if (!resetTask.IsDone() && Clock::Seconds() - lastResetTime < RESET_RETRY_TIME)
        return Log::Info("{0} Reset already in progress, skipping...", LOG_PREFIX);
    lastResetTime = Clock::Seconds();
    ResetFromServer(reason);
}

void ClientBase::ResetFromDisk(StateUpdateReason reason)
{
    // A save still being written would otherwise be missed, and an older state loaded.
    WaitForSaves();
    const std::filesystem::path file = GetSavePath(gameId);
    std::optional<GameState> saved;
    std::vector<uint16_t> seen;
    if (clientType == ClientType::Local) {
        if (auto data = DiskSerializationHelpers::FromLZ4CompressedDisk<LocalGameData>(file))
            saved = std::move(data->currentGameState);
    } else if (auto data = DiskSerializationHelpers::FromLZ4CompressedDisk<HotseatGameData>(file)) {
        saved = std::move(data->currentGameState);
        seen = std::move(data->lastSeenCommands);
        // One mark for each player: missing ones become 0 and surplus ones are cut off.
        seen.resize(saved->PlayerStates.size());
    }
    // A save that does not fit the initial state, or an update that throws here, ends at the popup
    // below.
    if (saved && IsPlayable(*initialGameState, *saved)) try {
            lastSeenCommands = savedSeenCommands = seen;
            return UpdateGameState(std::move(*saved), reason);
        } catch (const std::exception& error) {
            Log::Error("{0} {1}", LOG_PREFIX, error);
        }
    Log::Error("{0} Failed to reset state for {1}", LOG_PREFIX, file.string());
    ShowResetFailedPopup();
}

/// From here on nothing is played or saved: the file is all that is left of the match.
void ClientBase::ShowResetFailedPopup()
{
    isStateBroken = true;
    // Repeated failures show one popup, until a successful update clears the flag.
    if (std::exchange(hasGivenUp, true)) return;
    PopupManager::ShowErrorPopup(Localization::Get("misc.resetfailed"), GameManager::ReturnToMenu);
}

void ClientBase::OnLocalGameChanged(const SyncedGame& game)
{
    if (game.id == gameId && !isSessionEnded) ResetGameState(StateUpdateReason::StateReset);
}

// ---- For developers

void ClientBase::CmdSaveState(Arguments) { SaveSession(gameId, false); }

void ClientBase::CmdCommandHistory(Arguments) const
{
    if (!currentGameState) return;
    for (size_t i = 0; const auto& command : currentGameState->CommandStack) Log::Info("CMD{0:000}: {1}", i++, *command);
    for (size_t i = 0; const auto& action : currentGameState->ActionStack) Log::Info("ACT{0:000}: {1}", i++, *action);
}

void ClientBase::CmdGoToCommand(Arguments arguments)
{
    if (arguments.empty()) return Log::Info("Insufficient parameters, please enter a command to run from, eg: cl_replayfrom 0");
    const char* const end = arguments[0].data() + arguments[0].size();
    uint16_t commandIndex = 0;
    // The whole argument must be a number that fits 16 bits: "12x" and "70000" are both ignored.
    if (const auto [stop, error] = std::from_chars(arguments[0].data(), end, commandIndex); error != std::errc() || stop != end)
        return;
    SeekToCommand(commandIndex, [this](bool hasArrived) {
        if (!hasArrived) return;
        if (MapRenderer* const map = MapRenderer::Current()) {
            map->Clear();
            map->RenderMap();
        }
        RefreshWallets();
        actionManager->Resume();
    });
}

void ClientBase::CmdForceStateUpdate(Arguments)
{
    if (!currentGameState) return;
    Log::Info("Forcing state update at last seen command: {0}", actionManager->LastSeenCommand);
    // A copy is needed because the update replaces the state it comes from. This reason counts all
    // commands as seen and closes popups.
    UpdateGameState(currentGameState->Copy(), StateUpdateReason::InvalidCommand);
}
