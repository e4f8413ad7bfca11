/*
 * Serves HTTP and WebSockets on one port. One thread runs the io_context and alone touches
 * connections, counters and the host, so nothing here takes a lock; worker threads only compute
 * and hand their results back through After. A connection goes round from headers to body to the
 * host's answer and back to headers, until an upgrade turns it into a stream of frames that the
 * receiver hears. Each handler holds its connection, so it lives as long as an operation is
 * pending. Ten times a second Sweep drops those whose deadline has passed or whose peer takes
 * nothing. The constructor takes the port, Start needs the host, and Stop ends the threads.
 */
#include "backend/server/line/sockets/Line.h"

#include "base/Clock.h"
#include "base/Format.h"
#include "base/Log.h"

#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/ssl.hpp>
#include <boost/asio/steady_timer.hpp>
#include <boost/asio/thread_pool.hpp>
#include <boost/beast/core/buffers_to_string.hpp>
#include <boost/beast/core/flat_buffer.hpp>
#include <boost/beast/http.hpp>
#include <boost/beast/websocket.hpp>
#include <sys/ioctl.h>
#include <sys/resource.h>

#include <limits>
#include <map>
#include <optional>
#include <set>
#include <thread>

namespace Server {
namespace {

namespace asio = boost::asio;
namespace beast = boost::beast;
namespace http = beast::http;
using Tcp = asio::ip::tcp;
using Error = boost::system::error_code;
using Transferred = std::function<void(Error, size_t)>;

// As a deadline this is never smaller than the present time, so Sweep passes over it.
constexpr double NEVER = std::numeric_limits<double>::infinity();
constexpr size_t READ_SIZE = 16 << 10;
constexpr int COMPUTING_NICENESS = 10;

/// With TLS or without. All handlers become one type here, so that everything above and below is compiled once.
struct Stream {
    using executor_type = Tcp::socket::executor_type;

    // The TLS layer refers to this socket instead of owning it, so a Stream must stay where it is
    // once tls is set.
    Tcp::socket socket;
    std::optional<asio::ssl::stream<Tcp::socket&>> tls;

    executor_type get_executor() { return socket.get_executor(); }

    template<class Buffers, class Handler> void async_read_some(const Buffers& buffers, Handler&& handler)
    {
        // Only the first buffer is filled. A read of "some" may bring less than was asked for, and
        // the composed reads above simply ask again.
        const asio::mutable_buffer first = beast::buffers_front(buffers);
        if (tls) return tls->async_read_some(first, Erased(std::move(handler)));
        socket.async_read_some(first, Erased(std::move(handler)));
    }
    template<class Buffers, class Handler> void async_write_some(const Buffers& buffers, Handler&& handler)
    {
        // This copies the list of buffers, not their bytes: those have to stay in place until the
        // handler runs.
        const std::vector<asio::const_buffer> all(asio::buffer_sequence_begin(buffers), asio::buffer_sequence_end(buffers));
        if (tls) return tls->async_write_some(all, Erased(std::move(handler)));
        socket.async_write_some(all, Erased(std::move(handler)));
    }
    // std::function wants something that can be copied, but handlers may be movable only. The
    // shared pointer makes them fit.
    template<class Handler> static Transferred Erased(Handler handler)
    {
        return [held = std::make_shared<Handler>(std::move(handler))](Error error, size_t size) { (*held)(error, size); };
    }

    // Beast finds this and async_teardown by argument lookup when it ends a WebSocket over this
    // type.
    friend void beast_close_socket(Stream& stream)
    {
        Error ignored;
        stream.socket.close(ignored);
    }
    // The socket is closed without a farewell in TLS. The handler is posted, because it must not
    // run before the call that started the operation has returned.
    template<class Handler> friend void async_teardown(beast::role_type, Stream& stream, Handler&& handler)
    {
        beast_close_socket(stream);
        asio::post(stream.get_executor(), beast::bind_front_handler(std::move(handler), Error()));
    }
};

// The key is read only if the certificate could be, so the error names the first failure.
asio::ssl::context LoadCertificate(const Options& options)
{
    asio::ssl::context context(asio::ssl::context::tls_server);
    SSL_CTX_set_min_proto_version(context.native_handle(), TLS1_2_VERSION);
    Error error;
    context.use_certificate_chain_file(options.certificate, error);
    if (!error) context.use_private_key_file(options.key, asio::ssl::context::pem, error);
    if (error) throw std::runtime_error(Format("The certificate and its key cannot be used: {0}.", error.message()));
    return context;
}

} // namespace

// The order of members matters: they are destroyed from the bottom up, so the links and the
// acceptor go before the context that their sockets belong to.
struct Line::Inside {
    explicit Inside(const Limits& limits) : limits(limits) {}

