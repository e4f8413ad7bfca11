#include "backend/client/line/sockets/Sockets.h"

#include "backend/client/line/LineError.h"
#include "backend/records/HubMessages.h"
#include "backend/records/Operations.h"
#include "base/Journal.h"
#include "base/Text.h"

#include <boost/asio/connect.hpp>
#include <boost/asio/io_context.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/ssl.hpp>
#include <boost/asio/steady_timer.hpp>
#include <boost/asio/write.hpp>
#include <boost/beast/core/flat_buffer.hpp>
#include <boost/beast/http.hpp>
#include <boost/beast/websocket/stream.hpp>

#include <deque>
#include <future>
#include <map>
#include <set>
#include <sstream>
#include <thread>

namespace asio = boost::asio;
namespace beast = boost::beast;
namespace http = beast::http;
using Tcp = asio::ip::tcp;
using SocketError = boost::system::error_code;

class NetworkThread {
public:
    using Places = std::vector<Tcp::endpoint>;

    static std::shared_ptr<NetworkThread> Share()
    {
        static std::mutex mutex;
        static std::weak_ptr<NetworkThread> running;
        const std::lock_guard lock(mutex);
        auto network = running.lock();
        if (!network) running = network = std::make_shared<NetworkThread>();
        return network;
    }
    ~NetworkThread()
    {
        {
            const std::lock_guard lock(door->mutex);
            door->network = nullptr;
        }
        io.stop();
        thread.join();
    }

    void Post(std::function<void()> work) { asio::post(io, std::move(work)); }
    /// After all that was posted before.
    void RunAndWait(const std::function<void()>& work)
    {
        const auto done = std::make_shared<std::promise<void>>();
        const std::future<void> isDone = done->get_future();
        Post([&work, done] {
            Journal::Guard(work);
            done->set_value();
        });
        isDone.wait();
    }
    /// The system can take half a minute for a name, and nothing stops it. So whoever quits leaves it behind, and what it is to tell
    /// must hold nothing of this thread's.
    void LookUp(const Uri& server, std::function<void(SocketError, Places)> then)
    {
        std::thread([door = door, host = server.Host, port = std::to_string(server.Port), then = std::move(then)] {
            asio::io_context own;
            SocketError error;
            const auto found = Tcp::resolver(own).resolve(host, port, Tcp::resolver::numeric_service, error);
            const std::lock_guard lock(door->mutex);
            if (door->network) door->network->Post([=] { then(error, {found.begin(), found.end()}); });
        }).detach();
    }
    /// Whom the system trusts, and those in SSL_CERT_FILE. Reading them takes a while, so it waits until somebody needs them.
    asio::ssl::context& Trust()
    {
        if (!trust) {
            SocketError missing; // then fewer are trusted
            trust.emplace(asio::ssl::context::tls_client);
            trust->set_default_verify_paths(missing);
            if (std::getenv(X509_get_default_cert_file_env())) trust->load_verify_file(X509_get_default_cert_file(), missing);
            trust->set_verify_mode(asio::ssl::verify_peer);
            SSL_CTX_set_min_proto_version(trust->native_handle(), TLS1_2_VERSION);
        }
        return *trust;
    }

    asio::io_context io{1};
    std::map<std::string, Tcp::endpoint> reached; // where each server was found last

private:
    void Run()
    {
        const auto busy = asio::make_work_guard(io);
        while (!io.stopped()) Journal::Guard([this] { io.run(); });
    }

    struct Door {
        std::mutex mutex;
        NetworkThread* network; // null once it is gone
    };

    std::optional<asio::ssl::context> trust;
    std::shared_ptr<Door> door{new Door{{}, this}};
    std::thread thread{[this] { Run(); }};
};

namespace {

/// Runs something when its time is over, unless it is set anew or cleared before. What it runs keeps its owner alive.
class Deadline {
public:
    explicit Deadline(asio::io_context& io) : timer(io) {}

    void Set(TimeSpan time, std::function<void()> over)
    {
        timer.expires_after(std::chrono::microseconds(time.Ticks() / 10));
        timer.async_wait([this, number = ++count, over = std::move(over)](SocketError) {
            if (number == count) over();
        });
    }
    void Clear()
    {
        ++count;
        timer.cancel();
    }

private:
    asio::steady_timer timer;
    uint64_t count = 0;
};

/// A connection to a server, with TLS or without. Beast sees one kind of stream and Asio one kind of handler, so each of their
/// templates is compiled once.
class Wire : public std::enable_shared_from_this<Wire> {
public:
    using executor_type = asio::any_io_executor;
    /// Gets what went wrong, or nothing.
    using Opened = std::function<void(const std::string& failure)>;

