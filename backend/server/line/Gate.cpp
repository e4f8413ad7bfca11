/*
 * Lets HTTP requests and hub messages in, checks their size and token, and turns them into jobs
 * for the dispatcher. Both ways share one account of cost: TakeTurn says how long a call has to
 * wait, and Charge adds what its answer turned out to cost, which delays later calls. A HubClient
 * handles its messages in a chain, GoOn to TakeNext to Start and back to GoOn with the answer, so
 * a step that neither ends the connection nor reaches GoOn would leave it stuck. Tick sends the
 * pings and clears old accounts.
 */
#include "backend/server/line/Gate.h"

#include "backend/server/OperationTable.h"
#include "backend/server/accounts/Presence.h"
#include "backend/server/accounts/SignIn.h"
#include "backend/server/events/Pages.h"
#include "base/Clock.h"
#include "base/Log.h"

namespace Server {

static const Operation* OperationOf(const Request& request)
{
    return FindHttpOperation(request.isPost ? HttpVerb::Post : HttpVerb::Get, request.path);
}

/// One connection to the hub. It takes its messages one at a time, and reads on only when all have been answered.
class Gate::HubClient final : public Receiver, public Connection, public std::enable_shared_from_this<HubClient> {
public:
    HubClient(Gate& gate, Connection connection) : Connection(std::move(connection)), gate(gate) {}

    // Bytes may hold part of a message or several; the splitter gives back those that are complete
    // and throws beyond the upload limit.
    void Hear(std::string_view bytes) override
    {
        try {
            for (std::string& message : splitter.Add(bytes)) messages.push_back(std::move(message));
        } catch (const JsonError&) {
            return End("The message is too long.");
        }
        GoOn();
    }
    // After End there is nothing left to remove, but the others still have to be told of the
    // status.
    void Closed() override
    {
        gate.service.connections.Remove(*this);
        Presence::TellStatus(gate.service, account);
    }

private:
    void End(const std::string& why) { gate.service.connections.End(*this, why); }

    void GoOn()
    {
        if (!socket) return;
        // Asking for more bytes only once the queue is empty keeps a fast client from piling up
        // messages here.
        if (messages.empty()) return socket->ReadOn(hasGreeted);
        // The shared pointer keeps the client alive while it waits. The socket may end meanwhile,
        // so TakeNext looks at it again.
        gate.line.After(gate.TakeTurn(account.ToString()), [self = shared_from_this()] { self->TakeNext(); });
    }
    void TakeNext()
    {
        if (!socket) return;
        const std::string text = std::move(messages.front());
        messages.pop_front();
        try {
            // Comes before parsing, as it is a mere count. Whether a large message is allowed
            // depends on its operation, which is known only after reading it.
            if (gate.IsTooMuch(text)) return End("The message is too long.");
            if (!hasGreeted) return Greet(text);
            const HubMessages::Message message = HubMessages::Read(text);
            if (message.type == HubMessages::Type::Close) return End("Farewell.");
            if (message.type != HubMessages::Type::Call) return GoOn();
            const Operation* const operation = FindHubOperation(message.target);
            if (text.size() > gate.service.options.limits.message && !(operation && operation->isUpload))
                return End("The message is too long.");
            Start(operation, message);
        } catch (const JsonError&) {
            End("That is not the hub's protocol.");
        }
    }

    void Greet(const std::string& text)
    {
        if (!HubMessages::ReadHandshake(text)) {
            socket->Send(HubMessages::HandshakeAnswer("Only version 1 of the protocol json is spoken here."));
            return socket->Close();
        }
        // The token was checked when the socket opened, but the account may have signed out before
        // the handshake.
        if (!gate.service.store.accounts.Find(account) || !SignIn::IsKnown(gate.service, tokenHash))
            return End("You have signed out.");
        hasGreeted = true;
        socket->Send(HubMessages::HandshakeAnswer());
        // Follows the handshake's answer, so that nothing Arrive may send to this client can come
        // before it.
        Presence::Arrive(gate.service, *this);
        GoOn();
    }

