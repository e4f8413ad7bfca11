#pragma once

#include "backend/server/Options.h"

#include <functional>
#include <memory>
#include <string_view>

namespace Server {

struct Request {
    bool isPost = false;
    std::string path;    // without the query
    std::string query;   // may hold a secret
    std::string token;   // the bearer's, or empty
    std::string address; // of the sender, or its network (Line::SenderAt); empty for loopback
    std::string body;
};

/// The sending end of a WebSocket. Nothing of it calls back before it has returned.
class Socket {
public:
    virtual void Send(std::string_view text) = 0;
    /// So many bytes were sent and have not left.
    virtual size_t Unread() const = 0;
    /// Asks for the next bytes. Until the other side has greeted, what it sends gives it no more time.
    virtual void ReadOn(bool hasGreeted) = 0;
    /// Once what was sent has left.
    virtual void Close() = 0;
    virtual void Drop() = 0;

protected:
    ~Socket() = default;
};

/// Its receiving end.
class Receiver {
public:
    virtual ~Receiver() = default;
    /// Once for every ReadOn.
    virtual void Hear(std::string_view bytes) = 0;
    /// The socket is gone after this.
    virtual void Closed() = 0;
};

/// Whoever knows what requests mean.
class Host {
public:
    using Reply = std::function<void(int status, std::string body)>;

    /// Asked when the headers are there.
    virtual size_t MaxBodySize(const Request& request) = 0;
    /// Its answer is HTML, not JSON.
    virtual bool IsForPage(const Request& request) = 0;
    virtual void Answer(Request request, Reply reply) = 0;
    /// The status with which a WebSocket is refused, or 0.
    virtual int RefusalOfSocket(const Request& request) = 0;
    virtual std::shared_ptr<Receiver> Open(const Request& request, Socket& socket) = 0;
    /// Ten times a second.
    virtual void Tick() = 0;

protected:
    ~Host() = default;
};

/// The port with all its connections, and the server's threads: one that hears, answers and owns everything, and some that only
/// compute. This folder alone knows of sockets and TLS.
class Line {
public:
    /// Takes the port, or throws a sentence that says why not.
    explicit Line(const Options& options);
    ~Line();

    uint16_t Port() const;
    void Start(Host& host);
    /// When it comes back, nothing is called any more.
    void Stop();

    /// On the server's thread, so many real seconds from now.
    void After(double seconds, std::function<void()> work);
    /// The work on another thread, and what follows on the server's. What is patient leaves half of these threads to the rest.
    void Compute(std::function<void()> work, std::function<void()> then, bool isPatient = false);

    /// Whose address that is, as limits know it: empty for this machine, and with IPv6 the network, in which one client has as many
    /// addresses as it likes.
    static std::string SenderAt(const std::string& address);
    /// Seconds that go on when the Clock is frozen.
    static double RealTime();
    /// Seconds that a processor has given to this thread.
    static double ProcessorTime();

private:
    struct Inside;
    class Link;
    std::unique_ptr<Inside> inside;
};

} // namespace Server
