#include "backend/client/BackendAdapter.h"
#include "base/Clock.h"
#include "client/core/GameManager.h"
#include "client/core/events/BackendEvents.h"
#include "client/core/events/GameEvents.h"
#include "client/core/storage/DiskSerializationHelpers.h"
#include "client/online/lists/Participators.h"
#include "client/online/lists/RemoteGameDataManager.h"
#include "client/online/signin/AccountManager.h"
#include "client/platform/analytics/AnalyticsManager.h"
#include "client/session/ClientActionManager.h"
#include "client/session/ClientBase.h"
#include "client/session/replay/ReplaysManager.h"
#include "client/session/saves/SessionRecords.h"
#include "client/ui/popups/PopupManager.h"
#include "client/ui/screens/NetworkUtils.h"
#include "client/ui/screens/UIManager.h"
#include "client/ui/text/Localization.h"
#include "logic/match/GameStateUtils.h"
#include "logic/match/ResignCommand.h"
#include "logic/model/players/PlayerDataUtils.h"

// What a session asks of the server. After each wait, a pump that is still there means that it is still the same match.

namespace {

constexpr const char *FAILED_COMMAND_POPUP_ID = "failedcommand", *OUT_OF_SYNC_POPUP_ID = "outofsync";

void ShowOnce(const char* identifier, const PopupManager::BasicPopupData& data, std::function<void()> ifUnread = {},
              std::function<bool()> isStillAsked = {})
{
    if (PopupManager::IsPopupShowing<BasicPopup>(identifier)) return;
    BasicPopup& popup = PopupManager::GetBasicPopup(data);
    popup.identifier = identifier;
    popup.IsUnskippable = true; // or a unit that is selected after its move would press the first button unread
    popup.SweptCallback = std::move(ifUnread);
    popup.StillAsked = std::move(isStillAsked);
    popup.Show();
    popup.RefusePresses();
}

const std::vector<uint8_t>& NewestStateOf(const GameViewModel& game)
{
    const bool hasBegun = game.CurrentGameStateData && !game.CurrentGameStateData->empty();
    return hasBegun ? *game.CurrentGameStateData : game.InitialGameStateData.value();
}

/// For requests whose answer changes nothing here. It outlives the session.
template<class Response> Task<> LogFailureOf(std::string_view what, Task<Response> request)
{
    try {
        const Response response = co_await request;
        if (!response.Success) Log::Warning("{0} failed with {1}", what, response.ErrorCode);
    } catch (const std::exception& error) {
        Log::Warning("{0} failed with {1}", what, error);
    }
}

Task<std::optional<GameSummaryViewModel>> AskForSummary(BackendAdapter& backend, Guid id)
{
    auto asking = backend.GetGameSummaryViewModelByIdHttp({id});
    const ServerResponse<GameSummaryViewModel> response = co_await asking;
    co_return response.Success ? response.Data : std::nullopt;
}

bool IsLeavingMatch() { return !GameManager::Instance() || !GameManager::Instance()->IsLevelLoaded(); }

/// It outlives the session: who has left the match meanwhile hears that the order did not arrive.
Task<> TellWhoHasLeft(PendingResponse<ResponseViewModel> sending, Guid id, Ref<ClientActionManager> pump,
                      Event<Guid>& loss = BackendEvents::OnOrderLost)
{
    bool hasArrived = false;
    try {
        const ServerResponse<ResponseViewModel> response = co_await sending;
        hasArrived = response.Success;
    } catch (const Cancelled&) {
        co_return; // the game ends
    } catch (const std::exception& error) {
        Log::Warning("An order was lost: {0}", error);
    }
    if (!hasArrived && (!pump || IsLeavingMatch())) loss.Raise(id);
}

/// The server has the match no longer, so there is nothing to try again.
bool TellIfGone(const Response auto& response)
{
    if (response.ErrorCode != ErrorCode::GameNotFound || !GameManager::GetGameState()) return false;
    BackendEvents::OnOpenMatchGone.Raise(GameManager::Client()->CurrentGameId());
    return true;
}

bool IsInLevel() { return UIManager::Exists() && UIManager::Instance->type == UIManager::Type::Ingame; }

} // namespace

