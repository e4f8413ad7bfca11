#include "client/session/ClientBase.h"

#include "client/core/GameManager.h"
#include "client/core/events/BackendEvents.h"
#include "client/core/events/GameEvents.h"
#include "client/core/events/ResourceEvents.h"
#include "client/core/settings/SystemManager.h"
#include "client/mapview/MapRenderer.h"
#include "client/mapview/icons/WorldIconContainer.h"
#include "client/session/ClientActionManager.h"
#include "client/session/FreeLater.h"
#include "logic/model/GameState.h"
#include "logic/model/players/PlayerData.h"

// A session from beginning to end, and what it does when its pump starts, stops or stumbles.

namespace {

constexpr std::string_view CLIENT_NAMES[] = {"LocalClient", "RemoteClient", "HotseatClient", "ReplayClient"};
constexpr int32_t MOST_FAILURES = 3; // at one command

/// The last command was one of the many of a computer player, who is still to move. Nature's turn counts as the end of the one before.
bool IsWithinComputerTurn(const GameState& state)
{
    if (state.CurrentCommand == 0 || state.CurrentState == GameState::State::Ended) return false;
    const CommandBase& last = *state.CommandStack.at(state.CurrentCommand - 1);
    const PlayerState* const player = state.TryGetPlayer(last.PlayerId);
    if (!player || !player->AutoPlay || last.GetCommandType() == CommandType::Resign) return false; // a person gave it
    return state.CurrentPlayer() == player->Id || state.CurrentPlayer() == PlayerState::NATURE_PLAYER_ID;
}

} // namespace

ClientBase::ClientBase(ClientType clientType, BackendAdapter* backend) : clientType(clientType), backend(backend)
{
    Log::Info("{0} {1} ready", LOG_PREFIX, CLIENT_NAMES[static_cast<size_t>(clientType)]);
}

ClientBase::~ClientBase()
{
    LetGo();
    Reset();
}

bool ClientBase::IsCurrent() const { return GameManager::Client() == this; }
bool ClientBase::IsRecap() const { return actionManager && actionManager->IsRecap(); }
bool ClientBase::HasQueuedActions() const { return actionManager && actionManager->IsProcessing(); }

bool ClientBase::IsWaitingForCommand()
{
    if (isWaitingForServer || isStateBroken) return true;
    return HasQueuedActions() && !actionManager->IsWaitingForCommandTrigger(GetCurrentLocalPlayer()->Id);
}

void ClientBase::Reset()
{
    if (actionManager) actionManager->Close();
    FreeLater(std::move(actionManager));
    for (auto* state : {&initialGameState, &currentGameState, &targetGameState, &lastTurnGameState}) FreeLater(std::move(*state));
    isReady = isSessionEnded = false;
    lastSeenCommand = 0;
    lastSeenCommands.clear();
    lastStateUpdateFrame = -1;
    takingKeyFrames.Stop();
    keyFrames.Clear();
    seekBlock.End();
    olderSaves.clear();
    hasInitializedSaveData = isSaveDue = isStateBroken = hasGivenUp = false;
    failures.clear();
    hearsOfOtherDevices.End();
    isUploadingHighscore = hasUploadedHighScore = false;
    resetTask = {};
    unconfirmedFrom.reset();
    lostCommand = nullptr;
    sendingOrders.Stop();
    DropOrders();
}

void ClientBase::EndSession()
{
    if (IsReplay()) return Log::Info("EndSession");
    Log::Info("{0} Marking session as ended: {1}", LOG_PREFIX, gameId);
    const bool isAttempt = clientType == ClientType::Local && currentGameState && currentGameState->IsWeeklyChallenge();
    if (isAttempt) SaveSession(gameId, false); // with its last moves, until the server has decided on them
    isSessionEnded = true;
    if (isAttempt) return;
    if (clientType == ClientType::Remote)
        ReportParticipationDone();
    else if (const std::filesystem::path file = GetSavePath(gameId); file != GetUsualSavePath(gameId))
        DeleteSave(file); // it is another account's
    else if (clientType == ClientType::PassAndPlay)
        DeletePassAndPlayGame(gameId, false);
    else if (currentGameState && !IsDebugSession())
        DeleteSinglePlayerGame(gameId, false);
}

