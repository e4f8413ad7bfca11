/*
 * Tests the lasting connection to the hub: how it opens, matches answers to calls, passes on
 * pushes, comes back after a loss and closes. Messages are JSON texts that end with the byte 0x1E,
 * in the manner of SignalR: type 1 is a push, 3 an answer, 6 a ping and 7 a close. What the hooks
 * and the answered calls report is gathered in adapter.told, so a test can compare one sequence.
 * Pauses between attempts are passed with Pass, and Questions counts the attempts by their
 * requests for a token.
 */
#include "tests/backend/client/LineTest.h"
#include "tests/support/Damage.h"

#include <filesystem>

class Hub : public LineTest {
protected:
    // Calls are numbered from 1 in the order in which they are made, so a test has to know how
    // many came before.
    static std::string AnswerTo(int call, const std::string& rest = R"("result":{"success":true})")
    {
        return R"({"type":3,"invocationId":")" + std::to_string(call) + "\"," + rest + "}\x1E";
    }
    // Adds its line only after the answer, so its place in told shows when that came among the
    // hooks. The task is held by value, as callers drop what this returns; the adapter is only
    // referred to and has to live longer.
    template<class T> static Task<> TellWhenAnswered(RecordingAdapter& adapter, Task<T> call)
    {
        const T response = co_await call;
        adapter.told.push_back(Format("Answer {0}", response.Success ? "Success" : EnumText(response.ErrorCode)));
    }
    ptrdiff_t Questions() const { return std::ranges::count(adapter.log, "Debug: Entering AccessTokenProvider"); }
    // Waits for exactly this many failed attempts since the log began.
    bool HasFailed(ptrdiff_t attempts)
    {
        const auto isFailure = [](const std::string& text) { return text.starts_with("Warning: Could not reconnect"); };
        return RunUntil([&] { return std::ranges::count_if(adapter.hubLog, isFailure) == attempts; });
    }
    /// The line has gone bad during five calls, and stays so.
    void ExpectToGiveUp()
    {
        ASSERT_TRUE(HasFailed(1));
        EXPECT_FALSE(adapter.IsConnected());
        // Without a connection a call is over at once; it does not wait for the next attempt.
        EXPECT_TRUE(adapter.GetFriends().IsDone());
        for (const int pause : {2, 10, 30}) {
            // The first connection and the first attempt make 2 questions but only 1 failure. So
            // after the next attempt the failures equal the number from before it: 2, then 3, then
            // 4.
            const ptrdiff_t before = Questions();
            // Half a second before the pause is over nothing may have been tried; the other half
            // brings exactly one attempt.
            Pass(pause - 0.5);
            EXPECT_EQ(Questions(), before);
            Pass(0.5);
            EXPECT_EQ(Questions(), before + 1);
            ASSERT_TRUE(HasFailed(before));
        }
        // However long it waits, no fifth attempt follows. The calls fail before OnReconnecting is
        // told, and OnClosed comes once at the end. Five questions are the first connection and
        // four attempts.
        Pass(600);
        std::vector<std::string> expected(5, "Answer ConnectionError");
        expected.insert(expected.end(), {"OnReconnecting", "OnClosed with a cause"});
        EXPECT_EQ(adapter.told, expected);
        EXPECT_EQ(Questions(), 5);
    }
};

TEST_F(Hub, OpensWithTheTokenInItsHeaders)
{
    // Before there is a connection a call does not throw but gives an envelope with the failure,
    // logged once.
    EXPECT_EQ(Finish(adapter.GetFriends()).ErrorMessage, "Connection to server failed");
    EXPECT_EQ(errors.size(), 1u);
    Connect();
    EXPECT_EQ(adapter.HubConnection->ConnectionId(), "id-1");
    std::vector<std::string> opening;
    for (auto request : peer.Requests())
        opening.push_back(request.verb + ' ' + request.target + ' ' + request.headers["authorization"]);
    // The connection's token is "a b&c". Unescaped, the & would begin another parameter.
    EXPECT_THAT(opening, ElementsAre(testing::_, "POST /gamehub/negotiate?negotiateVersion=1 Bearer first-token",
                                     "GET /gamehub?id=a%20b%26c Bearer first-token"));
}

