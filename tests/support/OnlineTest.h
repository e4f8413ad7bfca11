#pragma once

#include "client/competitive/tournaments/TournamentManager.h"
#include "client/core/settings/Config.h"
#include "client/core/settings/SettingsUtils.h"
#include "client/core/settings/SystemManager.h"
#include "client/online/connection/QuennoriaBackendAdapter.h"
#include "client/online/lists/LobbyManager.h"
#include "client/online/lists/RemoteGameDataManager.h"
#include "client/online/signin/AccountManager.h"
#include "client/online/signin/LoginManager.h"
#include "tests/support/FaultyLine.h"
#include "tests/support/GameTest.h"
#include "tests/support/TestServer.h"
#include "tools/match/prepared/OtherPerson.h"

#include <ctime>

/// The whole game with a real server in the same process, on the same frozen clock, and a line between them that can be cut.
///
///     SignIn("Ada");                                // boots first
///     const Guid match = StartMatchWith("Bo");      // Bo moves first
///     Await(Other("Bo").Move(match));
///     Settle();                                     // every push has arrived
///     OpenOnlineMatch(match);
///
/// Whatever waits here runs frames and gives the network real time. The clock stands still meanwhile unless a step is named.
class OnlineTest : public GameTest {
protected:
    static constexpr double FRAME = 1.0 / 60;

    OnlineTest()
    {
        QuennoriaBackendAdapter::Forget();
        options.server = line.Address();
        Start();
    }
    ~OnlineTest() override
    {
        others.clear();
        Stage::Clear();
        Config::server.reset();
    }

    static QuennoriaBackendAdapter& Backend() { return QuennoriaBackendAdapter::Instance(); }
    static RemoteGameDataManager& Games() { return GameManager::GetRemoteGameDataManager(); }
    static LobbyManager& Lobbies() { return GameManager::GetLobbyManager(); }

    // ---- Waiting. It throws after a time that only a fault explains, if the machine was not too busy to let this program work.

    void WaitUntil(const std::function<bool()>& isSo, double step = 0)
    {
        const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(120);
        const std::clock_t worked = std::clock() + 20 * CLOCKS_PER_SEC;
        for (; !isSo(); std::this_thread::sleep_for(std::chrono::microseconds(100))) {
            if (std::chrono::steady_clock::now() > end && std::clock() > worked)
                throw std::runtime_error(Format("It never came; under way is '{0}'", WhatIsUnderWay()));
            Run(step);
        }
    }
    /// The result of a task, or what it threw.
    template<class T> T Await(Task<T> task, double step = 0)
    {
        WaitUntil([&] { return task.IsDone(); }, step);
        return task.operator co_await().await_resume();
    }
    /// All that the server has said so far has arrived, and the answers to what the game asked because of it.
    void Settle()
    {
        for (int round = 0; round < 4; ++round) Await(Backend().GetFriendsStatuses());
    }
    /// As a script's `idle`; the clock runs.
    void Idle()
    {
        WaitUntil([calm = 0]() mutable { return (calm = WhatIsUnderWay().empty() ? calm + 1 : 0) > 2; }, FRAME);
    }
    void AnswerAll()
    {
        for (Idle(); WhatAsksThePerson(); Idle()) Answer();
    }

    // ---- People and matches

    /// With name and consent, until the line is open.
    void SignIn(const std::string& name = "Ada")
    {
        Manager();
        AccountManager::SetAlias(name);
        SettingsUtils::HasServerConsent.Set(true);
        Await(GameManager::GetLoginManager().LoginAsync(true, false));
        WaitUntil([] { return Backend().IsConnected(); });
        // The last of the lists that are read then
        WaitUntil([] { return GameManager::GetTournamentManager().HasListed() || !SystemManager::AreTournamentsEnabled(); });
        Settle();
    }
    /// Signed in and connected, past the faulty line.
    OtherPerson& Other(const std::string& name)
    {
        OtherPerson& person = others.try_emplace(name, name, server.Address()).first->second;
        if (!person.IsConnected()) Await(person.Login(true, true));
        return person;
    }
    /// The other one moves first. The options are those of a script's `online`.
    Guid StartMatchWith(const std::string& name, std::vector<std::string> words = {})
    {
        const Guid match = Await(OnlineMatches::Start(Other(name), {&Backend()}, OnlineMatches::Describe("Duel", words)));
        Settle();
        return match;
    }
    /// Until all that was missed has been shown and answered.
    void OpenOnlineMatch(const Guid& match)
    {
        if (!Await(Manager().OpenMultiplayerGame(match), FRAME)) throw std::runtime_error("The match does not open");
        AnswerAll();
        Settle();
    }

    /// A line that falls is an error in the log.
    void ForgiveLineErrors()
    {
        std::erase_if(journal.entries, [](const std::string& entry) {
            return entry.starts_with("Error: [BackendAdapter], ") ||
                   entry.starts_with("Error: [HubConnection], The line has dropped");
        });
    }

    TestServer server;
    FaultyLine line{server.Port()};
    std::map<std::string, OtherPerson> others;
};