// ---- Opening and leaving

Task<bool> ClientBase::OpenOnlineSession(Guid id)
{
    account = AccountManager::PlayerAccountId();
    try {
        co_return co_await JoinOnlineGame(id);
    } catch (const std::exception& error) {
        Log::Error("{0}", error);
        GameManager::GetAnalyticsManager().SendEvent(
            IsReplay() ? "ReplayLoadFailure" : "GameLoadFailure",
            {{"error", error}, {"gameId", id}, {"version", VersionManager::SemanticVersion()}});
    }
    Reset();
    PopupManager::ShowErrorPopup(Localization::Get("misc.errorloadinggame"));
    co_return false;
}

Task<bool> ClientBase::JoinOnlineGame(Guid id)
{
    auto joining = IsReplay() ? backend->SpectateGameHttp({id}) : backend->JoinGameHttp({id});
    const ServerResponse<GameViewModel> joined = co_await joining;
    if (!joined.Success) {
        PopupManager::ShowErrorPopup(Localization::GetErrorMessage(joined));
        co_return false;
    }
    if (!IsReplay()) GameManager::GetAnalyticsManager().SendEvent("open_multiplayer_game", {{"id", id}});
    const GameViewModel& game = joined.Data.value();
    LogFailureOf("SubscribeToGame", backend->SubscribeToGame({id, SubscriptionType::Game}));
    Token unsubscribes([this] { UnsubscribeFromGame(); }); // unless it opens
    AnalyticsManager::SetCrashMetaData("game_id", id.ToString());

    int32_t version = 0;
    std::optional<GameState> initial =
        SerializationHelpers::FromByteArray<GameState>(game.InitialGameStateData.value(), &version);
    if (TryHandleGameReadError(initial.has_value(), version)) co_return false;

    auto asking = IsReplay() ? GameManager::GetReplaysManager().GetGameSummaryViewModel(id) : AskForSummary(*backend, id);
    const std::optional<GameSummaryViewModel> summary = co_await asking;
    if (gameId != id || currentGameState) co_return false; // another opening has come between
    if (!summary) {
        PopupManager::ShowErrorPopup(Localization::GetErrorMessage(ErrorCode::GameNotFound));
        co_return false;
    }

    GameState current = SerializationHelpers::FromByteArray<GameState>(NewestStateOf(game)).value();
    if (RemoteGameDataManager& games = GameManager::GetRemoteGameDataManager(); !IsReplay() && !games.TryGetCachedGameData(id))
        games.AddOrUpdateGameSummary(*summary); // one that is known is kept up to date by the pushes
    if (!IsPlayable(*initial, current)) throw DerevuvoException("The server has sent no match that this account can play");
    playerData = PlayerDataUtils::PlayerDataFromPlayerStates(
        initial->PlayerStates, summary->Participators.value_or(std::vector<ParticipatorViewModel>()));
    if (IsReplay()) {
        doAutoSwitchPlayers = !initial->IsWeeklyChallenge();
        currentViewingPlayer = lastViewingPlayer = 1;
    }
    initialGameState = std::make_unique<GameState>(std::move(*initial));
    Log::Info("{0} Session opened, version: {1}", LOG_PREFIX, version);
    UpdateGameStateImmediate(std::move(current), StateUpdateReason::GameJoined);
    if (!IsReplay()) ReadSeenCommandsOfOnlineGame(*summary);
    PrepareSession();
    unsubscribes.Forget();
    co_return true;
}

/// How many turns of the player can have ended without them since their last order: only who has had their whole time is skipped.
static int32_t CountSkippedTurns(const GameSummaryViewModel& match, const ParticipatorViewModel& own)
{
    if (own.DateLastCommand >= own.DateLastEndTurn) return 0;
    if (!own.DateLastCommand) return std::numeric_limits<int32_t>::max();
    if (match.TimeLimit <= 0) return own.AutoSkipStrikeCount; // a live match
    return static_cast<int32_t>((*own.DateLastEndTurn - *own.DateLastCommand).TotalMinutes() / match.TimeLimit);
}