TEST_F(Hub, AFailedStartThrowsAndTellsNothing)
{
    SignIn();
    // An error, a ping where the handshake's answer is due, something that is not JSON, and a text
    // that does not end.
    for (const char* greeting : {"{\"error\":\"No\"}\x1E", "{\"type\":6}\x1E", "Hello\x1E", "{"}) {
        // Only "{" has the closing zero at index 1. It can fail by the limit alone, so that is
        // short; the others get 15 seconds, so that their content is what fails them.
        adapter.Times.handshake = TimeSpan::FromSeconds(greeting[1] ? 15 : 0.05);
        peer.Greet(greeting);
        EXPECT_THROW(Finish(adapter.Connect()), LineError) << greeting;
    }
    peer.Answer(NEGOTIATE, {"", "401 Unauthorized"});
    adapter.log.clear();
    EXPECT_THAT([&] { Finish(adapter.Connect()); }, testing::Throws<LineError>(testing::Field(&LineError::Status, 401)));
    EXPECT_THAT(adapter.log,
                ElementsAre(testing::_, "Error: Could not connect to backend", "Critical: The hub refused with status 401"));
    EXPECT_FALSE(adapter.IsConnected());
    // It was not open before, so neither OnReconnecting nor OnClosed is told.
    EXPECT_THAT(adapter.told, IsEmpty());
}

TEST_F(Hub, CallsLeaveInTheirOrder)
{
    Connect();
    // None of these is waited for; the order has to come from the sending alone.
    for (int i = 0; i < 200; ++i) adapter.LeaveMatchmakingGame(i);
    ASSERT_TRUE(HasHeard(200));
    const auto messages = peer.Messages();
    for (int i = 0; i < 200; ++i) EXPECT_THAT(messages[i], testing::EndsWith(Format("[{0}]}}", i)));
}

TEST_F(Hub, AnswersAndPushesKeepTheirOrderHoweverTheyAreSplit)
{
    Connect();
    // The call is made while the text is put together, so it is on its way before its answer is
    // sent. The padding sets the size of the answer.
    const auto three = [&](int call, size_t padding) {
        adapter.told.clear();
        TellWhenAnswered(adapter, adapter.JoinGame({}));
        return Notice("ö") +
               AnswerTo(call,
                        R"("result":{"success":true,"data":{"currentGameStateData":")" + std::string(padding, 'A') + "\"}}") +
               Notice("b");
    };
    const auto expectThem = [&] {
        ASSERT_TRUE(HasBeenTold(3));
        EXPECT_THAT(adapter.told, ElementsAre(R"(OnNotify "ö")", "Answer Success", R"(OnNotify "b")"));
    };
    // 5 << 20 bytes are 5 MiB, sent in one go.
    peer.Send(three(1, 5 << 20));
    expectThem();
    // Byte by byte, which also cuts the two bytes of "ö" apart.
    for (const char byte : three(2, 4)) peer.Send({byte});
    expectThem();
    line.Trickle();
    line.Delay(std::chrono::milliseconds(2));
    peer.Send(three(3, 4));
    expectThem();
}

TEST_F(Hub, ACutLineIsTriedFourTimes)
{
    Connect();
    for (int i = 0; i < 5; ++i) TellWhenAnswered(adapter, adapter.GetFriends());
    line.Cut();
    ExpectToGiveUp();
}

TEST_F(Hub, AHeldLineEndsTheSameWay)
{
    // A held line reports no error by itself. The silence limit has to notice the loss, and the
    // other two have to end each attempt.
    adapter.Times.silence = adapter.Times.connect = adapter.Times.handshake = TimeSpan::FromSeconds(1);
    Connect();
    line.Hold();
    for (int i = 0; i < 5; ++i) TellWhenAnswered(adapter, adapter.GetFriends());
    ExpectToGiveUp();
}

TEST_F(Hub, AMendedLineIsTakenUpAndNothingIsSentTwice)
{
    Connect();
    TellWhenAnswered(adapter, adapter.GetFriends());
    // The call must have reached the server before the line is lost, or there would be nothing
    // that could be sent twice.
    ASSERT_TRUE(HasHeard(1));
    line.Refuse();
    peer.HangUp();
    ASSERT_TRUE(HasFailed(1));
    line.Mend();
    // The first attempt follows the loss at once; the second, after two seconds, finds the line
    // mended.
    Pass(2);
    ASSERT_TRUE(HasBeenTold(3));
    EXPECT_THAT(adapter.told, ElementsAre("Answer ConnectionError", "OnReconnecting", "OnReconnected id-2"));
    peer.AnswerCalls(R"({"success":true})");
    EXPECT_TRUE(Finish(adapter.GetSavedGames()).Success);
    // GetFriends and GetSavedGames: the lost call was not sent again on the new connection.
    EXPECT_EQ(peer.Messages().size(), 2u);
}