void ClientBase::Disconnect()
{
    if (IsReplay()) return takingKeyFrames.Stop();
    const bool isRemote = clientType == ClientType::Remote;
    Log::Info(isRemote ? "{0} Disconnected from remote server" : "{0} Disconnected from local server", LOG_PREFIX);
    if (isRemote && currentGameState && !IsDebugSession()) UnsubscribeFromGame();
    if (isRemote && !keptOrders.empty()) BackendEvents::OnOrderLost.Raise(gameId);
    if (!isRemote || !IsDebugSession()) SaveSession(gameId, false);
    WaitForSaves();
    Reset();
    if (!IsCurrent()) return;
    Log::Info("{0} Disconnected from server", LOG_PREFIX);
    GameEvents::OnSessionEnded.Raise();
}

// ---- The pump

void ClientBase::CreateOrResetActionManager(uint16_t lastSeen)
{
    seekBlock.End();
    if (actionManager)
        actionManager->Reset(*currentGameState);
    else {
        actionManager = std::make_unique<ClientActionManager>(*currentGameState, *this);
        actionManager->OnStartedProcessing = [] { GameEvents::OnStartedProcessing.Raise(); };
        actionManager->OnFinishedProcessing = [this] { OnFinishedProcessing(); };
        actionManager->ShouldInterruptCommand = [this] { return ShouldApplyTargetState(); };
        actionManager->OnInterruptCommand = [this] { OnInterruptCommand(); };
    }
    actionManager->LastSeenCommand = lastSeen;
}

void ClientBase::OnInterruptCommand()
{
    const Ref pump = *actionManager;
    ApplyTargetState();
    if (pump) pump->Resume();
}

void ClientBase::OnFinishedProcessing()
{
    if (isStateBroken || actionManager->IsAborting()) return; // another state is on its way, or the match is being left
    if (ShouldApplyTargetState()) ApplyTargetState();
    if (!IsCurrent() || !currentGameState) return;
    const bool isDue = isSaveDue || !HasLocalAI() || !IsWithinComputerTurn(*currentGameState);
    if (isDue && !IsReplay() && !SystemManager::IsSwitch()) SaveSession(gameId, true);
    if (!WorldIconContainer::HasActiveScoreAnimation()) RefreshWallets(); // else the last one to land does it
    GameManager::Instance()->TryCreateAndExecuteAICommands();
}

void ClientBase::RefreshWallets()
{
    if (const PlayerState* const player = GetCurrentLocalPlayer()) ResourceEvents::OnRefreshWallets.Raise(player->Id);
}

/// A match that a reaction has stumbled over is whole: it is saved with all its actions run, and so comes back past that place. One
/// that is half changed comes back as it was last saved.
void ClientBase::OnStepFailed(bool hasBrokenState)
{
    const Ref pump = *actionManager;
    if (IsReplay() && !hasBrokenState && pump->IsProcessing()) return pump->ForceUpdate(); // it has nothing to come back from
    isStateBroken |= hasBrokenState;
    isSaveDue = true;
    try {
        pump->EndRecap();
        if (pump) pump->StopProcessing();
    } catch (const std::exception& error) {
        Log::Error("{0} {1}", LOG_PREFIX, error);
    }
    if (!pump) return;
    if (!MapRenderer::Current()) {
        Log::Error("State not initialized properly, exiting game (gamestate {0}, maprenderer {1}", true, false);
        return GameManager::ReturnToMenu();
    }
    if (isStateBroken && IsReplay()) return EndReplayAtFailure();
    if (isStateBroken && ++failures[pump->LastSeenCommand] >= MOST_FAILURES) return ShowResetFailedPopup();
    ResetGameState(StateUpdateReason::StateReset);
}