    explicit Wire(NetworkThread& network) : network(network), socket(network.io), deadline(network.io), attempt(network.io) {}

    void Open(const Uri& server, TimeSpan limit, Opened then)
    {
        opened = std::move(then);
        patience = limit;
        deadline.Set(limit, [self = shared_from_this()] { self->Finish("The server does not answer"); });
        SocketError isName;
        const auto address = asio::ip::make_address(server.Host, isName);
        if (!isName) return Connect(server, {Tcp::endpoint(address, server.Port)});
        network.LookUp(server, [wire = weak_from_this(), server](SocketError error, NetworkThread::Places found) {
            const auto self = wire.lock();
            if (!self) return;
            if (error || !self->opened) return self->Finish("The server's name is not known: " + error.message());
            self->Connect(server, std::move(found));
        });
    }
    void Close()
    {
        SocketError ignored;
        opened = nullptr;
        deadline.Clear();
        attempt.Clear();
        socket.close(ignored);
    }
    /// The server has neither hung up nor said anything since it was last read.
    bool IsQuiet()
    {
        char byte;
        return recv(socket.native_handle(), &byte, 1, MSG_PEEK | MSG_DONTWAIT) < 0 && errno == EAGAIN;
    }

    // What makes it a stream for Asio and Beast.

    executor_type get_executor() { return socket.get_executor(); }
    template<class Buffers, class Handler> void async_read_some(const Buffers& buffers, Handler&& handler)
    {
        asio::mutable_buffer room;
        for (const asio::mutable_buffer buffer : beast::buffers_range_ref(buffers))
            if (room.size() == 0) room = buffer;
        Read(room, Erase(std::move(handler)));
    }
    template<class Buffers, class Handler> void async_write_some(const Buffers& buffers, Handler&& handler)
    {
        const size_t size = asio::buffer_copy(asio::buffer(leaving), buffers);
        Write(size, Erase(std::move(handler)));
    }
    friend void beast_close_socket(Wire& wire) { wire.Close(); }
    template<class Handler> friend void async_teardown(beast::role_type, Wire& wire, Handler&& handler)
    {
        wire.Close();
        wire.network.Post([shared = std::make_shared<std::decay_t<Handler>>(std::move(handler))] { (*shared)(SocketError()); });
    }

private:
    using Transferred = std::function<void(SocketError, size_t)>;

    template<class Handler> static Transferred Erase(Handler handler)
    {
        return
            [shared = std::make_shared<Handler>(std::move(handler))](SocketError error, size_t size) { (*shared)(error, size); };
    }
    void Read(asio::mutable_buffer room, Transferred then)
    {
        tls ? tls->async_read_some(room, then) : socket.async_read_some(room, then);
    }
    void Write(size_t size, Transferred then)
    {
        const asio::const_buffer bytes(leaving.data(), size);
        tls ? tls->async_write_some(bytes, then) : socket.async_write_some(bytes, then);
    }

    void Connect(const Uri& server, NetworkThread::Places places)
    {
        if (!server.IsSecure) std::erase_if(places, [](const Tcp::endpoint& place) { return !place.address().is_loopback(); });
        if (places.empty()) return Finish(LineError::NEEDS_TLS);
        const auto self = shared_from_this();
        // A server's first address may lead nowhere, as IPv6 does at many a home, and its next one be fine. That one is first from
        // then on.
        Tcp::endpoint& reached = network.reached[server.Authority()];
        std::ranges::stable_partition(places, [&](const Tcp::endpoint& place) { return place == reached; });
        const TimeSpan share(patience.Ticks() / std::ssize(places));
        const auto takeTurns = [self, share](SocketError, const Tcp::endpoint&) {
            self->attempt.Set(share, [self] {
                SocketError ignored;
                self->socket.cancel(ignored);
            });
            return true;
        };
        asio::async_connect(socket, places, takeTurns, [self, server, &reached](SocketError error, const Tcp::endpoint& place) {
            self->attempt.Clear();
            if (error || !self->opened) return self->Finish("The server cannot be reached: " + error.message());
            reached = place;
            self->socket.set_option(Tcp::no_delay(true), error);
            server.IsSecure ? self->Secure(server.Host) : self->Finish("");
        });
    }
    void Secure(const std::string& host)
    {
        tls.emplace(socket, network.Trust());
        tls->set_verify_callback(asio::ssl::host_name_verification(host));
        SocketError isName;
        asio::ip::make_address(host, isName);
        if (isName) SSL_set_tlsext_host_name(tls->native_handle(), host.c_str());
        tls->async_handshake(asio::ssl::stream_base::client, [self = shared_from_this()](SocketError error) {
            if (!error) return self->Finish("");
            const bool isUntrusted = error.category() == asio::error::get_ssl_category() &&
                                     ERR_GET_REASON(static_cast<uint32_t>(error.value())) == SSL_R_CERTIFICATE_VERIFY_FAILED;
            self->Finish(isUntrusted ? LineError::UNTRUSTED : "The connection is not secure: " + error.message());
        });
    }
    void Finish(const std::string& failure)
    {
        deadline.Clear();
        if (const Opened then = std::exchange(opened, nullptr)) then(failure);
    }

