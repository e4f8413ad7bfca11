#include "client/online/signin/LoginManager.h"

#include "base/Clock.h"
#include "base/Log.h"
#include "client/core/app/GameManager.h"
#include "client/core/app/StartupManager.h"
#include "client/core/events/BackendEvents.h"
#include "client/menus/records/ScoreManager.h"
#include "client/online/connection/QuennoriaBackendAdapter.h"

static bool IsBusyConnecting(ConnectionStatus status)
{
    return status == ConnectionStatus::Connecting || status == ConnectionStatus::Reconnecting;
}

void LoginManager::Login(bool silent, bool forced) { LoginAsync(silent, forced); }

Task<> LoginManager::LoginAsync(bool silent, bool forced)
{
    QuennoriaBackendAdapter& backend = QuennoriaBackendAdapter::Instance();
    if (!backend.BackendUri || !GameManager::IsNetworkEnabled()) co_return;

    const bool isRecent = lastLoginTime && Clock::Seconds() - *lastLoginTime < RETRY_TIME;
    const ConnectionStatus status = backend.ConnectionStatus;
    if (isRecent && (!loginTask.IsDone() || IsBusyConnecting(status))) {
        const Task<> underWay = loginTask.IsDone() ? WaitUntilSettled() : loginTask;
        co_return co_await underWay;
    }
    if (status == ConnectionStatus::Connected || status == ConnectionStatus::Reconnected) co_return;

    const bool wasAuthenticated = backend.IsAuthenticated();
    Log::Info("[LoginManager] Logging in...");
    lastLoginTime = Clock::Seconds();
    backend.IsUserTriggeredLogin = forced;
    const Task<> login = loginTask = backend.Login(true, silent);
    co_await login;
    if (wasAuthenticated || !backend.IsAuthenticated()) co_return;

    const std::optional<int32_t> numGames = backend.ClientUserData->User.value().NumGames;
    co_await ScoreManager::SyncNumSingleplayerGames(numGames);
    co_await StartupManager::LoadStartModel();
    co_await ScoreManager::SyncTribeRatings();
}

Task<> LoginManager::WaitUntilSettled()
{
    const Promise<> settled;
    const Subscription hears = BackendEvents::OnBackendConnectionChanged.Add(*this, [settled](ConnectionChangeEvent change) {
        if (!IsBusyConnecting(change.Status)) settled.Set();
    });
    co_await settled.GetTask();
}