    void Accept();
    void Sweep();
    void After(double seconds, std::function<void()> work);

    const Limits limits;
    std::optional<asio::ssl::context> tls;
    asio::io_context context{1};
    Tcp::acceptor acceptor{context};
    // At least 2, even where the number of processors is unknown and given as 0, so that half of
    // it is at least 1 for patient work. With 16 processors there are 8 workers, and 4 of them may
    // be patient.
    const size_t workerCount = std::max(2u, std::thread::hardware_concurrency() / 2);
    asio::thread_pool workers{workerCount};
    size_t patientWorkers = 0;
    std::deque<std::function<void()>> patientWork; // that waits for one of them
    std::thread thread;
    Host* host = nullptr;
    std::set<std::shared_ptr<Link>> links;
    // Counted up in Accept and down in Drop. An address without links is erased, so that the map
    // does not grow with everybody who ever came.
    std::map<std::string, size_t> linksOfAddress;
    double tellsOfCrowdsFrom = 0; // again
};

/// One connection: requests one after the other, until one of them makes it a WebSocket.
class Line::Link final : public Socket, public std::enable_shared_from_this<Link> {
public:
    Link(Inside& line, Tcp::socket socket, std::string address)
        : line(line), stream{std::move(socket)}, address(std::move(address))
    {}

    // In seconds of RealTime. It is NEVER while the other side waits for the host, and each step
    // that waits for the other side sets it anew.
    double deadline = NEVER;

    void Start()
    {
        Error ignored;
        stream.socket.set_option(Tcp::no_delay(true), ignored);
        if (!line.tls) return ReadHeaders();
        Allow(line.limits.greeting);
        stream.tls.emplace(stream.socket, *line.tls).async_handshake(asio::ssl::stream_base::server, Then(&Link::ReadHeaders));
    }

    /// For long nothing has been taken of what was sent, however much the other side may say. A slow line takes a little all the time.
    bool IsDeaf(double now)
    {
        // If 5000 bytes were left before and 5000 are left now, tookAt stays and the silence
        // grows; with 4000 left, or none, it begins again.
        int left = 0; // in the system, until the other one has it
        ioctl(stream.socket.native_handle(), TIOCOUTQ, &left);
        if (const int before = std::exchange(untaken, left); left == 0 || left < before) tookAt = now;
        return now - tookAt > line.limits.silence;
    }

    // May be called repeatedly; only the first call counts. The socket closes at once, but the
    // rest is posted: Sweep may be walking through links just now, and the receiver may be in the
    // middle of Hear, so neither may lose its object yet.
    void Drop() override
    {
        if (std::exchange(isDropped, true)) return;
        beast_close_socket(stream);
        line.After(0, [this, self = shared_from_this()] {
            if (--line.linksOfAddress[address] == 0) line.linksOfAddress.erase(address);
            line.links.erase(self);
            if (receiver) std::exchange(receiver, nullptr)->Closed();
        });
    }

    // Text gathers in waiting, and only the first Send of a burst posts a WriteFrame. While
    // isWriting is set, the frame under way picks up the rest when it has left.
    void Send(std::string_view text) override
    {
        if (isDropped || isClosing) return;
        waiting += text;
        // What one operation has to say leaves as one frame.
        if (!std::exchange(isWriting, true)) line.After(0, [self = shared_from_this()] { self->WriteFrame(); });
    }
    size_t Unread() const override { return isDropped ? 0 : waiting.size() + leaving.size(); }
    void ReadOn(bool hasGreeted) override
    {
        if (isDropped || isClosing) return;
        deadline = hasGreeted ? RealTime() + line.limits.silence : greetingDeadline;
        // Brings at most READ_SIZE bytes, which may be only a part of a message; nothing here puts
        // the parts together.
        frames->async_read_some(buffer, READ_SIZE, Then(&Link::HearFrame));
    }
    // From here on Send and ReadOn do nothing. If a frame is still leaving, WriteFrame drops the
    // connection after the last one, and the deadline ends it if the other side does not take
    // them.
    void Close() override
    {
        if (std::exchange(isClosing, true)) return;
        Allow(line.limits.greeting);
        if (!isWriting) Drop();
    }

private:
    // The handler of every operation of a link. Its shared pointer keeps the link alive meanwhile,
    // and an error or exception costs this connection only.
    struct Step {
        std::shared_ptr<Link> link;
        void (Link::*next)();

