// The online services begin, and everything that the server keeps is brought up to date after each new connection.

#include "client/core/GameManager.h"

#include "backend/client/ServerResponseHelpers.h"
#include "base/Journal.h"
#include "base/Log.h"
#include "base/Text.h"
#include "client/competitive/account/ServerPages.h"
#include "client/competitive/ladder/LadderManager.h"
#include "client/competitive/tournaments/TournamentManager.h"
#include "client/competitive/weekly/WeeklyChallengeModel.h"
#include "client/core/StartupManager.h"
#include "client/core/events/BackendEvents.h"
#include "client/core/settings/SystemManager.h"
#include "client/core/storage/VersioningInfoHolder.h"
#include "client/online/connection/QuennoriaBackendAdapter.h"
#include "client/online/lists/LobbyManager.h"
#include "client/online/lists/RemoteGameDataManager.h"
#include "client/online/notices/Notices.h"
#include "client/online/signin/AccountManager.h"
#include "client/online/signin/LoginManager.h"
#include "client/online/signin/TeslaArcadePlatform.h"
#include "client/online/web/ImageDownloader.h"
#include "client/platform/analytics/AnalyticsManager.h"
#include "client/platform/deeplinks/DeepLinkManager.h"
#include "client/session/ClientBase.h"
#include "client/ui/popups/PopupManager.h"
#include "logic/model/GameState.h"
#include "stage/core/Frame.h"

// Starts the online managers and keeps their data in step with the server. StartOnlineServices
// creates them, adds the listeners and then initializes the lists. A new connection reaches
// OnBackendConnectionChanged, which starts RefreshAfterConnecting to update match, lists,
// tournaments and friends one after another. FollowVersionInformation runs beside this and signs
// in or announces the connection once the network is switched on again. Failed server calls are
// logged here and, with analytics enabled, sent as an event.
static void HandleServerError(const std::exception& error)
{
    Log::Warning("Server error {0}", error);
    if (AnalyticsManager::IsAnalyticsEnabled())
        GameManager::GetAnalyticsManager().SendEvent("network_error", {{"Message", error}, {"StackTrace", Journal::Stack()}});
}

void GameManager::StartOnlineServices()
{
    // The managers are created before any listener is added, because RefreshAfterConnecting uses
    // them without checking for null.
    loginManager = std::make_unique<LoginManager>();
    lobbyManager = std::make_unique<LobbyManager>();
    remoteGameDataManager = std::make_unique<RemoteGameDataManager>();
    weeklyChallengeModel = std::make_unique<WeeklyChallengeModel>();
    imageDownloader = std::make_unique<ImageDownloader>();
    tournamentManager = std::make_unique<TournamentManager>();
    ladderManager = std::make_unique<LadderManager>();
    // Without an address backend is not set here, and code that uses it has to check for null.
    if (QuennoriaBackendAdapter::Instance().BackendUri) backend = &QuennoriaBackendAdapter::Instance();

    ServerResponseHelpers::OnError = &HandleServerError;
    BackendEvents::OnBackendConnectionChanged.Add(*this, &GameManager::OnBackendConnectionChanged);
    // The loop asks the backend whether it is connected without a null check, so it may start only
    // when there is one.
    if (backend) FollowVersionInformation();
    lobbyManager->Initialize();
    remoteGameDataManager->Initialize();
    Notices::Listen(*this);
}

/// What is switched off may be on again while the game is open. Whom that kept away signs in then, unless the start is about to.
Task<> GameManager::FollowVersionInformation()
{
    for (;;) {
        // Read before loading, to notice the change from off to on. Off before and on after counts
        // as opening; on both times does not, and so nobody is signed in twice.
        const bool wasEnabled = IsNetworkEnabled();
        co_await versioningInfoHolder->LoadVersionInformation();
        const bool isOpening = !wasEnabled && IsNetworkEnabled() && StartupManager::IsReady();
        // The connection is already there, so no event would come by itself. Raising it here
        // starts the refresh that fills the lists.
        if (isOpening && backend->IsConnected()) // since a time when the server could not be asked; the lists have stayed closed
            BackendEvents::BackendConnectionChanged(ConnectionStatus::Connected, false);
        else if (isOpening)
            loginManager->Login(true, false);
        // Ends for good as soon as nothing is disabled. Until then the server is asked again a
        // minute after each answer.
        if (!versioningInfoHolder->IsAnythingDisabled()) co_return;
        co_await Wait(TimeSpan::FromMinutes(1));
    }
}

