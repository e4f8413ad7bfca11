/*
 * Gives tests without the game's frames a way to wait for tasks and an adapter whose doings can be
 * read afterwards. RunUntil turns the thread's loop and Finish uses it to end a task. In the
 * adapter, the overridden hooks pass through Tell into one list, while the logger provider sorts
 * log lines into two others. Sign-in and the stored token are plain members that a test sets or
 * reads.
 */
#pragma once

#include "backend/client/BackendAdapter.h"
#include "backend/client/line/BackendHttpClient.h"
#include "backend/records/Json.h"

#include <thread>

/// Runs this thread's loop until something is so. False when it has not come in a time that only a fault explains.
template<class F> [[nodiscard]] bool RunUntil(F isSo)
{
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(30);
    // The condition is tested before the deadline, so one that already holds succeeds without a
    // turn of the loop.
    for (; !isSo(); std::this_thread::sleep_for(std::chrono::microseconds(100))) {
        if (std::chrono::steady_clock::now() > end) return false;
        Loop::Current().Run();
    }
    return true;
}

/// The result of a task, or what it threw.
template<class T> T Finish(Task<T> task)
{
    if (!RunUntil([&] { return task.IsDone(); })) throw std::logic_error("The task does not end");
    // Asks the awaiter directly, without suspending, which is possible only because the task is
    // done.
    return task.operator co_await().await_resume();
}

/// A real adapter that writes down its log and every hook that is called: "OnInvitation "…"", "OnClosed with a cause".
class RecordingAdapter : public BackendAdapter {
public:
    explicit RecordingAdapter(const std::string& address, const LineTimes& times = {})
    {
        Times = times;
        SignalRLogLevel = LogLevel::Trace;
        UseLoggerProvider(std::make_unique<Provider>(*this)).UseBackendUri(Uri(address)).UseHttpClient<::BackendHttpClient>();
    }
    // Called here because the lists and the overridden hooks are gone once the base destructor
    // runs.
    ~RecordingAdapter() override { LetGo(); }

    std::vector<std::string> told;
    std::vector<std::string> log, hubLog; // "Debug: whoami"
    std::function<void(const std::string&)> onTold;
    int logins = 0;
    std::optional<std::string> storedToken;
    std::optional<QuennoriaUserViewModel> cachedUser;
    /// How it signs in by itself. Without it, Login only counts.
    std::function<PendingResponse<QuennoriaToken>()> signIn;

    Task<> Login(bool connect, bool silent) override
    {
        ++logins;
        // A wrong argument fails the test but doesn't stop the login.
        EXPECT_TRUE(connect && silent);
        if (!signIn) co_return;
        const auto response = co_await signIn();
        // A refused sign-in leaves the line closed, and a line that is already open isn't opened
        // again.
        if (response.Success && !IsConnected()) co_await Connect();
    }
    Task<> CacheUserProfileData(QuennoriaUserViewModel user) override
    {
        cachedUser = user;
        co_return;
    }
    Task<> StoreJwtToken(std::string token) override
    {
        storedToken = token;
        co_return;
    }
    // Gives back what StoreJwtToken kept last, or what the test put there; none if neither
    // happened.
    Task<std::optional<std::string>> LoadJwtToken() override { co_return storedToken; }
    Task<> OnReconnecting(std::exception_ptr) override { return Tell("OnReconnecting"); }
    Task<> OnReconnected(std::string connectionId) override { return Tell("OnReconnected " + connectionId); }
    Task<> OnClosed(std::exception_ptr cause) override { return Tell(cause ? "OnClosed with a cause" : "OnClosed"); }

#define ONE(NAME, A)                                                                                                             \
    Task<> NAME(A a) override { return Tell(#NAME " " + ToJson(a)); }
#define TWO(NAME, A, B)                                                                                                          \
    Task<> NAME(A a, B b) override { return Tell(#NAME " " + ToJson(a) + " " + ToJson(b)); }
#define THIRD(A, B, FORM, ...) FORM
// Picks the macro by the number of types. With one, THIRD sees (A, TWO, ONE, ) and yields ONE;
// with two, (A, B, TWO, ONE, ) yields TWO. A type with a bare comma in it would be counted as two.
#define ROW(NAME, ...) THIRD(__VA_ARGS__, TWO, ONE, )(NAME, __VA_ARGS__)
    HUB_CALLBACKS(ROW)
#undef ROW
#undef THIRD
#undef TWO
#undef ONE

private:
    // Refers to a list of the adapter, so it must not be written to after the adapter is gone.
    struct Lines : ILogger {
        explicit Lines(std::vector<std::string>& lines) : lines(lines) {}
        void Log(LogLevel level, std::string_view message, const std::exception*) override
        {
            lines.push_back(Format("{0}: {1}", level, message));
        }
        bool IsEnabled(LogLevel) const override { return true; }
        std::vector<std::string>& lines;
    };
    struct Provider : ILoggerProvider {
        explicit Provider(RecordingAdapter& adapter) : adapter(adapter) {}
        std::unique_ptr<ILogger> CreateLogger(std::string category) override
        {
            // Only the adapter's own category goes to log; any other lands in hubLog.
            return std::make_unique<Lines>(category == "BackendAdapter" ? adapter.log : adapter.hubLog);
        }
        RecordingAdapter& adapter;
    };

    Task<> Tell(std::string what)
    {
        // Written down first, so onTold already finds the entry in the list.
        told.push_back(what);
        if (onTold) onTold(what);
        co_return;
    }
};