    NetworkThread& network;
    Tcp::socket socket;
    std::optional<asio::ssl::stream<Tcp::socket&>> tls;
    Deadline deadline, attempt; // for all of the opening, and for one of the server's addresses
    TimeSpan patience;
    Opened opened;
    std::array<char, 16 << 10> leaving; // a frame's head and its text go in one packet
};

/// Nothing that came from outside, a token for one, may begin a line of its own in a request.
bool FitsIntoRequest(const Uri& address, const HttpHeaders& headers)
{
    const auto isPlain = [](const std::string& text) {
        return std::ranges::none_of(text, [](uint8_t letter) { return letter < ' '; });
    };
    const std::string target = address.PathAndQuery();
    return isPlain(target) && target.find(' ') == target.npos &&
           std::ranges::all_of(headers, [&](const auto& header) { return isPlain(header.first) && isPlain(header.second); });
}

std::string TextOf(HttpRequestMessage& request)
{
    http::request<http::string_body> message(request.Verb == HttpVerb::Get ? http::verb::get : http::verb::post,
                                             request.Address.PathAndQuery(), 11);
    message.set(http::field::host, request.Address.Authority());
    for (const auto& [name, value] : request.Headers) message.set(name, value);
    if (request.Content) {
        message.set(http::field::content_type, request.Content->MediaType);
        message.body() = std::move(request.Content->Text);
        message.chunked(true);
    } else
        message.prepare_payload();
    std::ostringstream text;
    text << message;
    return std::move(text).str();
}

/// Beast's own reason() makes one up where the server's is empty.
struct ReceivedResponse : http::response<http::string_body> {
    HttpResponseMessage Take()
    {
        HttpResponseMessage message{static_cast<int>(result_int()), std::string(get_reason_impl()), {}, std::move(body())};
        for (const auto& field : *this)
            message.Headers[ToLowerAscii(std::string(field.name_string()))] = std::string(field.value());
        return message;
    }
};

} // namespace

// ---- HTTP

struct HttpSockets::Pool {
    /// A line that has lain longer may be dead without a sign, or about to be closed by the server.
    static constexpr std::chrono::seconds MAX_IDLE{5};
    static constexpr size_t MAX_KEPT = 4;

    struct Kept {
        std::string server;
        std::chrono::steady_clock::time_point since;
        std::shared_ptr<Wire> wire;
    };

    std::shared_ptr<Wire> Take(const std::string& server)
    {
        const auto now = std::chrono::steady_clock::now();
        std::erase_if(kept, [&](const Kept& one) { return now - one.since > MAX_IDLE || !one.wire->IsQuiet(); });
        const auto found = std::ranges::find(kept, server, &Kept::server);
        if (found == kept.end()) return nullptr;
        const auto wire = found->wire;
        kept.erase(found);
        return wire;
    }
    void Keep(const std::string& server, std::shared_ptr<Wire> wire)
    {
        if (kept.size() == MAX_KEPT) kept.erase(kept.begin());
        kept.push_back({server, std::chrono::steady_clock::now(), std::move(wire)});
    }

    std::vector<Kept> kept;
    std::set<std::shared_ptr<Exchange>> running;
};

/// One request and its answer.
class HttpSockets::Exchange : public std::enable_shared_from_this<Exchange> {
public:
    Exchange(NetworkThread& network, Pool& pool, HttpRequestMessage request)
        : network(network), pool(pool), request(std::move(request)), deadline(network.io), silence(network.io)
    {}

    Task<HttpResponseMessage> GetTask() const { return promise->GetTask(); }

