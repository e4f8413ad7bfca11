/*
 * Makes rule actions and reactions throw in the middle of a running match, and checks what is left
 * of the state, the save file and the popups. A test arms its faults by replacing `show`, the hook
 * that is given an action and its completion, and then sends an end of turn. The faults are
 * counted afterwards from the recorded errors.
 */
#include "tests/client/session/SessionTest.h"

namespace failure_test {

// Marks a half-done change: a state with this sum in player 1's purse has kept what FaultyAction
// wrote before it threw.
constexpr int32_t RUINED = 7777;

/// Changes the match, and then throws.
struct FaultyAction : Action<ActionType::None> {
    using Action::Action;
    void Execute(GameState& gameState) override
    {
        gameState.TryGetPlayer(1)->SetCurrency(RUINED);
        throw std::runtime_error("A rule has stumbled");
    }
};

struct FailureTest : SessionTest {
    FailureTest() { OpenMatch({"42", "--players", "2", "--size", "11", "--turn", "4"}); }

    /// So many times, a command of that player ends in a faulty action.
    void BreakCommands(uint8_t playerId, int times, bool alsoEndTurn)
    {
        // Lives in the fixture since the hook outlasts this call. A command that is tried again
        // meets one fault fewer, and passes once this is 0.
        faultsLeft = times;
        show = [=, this](const ActionBase&, Completion onComplete) {
            const CommandBase& command = *Match().CommandStack[Match().CurrentCommand - 1];
            const bool isBroken =
                command.PlayerId == playerId && (alsoEndTurn || command.GetCommandType() != CommandType::EndTurn);
            if (isBroken && faultsLeft > 0) {
                --faultsLeft;
                PushAction<FaultyAction>(Match(), playerId);
            }
            // Called for a broken command too: the hook itself does not fail, the pushed action
            // throws when its turn comes.
            onComplete();
        };
    }
    void EndTurn()
    {
        Session().SendCommand(EndOfTurn());
        Idle();
    }
    int CountFailures()
    {
        // The errors must be gone once taken: the rounds of the computer player's test expect 1
        // and then 2, not 1 and then 3.
        const std::vector<std::string> errors = TakeErrors();
        EXPECT_THAT(errors, testing::Each(testing::HasSubstr("stumbled")));
        for (const std::string& error : errors)
            if (error.find("Update Failed") != error.npos) EXPECT_THAT(error, testing::HasSubstr("\ntest-client-session+0x"));
        return static_cast<int>(errors.size());
    }
    // Holds as long as player 1 cannot earn 7777 honestly, so keep these matches short.
    static bool IsWhole() { return Match().TryGetPlayer(1)->Currency() < RUINED; }

    int faultsLeft = 0;
};

TEST_F(FailureTest, APersonIsBackBeforeTheCommandAndMayGiveItAgain)
{
    const uint64_t before = StateDigest(Match());
    BreakCommands(1, 1, true);
    EndTurn();
    EXPECT_EQ(CountFailures(), 1);
    EXPECT_EQ(StateDigest(Match()), before);
    EXPECT_TRUE(IsMapFree());
    // The single fault is used up, so this try goes through and turn 4 becomes 5.
    EndTurn();
    EXPECT_EQ(Match().CurrentTurn, 5u);
}

TEST_F(FailureTest, APersonWhoFailsThreeTimesIsLedToTheMenuAndTheFileStays)
{
    // Read before the first fault, so that the last comparison covers the three failed attempts
    // and the way to the menu.
    const std::string file = SavedBytes();
    const std::filesystem::path path = Session().GetSavePath(Session().CurrentGameId());
    BreakCommands(1, 1000, true);
    for (int attempt = 0; attempt < 3; ++attempt) EndTurn();
    EXPECT_EQ(CountFailures(), 3);
    ASSERT_TRUE(IsTold("misc.resetfailed"));
    Press(0);
    Idle();
    EXPECT_EQ(Stage::Scene(), GameManager::START_SCENE);
    EXPECT_EQ(ReadFile(path), file);
}

TEST_F(FailureTest, AComputerPlayerTriesOnceMoreAndThenEndsItsTurn)
{
    // With 1 fault the second try succeeds and a deed is found. With 1000 both tries fail, which
    // makes min(1000, 2) = 2 errors, and just the unbroken end of turn remains.
    for (const int faults : {1, 1000}) {
        const uint32_t turn = Match().CurrentTurn;
        const size_t before = Match().CommandStack.size();
        BreakCommands(2, faults, false);
        EndTurn();
        EXPECT_EQ(CountFailures(), std::min(faults, 2));
        EXPECT_EQ(Match().CurrentTurn, turn + 1);
        const auto isDeed = [](const auto& command) { // staying has no action to break
            return command->PlayerId == 2 && command->GetCommandType() != CommandType::EndTurn &&
                   command->GetCommandType() != CommandType::Stay;
        };
        EXPECT_EQ(std::any_of(Match().CommandStack.begin() + before, Match().CommandStack.end(), isDeed), faults == 1);
        EXPECT_TRUE(IsWhole());
    }
}

TEST_F(FailureTest, AComputerPlayerThatCannotEndItsTurnLeavesAWholeSave)
{
    BreakCommands(2, 1000, true);
    EndTurn();
    // One more than in the test above, as the end of turn breaks as well.
    EXPECT_EQ(CountFailures(), 3);
    ASSERT_TRUE(IsTold("misc.resetfailed"));
    Press(0);
    Idle();

    // Many faults are still left, and they would break the resumed match too.
    show = nullptr;
    Manager().ResumeSingleplayerGame();
    Idle();
    EXPECT_EQ(Match().CurrentTurn, 5u);
    EXPECT_TRUE(IsWhole());
}

TEST_F(FailureTest, AReactionThatAlwaysThrowsStopsNoMatch)
{
    show = [](const ActionBase&, Completion) { throw std::runtime_error("A reaction has stumbled"); };
    for (int turn = 0; turn < 3; ++turn) EndTurn();
    EXPECT_GT(CountFailures(), 6);
    EXPECT_EQ(Match().CurrentTurn, 7u);
    EXPECT_FALSE(PopupManager::PopupShowing());

    // Runs the same commands from the start without any reactions; equal digests show that the
    // throwing hook has changed nothing in the rules' result.
    GameState plain = Session().InitialGameState()->Copy();
    ActionManager(plain).ExecuteCommands(Match().CommandStack);
    EXPECT_EQ(StateDigest(Match()), StateDigest(plain));
}

TEST_F(FailureTest, AnActionThatThrowsWhileTheMatchIsLeftIsNotSaved)
{
    const std::string file = SavedBytes();
    const std::filesystem::path path = Session().GetSavePath(Session().CurrentGameId());
    Completion playing;
    // The completion is kept and not called, so the end of turn is still under way when the match
    // is left.
    show = [&](const ActionBase&, Completion onComplete) { playing = onComplete; };
    Session().SendCommand(EndOfTurn());
    PushAction<FaultyAction>(Match(), 1);
    Leave();
    EXPECT_EQ(CountFailures(), 1);
    EXPECT_EQ(ReadFile(path), file);
}

} // namespace failure_test
