#pragma once

#include "backend/server/Dispatcher.h"
#include "backend/server/line/sockets/Line.h"

namespace Server {

/// Where requests and the hub's messages become jobs: it knows the protocol, asks for the token and slows down who calls too often.
class Gate final : public Host {
public:
    Gate(Service& service, Dispatcher& dispatcher, Line& line, std::function<void()> onTick)
        : service(service), dispatcher(dispatcher), line(line), onTick(std::move(onTick))
    {}

    size_t MaxBodySize(const Request& request) override;
    bool IsForPage(const Request& request) override;
    void Answer(Request request, Reply reply) override;
    int RefusalOfSocket(const Request& request) override;
    std::shared_ptr<Receiver> Open(const Request& request, Socket& socket) override;
    void Tick() override;

private:
    class HubClient;

    void ShowPage(const Request& request, const Reply& reply);
    std::optional<Guid> AccountOf(const Request& request);
    /// Counts a call, and gives the seconds that it has to wait.
    double TakeTurn(const std::string& who, size_t calls = 1);
    /// Counts what took as much as several calls, so that the next ones wait.
    void Charge(const std::string& who, const Job& job, const std::optional<std::string>& envelope);
    /// The seconds that a call for all matches with their states still has to wait, if any. Each takes the server's one thread for
    /// long, and much memory: so there is a rest after it, whoever asks next, and nobody gets another before the last has left.
    double RestBeforeAllMatches(const Guid& account) const;
    void RestAfterAllMatches(const Job& job);
    /// Reading many members is dear, and what may be large is a few long texts.
    bool IsTooMuch(std::string_view json) const;

    Service& service;
    Dispatcher& dispatcher;
    Line& line;
    std::function<void()> onTick;
    std::map<std::string, double> paidUntil; // when the calls of an account or address would have been made at the allowed pace
    double nextPing = 0;
    double nextAllMatches = 0;
};

} // namespace Server
