#include "backend/server/accounts/SignIn.h"
#include "backend/server/line/sockets/Line.h"
#include "tests/backend/server/Served.h"
#include "tests/support/RawClient.h"

namespace server_test {

TEST_F(Served, WhatNobodyTouchesExpires)
{
    Granted(ada.SendFriendRequest({bo.id}));
    Granted(bo.AcceptFriendRequest({ada.id}));
    const Guid live = Granted(ada.CreateLobby(LobbyOf({&bo}, 0, true))).Id, slow = Granted(ada.CreateLobby(LobbyOf({&bo}))).Id;
    const Guid gathering = Granted(ada.CreateGame(GameWith({&bo}))).Id;
    const auto isGone = [&](const Guid& lobby) { return CodeOf(bo.GetLobby({lobby})) == ErrorCode::MissingLobby; };

    Clock::Advance(TimeSpan::FromHours(1));
    EXPECT_TRUE(RunUntil([&] { return isGone(live); }));
    EXPECT_THAT(bo.told, Contains(testing::AllOf(StartsWith("OnLobbyUpdated"), HasSubstr("\"Participators\":[]"))));
    EXPECT_FALSE(isGone(slow));
    Granted(bo.GetGameSummaryViewModelByIdAsync(gathering));

    Clock::Advance(TimeSpan::FromDays(14));
    for (Person* const person : {&ada, &bo}) person->ClientUserData->ExpiresAt = Clock::UtcNow() + TimeSpan::FromDays(1);
    EXPECT_TRUE(RunUntil([&] { return isGone(slow); }));
    EXPECT_TRUE(Granted(bo.GetGameListingsV3()).gameSummaries->empty());
}

TEST_F(Served, WhoIsOfflineLeavesALiveSearchOnly)
{
    const auto search = [](Person& person, int32_t timeLimit) {
        return Granted(person.SubmitMatchmakingRequest({.Version = VERSION, .OpponentCount = 2, .TimeLimit = timeLimit}))
            .MatchmakingGameSummaryViewModel->Id;
    };
    const int64_t live = search(ada, -1), slow = search(ada, 60);
    ASSERT_EQ(search(bo, -1), live);
    ASSERT_EQ(search(bo, 60), slow);
    Finish(bo.CloseConnection());
    const auto countIn = [&](int64_t id) { return Granted(ada.GetMatchmakingGameById(id)).Participators->size(); };
    const DateTime left = Clock::UtcNow();
    ASSERT_TRUE(RunUntil([&] { return Clock::Advance(TimeSpan::FromSeconds(1)), countIn(live) == 1; }));
    EXPECT_GE(Clock::UtcNow() - left, TimeSpan::FromMinutes(1));
    EXPECT_EQ(countIn(slow), 2u);
}

TEST(Limits, AnAccountHasOnlySoManyConnectionsAndGames)
{
    TestServer server({.limits = {.connectionsOfAccount = 2, .openGames = 2}});
    Person ada(server.Address(), "Ada"), bo(server.Address(), "Bo");
    const Guid lobby = Granted(ada.CreateLobby(LobbyOf({&bo}))).Id;
    Granted(ada.CreateLobby(LobbyOf({&bo})));
    EXPECT_EQ(CodeOf(ada.SubmitMatchmakingRequest({.Version = VERSION})), ErrorCode::StateProhibitsOperation);
    Granted(bo.SubmitMatchmakingRequest({.Version = VERSION})); // invitations do not count
    Granted(bo.CreateLobby(LobbyOf({})));
    EXPECT_EQ(CodeOf(bo.RespondToLobbyInvitation({lobby, true})), ErrorCode::StateProhibitsOperation);

    Person second(server.Address(), "Ada");
    ada.CatchUp();
    Person third(server.Address(), "Ada");
    EXPECT_TRUE(RunUntil([&] { return std::ranges::count(ada.told, "OnClosed with a cause") == 1; }));
    second.CatchUp();
}

TEST(Limits, WhoCallsTooOftenIsAnsweredLater)
{
    TestServer server({.limits = {.callsPerSecond = 100, .callsAtOnce = 10}});
    RawClient eager(server.Port());
    const auto start = std::chrono::steady_clock::now();
    eager.Enter("Eve");
    for (int count = 0; count < 40; ++count) EXPECT_TRUE(eager.Call(Operations::GetRecentGames, {}).Success);
    EXPECT_GE(std::chrono::steady_clock::now() - start, std::chrono::milliseconds(300));
}

TEST(Limits, ANetworkOfIPv6CountsAsOneAddressAndThisMachineAsNone)
{
    const std::pair<const char*, const char*> rows[] = {{"127.0.0.1", ""},
                                                        {"::1", ""},
                                                        {"::ffff:127.0.0.1", ""},
                                                        {"192.0.2.1", "192.0.2.1"},
                                                        {"::ffff:192.0.2.1", "192.0.2.1"},
                                                        {"2001:db8:1:2:3:4:5:6", "2001:db8:1:2::"},
                                                        {"fe80::1%lo", "fe80::"}};
    for (const auto& [address, sender] : rows) EXPECT_EQ(Server::Line::SenderAt(address), sender) << address;
}

TEST(Limits, AnAddressMakesTenAccountsAnHour)
{
    Server::Service service({.store = std::filesystem::path(testing::TempDir()) / "addresses.db"});
    const auto signIn = [&](int player, const std::string& address, double minutes) {
        Server::Call call{.service = service, .address = address, .now = Clock::UtcNow() + TimeSpan::FromMinutes(minutes)};
        Server::SignIn::WithTicket(call, TestServer::TicketOf(std::to_string(player)));
        for (const auto& work : call.afterwards) work();
    };
    for (int player = 0; player < 10; ++player) signIn(player, "192.0.2.1", 0);
    EXPECT_THROW(signIn(10, "192.0.2.1", 59), ServerException);
    EXPECT_NO_THROW(signIn(0, "192.0.2.1", 59));
    EXPECT_NO_THROW(signIn(11, "192.0.2.2", 59));
    EXPECT_NO_THROW(signIn(10, "192.0.2.1", 61));
}

} // namespace server_test