/// The server decides what is open for who is skipped and ends the turn, and notes in the name of who is on the move that somebody
/// else is out.
static bool IsOwnOrder(const CommandBase& command, bool canBeSkipped)
{
    using enum CommandType;
    const CommandType type = command.GetCommandType();
    if (type == Resign) {
        const auto& resignation = static_cast<const ResignCommand&>(command);
        return resignation.ResignedPlayerId == command.PlayerId && !resignation.WasKicked;
    }
    return !canBeSkipped || !(type == CityReward || type == PeaceRequestResponse || type == EndTurn || type == EndMatch);
}

/// The end of the last turn in which the player was there, or their last order since; 0 when there is none.
static int32_t FindLastOwnCommand(const GameState& state, uint8_t player, int32_t skippedTurns)
{
    int32_t last = GameStateUtils::GetLastPerformedCommandByPlayer(state, player);
    for (int32_t place = last; place > 0; --place) {
        const CommandBase& command = *state.CommandStack[place];
        if (command.PlayerId != player) continue;
        const bool endsTurn = command.GetCommandType() == CommandType::EndTurn;
        if (endsTurn) last = place;
        if (IsOwnOrder(command, skippedTurns > 0)) return last;
        if (endsTurn) --skippedTurns;
    }
    return 0;
}

/// The player has seen what this device has shown, and at least all up to the last own command, which may come from another one.
void ClientBase::ReadSeenCommandsOfOnlineGame(const GameSummaryViewModel& summary)
{
    WaitForSaves();
    const ParticipatorViewModel* const own = FindParticipatorIn(summary, account);
    const int32_t lastOwn =
        FindLastOwnCommand(*currentGameState, GetCurrentLocalPlayer()->Id, own ? CountSkippedTurns(summary, *own) : 0);
    const std::optional<RemoteGameData> saved = DiskSerializationHelpers::FromDisk<RemoteGameData>(GetSavePath(gameId));
    const uint16_t newest = currentGameState->CurrentCommand, shown = saved ? std::min(newest, saved->lastSeenCommand) : 0;
    lastSeenCommand = std::max(shown, static_cast<uint16_t>(lastOwn));
    if (!saved)
        Log::Verbose("{0} No local data found", LOG_PREFIX);
    else if (lastSeenCommand == newest)
        Log::Verbose("{0} Found local data, we are up to date", LOG_PREFIX);
    else
        Log::Verbose("{0} Found local data, {1} commands are new", LOG_PREFIX, newest - lastSeenCommand);
    Log::Verbose("{0} Seen here {1} of {2}, last own command {3}, so seen {4}", LOG_PREFIX, shown, newest, lastOwn,
                 lastSeenCommand);
    hasInitializedSaveData = true;
}

void ClientBase::ReportParticipationDone()
{
    LogFailureOf("SetParticipationDone", backend->SetParticipationDone({gameId}));
    GameManager::GetReplaysManager().UpdateReplays(); // it is one of them now
}

void ClientBase::UnsubscribeFromGame()
{
    if (backend->ConnectionStatus != ConnectionStatus::None && !backend->IsConnected()) return; // it has ended with the line
    LogFailureOf("UnsubscribeToGame", backend->UnsubscribeToGame({gameId, SubscriptionType::Game}));
}

// ---- Sending

