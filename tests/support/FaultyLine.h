#pragma once

#include <arpa/inet.h>
#include <fcntl.h>
#include <netinet/tcp.h>
#include <poll.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <deque>
#include <list>
#include <mutex>
#include <set>
#include <stdexcept>
#include <string>
#include <thread>
#include <vector>

/// A line to a server on this machine, on which things go wrong on demand. Clients connect to Port() in place of the server's.
///
///     FaultyLine line(server.Port());
///     adapter.UseBackendUri(Uri(line.Address()));
///     line.Cut();  …  line.Mend();
///
/// It has a thread of its own and goes by the real time. Every fault holds from the moment that its call comes back.
class FaultyLine {
public:
    explicit FaultyLine(uint16_t serverPort) : serverPort(serverPort)
    {
        sockaddr_in place = Loopback(0);
        socklen_t size = sizeof place;
        auto* address = reinterpret_cast<sockaddr*>(&place);
        if (pipe2(bell, O_NONBLOCK | O_CLOEXEC) || bind(listener, address, size) || listen(listener, SOMAXCONN) ||
            getsockname(listener, address, &size))
            throw std::runtime_error("No port for a faulty line");
        port = ntohs(place.sin_port);
        thread = std::thread([this] { Run(); });
    }
    ~FaultyLine()
    {
        Change([&] { isEnding = true; });
        thread.join();
        for (const int file : {listener, bell[0], bell[1]}) close(file);
    }

    uint16_t Port() const { return port; }
    std::string Address() const { return "http://127.0.0.1:" + std::to_string(port); }
    /// Those that are open now.
    size_t Connections()
    {
        const std::lock_guard lock(mutex);
        return links.size();
    }

    /// In both directions, so far.
    size_t BytesHeard()
    {
        const std::lock_guard lock(mutex);
        return bytesHeard;
    }
    /// How many connections to the hub were ever open at once.
    size_t MostHubConnections()
    {
        const std::lock_guard lock(mutex);
        return mostHubConnections;
    }
    /// Of all sign-ins and requests that have passed.
    std::set<std::string> Tokens()
    {
        const std::lock_guard lock(mutex);
        return tokens;
    }

    /// Ends all connections, and refuses new ones.
    void Cut()
    {
        Change([&] {
            faults.isRefusing = true;
            for (Link& link : links) link.Break();
        });
    }
    /// New connections end before a byte has passed; the others go on.
    void Refuse()
    {
        Change([&] { faults.isRefusing = true; });
    }
    /// Open, but silent: what is sent waits until the line is mended.
    void Hold()
    {
        Change([&] { faults.isHeld = true; });
    }
    /// In each direction.
    void Delay(std::chrono::milliseconds time)
    {
        Change([&] { faults.delay = time; });
    }
    /// Hands bytes on one at a time.
    void Trickle()
    {
        Change([&] { faults.isTrickling = true; });
    }
    /// Ends every fault.
    void Mend()
    {
        Change([&] { faults = {}; });
    }

private:
    using Time = std::chrono::steady_clock;

    struct Faults {
        bool isRefusing = false, isHeld = false, isTrickling = false;
        std::chrono::milliseconds delay{};
    };
    struct Piece {
        Time::time_point came;
        std::string bytes; // none when the sender has hung up
    };
    /// One end of a connection, and what has been read from it.
    struct End {
        int socket;
        bool hasHungUp = false;
        bool hasAskedForHub = false;
        std::deque<Piece> said;
    };
    struct Link {
        End client, server;
        bool isBroken = false;

        Link(int client, int server) : client{client}, server{server} {}
        Link(const Link&) = delete;
        ~Link()
        {
            close(client.socket);
            close(server.socket);
        }
        void Break()
        {
            isBroken = true;
            shutdown(client.socket, SHUT_RDWR);
            shutdown(server.socket, SHUT_RDWR);
        }
    };

    static sockaddr_in Loopback(uint16_t port) { return {AF_INET, htons(port), {htonl(INADDR_LOOPBACK)}}; }