    void Start(const LineTimes& times)
    {
        const auto self = shared_from_this();
        maxSilence = times.silence;
        pool.running.insert(self);
        if (!FitsIntoRequest(request.Address, request.Headers))
            return Fail("The address or a header holds letters that it must not");
        deadline.Set(request.Timeout.value_or(times.answer), [self] { self->Fail("The answer did not come in time"); });
        wire = pool.Take(Server());
        if (wire) return Write();
        wire = std::make_shared<Wire>(network);
        wire->Open(request.Address, times.connect,
                   [self](const std::string& failure) { failure.empty() ? self->Write() : self->Fail(failure); });
    }
    /// Without a word to who waits, unless the promise has been taken.
    void End()
    {
        promise.reset();
        deadline.Clear();
        silence.Clear();
        if (wire) wire->Close();
        pool.running.erase(shared_from_this());
    }

private:
    std::string Server() const { return request.Address.With("").ToString(); }

    /// From the last sign of life on.
    void LimitSilence()
    {
        if (promise)
            silence.Set(maxSilence, [self = shared_from_this()] { self->Fail("The server has been silent for too long"); });
    }
    void Write()
    {
        const auto self = shared_from_this();
        text = TextOf(request);
        const auto goOn = [self](SocketError error, size_t sent) {
            self->LimitSilence();
            return asio::transfer_all()(error, sent);
        };
        asio::async_write(*wire, asio::buffer(text), goOn, [self](SocketError error, size_t) {
            error || !self->promise ? self->Fail("The request could not be sent: " + error.message()) : self->Read();
        });
    }
    void Read()
    {
        parser.body_limit(request.MaxBodySize);
        buffer.reserve(64 << 10);
        http::async_read_header(*wire, buffer, parser,
                                [self = shared_from_this()](SocketError error, size_t) { self->ReadOn(error); });
    }
    /// The head is read by itself: together with the first bytes of the body, the parser forgets that it promised too many.
    void ReadOn(SocketError error)
    {
        if (error || !promise) return Fail("The answer could not be read: " + error.message());
        if (parser.is_done()) return Succeed();
        LimitSilence();
        http::async_read_some(*wire, buffer, parser,
                              [self = shared_from_this()](SocketError error, size_t) { self->ReadOn(error); });
    }
    void Succeed()
    {
        if (parser.keep_alive() && buffer.size() == 0 && parser.get().result_int() >= 200) pool.Keep(Server(), std::move(wire));
        HttpResponseMessage response = ReceivedResponse{parser.release()}.Take();
        std::exception_ptr failure;
        try {
            if (request.OnArrival) request.OnArrival(response);
        } catch (...) {
            failure = std::current_exception();
        }
        request.OnArrival = nullptr;
        HandOver(std::move(response), std::move(failure));
    }
    void Fail(const std::string& why)
    {
        if (!promise) return;
        std::exception_ptr failure = std::make_exception_ptr(LineError(why));
        HandOver({}, std::move(failure));
    }
    void HandOver(HttpResponseMessage response, std::exception_ptr failure)
    {
        home->Post([promise = std::move(*promise), response = std::move(response), failure = std::move(failure)]() mutable {
            failure ? promise.Fail(failure) : promise.Set(std::move(response));
        });
        End();
    }

    NetworkThread& network;
    Pool& pool; // gone once this has ended
    std::shared_ptr<Loop> home = Loop::CurrentShared();
    std::optional<Promise<HttpResponseMessage>> promise{std::in_place}; // until it has ended
    HttpRequestMessage request;
    Deadline deadline, silence;
    TimeSpan maxSilence;
    std::shared_ptr<Wire> wire;
    std::string text;
    beast::flat_buffer buffer{1 << 20};
    http::response_parser<http::string_body> parser;
};

HttpSockets::HttpSockets() : network(NetworkThread::Share()), pool(std::make_unique<Pool>()) {}

HttpSockets::~HttpSockets()
{
    network->RunAndWait([this] {
        for (const auto& exchange : std::exchange(pool->running, {})) exchange->End();
        pool.reset();
    });
}

Task<HttpResponseMessage> HttpSockets::Send(HttpRequestMessage request, const LineTimes& times)
{
    auto exchange = std::make_shared<Exchange>(*network, *pool, std::move(request));
    Task<HttpResponseMessage> answer = exchange->GetTask();
    network->Post([exchange = std::move(exchange), times] { exchange->Start(times); });
    return answer;
}

