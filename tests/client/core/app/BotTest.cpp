/*
 * Plays matches through the client, with computer players answering the person's moves, and checks
 * that a match neither stalls nor differs from one played by the rules alone. The tests open a
 * match, mostly let player 1 end the turn, run frames until the client is idle or a wanted turn
 * comes, and then read the state and the errors told. The second fixture seeks through the
 * commands of a played match and watches how a simulation reports its end. Debug hooks stay on the
 * manager between matches, so a loop that sets them has to clear them.
 */
#include "client/core/events/GameEvents.h"
#include "logic/ai/AI.h"
#include "logic/commands/UnitCommand.h"
#include "logic/engine/ActionManagerUtils.h"
#include "logic/model/bytes/StateDigest.h"
#include "logic/turns/EndTurnCommand.h"
#include "tests/client/core/app/AppTest.h"
#include "tools/match/play/MatchRunner.h"

namespace bot_test {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;

class Bots : public AppTest {
protected:
    void EndTurn() { Session().SendCommand(std::make_shared<EndTurnCommand>(1)); }
    // A round is over when both hold: the number has moved on and the move is back with player 1.
    // A new match begins in turn 0, so its first full round leads to turn 1.
    static bool IsPersonsTurn(uint32_t turn) { return Match().CurrentTurn == turn && Match().CurrentPlayer() == 1; }
    static CommandTrigger RewardForNoCity(uint8_t playerId) { return {playerId, 0, CommandTriggerType::CityLevelUp, {0, 0}}; }
};

/// Always allowed, and changes nothing.
struct Dawdle : StayCommand {
    explicit Dawdle(uint8_t playerId) { PlayerId = playerId; }
    // Calls CommandBase directly and so passes over whatever StayCommand itself would demand.
    CommandError Validate(const GameState& state) const override { return CommandBase::Validate(state); }
    void Execute(GameState& state) const override { CommandBase::Execute(state); }
};

TEST_F(Bots, PlayAWholeMatchAsTheRulesAloneDoAndLeaveNoSave)
{
    const std::vector<std::string> words{"42", "--mode", "perfection", "--turns", "12"};
    OpenMatch(words);
    RemoveMap();
    // The same words give the same match, so the runner and the client start from equal states and
    // their digests can be compared.
    GameState plain = PreparedMatch::Make(words).current;
    for (MatchRunner runner(plain); plain.CurrentState != GameState::State::Ended;) runner.Run(runner.ChooseCommand());

    GameManager::debugAutoPlayLocalPlayer = GameManager::debugShouldSkipReactions = true;
    Manager().TryCreateAndExecuteAICommands();
    RunUntil([] { return Session().IsSessionEnded(); });
    EXPECT_EQ(Match().CommandStack.size(), plain.CommandStack.size());
    ActionManagerUtils::PerformAllQueuedActions(Match()); // the pump stays on the end of the match
    EXPECT_EQ(StateDigest(Match()), StateDigest(plain));
    Leave();
    EXPECT_FALSE(GameManager::HasSaveGame());
}

TEST_F(Bots, ALargeRoundTakesFewFramesAndTellsOfItOnceInEach)
{
    OpenMatch({"1", "--size", "30", "--players", "16", "--mode", "sandbox", "--turns", "100", "--turn", "40"});
    RemoveMap();
    GameManager::debugShouldSkipReactions = true;
    int updates = 0;
    const Subscription counts = GameEvents::OnStateUpdated.Add(journal, [&] { ++updates; });
    const size_t before = Match().CommandStack.size();
    EndTurn();
    const int frames = RunUntil([] { return IsPersonsTurn(41); });
    EXPECT_GT(Match().CommandStack.size() - before, 150);
    EXPECT_LE(frames, 45);
    // More than 150 commands in at most 45 frames are over three a frame, yet listeners hear of
    // one update for each frame.
    EXPECT_EQ(updates, frames);
}

TEST_F(Bots, NeverStandStill)
{
    using Move = std::shared_ptr<CommandBase>;
    // Returns a function that sets the hook only when it is called, because the match has to be
    // open before it is spoilt. The move is captured by copy, since the inner functions outlive
    // this call. Player 2 gets the given move, while the others still ask AI::GetMove.
    const auto moveBy = [this](std::function<Move()> move) {
        return [=, this] {
            Manager().debugGetMove = [move](const GameState& state, const PlayerState& player) {
                return player.Id == 2 ? move() : AI::GetMove(state, player);
            };
        };
    };
    const std::pair<const char*, std::function<void()>> cases[]{
        {"is refused", moveBy([] { return std::make_shared<EndTurnCommand>(1); })},
        {"No idea", moveBy([]() -> Move { throw std::runtime_error("No idea"); })},
        {"would never end", moveBy([] { return std::make_shared<Dawdle>(2); })},
        {"Player 2 owes a decision", [] { Match().AddPendingCommandTrigger(RewardForNoCity(2)); }},
    };
    for (const auto& [error, spoil] : cases) {
        SCOPED_TRACE(error);
        OpenMatch();
        spoil();
        EndTurn();
        Idle();
        EXPECT_TRUE(IsPersonsTurn(1));
        // Exactly one error: a bad move is told once and the turn passes on, even where the same
        // move would be offered without end.
        EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr(error)));
        // The last case sets no hook of its own, so one left over from the case before would spoil
        // its result.
        Manager().debugGetMove = {};
    }
}

