#include "backend/server/Instance.h"

#include "backend/server/events/Events.h"
#include "backend/server/line/Gate.h"
#include "backend/server/lobbies/Gatherings.h"
#include "backend/server/lobbies/Lobbies.h"
#include "backend/server/lobbies/Matchmaking.h"
#include "backend/server/matches/Archive.h"
#include "backend/server/matches/Moves.h"
#include "backend/server/matches/TurnClock.h"
#include "base/Clock.h"
#include "logic/data/QuennoriaDataManager.h"
#include "logic/model/GameState.h"
#include "logic/model/bytes/VersionManager.h"

namespace Server {

/// So that no player waits for them later.
static void LoadAllRules()
{
    for (int32_t version = VersionManager::MIN_SUPPORTED_GAME_VERSION; version <= VersionManager::GAME_VERSION; ++version)
        GameState::FindGameLogicData(version);
}

static std::string AddressOf(const Options& options, uint16_t port)
{
    const bool needsBrackets = options.address.find(':') != std::string::npos;
    return Format(needsBrackets ? "{0}://[{1}]:{2}" : "{0}://{1}:{2}", options.key.empty() ? "http" : "https", options.address,
                  port);
}

struct Instance::Inside {
    explicit Inside(const Options& options) : line(options), service(options)
    {
        LoadAllRules();
        service.address = AddressOf(options, port);
        ComeBack(Clock::UtcNow());
        line.Start(gate);
    }
    ~Inside() { line.Stop(); }

    /// Who could do nothing while the server was away gets the time for it.
    void ComeBack(DateTime now)
    {
        TurnClock::RestartMissedTurns(service, now);
        service.store.Commit();
        Events::Open(service, dispatcher, now);
        Matchmaking::Resume(service, dispatcher, now);
    }

    /// The date has gone on by itself: the machine has slept, or had not set its clock yet.
    bool HasSlept(DateTime now)
    {
        const double seconds = Clock::Seconds(), awake = std::max(seconds - std::exchange(lastSeconds, seconds), 0.0);
        return (now - std::exchange(lastTime, now)).TotalSeconds() - awake >= 60;
    }

    void DoWhatIsDue()
    {
        const DateTime now = Clock::UtcNow();
        if (HasSlept(now)) {
            ComeBack(now);
            for (const auto& [account, visitor] : service.connections.visitors) // who is still there reads everything anew
                for (const Connection* const connection : visitor.connections) connection->socket->Drop();
        }
        Moves::DoWhatIsDue(service, dispatcher, now);
        Lobbies::Expire(service, dispatcher, now);
        Gatherings::Expire(service, dispatcher, now);
        Matchmaking::DoWhatIsDue(service, dispatcher, now);
        Events::DoWhatIsDue(service, dispatcher, now);
        Archive::DoWhatIsDue(service, dispatcher, now);
        service.states.LetIdleOnesGo(now);
    }

    Line line; // first, so that a server that cannot listen has not touched the store
    Service service;
    Dispatcher dispatcher{service, line};
    Gate gate{service, dispatcher, line, [this] { DoWhatIsDue(); }};
    const uint16_t port = line.Port();
    DateTime lastTime = Clock::UtcNow();
    double lastSeconds = Clock::Seconds();
};

Instance::Instance(const Options& options) : inside(std::make_unique<Inside>(options)) {}

Instance::~Instance() = default;

uint16_t Instance::Port() const { return inside->port; }

std::string Instance::Address() const { return inside->service.address; }

} // namespace Server
