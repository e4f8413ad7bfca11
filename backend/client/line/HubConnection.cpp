/*
 * Holds one hub connection together over a row of sockets, on two threads. Each Attempt asks for a
 * token, negotiates over HTTP, opens a HubSocket with a fresh Receiver and waits to be greeted.
 * The Receiver decodes on the network's thread and posts the outcome to the Loop, where the
 * connection's own state is touched; the maps they share lie in Expected, under its mutex. HangUp
 * raises the line number between sockets, so that news from an older one is ignored. Every ending
 * goes through End, which settles the start and the calls that still wait.
 */
#include "backend/client/line/HubConnection.h"

#include "backend/client/line/sockets/Sockets.h"
#include "backend/records/Operations.h"
#include "base/Format.h"

#include <algorithm>
#include <map>
#include <mutex>

static std::exception_ptr LineFailure(const std::string& what, int status = 0)
{
    return std::make_exception_ptr(LineError(what, status));
}

/// What the network's thread must know to decode: all that the two threads share.
struct HubConnection::Expected {
    std::mutex mutex;
    std::map<std::string, PushReader> pushes;
    std::map<std::string, Slot> answers;
};

/// The side of a connection that lives on the network's thread, for one socket.
class HubConnection::Receiver : public HubSocket::Listener {
public:
    // Must be made on the connection's own thread: it notes that thread's Loop and the line number
    // of the moment. The reference to the hub is weak, so an open socket does not keep a dropped
    // connection alive.
    explicit Receiver(HubConnection& hub) : hub(hub.weak_from_this()), line(hub.line), expected(hub.expected) {}

    void OnGreeted() override
    {
        HandOver([](HubConnection& hub) { hub.OnGreeted(); });
    }
    void OnMessage(std::string_view text) override
    {
        const HubMessages::Message message = HubMessages::Read(text);
        if (message.type == HubMessages::Type::Call)
            OnPush(message);
        else if (message.type == HubMessages::Type::Answer)
            OnAnswer(message);
        else if (message.type == HubMessages::Type::Close)
            HandOver([error = message.error, again = message.allowReconnect](HubConnection& hub) {
                hub.OnLineEnded(error ? LineFailure("The server closed the connection: " + *error) : nullptr, again);
            });
    }
    void OnEnded(const std::string& why, int status) override
    {
        HandOver([why, status](HubConnection& hub) { hub.OnLineEnded(LineFailure(why, status), true); });
    }

private:
    static constexpr size_t MAX_LOGGED_NAME = 80;

    void OnPush(const HubMessages::Message& message)
    {
        const std::string name = message.target.substr(0, MAX_LOGGED_NAME);
        PushReader reader;
        {
            const std::lock_guard lock(expected->mutex);
            // The reader is copied out and run after the lock is released, so a slow decode does
            // not hold up On or the end of a Token. The lookup takes the full name; the shortened
            // one is for logs.
            if (const auto found = expected->pushes.find(message.target); found != expected->pushes.end()) reader = found->second;
        }
        if (!reader) return Log(LogLevel::Warning, Format("Nobody listens to the push {0}", name));
        try {
            // The reader runs here, on the network's thread, before anything is posted. Only the
            // hook that it returns crosses to the Loop, and a JsonError costs this one push, not
            // the connection.
            HandOver([name, hook = reader(message.arguments)](HubConnection& hub) mutable {
                hub.Log(LogLevel::Trace, Format("Received {0}", name));
                hub.Tell(name, std::move(hook));
            });
        } catch (const JsonError& error) {
            Log(LogLevel::Error, Format("Dropped the push {0}: {1}", name, error));
        }
    }
    void OnAnswer(const HubMessages::Message& message)
    {
        const std::string& id = *message.invocationId;
        std::unique_lock lock(expected->mutex);
        // Taking the slot out means that a second answer with the same id finds nothing and is
        // only logged. It also keeps the result's memory alive while it is decoded without the
        // lock, even if HangUp clears the map meanwhile.
        const auto answer = expected->answers.extract(id);
        lock.unlock();
        if (!answer) return Log(LogLevel::Warning, Format("Dropped an answer to no call: {0}", id.substr(0, MAX_LOGGED_NAME)));
        HandOver([id, error = ReadResult(message, answer.mapped())](HubConnection& hub) { hub.OnAnswer(id, error); });
    }
    /// Gives what is wrong.
    static std::optional<std::string> ReadResult(const HubMessages::Message& message, const Slot& slot)
    {
        // A call that returns void has a slot without a type, so a result that comes with its
        // answer is ignored.
        if (message.error || !slot.type) return message.error;
        if (!message.result) return "The answer has no result";
        try {
            message.result->Read(*slot.type, slot.value.get());
            return std::nullopt;
        } catch (const JsonError& error) {
            return Format("The answer cannot be read: {0}", error);
        }
    }
    void Log(LogLevel level, std::string message)
    {
        HandOver([level, message = std::move(message)](HubConnection& hub) { hub.Log(level, message); });
    }
    void HandOver(std::function<void(HubConnection&)> news)
    {
        home->Post([hub = hub, line = line, news = std::move(news)] {
            if (const auto alive = hub.lock(); alive && alive->line == line) news(*alive);
        });
    }