void GameManager::OnBackendConnectionChanged(ConnectionChangeEvent change)
{
    AnalyticsManager::SetCrashMetaData("connection_status", EnumText(change.Status));
    Log::Info("Connection changed {0}", change.Status);
    // Other statuses are only recorded. A reconnection is treated like a first connection, since
    // things may have changed on the server during the gap.
    if (change.Status != ConnectionStatus::Connected && change.Status != ConnectionStatus::Reconnected) return;
    AnalyticsManager::SetCrashMetaData("connected_frame", Frame::Number());
    deepLinkManager->ProcessIntents();
    RefreshAfterConnecting();
}

Task<> GameManager::RefreshAfterConnecting()
{
    // The open match comes first, and the lists follow when it has caught up. If its catching up
    // is cancelled, the refresh still goes on with them.
    if (OnlineClient()) try {
            co_await OnlineClient()->CatchUp();
        } catch (const Cancelled&) { // another match has taken its place
        }
    // Whatever the server has told meanwhile, it does not tell again: the lists do, whether or not a screen has asked for them.
    co_await lobbyManager->UpdateLobbies();
    co_await remoteGameDataManager->UpdateGameSummaries(true);
    // Needs both lists above to be up to date, as it closes popups whose occasion has passed.
    PopupManager::CloseLapsed(); // a listing raises nothing
    if (SystemManager::AreTournamentsEnabled()) co_await tournamentManager->UpdateTournaments();
    // The queues are refreshed only if they were loaded before; otherwise nothing is fetched for
    // them here.
    if (tournamentManager->HasLoadedMatchmakingCache()) co_await tournamentManager->UpdateMatchmakingQueues();
    co_await AccountManager::GetFriends(true);
    // Makes up for a request from OnGameReady that came without a connection and therefore
    // returned before subscribing.
    co_await SubscribeToGameParticipantStatuses(true);
}

/// Who is left with the match is heard of no longer, unless a friend.
Task<> GameManager::SubscribeToGameParticipantStatuses(bool subscribe)
{
    // Stands before the check of the connection, so strangers are forgotten even when the server
    // cannot be told.
    if (!subscribe) AccountManager::ForgetStrangersStatuses();
    if (!OnlineClient() || !backend || !backend->IsConnected()) co_return;
    const SubscribeToGameParticipantsStatusesBindingModel request{subscribe, client->CurrentGameId()};
    const auto response = co_await backend->SubscribeToGameParticipantsStatuses(request);
    if (!subscribe) co_return AccountManager::ForgetStrangersStatuses(); // some were on their way
    // Statuses are taken over only from a successful answer that contains them; otherwise those
    // known so far remain.
    if (response.Success && response.Data && response.Data->Statuses)
        AccountManager::UpdatePlayersStatuses(*response.Data->Statuses);
}

void GameManager::TrackFinishedGame(const GameState& state)
{
    const std::string vehicle = TeslaArcadePlatform::GetCachedVUID().value_or("");
    // An id that is missing or consists of blanks cannot be reported, so nothing is sent.
    if (Trim(vehicle).empty()) return Log::Error("No cached vuid, won't track this game completion");
    QuennoriaBackendAdapter::Instance().TrackFinishedGame({vehicle, state.Settings.gameType});
}

// Goes from the current season to the linked account, then to the list of participants, and joins
// last. Each step needs the answer of the one before, and a failure is logged and ends the
// attempt.
Task<> GameManager::JoinLadderAsync()
{
    QuennoriaBackendAdapter& server = QuennoriaBackendAdapter::Instance();
    const auto seasons = co_await server.GetRecurringLadder();
    if (!seasons.Success || !seasons.Data || !seasons.Data->Current)
        co_return Log::Info("Failed to get retrieve ladder: {0}", seasons.ErrorMessage.value_or(""));
    const auto pass = co_await server.GetChallengermodeConnectionStatus();
    if (!pass.Success) co_return Log::Info("Failed to get connection status: {0}", pass.ErrorMessage.value_or(""));
    // Without a linked account this opens the page for linking and stops there. It does not wait
    // for the link, so joining takes another call afterwards.
    if (!pass.Data || !pass.Data->IsConnected) {
        const CmStartOAuthFlowBindingModel request{.Platform = QuennoriaBackendAdapter::GetCurrentPlatform()};
        const bool isLinking = co_await ServerPages::OpenPass(request);
        Log::Info(isLinking ? "Proceeding to link account!" : "Failed to link account");
        co_return;
    }
    Log::Info("(Logged in!)");
    const LadderViewModel& season = *seasons.Data->Current;
    // A season that gives no list of participants is treated as not yet joined, and the server
    // decides on the request.
    if (season.ParticipantUserIds &&
        std::ranges::count(*season.ParticipantUserIds, pass.Data->ChallengermodeUserId.value_or(Guid())) > 0)
        co_return Log::Info("Already joined! :)");
    const auto joining = co_await server.JoinLadder({season.Id});
    if (!joining.Success) Log::Info("Failed to join ladder: {0}", joining.ErrorMessage.value_or(""));
}
