// When the line falls. The hub tries again by itself for a while; after that FindWayBack does, and the menus have buttons, too.
// What was missed meanwhile is fetched by the GameManager, after every new connection.

#include "backend/client/line/LineError.h"
#include "base/Clock.h"
#include "base/Log.h"
#include "client/core/GameManager.h"
#include "client/core/events/BackendEvents.h"
#include "client/core/seams/IMatchView.h"
#include "client/core/seams/Seam.h"
#include "client/online/connection/QuennoriaBackendAdapter.h"
#include "client/online/signin/LoginManager.h"
#include "client/ui/screens/NetworkUtils.h"

// The cause is thrown again only to learn its type. A LineError with status 401 gives true; a null
// cause, another status or another exception gives false.
bool QuennoriaBackendAdapter::IsTokenRefused(const std::exception_ptr& cause)
{
    constexpr int UNAUTHORIZED = 401;
    try {
        if (cause) std::rethrow_exception(cause);
    } catch (const LineError& error) {
        return error.Status == UNAUTHORIZED;
    } catch (...) {
    }
    return false;
}

Task<> QuennoriaBackendAdapter::OnReconnecting(std::exception_ptr cause)
{
    ::Log::Info("{0} Lost connection, reconnecting. {1}", LOG_PREFIX, cause ? TextOf(cause) : "");
    co_return SetStatus(::ConnectionStatus::Reconnecting, true);
}

Task<> QuennoriaBackendAdapter::OnReconnected(std::string)
{
    const std::optional<Guid> gameId = GameManager::OnlineClient() ? Seam<IMatchView>::Get().GameId() : std::nullopt;
    ::Log::Info("{0} Reconnected to game id {1}", LOG_PREFIX, gameId ? gameId->ToString() : "");
    // The field is set directly to Connected while listeners hear Reconnected, so they can tell a
    // recovery from a first connection.
    ConnectionStatus = ::ConnectionStatus::Connected;
    co_return BackendEvents::BackendConnectionChanged(::ConnectionStatus::Reconnected, true);
}

Task<> QuennoriaBackendAdapter::OnClosed(std::exception_ptr cause)
{
    ::Log::Verbose("{0} Lost connection, reconnection timeout expired. {1}", LOG_PREFIX, cause ? TextOf(cause) : "");
    if (IsTokenRefused(cause)) InvalidateToken();
    // Read and cleared in one step: a logout excuses one close, and the next lost line shows its
    // error again.
    const bool wasOurs = std::exchange(IsUserTriggeredLogout, false);
    if (!wasOurs) NetworkUtils::ShowLoaderError(ErrorCode::ConnectionError, NetworkUtils::RESULT_DURATION);
    co_return SetStatus(::ConnectionStatus::Disconnected, wasOurs);
}

void QuennoriaBackendAdapter::Update()
{
    RenewToken();
    FindWayBack();
}

void QuennoriaBackendAdapter::RenewToken()
{
    constexpr double PAUSE = 60;
    if (!IsConnected() || IsAuthenticated() || isLoggingIn || Clock::Seconds() < nextRenewal) return;
    // Set before the request, so a failing renewal is not repeated at every update: begun at 100,
    // the next comes at 160 or later.
    nextRenewal = Clock::Seconds() + PAUSE;
    EnsureAuthenticatedAsync();
}

void QuennoriaBackendAdapter::FindWayBack()
{
    static constexpr double PAUSES[] = {2, 5, 10, 30, 60}; // the last one again and again; an online match has it more urgent
    // With 5 pauses the last index is 3 for an online client (2, 5, 10, 30, 30 seconds) and 4
    // otherwise (2, 5, 10, 30, 60, 60).
    const size_t last = std::size(PAUSES) - (GameManager::OnlineClient() ? 2 : 1);
    if (IsConnected() || isClosedByUs) {
        nextWayBack.reset();
        waysBackTried = 0;
        return;
    }
    const bool hasGivenUp =
        ConnectionStatus == ::ConnectionStatus::Disconnected || ConnectionStatus == ::ConnectionStatus::ConnectionFailed;
    if (!hasGivenUp || isLoggingIn || !MayReachServer()) return;
    if (!nextWayBack) nextWayBack = Clock::Seconds() + PAUSES[std::min(waysBackTried, last)];
    if (Clock::Seconds() < *nextWayBack) return;
    // Emptied before the attempt, so the next pause is counted only once this attempt is over and
    // has failed.
    nextWayBack.reset();
    ++waysBackTried;
    // The adapter's Login reads this flag before its first wait, so it has to be set only around
    // the call. It keeps the player from being shown errors of attempts they did not start.
    isOwnIdea = true;
    GameManager::GetLoginManager().Login(true, false);
    isOwnIdea = false;
}