    std::shared_ptr<Loop> home = Loop::CurrentShared();
    std::weak_ptr<HubConnection> hub;
    uint64_t line;
    std::shared_ptr<Expected> expected;
};

HubConnection::HubConnection(Options options) : options(std::move(options)), expected(std::make_shared<Expected>()) {}

HubConnection::~HubConnection() { LetGo(); }

Token HubConnection::On(const std::string& name, PushReader reader)
{
    const std::lock_guard lock(expected->mutex);
    // There is one reader for a name, and a later On replaces the earlier one. The Token holds
    // Expected and not the hub, so it may outlive the connection.
    expected->pushes[name] = std::move(reader);
    return Token([expected = expected, name] {
        const std::lock_guard lock(expected->mutex);
        expected->pushes.erase(name);
    });
}

// ---- Calls

Task<> HubConnection::Invoke(std::string_view method, const std::vector<std::string>& arguments, Slot result)
{
    const Promise<> answered;
    if (state != State::Connected) {
        answered.Fail(LineFailure(Format("{0} cannot be called, as the hub is not connected", method)));
        return answered.GetTask();
    }
    // The count goes on across reconnects, so an id is not used again for a later socket.
    const std::string id = std::to_string(++lastCall);
    Log(LogLevel::Trace, Format("Calling {0} as {1}", method, id));
    {
        const std::lock_guard lock(expected->mutex);
        // The slot must be in place before Send, because the answer is looked up on the network's
        // thread and could otherwise arrive first and be dropped as one to no call.
        expected->answers[id] = std::move(result);
    }
    calls.emplace_back(id, answered);
    socket->Send(HubMessages::Invocation(id, method, arguments));
    return answered.GetTask();
}

void HubConnection::OnAnswer(const std::string& invocationId, const std::optional<std::string>& error)
{
    const auto call = std::ranges::find(calls, invocationId, &decltype(calls)::value_type::first);
    if (call == calls.end()) return;
    // The promise is copied and its entry erased before it is settled: whoever waits may go on at
    // once, and make another call or stop the connection, which changes the list.
    const Promise<> answered = call->second;
    calls.erase(call);
    error ? answered.Fail(LineFailure(*error)) : answered.Set();
}

void HubConnection::FailCalls(const std::exception_ptr& cause)
{
    // The list is emptied first, so that a waiter who resumes here cannot disturb the loop.
    for (const auto& [id, answered] : std::exchange(calls, {}))
        answered.Fail(cause ? cause : LineFailure("The connection was closed before the answer came"));
}

// ---- Connecting. These tasks keep the connection alive, and End stops them; one that is just running finds IsGone.

Task<> HubConnection::StartAsync()
{
    const Promise<> outcome;
    if (state == State::New) {
        state = State::Starting;
        // Set before Start runs, since an attempt that fails at once ends in End, which settles
        // this promise.
        started = outcome;
        Start();
    } else
        outcome.Fail(LineFailure("A connection is started only once"));
    return outcome.GetTask();
}

Task<> HubConnection::Start()
{
    const auto self = shared_from_this();
    try {
        connectionId = co_await Attempt();
    } catch (const Cancelled&) {
        // A Cancelled becomes a LineError for whoever awaits the start. If the connection has
        // ended meanwhile, End returns without doing anything.
        co_return End(LineFailure("The question for the token was not answered"));
    } catch (...) {
        co_return End(std::current_exception());
    }
    state = State::Connected;
    Log(LogLevel::Information, "Connected");
    std::exchange(started, std::nullopt)->Set();
}

Task<std::string> HubConnection::Attempt()
{
    const auto self = shared_from_this();
    const std::optional<std::string> token = co_await options.accessTokenProvider();
    // The provider may take long, and the connection may have ended by now; going on would open a
    // socket for it.
    if (IsGone()) throw Cancelled();
    HttpHeaders headers;
    if (token) headers["Authorization"] = BearerOf(*token);

    const HttpRequestMessage request{
        .Verb = HttpVerb::Post,
        .Address = options.address.With(HubMessages::NEGOTIATE_PATH, std::string(HubMessages::NEGOTIATE_QUERY)),
        .Headers = headers,
        .Timeout = options.times.connect + options.times.handshake};
    // Kept in a member, so that HangUp can break off a negotiation that is under way.
    negotiation = std::make_unique<HttpSockets>();
    const TimeSpan asked = Clock::Uptime();
    const HttpResponseMessage response = co_await negotiation->Send(request, options.times);
    // Comes before the status is checked, so a refusal can set the clock too.
    LearnServerTime(response, asked);
    if (!response.IsSuccessStatusCode())
        throw LineError(Format("The hub refused with status {0}", response.StatusCode), response.StatusCode);
    const auto offer = FromJson<HubMessages::Negotiation>(response.Body);

    const Uri address = options.address.With(options.address.Path, "id=" + Uri::Escape(offer.connectionToken));
    socket = std::make_unique<HubSocket>(address, headers, options.times, std::make_unique<Receiver>(*this));
    negotiation.reset();
    // Setting greeted after the socket is made loses nothing: OnGreeted arrives through the Loop,
    // which cannot run it before this task waits.
    co_await greeted.emplace().GetTask();
    co_return offer.connectionId;
}