Task<> ClientBase::SendOnlineCommand(std::shared_ptr<CommandBase> command)
{
    if (IsDebugSession()) co_return Log::Verbose("Tried to perform and send command but no GameId was set");
    if (!CanReceiveCommand(*command)) co_return Log::Error("Tried to send invalid command");
    const Ref pump = *actionManager;
    const uint32_t resetsBefore = resets;
    const auto commandIndex = static_cast<int32_t>(currentGameState->CommandStack.size());
    if (command->NeedServerConfirmation()) {
        const bool isAccepted = co_await SendCommandToServer(command, commandIndex);
        // A push may have brought it meanwhile, with what followed from it.
        if (isAccepted && resets == resetsBefore && std::ssize(currentGameState->CommandStack) == commandIndex)
            pump->ExecuteCommands({command});
        co_return;
    }
    pump->ExecuteCommands({command});
    if (std::exchange(GameManager::debugSkipNextSend, false)) co_return Log::Verbose("skipped send");
    if (pump) co_await SendCommandToServer(command, commandIndex);
}

Task<bool> ClientBase::SendCommandToServer(std::shared_ptr<CommandBase> command, int32_t commandIndex)
{
    const Ref pump = *actionManager;
    const SendCommandBindingModel request{gameId,
                                          {{CommandBase::ToByteArray(*command, currentGameState->Version), commandIndex}}};
    Token banner = NetworkUtils::HoldLoader("onlineview.waiting.server", SERVER_MESSAGE_DELAY);
    isWaitingForServer = true;
    commandOnItsWay = command;
    if (!unconfirmedFrom) unconfirmedFrom = commandIndex;
    Token waiting([this] {
        isWaitingForServer = false;
        commandOnItsWay = nullptr;
        GameEvents::OnWaitingForServer.Raise(false);
    });
    GameEvents::OnWaitingForServer.Raise(true);
    const auto sending = backend->SendCommand(request);
    TellWhoHasLeft(sending, gameId, pump);
    const auto response = co_await sending;
    waiting.End();
    banner.End();

    if (pump && response.Success && unconfirmedFrom == commandIndex) unconfirmedFrom.reset();
    if (!pump || !IsCurrent() || !IsInLevel()) co_return false;
    if (response.Success) co_return true;
    if (TellIfGone(response)) co_return false;
    DropOrders();
    lostCommand = command;
    lostPlace = commandIndex;
    resetsBeforeLoss = resets; // not in the button: the popup may still be open from an earlier loss
    TellOfLostCommand();
    co_return false;
}

Task<ServerResponse<ResponseViewModel>> ClientBase::SendResignation()
{
    const auto sending = backend->Resign({gameId});
    TellWhoHasLeft(sending, gameId, *actionManager, BackendEvents::OnResignationLost);
    co_return co_await sending;
}

/// Until it was read, or the order has arrived after all, or the player is out.
void ClientBase::TellOfLostCommand()
{
    const Ref pump = *actionManager;
    const auto holds = [this, pump] { return !pump || (lostCommand && !IsSpectating()); };
    const UIButtonBase::ButtonAction reset = [this, pump](int, const Pointer*) {
        if (pump && resets == resetsBeforeLoss) ResetGameState(StateUpdateReason::InvalidCommand);
    };
    const auto tellAgain = [this, pump, holds, id = gameId] {
        if (IsLeavingMatch()) // by the notice of another match, which lay over it
            BackendEvents::OnOrderLost.Raise(id);
        else if (pump && holds()) // a reset has swept it
            TellOfLostCommand();
    };
    ShowOnce(FAILED_COMMAND_POPUP_ID,
             {Localization::Get("misc.error.title"),
              Localization::Get("misc.failedcommand"),
              {{"buttons.ok", PopupButtonData::States::Selected, reset}}},
             tellAgain, holds);
}

// ---- Reading the match anew

/// The line may have lost only the answer.
void ClientBase::NoteIfArrived(const GameState& fromServer)
{
    const Commands& commands = fromServer.CommandStack;
    if (lostCommand && lostPlace < std::ssize(commands) && AreSame(*lostCommand, *commands[lostPlace])) lostCommand = nullptr;
}