    void Start(const Operation* operation, const HubMessages::Message& message)
    {
        if (!socket) return;
        const std::optional<std::string>& id = message.invocationId;
        if (!operation) return Fail(id, "There is no such method.");
        const auto self = shared_from_this();
        // Waiting calls Start again, which tests afresh, since another client may have moved the
        // time on. Later messages of this client wait too, as GoOn is not reached.
        if (const double rest = operation->givesAllMatches ? gate.RestBeforeAllMatches(account) : 0; rest > 0)
            return gate.line.After(rest, [=] { self->Start(operation, message); });
        const auto job = std::make_shared<Job>(
            Call{.service = gate.service, .caller = account, .connection = self, .received = Clock::UtcNow()});
        job->names = JsonNames::CamelCase;
        try {
            // An operation takes one argument or none, so the number must be 1 or 0.
            if (message.arguments.size() != size_t(operation->hasArgument)) throw JsonError("Their number is another");
            operation->prepare(*job, message.arguments.data());
        } catch (const JsonError& error) {
            return Fail(id, Format("The arguments do not fit: {0}.", error.what()));
        }
        // Holds the client until the job is done, even if the socket has closed by then. A call
        // without an id gets no answer but is charged all the same.
        job->answer = [self, id, operation](const Job& done, std::optional<std::string> envelope) {
            self->gate.Charge(self->account.ToString(), done, envelope);
            if (operation->givesAllMatches) self->gate.RestAfterAllMatches(done);
            if (!envelope) return self->Fail(id, "The call has ended with an error.");
            if (id) {
                const std::string message = HubMessages::AnswerWith(*id, *envelope);
                envelope.reset(); // it may be large
                // Goes through Connections and not straight to the socket, so that the answer
                // counts towards the account's limit of unread bytes.
                self->gate.service.connections.Send({self.get()}, message);
            }
            self->GoOn();
        };
        gate.dispatcher.Start(job);
    }
    // A failed call does not end the connection; the next message is taken as usual.
    void Fail(const std::optional<std::string>& id, const std::string& error)
    {
        if (id && socket) socket->Send(HubMessages::Failure(*id, error));
        GoOn();
    }