void HubConnection::OnGreeted() { std::exchange(greeted, std::nullopt)->Set(); }

void HubConnection::OnLineEnded(std::exception_ptr cause, bool mayReconnect)
{
    // A line that drops before the greeting only fails the attempt. Start or Reconnect, which
    // awaits it, decides what follows; a second Reconnect beside the first would result otherwise.
    if (greeted) return std::exchange(greeted, std::nullopt)->Fail(cause);
    Log(cause ? LogLevel::Error : LogLevel::Information,
        cause ? "The line has dropped: " + TextOf(cause) : "The server has hung up");
    if (mayReconnect)
        Reconnect(cause);
    else
        Close(cause);
}

Task<> HubConnection::Reconnect(std::exception_ptr cause)
{
    const auto self = shared_from_this();
    // From here on Invoke refuses new calls. This has to precede FailCalls, whose waiters may call
    // again at once, or end the connection, hence the check after it.
    state = State::Reconnecting;
    HangUp();
    FailCalls(cause);
    if (IsGone()) co_return;
    Tell("OnReconnecting", [&] { return options.onReconnecting(cause); });

    // Each pause allows one attempt and begins when the one before has failed. With the default
    // pauses of 0, 2, 10 and 30 seconds that makes four attempts, and then Close gets the last
    // cause; an empty list closes straight away.
    for (const TimeSpan pause : options.times.pauses) {
        co_await Wait(pause);
        try {
            connectionId = co_await Attempt();
        } catch (...) {
            cause = std::current_exception();
        }
        // Without this check, an ended connection could be set back to Connected below.
        if (IsGone()) co_return;
        // The id marks success: HangUp has cleared it, and only an attempt that went through sets
        // it again.
        if (connectionId) {
            state = State::Connected;
            Log(LogLevel::Information, "Reconnected");
            Tell("OnReconnected", [&] { return options.onReconnected(*connectionId); });
            co_return;
        }
        HangUp();
        Log(LogLevel::Warning, "Could not reconnect: " + TextOf(cause));
    }
    Close(cause);
}

// ---- Ending

void HubConnection::Close(std::exception_ptr cause)
{
    if (state == State::Ended) return;
    const auto self = shared_from_this();
    End(cause);
    // Asked after End, not before, because a waiter that End resumed may have called Retire.
    if (!isRetired) Tell("OnClosed", [&] { return options.onClosed(cause); });
}

void HubConnection::Retire()
{
    isRetired = true; // it may be amid closing, and one of those who waited has made the new connection
    End(LineFailure("A newer connection has taken the place of this one"));
}

void HubConnection::Abandon()
{
    // With the promises dropped first, End finds nobody to resume, and without loggers it writes
    // nothing.
    started.reset();
    calls.clear();
    options.loggers.clear();
    Retire();
}

void HubConnection::End(std::exception_ptr whyWaitsFail)
{
    if (state == State::Ended) return;
    const auto self = shared_from_this();
    // Set before anyone is told, so that a waiter who calls Stop or Retire from inside returns at
    // the first check. The waiters come last, when the sockets are already gone. Stop gives no
    // cause: a start that waits then gets Cancelled, while calls get the text from FailCalls.
    state = State::Ended;
    LetGo();
    HangUp();
    if (started) std::exchange(started, std::nullopt)->Fail(whyWaitsFail ? whyWaitsFail : std::make_exception_ptr(Cancelled()));
    FailCalls(whyWaitsFail);
}

void HubConnection::HangUp()
{
    // Voids what the old Receiver has posted but the Loop has not yet run. The list of calls is
    // left alone; Reconnect and End fail those afterwards.
    ++line;
    connectionId.reset();
    greeted.reset();
    negotiation.reset();
    socket.reset();
    const std::lock_guard lock(expected->mutex);
    expected->answers.clear();
}

/// A hook that throws, at once or later, disturbs nothing else.
Task<> HubConnection::Tell(std::string name, std::function<Task<>()> hook)
{
    const auto self = shared_from_this();
    try {
        // The hook is called before the first wait, which is why Reconnect and Close can pass
        // lambdas that refer to their own locals.
        co_await hook();
    } catch (const Cancelled&) { // whoever it worked for is gone
    } catch (...) {
        Log(LogLevel::Error, Format("{0} failed: {1}", name, TextOf(std::current_exception())));
    }
}

void HubConnection::Log(LogLevel level, const std::string& message)
{
    if (level < options.minLevel) return;
    for (const auto& logger : options.loggers) logger->Log(level, message, nullptr);
}
