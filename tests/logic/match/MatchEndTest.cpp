/*
 * Follows a match from its start to its end: which commands are valid in which state, what
 * resigning changes, and which actions are left waiting. Commands and actions are mostly executed
 * directly, so the tests can look at the stack before it is worked off. The last test goes through
 * ActionManager instead, to see a whole turn end. Two smaller tests cover deferred route updates
 * and the texts and production of rewards.
 */
#include "logic/engine/ActionManager.h"
#include "logic/match/EndMatchCommand.h"
#include "logic/match/GameOverAction.h"
#include "logic/match/ResignAction.h"
#include "logic/match/ResignCommand.h"
#include "logic/match/StartMatchCommand.h"
#include "logic/queries/CityRewardData.h"
#include "logic/queries/RuinsRewardData.h"
#include "logic/turns/EndTurnCommand.h"
#include "logic/turns/RunDeferredAction.h"
#include "tests/support/ActionTexts.h"
#include "tests/support/TestMatch.h"

namespace match_end_test {

using ::testing::ElementsAre;

// Gives "valid" or the reason for the refusal, so that both outcomes fit in one table.
std::string ErrorOf(const CommandBase& command, const GameState& match)
{
    std::string_view error;
    return command.IsValid(match, error) ? "valid" : std::string(error);
}

TEST(MatchEnd, StartsOnceAndEndsOnce)
{
    TestMatch match({"f1/city f2/city"});
    using enum GameState::State;
    // Starting is possible before the match has begun, ending only in the final turn, so each
    // state allows at most one of the two.
    for (const auto& [state, start, end] : std::vector<std::tuple<GameState::State, std::string, std::string>>{
             {Unknown, "valid", "Can't end match right now"},
             {Lobby, "valid", "Can't end match right now"},
             {Started, "Match has already started", "Can't end match right now"},
             {FinalTurn, "Match has already started", "valid"},
             {Ended, "Match has already started", "Can't end match right now"}}) {
        match.CurrentState = state;
        EXPECT_EQ(ErrorOf(StartMatchCommand(1), match), start) << EnumText(state);
        EXPECT_EQ(ErrorOf(EndMatchCommand(1), match), end) << EnumText(state);
        // The wrong player is refused with the same words in every state, so this check comes
        // before the one for the state.
        EXPECT_EQ(ErrorOf(EndMatchCommand(2), match), "Player mismatch");
    }

    match.CurrentState = Started;
    GameOverAction gameOver(1, 2);
    EXPECT_TRUE(gameOver.IsValid(match));
    // Announcing a winner only leads to the final turn; it takes the EndMatchCommand below to
    // reach Ended.
    gameOver.Execute(match);
    EXPECT_EQ(match.CurrentState, FinalTurn);
    EXPECT_FALSE(gameOver.IsValid(match)) << "a winner is announced once";

    EndMatchCommand(1).Execute(match);
    EXPECT_EQ(match.CurrentState, Ended);
    EXPECT_THAT(ActionTexts(match),
                ElementsAre("EndCommandAction (PlayerId: 1, CommandType: EndMatch)",
                            "RunDeferredAction - has Executed:false, (PlayerId: 1)", "EndMatchAction (PlayerId: 0)"));
}

TEST(MatchEnd, LeavesOpenQuestionsUntilTheWinnerIsKnown)
{
    TestMatch match({"f1/city f2/city"}, VersionManager::LOBBY_VERSION_2); // later ones look for a winner
    match.Settings.gameType = GameType::Multiplayer;
    match.Player(1).AutoPlay = match.Player(2).AutoPlay = false;
    match.Player(2).handicap = 0;
    // Eight places but CurrentCommand 3: the index of the resignation is 3 - 1 = 2 and not 7, the
    // last of the stack.
    match.CommandStack.resize(8);
    match.CurrentCommand = 3; // this one has index 2, though others wait
    // The open question belongs to player 1, who sends the command, while player 2 is the one who
    // leaves.
    match.AddPendingCommandTrigger({1, 0, CommandTriggerType::CityLevelUp, {}});
    const ResignCommand command(1, 2);
    EXPECT_EQ(ErrorOf(command, match), "valid") << "one may leave whatever one owes";
    EXPECT_EQ(ErrorOf(ResignCommand(2, 2), match), "Player mismatch");

    command.Execute(match);
    EXPECT_TRUE(match.Player(2).AutoPlay);
    EXPECT_EQ(match.Player(2).handicap, 1);
    EXPECT_EQ(match.Player(2).resignedAtCommandIndex, 2);
    EXPECT_EQ(match.Player(2).resignedTurn, -1);
    // The question is taken away for the time being, and the action on top of the stack puts it
    // back when it runs.
    EXPECT_TRUE(match.pendingCommandTriggers.empty());
    ASSERT_EQ(match.ActionStack.size(), 2u); // and the end of the command
    match.ActionStack.back()->Execute(match);
    EXPECT_EQ(match.pendingCommandTriggers.size(), 1u);

    match.ActionStack.clear();
    // An unknown player is no error: the command does nothing but queue its own end.
    ResignCommand(1, 9).Execute(match);
    EXPECT_THAT(ActionTexts(match), ElementsAre("EndCommandAction (PlayerId: 1, CommandType: Resign)")) << "there is no player 9";
}

TEST(DeferredWork, IsDoneOnceForEachCommand)
{
    TestMatch match({"f1/city f2/city"});
    RunDeferredAction action(1);
    EXPECT_FALSE(action.IsValid(match));
    // The flag is what makes the action valid. Once it has run it isn't valid again, so the two
    // updates are queued a single time.
    match.HasFlaggedNeedForUpdateRoutes = true;
    EXPECT_TRUE(action.IsValid(match));
    action.Execute(match);
    EXPECT_FALSE(action.IsValid(match));
    EXPECT_THAT(ActionTexts(match),
                ElementsAre("UpdateCityConnectionsAction (PlayerId: 1, OtherPlayers: List)", "UpdateRoutesAction (PlayerId: 1)"));
    EXPECT_EQ(action.ToString(), "RunDeferredAction - has Executed:true, (PlayerId: 1)");
}

TEST(Rewards, HaveTextsAndPayFromTheirVersionOn)
{
    // The park pays from version 99 on, the workshop already at 51, and a super unit adds no
    // production.
    EXPECT_EQ(CityRewardData::GetRewardProductionModifier(CityReward::Park, 98), 0);
    EXPECT_EQ(CityRewardData::GetRewardProductionModifier(CityReward::Park, 99), 1);
    EXPECT_EQ(CityRewardData::GetRewardProductionModifier(CityReward::Workshop, 51), 1);
    EXPECT_EQ(CityRewardData::GetRewardProductionModifier(CityReward::SuperUnit, 111), 0);
    EXPECT_EQ(CityRewardData::GetRewardName(CityReward::TutorialExplorer), "wcontroller.reward.explorer");
    EXPECT_EQ(CityRewardData::GetPopupTitle(CityReward::CityWall), "world.citywall.title");
    // A reward may lack a title and still have a description, so the two are looked up separately.
    EXPECT_EQ(RuinsRewardData::GetRewardTitle(RuinsReward::Seamonster), "None");
    EXPECT_EQ(RuinsRewardData::GetRewardDescription(RuinsReward::Seamonster), "wcontroller.examine.water.vavezod");
    EXPECT_EQ(RuinsRewardData::GetRewardDescription(RuinsReward::None), "None");
}

TEST(MatchEnd, AnOldMatchWithoutAnyPointHasNoWinnerYet)
{
    TestMatch match({"f1/city f2/city"}, 69);
    match.Settings.rules = GameRules(GameMode::Perfection);
    match.CurrentTurn = 30;
    for (const uint8_t id : {1, 2}) match.Player(id).AutoPlay = false;
    for (PlayerState& player : match.PlayerStates) player.score = 0;
    // Starts out pointing to a player, so the check shows that TryGetWinner really sets it to
    // null. It returns true all the same: an answer was found, and it is nobody.
    const PlayerState* winner = &match.Player(1);
    ASSERT_TRUE(match.TryGetWinner(winner) && !winner);
    std::string error;
    // With every score at 0 the turn has to pass on to player 2 as usual, and the match must not
    // end.
    EXPECT_TRUE(ActionManager(match).ExecuteCommand(std::make_shared<EndTurnCommand>(1), error)) << error;
    EXPECT_EQ(match.CurrentState, GameState::State::Started);
    EXPECT_EQ(match.CurrentPlayer(), 2);
}

} // namespace match_end_test