    template<class F> void Change(F change)
    {
        const std::lock_guard lock(mutex);
        change();
        [[maybe_unused]] const auto rung = write(bell[1], "", 1);
    }

    void Run()
    {
        for (std::unique_lock lock(mutex); !isEnding;) {
            std::vector<pollfd> watched = {{listener, POLLIN}, {bell[0], POLLIN}};
            bool isBusy = false;
            for (const Link& link : links)
                for (const End* end : {&link.client, &link.server}) {
                    if (!end->hasHungUp) watched.push_back({end->socket, POLLIN});
                    isBusy |= !end->said.empty() && !faults.isHeld;
                }
            const timespec moment{0, 50'000};
            lock.unlock();
            ppoll(watched.data(), watched.size(), isBusy ? &moment : nullptr, nullptr);
            lock.lock();

            for (char rung; read(bell[0], &rung, 1) > 0;) continue;
            for (int client; (client = accept4(listener, nullptr, nullptr, SOCK_CLOEXEC)) >= 0;) Accept(client);
            links.remove_if([&](Link& link) {
                return link.isBroken || !Carry(link.client, link.server) || !Carry(link.server, link.client);
            });
            const auto isAtHub = [](const Link& link) { return link.client.hasAskedForHub && !link.client.hasHungUp; };
            mostHubConnections = std::max<size_t>(mostHubConnections, std::ranges::count_if(links, isAtHub));
        }
    }
    void Accept(int client)
    {
        const Link& link = links.emplace_back(client, socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0));
        const sockaddr_in place = Loopback(serverPort);
        if (faults.isRefusing || connect(link.server.socket, reinterpret_cast<const sockaddr*>(&place), sizeof place))
            return links.pop_back();
        const int yes = 1;
        for (const int end : {client, link.server.socket}) setsockopt(end, IPPROTO_TCP, TCP_NODELAY, &yes, sizeof yes);
    }
    void Overhear(End& from, std::string_view said)
    {
        from.hasAskedForHub |= said.starts_with("GET ") && said.find("Sec-WebSocket-Key") != said.npos;
        for (const std::string_view before : {"Bearer ", "wtToken\":\""})
            if (const size_t at = said.find(before); at != said.npos) {
                const std::string_view rest = said.substr(at + before.size());
                tokens.emplace(rest.substr(0, rest.find_first_of("\r\"")));
            }
    }
    /// False when the connection is over.
    bool Carry(End& from, const End& to)
    {
        if (!from.hasHungUp) {
            char bytes[64 << 10];
            const ssize_t size = recv(from.socket, bytes, sizeof bytes, MSG_DONTWAIT);
            bytesHeard += size_t(std::max<ssize_t>(size, 0));
            from.hasHungUp = size == 0 || (size < 0 && errno != EAGAIN);
            if (size > 0) Overhear(from, {bytes, static_cast<size_t>(size)});
            if (size > 0 || from.hasHungUp) from.said.push_back({Time::now(), std::string(bytes, std::max<ssize_t>(size, 0))});
        }
        while (!faults.isHeld && !from.said.empty() && from.said.front().came + faults.delay <= Time::now()) {
            std::string& bytes = from.said.front().bytes;
            if (bytes.empty()) return false;
            const ssize_t sent =
                send(to.socket, bytes.data(), faults.isTrickling ? 1 : bytes.size(), MSG_DONTWAIT | MSG_NOSIGNAL);
            if (sent < 0) return errno == EAGAIN;
            if (!bytes.erase(0, sent).empty()) break;
            from.said.pop_front();
        }
        return true;
    }

    const uint16_t serverPort;
    const int listener = socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0);
    uint16_t port = 0;
    int bell[2] = {}; // wakes the thread
    std::mutex mutex;
    Faults faults;
    size_t bytesHeard = 0;
    std::list<Link> links;
    std::set<std::string> tokens;
    size_t mostHubConnections = 0;
    bool isEnding = false;
    std::thread thread;
};
