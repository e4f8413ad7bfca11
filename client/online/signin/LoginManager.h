#pragma once

#include "base/Task.h"

struct ConnectionChangeEvent;

/// Whoever needs the player online asks here. However many ask, one sign-in runs; after the first that works, the records and the
/// start screen's numbers are brought up to date.
///
///     co_await GameManager::GetLoginManager().LoginAsync(true, false);
///     if (QuennoriaBackendAdapter::Instance().IsConnected()) …
///
/// A sign-in that fails ends the task like one that works; BackendEvents tell how it went.
class LoginManager : public Owner {
public:
    static constexpr double RETRY_TIME = 10; // seconds; an attempt that is younger is waited for

    LoginManager();
    ~LoginManager() override { LetGo(); }

    /// Silent: the caller shows no progress. Forced: the player has asked for it.
    Task<> LoginAsync(bool silent, bool forced);
    void Login(bool silent, bool forced);

private:
    void OnBackendConnectionChanged(ConnectionChangeEvent change);
    Task<> WaitForVersionInformation();
    Task<> SignIn(bool silent);
    Task<> WaitUntilSettled();
    Task<> BringUpToDate();

    Task<> loginTask;
    bool hasBeenUpToDate = false;
    std::optional<double> lastLoginTime;
};