TEST_F(Bots, AQuestionWithoutAnAnswerIsTakenFromThePersonAndInASimulation)
{
    Boot();
    PreparedMatch match = PreparedMatch::Make({"42", "--players", "2", "--size", "11"});
    match.current.AddPendingCommandTrigger(RewardForNoCity(1));
    OpenMatch(match);
    EXPECT_TRUE(ClientActionManager::CanReceiveCommand(EndTurnCommand(1), Match()));

    Match().AddPendingCommandTrigger(RewardForNoCity(1));
    // Put on the stack by hand, the command passes by SendCommand and meets the simulation while
    // the question is still pending.
    Match().CommandStack.push_back(std::make_shared<EndTurnCommand>(1));
    GameManager::Simulate(Pump(), 1);
    EXPECT_EQ(Match().CurrentPlayer(), 2);
    EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("Player 1 owes"), HasSubstr("Player 1 owes")));
}

TEST_F(Bots, AMatchThatIsFullSaysSoAndLeadsToTheMenu)
{
    Boot();
    PreparedMatch match = PreparedMatch::Make({"42", "--players", "2", "--size", "11"});
    // One more command brings the count to 65,535, the largest number that 16 bits hold. The
    // entries added below share a single command object, which is enough because they count as
    // already played.
    match.current.CurrentCommand = 65'534;
    match.current.CommandStack.resize(65'534, std::make_shared<EndTurnCommand>(2));
    OpenMatch(match);
    EndTurn();
    Idle();
    EXPECT_TRUE(IsTold("misc.matchfull"));

    // Once, and whatever else is open.
    PopupManager::RemoveAllPopups();
    PopupManager::ShowErrorPopup("Something else");
    // Asked twice, the client must still add a single popup: the other one and the notice make 2.
    for (int step = 0; step < 2; ++step) {
        Manager().TryCreateAndExecuteAICommands();
        Run(0.5);
    }
    EXPECT_EQ(PopupManager::OpenPopups().size(), 2u);
    PopupManager::SkipCurrentPopup();
    Idle();
    EXPECT_TRUE(IsInUsableMenu());
}

TEST_F(Bots, WaitWhileThePumpWorks)
{
    OpenMatch();
    bool holds = true;
    // Stops the pump as soon as player 2 has executed a command, which leaves that player's turn
    // unfinished.
    const Subscription holding = GameEvents::OnCommandExecuted.Add(journal, [&] {
        if (holds && Match().CommandStack.back()->PlayerId == 2) Pump().HoldExecution(true);
    });
    EndTurn();
    Run(2);
    const size_t commands = Match().CommandStack.size();
    Manager().TryCreateAndExecuteAICommands();
    Run(2);
    EXPECT_EQ(Match().CommandStack.size(), commands);
    EXPECT_EQ(Match().CurrentPlayer(), 2);
    // Cleared first, or the handler would hold the pump again at the next command of player 2.
    holds = false;
    Pump().HoldExecution(false);
    Idle();
    EXPECT_TRUE(IsPersonsTurn(1));
}

class Simulation : public AppTest {
protected:
    /// At its first command, with more than 250 before it.
    void OpenAtTheBeginning()
    {
        OpenMatch({"42", "--turn", "16"});
        // The tests seek to command 250, so that many must lie on the stack.
        ASSERT_GT(Match().CurrentCommand, 250);
        RemoveMap();
        Pump().Pause();
        Session().SeekToCommand(0);
        // A test may open several matches with one fixture, so the answers from earlier ones have
        // to go.
        answers.clear();
    }
    // Notes the target together with the result, such as "250 False", so that the answers of
    // overlapping seeks can be told apart.
    void Seek(uint16_t to)
    {
        Session().SeekToCommand(to, [this, to](bool isThere) { answers.push_back(Format("{0} {1}", to, isThere)); });
    }

    std::vector<std::string> answers;
};

TEST_F(Simulation, RunsAHundredCommandsInAFrame)
{
    OpenAtTheBeginning();
    Seek(250);
    // Seek itself runs the first hundred before a frame has passed, which is why the checks stand
    // before Run. The last step has 250 - 200 = 50 commands left, and the answer arrives with it.
    for (const int reached : {100, 200, 250}) {
        EXPECT_EQ(Match().CurrentCommand, reached);
        EXPECT_EQ(Pump().IsSimulating(), answers.empty());
        Run();
    }
    EXPECT_THAT(answers, ElementsAre("250 True"));
    EXPECT_TRUE(Match().ActionStack.empty());
}

TEST_F(Simulation, ThatIsAbortedOrOvertakenEndsAndSaysSoOnce)
{
    struct Case {
        const char* name;
        std::function<void()> interrupt;
        std::vector<std::string> answers;
        // Left empty where the state is replaced or the session reset; the position is then not
        // compared.
        std::optional<int> command;
    };
    const Case cases[]{
        {"abort", [] { Pump().AbortExecution(); }, {"250 False"}, 100},
        {"new state", [] { Session().UpdateGameState(Match().Copy(), StateUpdateReason::StateReset); }, {"250 False"}, {}},
        {"second seek", [this] { Seek(240); }, {"250 False", "240 True"}, 240},
        {"no pump", [] { Session().Reset(); }, {"250 False"}, {}},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.name);
        OpenAtTheBeginning();
        Seek(250);
        c.interrupt();
        Run(0.2);
        EXPECT_THAT(answers, testing::UnorderedElementsAreArray(c.answers));
        if (c.command) EXPECT_EQ(Match().CurrentCommand, *c.command);
        // After Reset there is no action manager left to ask.
        if (Session().ActionManager()) EXPECT_FALSE(Pump().IsSimulating());
    }
}

TEST_F(Simulation, ThatFailsBringsTheNewestStateBack)
{
    struct Broken : Dawdle {
        using Dawdle::Dawdle;
        void Execute(GameState&) const override { throw std::runtime_error("Broken"); }
    };
    OpenAtTheBeginning();
    // The new command is built before the exchange takes place, so the player id still comes from
    // the old one. Index 20 lies before the target of 50, so the simulation has to meet it.
    const auto sound = std::exchange(Match().CommandStack[20], std::make_shared<Broken>(Match().CommandStack[20]->PlayerId));
    GameManager::Simulate(Pump(), 50, [this](bool) { answers.emplace_back(); });
    Match().CommandStack[20] = sound;
    // No frame has run since Simulate, so the callback came within the call itself, and once.
    EXPECT_EQ(answers.size(), 1);
    EXPECT_EQ(Match().CurrentTurn, 16);
    EXPECT_THAT(TakeErrors(), Contains(HasSubstr("Simulation failed with")));
}

} // namespace bot_test
