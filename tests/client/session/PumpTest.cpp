/*
 * Plays, rewinds, pauses and aborts the execution of commands, and holds the result against the
 * plain rules. Reactions go through `show`: a test that calls the completion lets the execution go
 * on, and one that keeps it holds the execution there. Seeks may start from key frames, so their
 * result is compared by digest with the state that a run from the beginning gives. The last test
 * mixes these orders at random and asks that the match always finds its way to the end.
 */
#include "base/SubtractiveRandom.h"
#include "client/core/seams/IMapControl.h"
#include "client/core/seams/Seam.h"
#include "tests/client/session/SessionTest.h"

#include <deque>

namespace pump_test {

struct PumpTest : SessionTest {};

struct Refreshes : IMapControl {
    void UpdateAfterMapRefresh() override { ++count; }
    int count = 0;
    // Declared last, so that the counter is ready before the object is plugged in and is still
    // there when it is unplugged.
    Token plug = Seam<IMapControl>::Plug(*this);
};

/// A whole match, and where the plain rules stand after each of its commands.
struct Played {
    explicit Played(const GameState& initial)
    {
        // The first copy is played to its end to find the commands, the second repeats them one at
        // a time to take a digest after each.
        GameState match = initial.Copy(), plain = initial.Copy();
        for (MatchRunner runner(match); match.CurrentState != GameState::State::Ended;) runner.Run(runner.ChooseCommand());
        commands = match.CommandStack;
        // The untouched state comes first, so digests[n] belongs to the state after n commands,
        // and there is one digest more than there are commands.
        digests.push_back(StateDigest(plain));
        for (const auto& command : commands) {
            ActionManager(plain).ExecuteCommands({command});
            digests.push_back(StateDigest(plain));
        }
    }
    ClientBase::Commands commands;
    std::vector<uint64_t> digests;
};

TEST_F(PumpTest, AndEverySeekAgreeWithThePlainRules)
{
    Manager();
    show = [](const ActionBase&, Completion onComplete) { onComplete(); };
    SubtractiveRandom random(1);
    for (const int32_t version : {98, 105, VersionManager::GAME_VERSION})
        for (const bool hasKeyFrames : {false, true}) {
            SCOPED_TRACE(Format("version {0}, key frames {1}", version, hasKeyFrames));
            std::vector<std::string> words{"5",       "--players", "3",         "--size",         "11",
                                           "--turns", "16",        "--welcome", "--game-version", std::to_string(version)};
            if (hasKeyFrames) words.insert(words.end(), {"--people", "2"});
            const PreparedMatch match = PreparedMatch::Make(words);
            const Played played(match.initial);
            OpenMatch(match);
            RemoveMap();
            // Command 0 has already been executed in the prepared match. Sending command i makes i
            // + 1 commands in all, hence digests[i + 1] below.
            for (size_t i = 1; i < played.commands.size(); ++i) {
                Session().SendCommand(played.commands[i]);
                ASSERT_EQ(StateDigest(Match()), played.digests[i + 1]) << "after command " << i;
            }
            EXPECT_EQ(Session().KeyFrames().TotalSize() > 0, hasKeyFrames);

            for (int seek = 0; seek < 34; ++seek) {
                // Next(n) stays below n, so the goal lies between 1 and the number of commands,
                // the end included.
                const int32_t command = 1 + random.Next(static_cast<int32_t>(played.commands.size()));
                if (seek % 2) Session().ClearTargetState(); // as a replay does, which then also seeks forward
                ASSERT_TRUE(Seek(command));
                ASSERT_EQ(StateDigest(Match()), played.digests[command]) << "at command " << command;
                Run();
            }
            // The last seek has left the match somewhere on the way, and resuming plays the rest
            // of the commands.
            Pump().Resume();
            EXPECT_EQ(StateDigest(Match()), played.digests.back());
        }
}

TEST_F(PumpTest, PlaysARewoundMatchToOneEnd)
{
    Manager();
    const PreparedMatch match =
        PreparedMatch::Make({"5", "--players", "2", "--size", "11", "--turns", "9", "--welcome", "--people", "2"});
    const Played played(match.initial);
    OpenMatch(match);
    int gameOvers = 0;
    show = [&](const ActionBase& action, Completion onComplete) {
        gameOvers += action.GetActionType() == ActionType::GameOver;
        onComplete();
    };
    Session().ReceiveCommand(ClientBase::Commands(played.commands.begin() + 1, played.commands.end()));
    // Reads the count and sets it back to 0, so that the next check counts just what the seeks and
    // the resuming show.
    ASSERT_EQ(std::exchange(gameOvers, 0), 1);

    ASSERT_TRUE(Seek(0));
    // One command past the start of turn 5. This goes forward from 0, and the match must count as
    // running again although it had already ended.
    ASSERT_TRUE(Seek(Session().KeyFrames().GetCommandIndexAtTurn(5) + 1));
    EXPECT_EQ(Match().CurrentTurn, 5u);
    EXPECT_EQ(Match().CurrentState, GameState::State::Started);
    Pump().Resume();
    EXPECT_EQ(gameOvers, 1);
    EXPECT_EQ(StateDigest(Match()), played.digests.back());
    EXPECT_FALSE(Session().HasTargetState());
}

TEST_F(PumpTest, SeeksFromTheNearestKeyFrameAndOnlyToCommandsThatExist)
{
    OpenMatch({"3", "--players", "4", "--size", "14", "--turn", "20", "--people", "2"});
    const size_t count = Match().CommandStack.size();
    ASSERT_TRUE(Seek(count - 1)); // from the very beginning, which leaves a key frame in every turn

    // The commands from the start of turn 19 to the end. With 100 commands and turn 19 starting at
    // 90 these are 10, and a seek to 98 simulates 98 - 90 = 8 of them, which is 10 - 2. More lines
    // would mean that it began at an earlier key frame.
    const size_t lastRound = count - Session().KeyFrames().GetCommandIndexAtTurn(19);
    LogRecorder spam;
    ASSERT_TRUE(Seek(count - 2));
    EXPECT_EQ(
        std::ranges::count_if(spam.lines, [](const std::string& line) { return line.find("Simulating command") != line.npos; }),
        static_cast<int>(lastRound) - 2);

    // A goal beyond the end is cut down to the last command, and no target may be left waiting for
    // commands that do not exist.
    ASSERT_TRUE(Seek(count + 500));
    EXPECT_EQ(Match().CurrentCommand, count);
    EXPECT_FALSE(Session().HasTargetState());
}

TEST_F(PumpTest, RecapsThousandsOfCommandsOnASmallStack)
{
    OpenMatch({"1", "--players", "2", "--size", "11", "--mode", "sandbox", "--turns", "5000", "--people", "2"});
    RemoveMap();
    ClientBase::Commands commands;
    for (int i = 0; i < 5000; ++i) commands.push_back(std::make_shared<EndTurnCommand>(Match().PlayerStates[i % 3].Id));
    // Holds the whole batch back until the hook that measures the stack is in place.
    Pump().Pause();
    Session().ReceiveCommand(commands);

    // The stack grows downwards on the usual platforms, so the distance from here to the hook's
    // frame tells how deep the calls are nested.
    const char* const top = static_cast<const char*>(__builtin_frame_address(0));
    ptrdiff_t deepest = 0;
    show = [&](const ActionBase&, Completion onComplete) {
        deepest = std::max(deepest, top - static_cast<const char*>(__builtin_frame_address(0)));
        EXPECT_TRUE(Session().IsRecap());
        onComplete();
    };
    Pump().Resume();
    // The 5000 new commands and the one that was executed before.
    EXPECT_EQ(Match().CurrentCommand, 5001);
    // 64 KiB for 5000 commands leaves 13 bytes for each, less than one nested call needs. The loop
    // must therefore return between commands instead of calling itself.
    EXPECT_THAT(deepest, testing::AllOf(testing::Gt(0), testing::Lt(64 << 10)));
}

TEST_F(PumpTest, WaitsForEachReactionAndTakesNoOrderMeanwhile)
{
    OpenMatch({"1", "--players", "2", "--size", "11", "--people", "2"});
    std::vector<Completion> playing;
    show = [&](const ActionBase&, Completion onComplete) { playing.push_back(onComplete); };
    Refreshes refreshes;
    Session().SendCommand(EndOfTurn());
    Run(1);
    ASSERT_EQ(playing.size(), 1u);
    EXPECT_FALSE(IsMapFree());
    EXPECT_FALSE(ClientActionManager::CanReceiveCommand(*EndOfTurn(), Match()));

    const Completion first = playing[0];
    first();
    // A completion counts once. If the second call counted too, it would end the next reaction as
    // well, and a third would appear.
    first();
    EXPECT_EQ(playing.size(), 2u);
    EXPECT_EQ(refreshes.count, 0);

    // The second completion is never called. Dropping it has to count as its end, or the match
    // would wait forever.
    playing.clear(); // as when its popup is removed
    Run();
    EXPECT_EQ(playing.size(), 1u);
    EXPECT_EQ(refreshes.count, 1);

    // A pause within the batch, and nothing unseen afterwards.
    Pump().Pause();
    show = nullptr;
    // Ending the reaction must not end the pause; the rest of the batch waits for Resume.
    playing[0]();
    EXPECT_TRUE(Pump().IsPaused());
    Pump().Resume();
    EXPECT_TRUE(IsMapFree());
    EXPECT_TRUE(ClientActionManager::CanReceiveCommand(*EndOfTurn(), Match()));
}

TEST_F(PumpTest, TellsEverybodyWhoWaitedForAnAbort)
{
    OpenMatch({"1", "--players", "2", "--size", "11", "--people", "2", "--turn", "3"});
    Completion playing;
    show = [&](const ActionBase&, Completion onComplete) { playing = onComplete; };
    Session().SendCommand(EndOfTurn());

    std::vector<std::string> told;
    // Asked while a reaction is still playing, so neither the seek nor the abort can finish yet.
    // Once it ends both are told, in the order in which they asked, and the seek learns that it
    // did not arrive.
    Session().SeekToCommand(2, [&](bool hasArrived) { told.push_back(Format("seek {0}", hasArrived)); });
    Pump().AbortExecution([&] { told.push_back("second"); });
    EXPECT_THAT(told, testing::IsEmpty());
    playing();
    EXPECT_THAT(told, testing::ElementsAre("seek False", "second"));
    EXPECT_TRUE(IsMapFree());
}

TEST_F(PumpTest, TakesNineteenStatesAFrameAndNoneOfAnotherMatch)
{
    OpenMatch();
    // Returns the turn the match has afterwards, which shows whether the state was taken.
    const auto update = [](uint32_t turn, int32_t otherSeed = 0) {
        GameState state = Match().Copy();
        state.CurrentTurn = turn;
        state.Seed += otherSeed;
        Session().UpdateGameState(std::move(state), StateUpdateReason::ValidCommand);
        return Match().CurrentTurn;
    };
    // No frame passes in this loop, so turns 1 to 19 are taken and 20 to 25 leave the match at 19.
    // One frame later states are taken again.
    for (uint32_t turn = 1; turn <= 25; ++turn) EXPECT_EQ(update(turn), std::min(turn, 19u));
    Run();
    EXPECT_EQ(update(26), 26u);
    EXPECT_EQ(update(27, 1), 26u);
    EXPECT_THAT(TakeErrors(), testing::ElementsAre(testing::HasSubstr("from a different game")));
}

TEST_F(PumpTest, NeverGetsStuck)
{
    OpenMatch({"9", "--players", "3", "--size", "11", "--people", "2", "--turn", "12"});
    RemoveMap();
    const GameState newest = Match().Copy();
    const Guid id = Session().CurrentGameId();
    SubtractiveRandom random(7);
    show = [&](const ActionBase&, Completion onComplete) {
        // Of 40 equally likely values, 0 ends the reaction later, 1 drops the completion without a
        // call, and the other 38 end it at once.
        const int32_t way = random.Next(40);
        if (way == 0) GameManager::DelayCall(random.Next(100), onComplete);
        if (way > 1) onComplete();
    };

    // A deque keeps its elements in place when it grows at the end, so the reference in each
    // promise stays valid. In a vector it would not.
    std::deque<int> answers; // one for everybody who was promised one
    const auto promise = [&] { return [&answer = answers.emplace_back()](auto...) { ++answer; }; };
    // Resuming and seeking stand here twice, which makes them twice as likely as the others. Seeks
    // may aim up to 4 commands past the end.
    const std::function<void()> deeds[] = {
        [] { Pump().Pause(); },
        [] { Pump().Resume(); },
        [] { Pump().Resume(); },
        [&] { Pump().HoldExecution(random.Next(2)); },
        [&] { Pump().AbortExecution(promise()); },
        [&] { Session().SeekToCommand(static_cast<uint16_t>(random.Next(newest.CurrentCommand + 5)), promise()); },
        [&] { Session().SeekToCommand(static_cast<uint16_t>(random.Next(newest.CurrentCommand + 5)), promise()); },
        [&] { Session().UpdateGameState(newest.Copy(), StateUpdateReason::ValidCommand); },
        [] { Session().ResetGameState(StateUpdateReason::StateReset); },
        [&] {
            Session().Disconnect();
            Session().OpenSession(id, GameType::PassAndPlay);
        },
    };
    const auto rests = [] { return !Pump().IsProcessing() && !Pump().IsPaused() && !Pump().IsSimulating(); };
    for (int round = 0; round < 200; ++round) {
        for (int deed = 0; deed < 5; ++deed) {
            deeds[random.Next(static_cast<int32_t>(std::size(deeds)))]();
            for (int frames = random.Next(4); frames > 0; --frames) {
                Run(1.0 / 60);
                // Whenever nothing is running, paused or simulated, the map must be free for the
                // person, also in the middle of a round.
                if (rests()) ASSERT_TRUE(IsMapFree()) << "round " << round;
            }
        }
        // From here the round is brought to rest: the hold is lifted, a running abort gets time to
        // finish, and one that still stands is met with the newest state before everything is
        // resumed.
        Pump().HoldExecution(false);
        RunUntil([] { return !Pump().IsAborting() || !Pump().IsProcessing(); }, 100);
        if (Pump().IsAborting()) Session().UpdateGameState(newest.Copy(), StateUpdateReason::ValidCommand);
        Pump().Resume();
        RunUntil(rests, 5000);
        Run();
        ASSERT_EQ(StateDigest(Match()), StateDigest(newest)) << "round " << round;
        // Exactly one answer for each promise, counted over all the rounds so far: 0 would be a
        // caller left waiting, 2 one who was told twice.
        ASSERT_THAT(answers, testing::Each(1)) << "round " << round;
        ASSERT_TRUE(IsMapFree());
    }
    EXPECT_THAT(TakeErrors(), testing::Each(testing::HasSubstr("Cannot rewind while")));
}

} // namespace pump_test