        void operator()(Error error, size_t = 0) const
        {
            // Closing the socket ends its pending operations with an error, so their handlers
            // still arrive after a Drop.
            if (link->isDropped) return;
            if (error) return link->Drop();
            try {
                ((*link).*next)();
            } catch (const std::exception& exception) {
                Log::Exception(exception);
                link->Drop();
            }
        }
    };
    Step Then(void (Link::*next)()) { return {shared_from_this(), next}; }
    void Allow(double seconds) { deadline = RealTime() + seconds; }

    // ---- Requests

    void ReadHeaders()
    {
        // This also limits how long a connection may idle between two requests. The buffer is not
        // cleared, since it may already hold the start of the next one.
        Allow(line.limits.greeting);
        parser.emplace().header_limit(static_cast<uint32_t>(line.limits.headers));
        parser->body_limit(std::numeric_limits<uint64_t>::max()); // until it is known who asks for what
        http::async_read_header(stream, buffer, *parser, Then(&Link::ReadBody));
    }
    void ReadBody()
    {
        constexpr std::string_view BEARER = "Bearer ";
        const auto& head = parser->get();
        const std::string target(head.target()), authorization(head[http::field::authorization]);
        // For "/a?b=1" the mark is at 2, so the path is "/a" and the query starts at 3. Without a
        // mark, min picks the last index, and one more gives an empty query. For an empty target
        // size() - 1 wraps round, and adding 1 brings it back to 0.
        request = {.isPost = head.method() == http::verb::post,
                   .path = target.substr(0, target.find('?')),
                   .query = target.substr(std::min(target.find('?'), target.size() - 1) + 1),
                   .token = authorization.starts_with(BEARER) ? authorization.substr(BEARER.size()) : "",
                   .address = address};
        // These early replies end the connection: a body that nobody read would otherwise be taken
        // for the next request.
        if (!request.isPost && head.method() != http::verb::get) return Reply(405, "", false);
        if (beast::websocket::is_upgrade(head)) return Upgrade();

        const size_t maxSize = line.host->MaxBodySize(request);
        // A declared length is refused before the body is read. One sent in chunks declares none,
        // so the parser's limit has to stop it on the way.
        if (parser->content_length().value_or(0) > maxSize) return Reply(413, "", false);
        parser->body_limit(maxSize);
        // Set once for the whole body, not for each piece that arrives.
        Allow(line.limits.silence);
        http::async_read(stream, buffer, *parser, Then(&Link::Ask));
    }
    // The host may answer later, as the callback holds the link. It has to do so on the server's
    // thread and once, because Reply fills the buffer that is being sent.
    void Ask()
    {
        deadline = NEVER;
        request.body = std::move(parser->get().body());
        // Asked before the request is moved away.
        const bool isPage = line.host->IsForPage(request);
        line.host->Answer(std::move(request), [self = shared_from_this(), isPage](int status, std::string body) {
            self->Reply(status, body, self->parser->keep_alive(), isPage);
        });
    }
    void Reply(int status, const std::string& body, bool goesOn, bool isPage = false)
    {
        constexpr const char* OF_JSON = "Content-Type: application/json; charset=utf-8";
        constexpr const char* OF_PAGE =
            "Content-Type: text/html; charset=utf-8\r\nCache-Control: no-store\r\nReferrer-Policy: no-referrer\r\n"
            "Content-Security-Policy: default-src 'none'; style-src 'unsafe-inline'";
        // The connection may have ended while the host was at work.
        if (isDropped) return;
        // The text is kept in a member because async_write only refers to it until it is done.
        leaving = Format("HTTP/1.1 {0} {1}\r\n{4}\r\nServer-Time: {5}\r\nContent-Length: {2}\r\n{3}\r\n", status,
                         std::string(http::obsolete_reason(http::int_to_status(status))), body.size(),
                         goesOn ? "" : "Connection: close\r\n", isPage ? OF_PAGE : OF_JSON, Clock::UtcNow()) +
                  body;
        Allow(line.limits.silence);
        asio::async_write(stream, asio::buffer(leaving), Then(goesOn ? &Link::ReadHeaders : &Link::Drop));
    }

    // ---- As a WebSocket

