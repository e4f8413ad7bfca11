// The tournament pass: the game opens a page of the server, and that page's link brings a code back.

#include "client/competitive/tournaments/TournamentManager.h"

#include "base/Log.h"
#include "client/competitive/account/ServerPages.h"
#include "client/core/events/BackendEvents.h"
#include "client/hud/notifications/NotificationManager.h"
#include "client/online/connection/QuennoriaBackendAdapter.h"
#include "client/ui/popups/PopupManager.h"
#include "client/ui/screens/NetworkUtils.h"

Task<std::optional<ChallengermodeConnectionStatus>> TournamentManager::GetConnectionStatus(bool forceUpdate)
{
    // Without force, a known status is returned as it is. A failed update leaves none, so the next
    // call asks the server again.
    if (forceUpdate || !connectionStatus) co_await UpdateConnectionStatus();
    co_return connectionStatus;
}

Task<bool> TournamentManager::UpdateConnectionStatus()
{
    const auto response = co_await QuennoriaBackendAdapter::Instance().GetChallengermodeConnectionStatus();
    // A failure also drops the status known before, so callers see "unknown" and not an old
    // answer.
    connectionStatus = response.Success ? response.Data : std::nullopt;
    NetworkUtils::ShowLoaderNetworkError(response, NetworkUtils::RESULT_DURATION);
    co_return response.Success;
}

Task<bool> TournamentManager::ConnectChallengermodeAccount(bool reconnect, std::optional<Guid> tournamentId)
{
    Log::Info("[TournamentManager] Connecting challengermode account...");
    return reconnect ? ReconnectChallengermodeAccount() : StartChallengermodeAccountOAuth(tournamentId);
}

Task<bool> TournamentManager::StartChallengermodeAccountOAuth(std::optional<Guid> tournamentId)
{
    Log::Info("[TournamentManager] Starting OAuth flow...");
    const CmStartOAuthFlowBindingModel request{.Platform = QuennoriaBackendAdapter::GetCurrentPlatform(),
                                               .TournamentId = tournamentId};
    const Token loader = NetworkUtils::HoldLoader();
    // True means only that the page is open. The account is linked later, when the code arrives in
    // CompleteChallengermodeAccountOAuth.
    const bool isOpen = co_await ServerPages::OpenPass(request);
    co_return isOpen;
}

Task<bool> TournamentManager::CompleteChallengermodeAccountOAuth(std::string code)
{
    const CmConnectChallengermodeBindingModel request{QuennoriaBackendAdapter::GetCurrentPlatform(), std::move(code)};
    const auto response = co_await QuennoriaBackendAdapter::Instance().ConnectChallengermode(request);
    // After a refused code the old status may no longer hold. Without it, the next
    // GetConnectionStatus asks the server even when not forced.
    if (!response.Success) connectionStatus.reset();
    co_return FinishLink(response);
}

Task<bool> TournamentManager::ReconnectChallengermodeAccount()
{
    Log::Info("[TournamentManager] Reconnecting account...");
    const Token loader = NetworkUtils::HoldLoader();
    // Left at its defaults: this is the same server call as the one that completes the link, but
    // no code is passed on.
    const CmConnectChallengermodeBindingModel withoutCode;
    const auto response = co_await QuennoriaBackendAdapter::Instance().ConnectChallengermode(withoutCode);
    co_return FinishLink(response);
}

bool TournamentManager::FinishLink(const ServerResponse<ChallengermodeConnectionStatus>& response)
{
    if (!response.Success) {
        PopupManager::ShowBackendErrorPopup(Localization::GetErrorMessage(response));
        return false;
    }
    Log::Info("[TournamentManager] Successfully linked account.");
    NotificationManager::Notify(Localization::Get("esport.verifyaccount.success"),
                                Localization::Get("esport.verifyaccount.service.cm"));
    // Stored before the event is raised, so a listener that asks for the status gets the new one.
    connectionStatus = response.Data;
    BackendEvents::OnAccountLinked.Raise(true);
    return true;
}

// True only if the pass can be used right now. With no status it is false, and with a connected
// account it is true at once. If another account is connected, the result is that of the
// reconnect. Otherwise the page is opened and the answer is still false, even if that worked,
// because the player has yet to finish there. JoinTournament, ConfirmTournamentParticipation and
// JoinMatchmaking then take back their edits.
Task<bool> TournamentManager::BackgroundConnectToChallengermode(std::optional<Guid> tournamentId)
{
    const std::optional<ChallengermodeConnectionStatus> status = co_await GetConnectionStatus(false);
    if (!status || status->IsConnected) co_return status.has_value();
    const bool hasWorked = co_await ConnectChallengermodeAccount(status->IsAnotherAccountConnected, tournamentId);
    if (hasWorked && !status->IsAnotherAccountConnected) Log::Info("[TournamentManager] Waiting for OAuth flow...");
    co_return hasWorked && status->IsAnotherAccountConnected;
}