    // Must stay declared before splitter, whose initializer reads the limits through it.
    Gate& gate;
    HubMessages::Splitter splitter{gate.service.options.limits.upload};
    std::deque<std::string> messages;
    bool hasGreeted = false;
};

std::optional<Guid> Gate::AccountOf(const Request& request) { return SignIn::AccountOf(service, request.token); }

bool Gate::IsTooMuch(std::string_view json) const
{
    // Commas and opening brackets stand for the number of members, including those inside strings.
    // A list of 60 empty lists has 59 and 61, together 120, and is refused if it is also over the
    // message limit; one long string passes.
    constexpr ptrdiff_t MAX_MEMBERS = 100;
    return json.size() > service.options.limits.message &&
           std::ranges::count(json, ',') + std::ranges::count(json, '[') > MAX_MEMBERS;
}

double Gate::TakeTurn(const std::string& who, size_t calls)
{
    if (who.empty()) return 0; // this machine, before it has signed in
    const Limits& limits = service.options.limits;
    const double now = Line::RealTime();
    double& until = paidUntil[who];
    // Time is paid for in advance. With 10 calls a second and 20 at once, a first single call
    // gives 0.1 - 2 = -1.9, so no wait is due; the 25th at the same moment gives 2.5 - 2 = 0.5
    // seconds.
    until = std::max(until, now) + double(calls) / limits.callsPerSecond;
    return until - now - limits.callsAtOnce / limits.callsPerSecond;
}

void Gate::Charge(const std::string& who, const Job& job, const std::optional<std::string>& envelope)
{
    const Limits& limits = service.options.limits;
    const size_t size = envelope ? envelope->size() : 0;
    // Processor time counts in whole units: 0.25 seconds at 0.1 a call add two calls. The delay
    // returned is ignored, as this answer is not held back.
    TakeTurn(who, size / limits.answerOfCall + size_t(job.processorSeconds / limits.secondsOfCall));
}

// Zero or less means go ahead. While the account has too much unread, it is asked to try again
// shortly.
double Gate::RestBeforeAllMatches(const Guid& account) const
{
    constexpr double UNTIL_IT_HAS_LEFT = 0.1;
    if (service.connections.UnreadBy(account) > service.options.limits.message) return UNTIL_IT_HAS_LEFT;
    return nextAllMatches - Line::RealTime();
}

void Gate::RestAfterAllMatches(const Job& job)
{
    constexpr double TIMES_AS_LONG = 30;
    // One time for the whole server, not one for each account: a job of 0.2 processor seconds
    // holds back the next such call by 6 seconds, whoever makes it.
    nextAllMatches = Line::RealTime() + TIMES_AS_LONG * job.processorSeconds;
}

size_t Gate::MaxBodySize(const Request& request)
{
    const Operation* const operation = OperationOf(request);
    const Limits& limits = service.options.limits;
    // The larger limit needs both an upload operation and a valid token, so an unknown caller
    // cannot have the server take in a large body.
    return operation && operation->isUpload && AccountOf(request) ? limits.upload : limits.message;
}

bool Gate::IsForPage(const Request& request) { return !request.isPost && Pages::IsPath(request.path); }

void Gate::ShowPage(const Request& request, const Reply& reply)
try {
    Pages::Page page = Pages::Make(service, request.path, request.query, Clock::UtcNow());
    reply(page.status, std::move(page.html));
} catch (const std::exception& error) {
    Log::Exception(error);
    reply(500, "");
}

void Gate::Answer(Request request, Reply reply)
{
    if (IsForPage(request)) return line.After(TakeTurn(request.address), [=, this] { ShowPage(request, reply); });
    const bool negotiates = request.isPost && request.path == HubMessages::NEGOTIATE_PATH;
    const Operation* const operation = OperationOf(request);
    if (!operation && !negotiates) return reply(404, "");
    // An operation may read the token without needing it. It then runs with an empty caller if the
    // token is not known.
    const std::optional<Guid> known = negotiates || operation->readsToken ? AccountOf(request) : std::nullopt;
    if (!known && (negotiates || operation->needsToken)) return reply(401, "");
    const Guid caller = known.value_or(Guid());
    if (IsTooMuch(request.body)) return reply(413, "");

    // Known callers pay by account, others by address, so that strangers do not use up the turns
    // of somebody signed in.
    const double delay = TakeTurn(caller.IsEmpty() ? request.address : caller.ToString());
    line.After(delay, [=, this, request = std::move(request)] {
        // It is the token that opens a socket, so nothing has to be remembered of this.
        if (negotiates) return reply(200, ToJson(HubMessages::Negotiation{Guid::New().ToString(), Guid::New().ToString()}));
        const auto job = std::make_shared<Job>(Call{.service = service,
                                                    .caller = caller,
                                                    .token = request.token,
                                                    .address = request.address,
                                                    .received = Clock::UtcNow()});
        try {
            // Without an argument the body is ignored, even if it is not JSON.
            const ParsedJson body(operation->hasArgument ? std::string_view(request.body) : "null");
            operation->prepare(*job, &body);
        } catch (const JsonError&) {
            // The status stays 200, as the refusal is told within the envelope.
            return reply(200,
                         Dispatcher::Refusal(ErrorCode::MissingData, "The server does not understand this request.", job->names));
        }
        const std::string payer = caller.IsEmpty() ? request.address : caller.ToString();
        job->answer = [=, this](const Job& done, std::optional<std::string> envelope) {
            Charge(payer, done, envelope);
            reply(envelope ? 200 : 500, envelope.value_or(""));
        };
        dispatcher.Start(job);
    });
}

// Zero means that the socket may open.
int Gate::RefusalOfSocket(const Request& request)
{
    return request.path != HubMessages::PATH ? 404 : AccountOf(request) ? 0 : 401;
}

std::shared_ptr<Receiver> Gate::Open(const Request& request, Socket& socket)
{
    const std::optional<Guid> account = AccountOf(request);
    if (!account) return nullptr;
    // The hash is kept so that Greet can check the token again without keeping the token itself.
    return std::make_shared<HubClient>(*this, Connection{*account, SignIn::HashOf(request.token), &socket});
}

void Gate::Tick()
{
    constexpr double PING_INTERVAL = 10;
    if (const double now = Line::RealTime(); now >= nextPing) {
        nextPing = now + PING_INTERVAL;
        const std::string ping = HubMessages::Ping();
        // The sockets here are not null, because Remove takes a connection off its visitor's list
        // before clearing its socket.
        for (const auto& [account, visitor] : service.connections.visitors)
            for (const Connection* const connection : visitor.connections) connection->socket->Send(ping);
        // Nothing is lost by this: TakeTurn counts from now when the paid time has passed, just as
        // for somebody new.
        std::erase_if(paidUntil, [&](const auto& entry) { return entry.second < now; });
    }
    onTick();
    service.store.Rollback(); // ends what has only been read
}

} // namespace Server