    void Upgrade()
    {
        if (const int refusal = line.host->RefusalOfSocket(request)) return Reply(refusal, "", false);
        // The handshake and the greeting share this one span; ReadOn goes back to it until the
        // other side has greeted.
        greetingDeadline = deadline = RealTime() + line.limits.greeting;
        // Otherwise Beast might cut a long message into several frames.
        frames.emplace(stream).auto_fragment(false);
        frames->read_message_max(line.limits.upload + line.limits.message);
        frames->async_accept(parser->get(), Then(&Link::Open));
    }
    // The parser had to live until the handshake was done. The buffer for leaving may still hold
    // an earlier HTTP reply, which Unread would count.
    void Open()
    {
        parser.reset();
        buffer.clear();
        leaving.clear();
        receiver = line.host->Open(request, *this);
        if (!receiver) return Drop();
        ReadOn(false);
    }
    void HearFrame()
    {
        if (isClosing) return;
        deadline = NEVER; // who waits for us is not silent
        // A copy, because the receiver may call ReadOn from within Hear, and that writes into the
        // buffer again.
        const std::string bytes = beast::buffers_to_string(buffer.data());
        buffer.clear();
        receiver->Hear(bytes);
    }
    // Runs after the first Send and again after each frame, taking whatever has gathered since.
    // When nothing has, it clears isWriting, so that the next Send starts it anew, and gives back
    // the memory of the last frame.
    void WriteFrame()
    {
        leaving = std::exchange(waiting, {});
        isWriting = !leaving.empty() && !isDropped;
        if (isWriting) return frames->async_write(asio::buffer(leaving), Then(&Link::WriteFrame));
        leaving.shrink_to_fit();
        if (isClosing) Drop();
    }

