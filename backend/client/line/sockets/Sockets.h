#pragma once

#include "backend/client/line/HttpMessages.h"
#include "backend/client/line/LineTimes.h"
#include "base/Task.h"

/// The client's sockets. One thread serves them all, and lives as long as any of these objects does. When one is destroyed, its
/// sockets are closed and nothing of it runs any more.
///
/// Boost takes long to compile, so Sockets.cpp is the only file that knows it, and is alone in its folder.

class NetworkThread;

/// Makes requests, each on a connection of its own or on one that an earlier request has left open. None is sent twice.
class HttpSockets {
public:
    HttpSockets();
    ~HttpSockets();

    /// Ends through the Loop of the caller, with the answer or a LineError.
    Task<HttpResponseMessage> Send(HttpRequestMessage request, const LineTimes& times);

private:
    struct Pool;
    class Exchange;

    std::shared_ptr<NetworkThread> network;
    std::unique_ptr<Pool> pool;
};

/// A WebSocket to the hub. It says the handshake and the pings by itself, and notices silence.
class HubSocket {
public:
    /// Is called on the network's thread.
    class Listener {
    public:
        virtual ~Listener() = default;

        virtual void OnGreeted() = 0;
        /// What it throws ends the line.
        virtual void OnMessage(std::string_view text) = 0;
        /// Once, and nothing after it. The status is that of a refused opening, else 0.
        virtual void OnEnded(const std::string& why, int status) = 0;
    };

    HubSocket(const Uri& address, const HttpHeaders& headers, const LineTimes& times, std::unique_ptr<Listener> listener);
    ~HubSocket();

    /// After the greeting. Messages leave in the order of these calls.
    void Send(std::string message);

private:
    class Line;

    std::shared_ptr<NetworkThread> network;
    std::shared_ptr<Line> line;
};
