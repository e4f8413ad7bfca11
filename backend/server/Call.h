#pragma once

#include "backend/records/HubMessages.h"
#include "backend/records/Operations.h"
#include "backend/server/Options.h"
#include "backend/server/Tally.h"
#include "backend/server/line/Absences.h"
#include "backend/server/line/Connections.h"
#include "backend/server/matches/States.h"
#include "backend/server/scores/Notices.h"
#include "backend/server/store/Store.h"

#include <any>
#include <future>

namespace Server {

/// All that a running server holds. It belongs to the server's one thread.
struct Service {
    explicit Service(const Options& options) : options(options), store(options.store), notices(options.notices) {}

    const Options options;
    Store store;
    States states{store.database};
    Connections connections{options.limits.unread};
    Notices notices;
    WatchedFile eventsFile{options.events, "events"};
    std::optional<Programme> newProgramme; // read, and not yet in the store
    std::string address;                   // at which it listens
    Absences absentFromSearches, absentFromQueues;
    Tally<std::string> newAccounts{TimeSpan::FromHours(1)}; // by address
    Tally<Guid> startedMatches{TimeSpan::FromHours(1)};
    Tally<std::pair<Guid, Guid>> friendRequests{TimeSpan::FromDays(1)}; // that have been announced: who asks whom
    struct {
        DateTime looked;                    // when all ended matches had been looked through
        std::optional<std::string> reached; // the last one, while that goes on
    } archive;
    int32_t runningWeek = 0; // all before it are closed
};

/// Ends a call with a refusal. The sentence is for players.
[[noreturn]] inline void Refuse(ErrorCode code, const std::string& sentence) { throw ServerException(code, sentence); }

/// One operation on its way, or something that the server does by itself. It is one transaction: a handler changes the store as it
/// goes and may refuse at any point. Whatever else it does, it hands to Afterwards or Push, which hold it back until the store has
/// committed and the answer has left.
struct Call {
    Service& service;
    Store& store = service.store;
    Connections& connections = service.connections;

    Guid caller; // the token's account; empty without one
    std::string token;
    std::string address;                    // empty for loopback
    std::shared_ptr<Connection> connection; // none over HTTP
    DateTime received, now;                 // they differ when it has waited or computed

    void Afterwards(std::function<void()> work) { afterwards.push_back(std::move(work)); }

    template<class... A>
    void Push(Connections::Audience audience, const HubCallback<A...>& callback, const std::type_identity_t<A>&... arguments)
    {
        if (audience.empty()) return;
        Afterwards([this, audience = std::move(audience), message = HubMessages::Push(callback.name, arguments...)] {
            connections.Send(audience, message);
        });
    }
    /// The caller's connection.
    void Subscribe(Topic topic, const Guid& id, bool isWanted)
    {
        Afterwards([=, this] { connections.Subscribe(*connection, topic, id, isWanted); });
    }

    /// The result of work that is too long for the server's thread, and so may use only what it has captured by value. The first
    /// time this does not come back: the transaction is taken back, other calls about the same match or lobby wait, and when the
    /// result is there the whole call runs again. If the input is another one by then, it is computed again.
    template<class F> auto Compute(F work, const std::string& input = "")
    {
        if (!computed.valid() || computedFrom != input) throw Postponed{std::move(work), input};
        return std::any_cast<decltype(work())>(computed.get());
    }

    // ---- For the Dispatcher

    struct Postponed {
        std::function<std::any()> work;
        std::string input;
    };
    std::vector<std::function<void()>> afterwards;
    std::shared_future<std::any> computed;
    std::string computedFrom;
};

} // namespace Server
