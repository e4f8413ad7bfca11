#pragma once

#include "backend/client/line/LineError.h"
#include "backend/client/line/LineTimes.h"
#include "backend/client/line/Uri.h"
#include "backend/client/logging/ILogger.h"
#include "backend/records/HubMessages.h"
#include "base/Task.h"
#include "base/Token.h"

class HttpSockets;
class HubSocket;

/// A lasting connection to the hub: calls go out, answers and pushes come in. When the line drops it tries again after each of its
/// pauses, and then gives up. It is started once; when it has ended it holds no socket and calls nothing.
///
/// It lives in a std::shared_ptr, on one thread. What comes in is decoded on the network's thread and handed over through the Loop,
/// in its order. Whatever it calls may stop, retire or drop it.
class HubConnection : public Owner, public std::enable_shared_from_this<HubConnection> {
public:
    struct Options {
        Uri address;
        LineTimes times;
        LogLevel minLevel;
        std::vector<std::unique_ptr<ILogger>> loggers;
        /// Asked before every attempt.
        std::function<Task<std::optional<std::string>>()> accessTokenProvider;
        // A start that fails tells none of these.
        std::function<Task<>(std::exception_ptr cause)> onReconnecting;
        std::function<Task<>(std::string connectionId)> onReconnected;
        std::function<Task<>(std::exception_ptr cause)> onClosed;
    };
    /// Reads the arguments of a push on the network's thread, or throws, and gives what is to be done with them on this one.
    using PushReader = std::function<std::function<Task<>()>(const std::vector<ParsedJson>& arguments)>;

    explicit HubConnection(Options options);
    ~HubConnection() override;

    /// Only while it is connected.
    const std::optional<std::string>& ConnectionId() const { return connectionId; }

    Task<> StartAsync();
    /// Ends it, whatever it is doing: who waits gets a LineError, and onClosed is told.
    void Stop() { Close(nullptr); }
    /// The same, without telling onClosed.
    void Retire();
    /// The same, and who waits is not even resumed now, but gets Cancelled through the Loop.
    void Abandon();

    /// Listens to the pushes of that name for as long as the token is kept.
    Token On(const std::string& name, PushReader reader);

    /// Throws a LineError when it is not connected, when the line drops before the answer, and when that is an error or no R.
    template<class R, class... A> Task<R> InvokeAsync(std::string_view method, const A&... arguments)
    {
        const std::vector<std::string> texts = {ToJson(arguments, JsonNames::CamelCase)...};
        if constexpr (std::is_void_v<R>)
            return Invoke(method, texts, {});
        else {
            const auto result = std::make_shared<R>();
            return Take(Invoke(method, texts, {&Describe<R>(), result}), result);
        }
    }

private:
    enum class State : uint8_t { New, Starting, Connected, Reconnecting, Ended };
    /// Where the result of a call is read to.
    struct Slot {
        const Description* type = nullptr;
        std::shared_ptr<void> value;
    };
    struct Expected;
    class Receiver;

    template<class R> static Task<R> Take(Task<> answered, std::shared_ptr<R> result)
    {
        co_await answered;
        co_return std::move(*result);
    }
    Task<> Invoke(std::string_view method, const std::vector<std::string>& arguments, Slot result);

    Task<> Start();
    Task<> Reconnect(std::exception_ptr cause);
    /// Gives the new connection's id.
    Task<std::string> Attempt();

    void OnGreeted();
    void OnAnswer(const std::string& invocationId, const std::optional<std::string>& error);
    void OnLineEnded(std::exception_ptr cause, bool mayReconnect);

    void Close(std::exception_ptr cause);
    void End(std::exception_ptr whyWaitsFail);
    void HangUp();
    void FailCalls(const std::exception_ptr& cause);
    Task<> Tell(std::string name, std::function<Task<>()> hook);
    void Log(LogLevel level, const std::string& message);

    Options options;
    State state = State::New;
    bool isRetired = false;
    std::optional<std::string> connectionId;
    std::optional<Promise<>> started;
    std::optional<Promise<>> greeted; // while an attempt waits for the answer to its handshake
    std::unique_ptr<HttpSockets> negotiation;
    std::unique_ptr<HubSocket> socket;
    uint64_t line = 0; // counts the sockets; what an earlier one had to say is void
    uint64_t lastCall = 0;
    std::vector<std::pair<std::string, Promise<>>> calls; // that wait, by their ids, the oldest first
    std::shared_ptr<Expected> expected;
};