Task<> ClientBase::CatchUp()
{
    const Ref pump = *actionManager;
    const SubscribeToGameBindingModel subscription{gameId, SubscriptionType::Game};
    co_await backend->SubscribeToGame(subscription); // first, or a move could fall between the two
    if (!pump) co_return;
    auto asking = backend->GetGameViewModelByIdHttp({gameId});
    const ServerResponse<GameViewModel> response = co_await asking;
    if (!pump || !IsCurrent() || TellIfGone(response) || !response.Success || !response.Data) co_return;
    std::optional<GameState> state = SerializationHelpers::FromByteArray<GameState>(NewestStateOf(*response.Data));
    if (!state || !IsPlayable(*initialGameState, *state)) co_return ShowOutOfSyncPopup(StateUpdateReason::Reconnect);
    // What is done now need not be asked for. But who has not read yet that a move is lost would believe that it counts.
    if (BasicPopup* const outdated = PopupManager::TryGetOpenPopup<BasicPopup>(OUT_OF_SYNC_POPUP_ID)) outdated->Hide();
    NoteIfArrived(*state);
    PopupManager::CloseLapsed();
    ++resets;
    UpdateGameState(std::move(*state), StateUpdateReason::Reconnect);
}

/// Without a line there is nobody to ask, and the match is fetched anyway when the line is back.
void ClientBase::EnsureGameStateSynced()
{
    if (clientType != ClientType::Remote || !currentGameState || !backend->IsConnected()) return;
    if (actionManager->IsAborting()) return; // a newer one is here, and waits until the player has closed a popup
    if (PopupManager::IsPopupShowing<BasicPopup>(OUT_OF_SYNC_POPUP_ID)) return;
    if (IsGameStateOutOfSync(gameId, *currentGameState)) ResetGameState(StateUpdateReason::StateReset);
}

bool ClientBase::IsGameStateOutOfSync(const Guid& id, const GameState& state)
{
    const auto* const game = GameManager::GetRemoteGameDataManager().TryGetCachedGameData(id);
    if (!game || !game->gameStateSummary || !game->gameSummaryViewModel.DateLastCommand) return false;
    const uint16_t commands = game->gameStateSummary->CurrentCommand;
    const double seconds = (Clock::ServerNow() - *game->gameSummaryViewModel.DateLastCommand).TotalSeconds();
    if (state.CommandStack.size() >= commands || seconds < SYNC_DELAY) return false;
    Log::Info("{0} Game is out of sync. Seconds since last command {1}, game summary commands {2}, game state commands {3}",
              LOG_PREFIX, seconds, commands, state.CurrentCommand);
    return true;
}

Task<> ClientBase::ResetFromServer(StateUpdateReason reason)
{
    const Ref pump = *actionManager;
    const Promise<> answered;
    resetTask = answered.GetTask();
    auto asking = backend->GetGameViewModelByIdHttp({gameId});
    const ServerResponse<GameViewModel> response = co_await asking;
    answered.Set();
    if (!pump) co_return Log::Warning("Client has been nulled, aborting reset");
    if (TellIfGone(response)) co_return;

    std::optional<GameState> state;
    if (response.Success && response.Data) state = SerializationHelpers::FromByteArray<GameState>(NewestStateOf(*response.Data));
    if (!state || !IsPlayable(*initialGameState, *state)) co_return ShowOutOfSyncPopup(reason);
    NoteIfArrived(*state);
    ++resets;
    UpdateGameState(std::move(*state), reason);
}

void ClientBase::ShowOutOfSyncPopup(StateUpdateReason reason)
{
    using States = PopupButtonData::States;
    const UIButtonBase::ButtonAction leave = [](int, const Pointer*) { GameManager::ReturnToMenu(); };
    const std::function<void()> retry = [this, pump = Ref(*actionManager), reason] {
        if (pump) ResetGameState(reason);
    };
    ShowOnce(OUT_OF_SYNC_POPUP_ID, {Localization::Get("misc.error.title"),
                                    Localization::Get("misc.gameoutofsync"),
                                    {{"buttons.exit", States::None, leave}, {"buttons.ok", States::Selected, retry}}});
}
