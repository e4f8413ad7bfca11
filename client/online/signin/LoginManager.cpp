/*
 * Signs the player in and then brings the count of finished matches, the start model and the
 * ratings up to date. LoginAsync joins an attempt that is under way or begins one through SignIn;
 * a connection that opens without it is noticed in OnBackendConnectionChanged. Both ways lead to
 * BringUpToDate, and loginTask and hasBeenUpToDate keep them from doing the same work twice.
 */
#include "client/online/signin/LoginManager.h"

#include "backend/client/line/HubConnection.h"
#include "base/Clock.h"
#include "base/Log.h"
#include "client/core/GameManager.h"
#include "client/core/StartupManager.h"
#include "client/core/events/BackendEvents.h"
#include "client/core/storage/VersioningInfoHolder.h"
#include "client/online/connection/QuennoriaBackendAdapter.h"
#include "client/online/records/ScoreManager.h"
#include "stage/core/Waits.h"

static bool IsBusyConnecting(ConnectionStatus status)
{
    return status == ConnectionStatus::Connecting || status == ConnectionStatus::Reconnecting;
}

static bool IsOpen(ConnectionStatus status)
{
    return status == ConnectionStatus::Connected || status == ConnectionStatus::Reconnected;
}

LoginManager::LoginManager() { BackendEvents::OnBackendConnectionChanged.Add(*this, &LoginManager::OnBackendConnectionChanged); }

/// A request may have signed in without asking here.
void LoginManager::OnBackendConnectionChanged(ConnectionChangeEvent change)
{
    if (!QuennoriaBackendAdapter::Instance().ClientUserData) hasBeenUpToDate = false; // the player has signed out since
    // While loginTask still runs, LoginAsync sees to this itself as soon as it is through.
    if (IsOpen(change.Status) && loginTask.IsDone() && !hasBeenUpToDate) BringUpToDate();
}

void LoginManager::Login(bool silent, bool forced) { LoginAsync(silent, forced); }

Task<> LoginManager::LoginAsync(bool silent, bool forced)
{
    QuennoriaBackendAdapter& backend = QuennoriaBackendAdapter::Instance();
    if (!backend.BackendUri) co_return;
    co_await WaitForVersionInformation();
    if (!GameManager::IsNetworkEnabled()) co_return;

    const bool isRecent = lastLoginTime && Clock::Seconds() - *lastLoginTime < RETRY_TIME;
    const ConnectionStatus status = backend.ConnectionStatus;
    // A recent attempt is joined, not repeated. One that has taken longer than RETRY_TIME no
    // longer holds up a new one.
    if (isRecent && (!loginTask.IsDone() || IsBusyConnecting(status))) {
        const Task<> underWay = loginTask.IsDone() ? WaitUntilSettled() : loginTask;
        co_return co_await underWay;
    }
    const bool wasAuthenticated = backend.IsAuthenticated();
    if (IsOpen(status) && wasAuthenticated) co_return; // a token may run out under a living line

    Log::Info("[LoginManager] Logging in...");
    lastLoginTime = Clock::Seconds();
    backend.IsUserTriggeredLogin = forced;
    // Held in a local too, as a later attempt may replace loginTask while this one waits.
    const Task<> login = loginTask = SignIn(silent);
    co_await login;
    // Whoever was signed in and up to date has only got a new line. A token that had run out
    // counts as a new sign-in, so everything is fetched again.
    if (backend.IsAuthenticated() && !(wasAuthenticated && hasBeenUpToDate)) co_await BringUpToDate();
}

/// At the start the server says first whether this version may still go online, unless the line is silent.
Task<> LoginManager::WaitForVersionInformation()
{
    // After this the sign-in goes on without an answer.
    constexpr double PATIENCE_SECONDS = 5;
    const double end = Clock::Seconds() + PATIENCE_SECONDS;
    while (!GameManager::GetVersioningInfoHolder().HasAsked() && Clock::Seconds() < end) co_await NextFrame();
}

Task<> LoginManager::SignIn(bool silent)
{
    QuennoriaBackendAdapter& backend = QuennoriaBackendAdapter::Instance();
    co_await backend.Login(true, silent);
    if (IsBusyConnecting(backend.ConnectionStatus)) co_await WaitUntilSettled(); // a request had begun to sign in before us
}

static std::optional<std::string> LineOf(const QuennoriaBackendAdapter& backend)
{
    return backend.HubConnection ? backend.HubConnection->ConnectionId() : std::nullopt;
}

/// What a line takes along that falls meanwhile comes over the next one.
Task<> LoginManager::BringUpToDate()
{
    const QuennoriaBackendAdapter& backend = QuennoriaBackendAdapter::Instance();
    hasBeenUpToDate = true; // or the next connection would begin a second one
    std::optional<std::string> line;
    bool hasStartModel = false;
    // If line A falls on the way and B is open at the end, all is done once more over B. With no
    // connection at the end the loop stops.
    do {
        line = LineOf(backend);
        const std::optional<int32_t> numGames = backend.ClientUserData->User.value().NumGames;
        co_await ScoreManager::SyncNumSingleplayerGames(numGames);
        hasStartModel = co_await StartupManager::LoadStartModel();
        co_await ScoreManager::SyncTribeRatings();
    } while (backend.IsConnected() && LineOf(backend) != line);
    // When this turns false, the next connection that opens begins anew.
    hasBeenUpToDate = hasStartModel && LineOf(backend) == line;
}

Task<> LoginManager::WaitUntilSettled()
{
    // Call it only while the connection is busy: it waits for the next change and does not look at
    // the present state. A failure ends the wait as well as a success.
    const Promise<> settled;
    const Subscription hears = BackendEvents::OnBackendConnectionChanged.Add(*this, [settled](ConnectionChangeEvent change) {
        if (!IsBusyConnecting(change.Status)) settled.Set();
    });
    co_await settled.GetTask();
}