TEST_F(Hub, PingsWhileTheMainThreadIsBusy)
{
    adapter.Times.ping = TimeSpan::FromSeconds(0.005);
    Connect();
    // This only sleeps and runs nothing for the adapter, so the pings have to come from another
    // thread. It gives up after about 30 seconds.
    for (int i = 0; i < 30'000 && peer.Messages().size() < 3; ++i) std::this_thread::sleep_for(std::chrono::milliseconds(1));
    EXPECT_THAT(peer.Messages(), Contains(R"({"type":6})").Times(testing::Ge(3)));
}

TEST_F(Hub, TheServerSaysWhetherToComeBack)
{
    peer.Greet("{}\x1E{\"type\":7,\"allowReconnect\":true}\x1E"); // a drop right after the handshake
    // The first hook is OnReconnecting. From then on the server greets without the close, or the
    // next connection would drop as well.
    adapter.onTold = [&](const std::string&) { peer.Greet("{}\x1E"); };
    Connect();
    ASSERT_TRUE(HasBeenTold(2));
    // Without allowReconnect a close is final: 60 seconds later there are still two questions, for
    // the first connection and the one attempt.
    peer.Send("{\"type\":7,\"error\":\"Go away\"}\x1E");
    ASSERT_TRUE(HasBeenTold(3));
    Pass(60);
    EXPECT_THAT(adapter.told, ElementsAre("OnReconnecting", "OnReconnected id-2", "OnClosed with a cause"));
    EXPECT_EQ(Questions(), 2);
}

TEST_F(Hub, ASignInFromTheTokenProviderLeavesOneConnection)
{
    adapter.signIn = [&] { return adapter.LoginFake({}); };
    peer.Answer("/api/auth/login_fake", {SignInText("first-token")});
    Finish(adapter.Connect()); // ends as the one that its own sign-in makes

    // The token is over, so the attempt after the cut has to sign in, and that sign-in makes a
    // connection of its own while the attempt is still waiting for its token.
    Pass(3600);
    peer.Answer("/api/auth/login_fake", {SignInText("second-token")});
    line.Cut();
    line.Mend();
    ASSERT_TRUE(RunUntil([&] { return adapter.logins == 2 && adapter.IsConnected(); }));
    // Longer than the longest pause of 30 seconds, so an attempt left behind would have shown up
    // as a second connection.
    Pass(60);
    EXPECT_TRUE(RunUntil([&] { return peer.Hubs() == 1; }));
    peer.Send(Notice("a") + Notice("b"));
    ASSERT_TRUE(HasBeenTold(3));
    // OnReconnected is missing because the sign-in's connection took the place of the attempt.
    EXPECT_THAT(adapter.told, ElementsAre("OnReconnecting", R"(OnNotify "a")", R"(OnNotify "b")"));
    EXPECT_EQ(adapter.HubConnection->ConnectionId(), "id-2");
    EXPECT_EQ(peer.Requests().back().headers["authorization"], "Bearer second-token");
    EXPECT_THAT(adapter.log, testing::Not(Contains(testing::StartsWith("Error"))));
}

TEST_F(Hub, ANewConnectionRetiresTheOldOneEvenFromItsOwnPush)
{
    Connect();
    TellWhenAnswered(adapter, adapter.GetFriends());
    // Connects anew from inside the push that is being handed on. The second notice arrived in the
    // same bytes but belongs to the old connection, so it has to be dropped, and the open call
    // fails.
    adapter.onTold = [&](const std::string&) { adapter.Connect(); };
    peer.Send(Notice("a") + Notice("too late"));
    ASSERT_TRUE(RunUntil([&] { return adapter.HubConnection->ConnectionId() == "id-2" && peer.Hubs() == 1; }));
    EXPECT_THAT(adapter.told, ElementsAre(R"(OnNotify "a")", "Answer ConnectionError"));
}

TEST_F(Hub, ClosingStopsAnAttemptThatIsUnderWay)
{
    Connect();
    peer.Answer(NEGOTIATE, {.isHeld = true});
    peer.HangUp();
    // Sign-in, negotiation and opening were three; the fourth is the negotiation of the attempt,
    // which is now held.
    ASSERT_TRUE(RunUntil([&] { return peer.Requests().size() == 4; }));
    Finish(adapter.CloseConnection());
    EXPECT_EQ(peer.Requests().back().target, "/api/auth/logout");
    // The answer comes after the closing and must not bring the connection back to life.
    peer.Answer(NEGOTIATE, {R"({"connectionId":"late","connectionToken":"late"})"});
    Pass(60);
    Finish(adapter.CloseConnection());
    Finish(adapter.WhoAmI());
    // Four, the logout and WhoAmI. The second closing asked the server for nothing.
    EXPECT_EQ(peer.Requests().size(), 6u);
    EXPECT_EQ(peer.Hubs(), 0u);
    EXPECT_THAT(adapter.told, ElementsAre("OnReconnecting", "OnClosed"));
}

TEST_F(Hub, ClosingWhileItOpensIsNoError)
{
    SignIn();
    peer.Answer(NEGOTIATE, {.isHeld = true});
    const Task<> connecting = adapter.Connect();
    ASSERT_TRUE(RunUntil([&] { return peer.Requests().size() == 2; }));
    Finish(adapter.CloseConnection());
    EXPECT_THROW(Finish(connecting), LineError);
    // The caller gets the exception, but the log must not call it an error, as the closing was
    // wanted.
    for (const std::string& line : adapter.log) EXPECT_FALSE(line.starts_with("Error") || line.starts_with("Critical")) << line;
}

TEST_F(Hub, WhatMakesNoSenseDisturbsNothingElse)
{
    Connect();
    adapter.onTold = [](const std::string&) { throw std::runtime_error("A faulty hook"); };
    // These are calls 1 to 4; the one that is to throw is number 5.
    for (int i = 0; i < 4; ++i) TellWhenAnswered(adapter, adapter.GetFriends());
    const auto raised = adapter.DebugThrowException("boo");
    // A push without its argument, one with a wrong argument, one that nobody knows and a message
    // of an unknown type. None of them may end the connection.
    for (const char* message :
         {R"({"type":1,"target":"OnNotify","arguments":[]})", R"({"type":1,"target":"OnInvitation","arguments":["secret"]})",
          R"({"type":1,"target":"OnNothing","arguments":[]})", R"({"type":99,"target":5})"})
        peer.Send(message + std::string("\x1E"));
    // The answers come backwards: 77 belongs to no call, 5 and 4 carry errors, 3 is no envelope, 2
    // has an error code and then comes a second time, 1 succeeds. Told are the notice and calls 4,
    // 3, 2 and 1, in the order in which they arrived.
    peer.Send(Notice("a") + AnswerTo(77) + AnswerTo(5, R"("error":"boo")") + AnswerTo(4, R"("error":"No")") +
              AnswerTo(3, R"("result":5)") + AnswerTo(2, R"("result":{"errorCode":1005})") + AnswerTo(2) + AnswerTo(1));
    ASSERT_TRUE(HasBeenTold(5));
    EXPECT_THAT(adapter.told, ElementsAre(R"(OnNotify "a")", "Answer ConnectionError", "Answer ConnectionError",
                                          "Answer GameNotFound", "Answer Success"));
    EXPECT_THROW(Finish(raised), LineError);
    EXPECT_EQ(errors.size(), 2u);
    for (const char* logged : {"push OnNotify", "push OnInvitation", "push OnNothing", "no call: 77", "A faulty hook"})
        EXPECT_THAT(adapter.hubLog, Contains(HasSubstr(logged)));
    // The log names the push but not what was in it.
    EXPECT_THAT(adapter.hubLog, testing::Not(Contains(HasSubstr("secret"))));
}

TEST_F(Hub, WhatIsTooDeepOrTooLongIsADrop)
{
    Connect();
    // The second is a ping but for its depth: an object around 64 arrays makes 65 levels. The
    // third has no end mark, so it has to be refused by its size while it is still coming in.
    for (const std::string& message :
         {std::string(100'000, '[') + '\x1E', R"({"type":6,"a":)" + std::string(64, '[') + std::string(64, ']') + "}\x1E",
          std::string(MAX_MESSAGE_SIZE + 1, ' ')}) {
        adapter.told.clear();
        TellWhenAnswered(adapter, adapter.GetFriends());
        peer.Send(message);
        ASSERT_TRUE(HasBeenTold(3));
        EXPECT_THAT(adapter.told, ElementsAre("Answer ConnectionError", "OnReconnecting", testing::StartsWith("OnReconnected")));
    }
}

/// Most damage is a drop, and each drop costs a new connection: so all are read, but only a part goes over the line.
TEST_F(Hub, DamagedMessagesEndInEnvelopesDroppedPushesOrADrop)
{
    Connect();
    Damage damage(1);
    const QuennoriaFriendViewModel ada{.User = FromJson<QuennoriaUserViewModel>(UserText())};
    int calls = 0, refused = 0, drops = 0;
    for (int i = 0; i < 10'000; ++i) {
        const std::string whole =
            i % 2 ? HubMessages::Push("OnFriendsUpdated", std::vector{ada})
                  : HubMessages::Answer(std::to_string(calls + 1), ServerResponseList<QuennoriaFriendViewModel>({ada}));
        // The end mark is left out of the damage and put back when sending, or the text could run
        // into the one after it.
        const auto bytes = damage.Copy({whole.begin(), whole.end() - 1});
        const std::string text(bytes.begin(), bytes.end());
        try {
            HubMessages::Read(text);
        } catch (const JsonError&) {
            // Of the refused texts only each fiftieth is sent; those that can still be read all
            // are.
            if (++refused % 50 != 0) continue;
        }
        adapter.told.clear();
        const auto call = adapter.GetFriends();
        // The undamaged answer and notice show whether the connection has lived on. The count goes
        // on after a drop, as a new connection does not begin again at 1.
        peer.Send(text + '\x1E' + AnswerTo(++calls) + Notice("end"));
        const auto isOver = [](const std::string& told) {
            return told == R"(OnNotify "end")" || told.starts_with("OnReconnected");
        };
        // It is over when the last notice has come through or a new connection stands; in both
        // cases the call must have ended.
        ASSERT_TRUE(RunUntil([&] { return std::ranges::any_of(adapter.told, isOver); })) << text;
        ASSERT_TRUE(call.IsDone()) << text;
        drops += adapter.told[0] == "OnReconnecting";
    }
    // Both outcomes have to occur often, or the test would prove little about one of them.
    EXPECT_GT(drops, 100);
    EXPECT_GT(calls - drops, 100);
}

TEST_F(Hub, ADestroyedAdapterLeavesNoThreadAndNoSocket)
{
    // Linux lists a thread per entry in the first folder and an open file per entry in the second.
    // Reading the folder opens a file, too, but it does so in both counts.
    const auto count = [](const char* folder) { return std::distance(std::filesystem::directory_iterator(folder), {}); };
    const auto threads = count("/proc/self/task"), files = count("/proc/self/fd");
    auto doomed = std::make_unique<RecordingAdapter>(line.Address());
    Finish(doomed->Connect());
    peer.Answer("/api/auth/whoami", {.isHeld = true});
    const auto overHub = doomed->GetFriends();
    const auto overHttp = doomed->WhoAmI();
    // This adapter has not signed in, so the three are negotiation, opening and WhoAmI.
    ASSERT_TRUE(RunUntil([&] { return peer.Requests().size() == 3; }));
    peer.Send(Notice("too late"));
    // Destroyed with a call open on either way and a push arriving. The tasks live longer than the
    // adapter and have to end as cancelled, not wait for good.
    doomed.reset();
    peer.Answer("/api/auth/whoami", {});
    EXPECT_THROW(Finish(overHub), Cancelled);
    EXPECT_THROW(Finish(overHttp), Cancelled);
    EXPECT_TRUE(RunUntil([&] { return line.Connections() == 0; }));
    // At most as many as before, as others may have ended meanwhile; it waits because threads and
    // sockets may take a moment to go.
    EXPECT_TRUE(RunUntil([&] { return count("/proc/self/task") <= threads && count("/proc/self/fd") <= files; }));
}