    Inside& line;
    Stream stream;
    const std::string address;
    // Holds at most 65536 bytes at a time; longer bodies pass through it in pieces.
    beast::flat_buffer buffer{4 * READ_SIZE};
    std::optional<http::request_parser<http::string_body>> parser;
    Request request;
    // Refers to stream, so it is declared after it and destroyed before it.
    std::optional<beast::websocket::stream<Stream&, false>> frames;
    std::shared_ptr<Receiver> receiver;
    // What is leaving must not change while it is written; what is added meanwhile goes into
    // waiting.
    std::string leaving, waiting;
    double greetingDeadline = NEVER, tookAt = RealTime();
    int untaken = 0;
    bool isWriting = false, isClosing = false, isDropped = false;
};

void Line::Inside::Accept()
{
    acceptor.async_accept([this](Error error, Tcp::socket socket) {
        if (error) return After(0.1, [this] { Accept(); }); // out of files, until some connection ends
        // Waits for the next connection first, so that no return or exception below ends the
        // accepting.
        Accept();
        // If the client has already gone, this sets the error and gives an unspecified address,
        // which still can be parsed; the socket closes on return.
        const std::string address = SenderAt(socket.remote_endpoint(error).address().to_string());
        if (error) return;
        // Loopback has an empty address and no limit. Whoever is refused is cut off by the
        // socket's destruction.
        if (!address.empty() && linksOfAddress[address] >= limits.connectionsOfAddress) {
            if (const double now = RealTime(); now >= tellsOfCrowdsFrom) {
                // At most one such line an hour, whichever address it is about.
                tellsOfCrowdsFrom = now + 3600;
                Log::Error("{0} has too many connections; more are refused.", address);
            }
            return;
        }
        ++linksOfAddress[address];
        (*links.insert(std::make_shared<Link>(*this, std::move(socket), address)).first)->Start();
    });
}

void Line::Inside::Sweep()
{
    // Booked before the work, so that an exception from Tick does not stop the rhythm.
    After(0.1, [this] { Sweep(); });
    const double now = RealTime();
    for (const std::shared_ptr<Link>& link : links)
        if (link->deadline < now || link->IsDeaf(now)) link->Drop();
    host->Tick();
}

void Line::Inside::After(double seconds, std::function<void()> work)
{
    // Even without a delay the work is posted, never called from here: it runs after the present
    // handler has returned. Drop and Send rely on that.
    if (seconds <= 0) return asio::post(context, std::move(work));
    const auto timer = std::make_shared<asio::steady_timer>(context, std::chrono::microseconds(int64_t(seconds * 1e6)));
    // The handler holds its own timer, which would otherwise be destroyed on return and cancel the
    // wait.
    timer->async_wait([timer, work = std::move(work)](Error) { work(); });
}

// Checks all options before it touches the port. Each step of opening runs only if the one before
// succeeded, so the message tells the first failure.
Line::Line(const Options& options) : inside(std::make_unique<Inside>(options.limits))
{
    Error error;
    const Tcp::endpoint place(asio::ip::make_address(options.address, error), options.port);
    if (error) throw std::runtime_error(Format("{0} is no address; write it in numbers, such as 0.0.0.0.", options.address));
    if (options.certificate.empty() != options.key.empty()) throw std::runtime_error("A certificate and a key go together.");
    if (!place.address().is_loopback()) {
        if (options.testLogins) throw std::runtime_error("Test logins believe everybody, so they are for loopback only.");
        if (options.key.empty()) throw std::runtime_error("Any address but loopback needs a certificate and a key.");
    }
    if (!options.key.empty()) inside->tls = LoadCertificate(options);

    Tcp::acceptor& acceptor = inside->acceptor;
    acceptor.open(place.protocol(), error);
    // Lets a restarted server have the port while old connections still linger in the system.
    if (!error) acceptor.set_option(Tcp::acceptor::reuse_address(true), error);
    if (!error) acceptor.bind(place, error);
    if (!error) acceptor.listen(Tcp::acceptor::max_listen_connections, error);
    if (error)
        throw std::runtime_error(Format("Port {0} of {1} cannot be had: {2}.", options.port, options.address, error.message()));
}

Line::~Line() { Stop(); }

// Asks the socket, not the options: with port 0 the system chooses one.
uint16_t Line::Port() const { return inside->acceptor.local_endpoint().port(); }

// The host has to live until Stop. Accepting is set up before the thread exists, so nothing runs
// beside it.
void Line::Start(Host& host)
{
    inside->host = &host;
    inside->Accept();
    After(0, [this] { inside->Sweep(); });
    inside->thread = std::thread([this] {
        // An exception from a handler leaves run(), but the context is not stopped by it and goes
        // on with the next handler.
        while (!inside->context.stopped()) try {
                inside->context.run();
            } catch (const std::exception& exception) {
                Log::Exception(exception);
            }
    });
}

// Call it from outside the server's thread, which it joins. That thread ends first, so that it
// gives the workers nothing new; then work not yet begun is discarded and running work is waited
// for. What a worker still posts stays in the stopped context.
void Line::Stop()
{
    inside->context.stop();
    if (inside->thread.joinable()) inside->thread.join();
    inside->workers.stop();
    inside->workers.join();
}

void Line::After(double seconds, std::function<void()> work) { inside->After(seconds, std::move(work)); }

// Belongs on the server's thread, since the count and queue of patient work have no lock. With 8
// workers a fifth patient job waits in patientWork until one of the four is done.
void Line::Compute(std::function<void()> work, std::function<void()> then, bool isPatient)
{
    if (isPatient) {
        if (inside->patientWorkers == inside->workerCount / 2)
            return inside->patientWork.push_back([=, this] { Compute(work, then, true); });
        ++inside->patientWorkers;
        // Frees the place and starts the next job before its own sequel, so that an exception
        // there cannot keep the place taken.
        then = [this, then = std::move(then)] {
            --inside->patientWorkers;
            if (!inside->patientWork.empty()) {
                const auto next = std::move(inside->patientWork.front());
                inside->patientWork.pop_front();
                next();
            }
            then();
        };
    }
    asio::post(inside->workers, [this, work = std::move(work), then = std::move(then)]() mutable {
        // On Linux this takes a thread's id and changes that thread alone.
        setpriority(PRIO_PROCESS, gettid(), COMPUTING_NICENESS); // people's moves come first
        // The work and what it captured are destroyed here on the worker, before the sequel is
        // posted.
        std::exchange(work, nullptr)();
        After(0, std::exchange(then, nullptr));
    });
}

// Throws if the text is no address. IPv4 wrapped in IPv6 is unwrapped first, so it counts the same
// both ways, loopback included. Of the 16 bytes of other IPv6 addresses the first 8 are kept.
std::string Line::SenderAt(const std::string& address)
{
    asio::ip::address place = asio::ip::make_address(address);
    if (place.is_v6() && place.to_v6().is_v4_mapped()) place = asio::ip::make_address_v4(asio::ip::v4_mapped, place.to_v6());
    if (place.is_loopback()) return "";
    if (place.is_v4()) return place.to_string();
    asio::ip::address_v6::bytes_type bytes = place.to_v6().to_bytes();
    std::fill(bytes.begin() + 8, bytes.end(), 0);
    return asio::ip::address_v6(bytes).to_string();
}

// Only the difference of two calls on the same thread means something.
double Line::ProcessorTime()
{
    timespec time;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return double(time.tv_sec) + double(time.tv_nsec) * 1e-9;
}

double Line::RealTime() { return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count(); }

} // namespace Server