// ---- The hub

class HubSocket::Line : public std::enable_shared_from_this<Line> {
public:
    Line(NetworkThread& network, const LineTimes& times, std::unique_ptr<Listener> listener)
        : times(times), listener(std::move(listener)), wire(std::make_shared<Wire>(network)), stream(*wire), patience(network.io),
          ping(network.io)
    {}

    void Open(const Uri& address, const HttpHeaders& headers)
    {
        if (!FitsIntoRequest(address, headers)) return Fail("The address or a header holds letters that it must not");
        stream.set_option(beast::websocket::stream_base::decorator([headers](beast::websocket::request_type& request) {
            for (const auto& [name, value] : headers) request.set(name, value);
        }));
        stream.read_message_max(0); // the splitter has the limit, and gets the bytes as they come
        stream.auto_fragment(false);
        wire->Open(address, times.connect, [self = shared_from_this(), address](const std::string& failure) {
            failure.empty() ? self->Upgrade(address) : self->Fail(failure);
        });
    }
    void Send(std::string message)
    {
        if (!listener) return;
        leaving.push_back(std::move(message));
        if (leaving.size() == 1) Write();
    }
    void Close()
    {
        listener.reset();
        patience.Clear();
        ping.Clear();
        wire->Close();
    }

private:
    void Upgrade(const Uri& address)
    {
        const auto self = shared_from_this();
        patience.Set(times.handshake, [self] { self->Fail("The hub did not answer the handshake in time"); });
        stream.async_handshake(upgrade, address.Authority(), address.PathAndQuery(), [self](SocketError error) {
            const int status =
                error == beast::websocket::error::upgrade_declined ? static_cast<int>(self->upgrade.result_int()) : 0;
            if (error || !self->listener) return self->Fail("The hub could not be opened: " + error.message(), status);
            self->Send(HubMessages::Handshake());
            self->Read();
        });
    }
    void Write()
    {
        const auto self = shared_from_this();
        if (isGreeted) PingLater();
        stream.async_write(asio::buffer(leaving.front()), [self](SocketError error, size_t) {
            if (error || !self->listener) return; // the reading tells, after all that has come before
            self->leaving.pop_front();
            if (!self->leaving.empty()) self->Write();
        });
    }
    void PingLater()
    {
        ping.Set(times.ping, [self = shared_from_this()] { self->Send(HubMessages::Ping()); });
    }
    void Read()
    {
        const auto self = shared_from_this();
        if (isGreeted) patience.Set(times.silence, [self] { self->Fail("The hub has been silent for too long"); });
        stream.async_read_some(asio::buffer(arrived), [self](SocketError error, size_t size) {
            if (error || !self->listener) return self->Fail("The connection was lost: " + error.message());
            try {
                for (const std::string& message : self->splitter.Add({self->arrived.data(), size})) self->Take(message);
            } catch (const std::exception& exception) {
                return self->Fail(exception.what());
            }
            self->Read();
        });
    }
    void Take(const std::string& message)
    {
        if (isGreeted) return listener->OnMessage(message);
        if (const auto error = HubMessages::ReadHandshakeAnswer(message))
            throw LineError("The hub refused the handshake: " + *error);
        isGreeted = true;
        PingLater();
        listener->OnGreeted();
    }
    void Fail(const std::string& why, int status = 0)
    {
        if (listener) listener->OnEnded(why, status);
        Close();
    }

    LineTimes times;
    std::unique_ptr<Listener> listener; // until it has ended
    std::shared_ptr<Wire> wire;
    beast::websocket::stream<Wire&, false> stream;
    beast::websocket::response_type upgrade;
    Deadline patience, ping;
    bool isGreeted = false;
    std::deque<std::string> leaving; // the first is being written
    std::array<char, 16 << 10> arrived;
    HubMessages::Splitter splitter{MAX_MESSAGE_SIZE};
};

HubSocket::HubSocket(const Uri& address, const HttpHeaders& headers, const LineTimes& times, std::unique_ptr<Listener> listener)
    : network(NetworkThread::Share()), line(std::make_shared<Line>(*network, times, std::move(listener)))
{
    network->Post([line = line, address, headers] { line->Open(address, headers); });
}

HubSocket::~HubSocket()
{
    network->RunAndWait([this] { std::exchange(line, nullptr)->Close(); });
}

void HubSocket::Send(std::string message)
{
    network->Post([line = line, message = std::move(message)]() mutable { line->Send(std::move(message)); });
}
