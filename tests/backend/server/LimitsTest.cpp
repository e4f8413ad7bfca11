/*
 * Checks what the server lets expire, refuses or delays. Some tests drive a whole server through
 * Persons or raw clients; others call one part directly, such as Connections, Absences, Line or
 * Service, where the exact order of events matters. Expiry is tested by moving Clock and then
 * polling with RunUntil, because the server notices the new time on its own schedule. Throttling
 * is measured with the steady clock, which Clock does not move.
 */
#include "backend/server/accounts/SignIn.h"
#include "backend/server/line/sockets/Line.h"
#include "tests/backend/server/Served.h"
#include "tests/support/RawClient.h"

#include <future>

namespace server_test {

TEST_F(Served, WhatNobodyTouchesExpires)
{
    Befriend(ada, bo);
    const Guid live = Granted(ada.CreateLobby(LobbyOf({&bo}, 0, true))).Id, slow = Granted(ada.CreateLobby(LobbyOf({&bo}))).Id;
    const Guid gathering = Granted(ada.CreateGame(GameWith({&bo}))).Id;
    // Bo asks as an invited guest, so a missing lobby here means that it has gone for others than
    // its owner too.
    const auto isGone = [&](const Guid& lobby) { return CodeOf(bo.GetLobby({lobby})) == ErrorCode::MissingLobby; };

    // One hour ends the live lobby. The slow one and the game being gathered outlast it and go
    // only after the fourteen days below.
    Clock::Advance(TimeSpan::FromHours(1));
    EXPECT_TRUE(RunUntil([&] { return isGone(live); }));
    EXPECT_THAT(bo.told, Contains(testing::AllOf(StartsWith("OnLobbyUpdated"), HasSubstr("\"Participators\":[]"))));
    EXPECT_FALSE(isGone(slow));
    Granted(bo.GetGameSummaryViewModelByIdAsync(gathering));

    Clock::Advance(TimeSpan::FromDays(14));
    // The expiry each client holds is set to a day past the new time, so that it does not lie
    // behind the clock after the leap.
    for (Person* const person : {&ada, &bo}) person->ClientUserData->ExpiresAt = Clock::UtcNow() + TimeSpan::FromDays(1);
    EXPECT_TRUE(RunUntil([&] { return isGone(slow); }));
    EXPECT_TRUE(Granted(bo.GetGameListingsV3()).gameSummaries->empty());
}

TEST_F(Served, WhatWasTouchedWhileTheClockWasAheadWaitsNoLonger)
{
    // Everything below is touched 20 hours ahead and then the clock goes back. If those times were
    // kept, the live lobby would last about 21 hours instead of one.
    constexpr TimeSpan LEAP = TimeSpan::FromHours(20);
    Befriend(ada, bo);
    Clock::Advance(LEAP);
    const Guid lobby = Granted(ada.CreateLobby(LobbyOf({&bo}, 0, true))).Id;
    const Guid gathering = Granted(ada.CreateGame(GameWith({&bo}))).Id;
    const SubmitMatchmakingBindingModel wish{.Version = VERSION, .OpponentCount = 1, .TimeLimit = -1};
    Granted(ada.SubmitMatchmakingRequest(wish));
    const Guid found = Granted(bo.SubmitMatchmakingRequest(wish)).MatchmakingGameSummaryViewModel->LobbyId.value();

    // The frozen clock allows exact comparisons: the server must have moved the future times back
    // to the present, for the call to two minutes from now and for the game to now itself.
    Clock::Freeze(Clock::UtcNow() - LEAP);
    EXPECT_TRUE(RunUntil([&] { return Granted(bo.GetLobby({found})).StartTime == Clock::UtcNow() + TimeSpan::FromMinutes(2); }));
    EXPECT_TRUE(
        RunUntil([&] { return Granted(bo.GetGameSummaryViewModelByIdAsync(gathering)).DateLastCommand == Clock::UtcNow(); }));
    Clock::Advance(TimeSpan::FromHours(1));
    EXPECT_TRUE(RunUntil([&] { return CodeOf(bo.GetLobby({lobby})) == ErrorCode::MissingLobby; }));
}

TEST_F(Served, AClockThatHasNotBeenSetYetEndsNothing)
{
    const Guid lobby = Granted(ada.CreateLobby(LobbyOf({}))).Id;
    StartMatch({&ada, &bo});
    const std::string turn = ToJson(ada.Seat(0));
    // The leaps add up to zero: after each of them the clock is off by -20,000, 0, -300 and 0
    // days. It thus ends where it began, and the turn can be compared as text.
    for (const int days : {-20'000, 20'000, -300, 300}) { // months only on a machine that has just been switched on
        Clock::Advance(TimeSpan::FromDays(days));
        std::this_thread::sleep_for(std::chrono::milliseconds(300)); // it looks at the clock meanwhile
    }
    Granted(ada.GetLobby({lobby}));
    EXPECT_EQ(ToJson(ada.Seat(0)), turn);
}

TEST_F(Served, WhoIsOfflineLeavesALiveSearchOnly)
{
    // Two opponents make three players, so Ada and Bo together do not fill a search and it stays
    // open.
    const auto search = [](Person& person, int32_t timeLimit) {
        return Granted(person.SubmitMatchmakingRequest({.Version = VERSION, .OpponentCount = 2, .TimeLimit = timeLimit}))
            .MatchmakingGameSummaryViewModel->Id;
    };
    const int64_t live = search(ada, -1), slow = search(ada, 60);
    // Bo must land in Ada's searches, or the counts below would say nothing about his absence.
    ASSERT_EQ(search(bo, -1), live);
    ASSERT_EQ(search(bo, 60), slow);
    Finish(bo.CloseConnection());
    const auto countIn = [&](int64_t id) { return Granted(ada.GetMatchmakingGameById(id)).Participators->size(); };
    const DateTime left = Clock::UtcNow();
    // Every poll moves the clock by a second before it counts, so the time at which Bo drops out
    // is known closely enough for the next check.
    ASSERT_TRUE(RunUntil([&] { return Clock::Advance(TimeSpan::FromSeconds(1)), countIn(live) == 1; }));
    // A short break in the line must not cost a place, so at least a minute has to pass first.
    EXPECT_GE(Clock::UtcNow() - left, TimeSpan::FromMinutes(1));
    EXPECT_EQ(countIn(slow), 2u);
}

TEST(Limits, AClockThatIsSetBackKeepsNobodyWhoHasGoneInASearch)
{
    // No connections at all, so whoever waits counts as absent from the first step on.
    const Server::Connections nobody(0);
    const std::set<Guid> waiting = {Guid::New()};
    Server::Absences absences;
    DateTime now = Clock::UtcNow();
    absences.Follow(nobody, waiting, now);
    now = now - TimeSpan::FromDays(2);
    std::set<Guid> gone;
    // The steps cover 70 seconds of the new time, all of it two days before the first sighting.
    // Measured from that sighting alone, nobody would be gone until the clock had caught up.
    for (int steps = 0; steps < 8; ++steps, now = now + TimeSpan::FromSeconds(10)) gone = absences.Follow(nobody, waiting, now);
    EXPECT_EQ(gone, waiting);
}

TEST(Limits, AnAccountHasOnlySoManyConnectionsAndGames)
{
    TestServer server({.limits = {.connectionsOfAccount = 2, .openGames = 2}});
    Person ada(server.Address(), "Ada"), bo(server.Address(), "Bo");
    Befriend(ada, bo);
    const Guid lobby = Granted(ada.CreateLobby(LobbyOf({&bo}))).Id;
    Granted(ada.CreateLobby(LobbyOf({&bo})));
    // Two lobbies of her own fill Ada's limit of two, and a search counts like a lobby.
    EXPECT_EQ(CodeOf(ada.SubmitMatchmakingRequest({.Version = VERSION})), ErrorCode::StateProhibitsOperation);
    Granted(bo.SubmitMatchmakingRequest({.Version = VERSION})); // invitations do not count
    Granted(bo.CreateLobby(LobbyOf({})));
    // Bo has a search and a lobby, so accepting the invitation would make three.
    EXPECT_EQ(CodeOf(bo.RespondToLobbyInvitation({lobby, true})), ErrorCode::StateProhibitsOperation);

    Person second(server.Address(), "Ada");
    // With two connections the first one still works; the third below pushes out the oldest, and
    // the second must survive it.
    ada.CatchUp();
    Person third(server.Address(), "Ada");
    EXPECT_TRUE(RunUntil([&] { return std::ranges::count(ada.told, "OnClosed with a cause") == 1; }));
    second.CatchUp();
}

TEST_F(Served, AnAccountStartsOnlySoManyMatchesAnHour)
{
    server.Stop();
    // The new limit is set between Stop and Start, and both have to connect again afterwards.
    server.options.limits.startsPerHour = 2;
    server.Start();
    for (Person* const person : {&ada, &bo}) Finish(person->Connect());
    for (int count = 0; count < 2; ++count) StartMatch({&ada, &bo});
    // A start counts for the one named first. Ada has used up her two, while the same match
    // started by Bo goes through.
    EXPECT_THROW(StartMatch({&ada, &bo}), std::runtime_error);
    StartMatch({&bo, &ada});
    Clock::Advance(TimeSpan::FromHours(1));
    StartMatch({&ada, &bo});
}

TEST(Limits, WhoCallsTooOftenIsAnsweredLater)
{
    TestServer server({.limits = {.callsPerSecond = 100, .callsAtOnce = 10}});
    RawClient eager(server.Port());
    const auto start = std::chrono::steady_clock::now();
    eager.Enter("Eve");
    for (int count = 0; count < 40; ++count) EXPECT_TRUE(eager.Call(Operations::GetRecentGames, {}).Success);
    // Ten of the 40 calls may go at once, and the other 30 at 100 a second need at least 0.3
    // seconds. Signing in lies within the measured time and can only add to it.
    EXPECT_GE(std::chrono::steady_clock::now() - start, std::chrono::milliseconds(300));
}

TEST(Limits, AfterACallThatTookMuchTheNextOneWaits)
{
    // Two calls are well within the ten allowed at once, so any delay must come from what the
    // first one cost.
    const auto secondsOfTwo = [](const Server::Limits& limits) {
        const TestServer server({.limits = limits});
        RawClient eager(server.Port());
        eager.Enter("Eve");
        const auto start = std::chrono::steady_clock::now();
        for (int count = 0; count < 2; ++count) EXPECT_TRUE(eager.Call(Operations::GetRecentGames, {}).Success);
        return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
    };
    // At 200 calls a second, a wait of 0.1 seconds is worth 20 calls. The first line charges for
    // the answer, the second for the time spent.
    EXPECT_GE(secondsOfTwo({.callsPerSecond = 200, .callsAtOnce = 10, .answerOfCall = 1}), 0.1);
    EXPECT_GE(secondsOfTwo({.callsPerSecond = 200, .callsAtOnce = 10, .secondsOfCall = 2e-7}), 0.1);
}

TEST(Limits, WhatAllConnectionsOfAnAccountLeaveUnreadCountsTogether)
{
    // Stands for a client that reads nothing: what is sent adds up until the test clears it or the
    // socket is dropped.
    struct Lazy final : Server::Socket {
        void Send(std::string_view text) override { unread += text.size(); }
        size_t Unread() const override { return unread; }
        void ReadOn(bool) override {}
        void Close() override {}
        void Drop() override { unread = 0, isDropped = true; }

        size_t unread = 0;
        bool isDropped = false;
    };
    Lazy sockets[4];
    const Guid eve = Guid::New(), ada = Guid::New();
    Server::Connection all[] = {{eve, {}, &sockets[0]}, {eve, {}, &sockets[1]}, {eve, {}, &sockets[2]}, {ada, {}, &sockets[3]}};
    // The limit of 100 applies to the sum over an account's connections, not to each one.
    Server::Connections connections(100);
    for (Server::Connection& one : all) connections.Add(one);
    const auto send = [&](size_t who, size_t size) { connections.Send({&all[who]}, std::string(size, ' ')); };
    const auto dropped = [&] {
        std::vector<size_t> places;
        for (size_t place = 0; place < std::size(sockets); ++place)
            if (sockets[place].isDropped) places.push_back(place);
        return places;
    };
    // Eve's three stand at 30 + 50 + 20 = 100, exactly at the limit, and Ada's 90 are counted
    // apart.
    send(0, 30), send(1, 50), send(2, 20), send(3, 90);
    EXPECT_THAT(dropped(), ElementsAre());
    // Eve is now at 101. The connection with the most unread goes, which is the second with 50,
    // though the message went to the third.
    send(2, 1);
    EXPECT_THAT(dropped(), ElementsAre(1));
    // 90 + 11 = 101 breaks Ada's limit, and she has only this connection to lose.
    send(3, 11);
    EXPECT_THAT(dropped(), ElementsAre(1, 3));
    sockets[0].unread = sockets[2].unread = 0;
    send(2, 200); // a single message gets through however large it is
    EXPECT_THAT(dropped(), ElementsAre(1, 3));
    EXPECT_EQ(sockets[2].unread, 200u);
}

TEST(Limits, WhatIsPatientLeavesWorkersToTheRest)
{
    struct Nobody final : Server::Host {
        size_t MaxBodySize(const Server::Request&) override { return 0; }
        bool IsForPage(const Server::Request&) override { return false; }
        void Answer(Server::Request, Reply) override {}
        int RefusalOfSocket(const Server::Request&) override { return 404; }
        std::shared_ptr<Server::Receiver> Open(const Server::Request&, Server::Socket&) override { return nullptr; }
        void Tick() override {}
    } nobody;
    // Meant to be more than there are workers, so that the uploads would hold all of them if
    // nothing were kept free.
    constexpr int UPLOADS = 10;
    std::promise<void> end, started, allEnded;
    const std::shared_future<void> over = end.get_future();
    // A plain int without a lock, which relies on the line calling the completions one after
    // another. It and the promises are declared before the line, so they outlive it.
    int ended = 0;
    Server::Line line({.port = 0});
    line.Start(nobody);
    line.After(0, [&] {
        for (int count = 0; count < UPLOADS; ++count)
            line.Compute([over] { over.wait(); },
                         [&] {
                             if (++ended == UPLOADS) allEnded.set_value();
                         },
                         true);
        // Submitted after all the waiting uploads, and it still has to be completed while they are
        // held.
        line.Compute([] {}, [&] { started.set_value(); });
    });
    // An EXPECT goes on after a failure, so the uploads are released in either case and the line
    // can finish.
    EXPECT_EQ(started.get_future().wait_for(std::chrono::minutes(1)), std::future_status::ready);
    end.set_value();
    EXPECT_EQ(allEnded.get_future().wait_for(std::chrono::minutes(1)), std::future_status::ready);
}

TEST(Limits, ANetworkOfIPv6CountsAsOneAddressAndThisMachineAsNone)
{
    // This machine gives an empty sender in all its spellings, and an IPv4 address written as IPv6
    // counts as the IPv4 one. Of other IPv6 addresses the first four groups are kept; the rest and
    // the zone are cut off.
    const std::pair<const char*, const char*> rows[] = {{"127.0.0.1", ""},
                                                        {"::1", ""},
                                                        {"::ffff:127.0.0.1", ""},
                                                        {"192.0.2.1", "192.0.2.1"},
                                                        {"::ffff:192.0.2.1", "192.0.2.1"},
                                                        {"2001:db8:1:2:3:4:5:6", "2001:db8:1:2::"},
                                                        {"fe80::1%lo", "fe80::"}};
    for (const auto& [address, sender] : rows) EXPECT_EQ(Server::Line::SenderAt(address), sender) << address;
}

TEST(Limits, AnAddressMakesOnlySoManyAccountsAnHour)
{
    // The service is used without a network, so address and time of each call can be set freely.
    Server::Service service(
        {.store = std::filesystem::path(testing::TempDir()) / "addresses.db", .limits = {.accountsPerHour = 10}});
    const auto signIn = [&](int player, const std::string& address, double minutes) {
        Server::Call call{.service = service, .address = address, .now = Clock::UtcNow() + TimeSpan::FromMinutes(minutes)};
        Server::SignIn::WithTicket(call, TestServer::TicketOf(std::to_string(player)));
        // A call leaves work to be done after it, and as no server is running here, the test has
        // to do it.
        for (const auto& work : call.afterwards) work();
    };
    for (int player = 0; player < 10; ++player) signIn(player, "192.0.2.1", 0);
    // The eleventh account within the hour is refused. An account that exists may still sign in,
    // another address has its own count, and after 61 minutes the first ten no longer matter.
    EXPECT_THROW(signIn(10, "192.0.2.1", 59), ServerException);
    EXPECT_NO_THROW(signIn(0, "192.0.2.1", 59));
    EXPECT_NO_THROW(signIn(11, "192.0.2.2", 59));
    EXPECT_NO_THROW(signIn(10, "192.0.2.1", 61));
}

} // namespace server_test
