/*
 * Checks what a game action or command causes: the tests build a small match from a text map, call
 * an ActionUtils method or run a command, and compare the state changed at once with the actions
 * left on match.ActionStack. Map strings run from north to south, so the last one is y = 0, and x
 * grows to the right. The expected lists start at the bottom of the stack, while the stack is
 * worked off from its other end, so the last text in a list runs first. Further tests cover
 * pending command triggers and the ranking of resigned players.
 */
#include "logic/commands/CommandTriggerUtils.h"
#include "logic/engine/ActionManager.h"
#include "logic/match/ResignCommand.h"
#include "logic/rules/consequences/ActionUtils.h"
#include "logic/turns/EndTurnCommand.h"
#include "tests/support/ActionTexts.h"
#include "tests/support/ChangedRule.h"
#include "tests/support/LogRecorder.h"
#include "tests/support/TestMatch.h"

namespace rules_test {

using ::testing::ElementsAre;
using ::testing::IsEmpty;

// What follows from an action: most of it waits on the stack.

TEST(EndOfTurn, PushesInTheOrderOfTheMap)
{
    // The upper string is y = 1, so the warrior stands on (0,1), the hut on (1,1) and the egg on
    // (2,1).
    TestMatch match({"f1+warrior f1/lumberhut f1+dragonegg", //
                     "f1/city    f1           f2/city     "});
    match.Player(1).availableTech.push_back(TechData::Type::Spiritualism);
    match.CurrentTurn = 3;
    match.Tile(0, 1).unit->health = 50;
    match.Tile(1, 1).improvement->AddEffect(ImprovementEffect::decomposing);
    match.Tile(2, 1).unit->moved = true;

    EndTurnCommand(1).Execute(match);
    // EndCommandAction lies at the bottom and so runs after all the rest. The tiles are visited as
    // (0,1), (1,1), (2,1), which makes their actions run the other way round: the egg hatches
    // first and the warrior heals last. The decomposing hut brings four separate actions of amount
    // 1, and its removal lies above them.
    EXPECT_THAT(ActionTexts(match),
                ElementsAre("EndCommandAction (PlayerId: 1, CommandType: EndTurn)",
                            "RunDeferredAction - has Executed:false, (PlayerId: 1)", "EndTurnAction (PlayerId: 1)",
                            "HealAction (PlayerId: 1, Target: (0,1), MinHealAmount 0)",
                            "IncreaseCurrencyAction (PlayerId: 1, Source: (1,1), Amount: 1, Delay: 40)",
                            "IncreaseCurrencyAction (PlayerId: 1, Source: (1,1), Amount: 1, Delay: 40)",
                            "IncreaseCurrencyAction (PlayerId: 1, Source: (1,1), Amount: 1, Delay: 40)",
                            "IncreaseCurrencyAction (PlayerId: 1, Source: (1,1), Amount: 1, Delay: 40)",
                            "DestroyImprovementAction (PlayerId: 1, Coordinates: (1,1))",
                            "UpgradeAction (PlayerId: 1, Type: BabyDragon, Coordinates: (2,1), Cost: 0)"));
    // The unit gets its move back while the command executes, without waiting for an action on the
    // stack.
    EXPECT_FALSE(match.Tile(2, 1).unit->moved);
}

TEST(Research, IsPaidAndScoredOnce)
{
    TestMatch match({"f1/city f2/city"});
    PlayerState& player = match.Player(1);
    player.SetCurrency(7);
    // 7 - 5 leaves 2. The second call changes nothing: it neither takes another 5, which would
    // leave -3, nor pushes a second score action.
    ActionUtils::LearnTech(match, player, TechData::Type::Roads, 5, true);
    ActionUtils::LearnTech(match, player, TechData::Type::Roads, 5, true);
    EXPECT_EQ(player.Currency(), 2);
    EXPECT_THAT(ActionTexts(match), ElementsAre("IncreaseScoreAction (PlayerId: 1, Amount: 200, Source: (0,0), Delay: 0)"));

    // While a match is set up, the score is there at once.
    ActionUtils::LearnTech(match, player, TechData::Type::Riding, 0, false);
    // Only the 100 for Riding is in the score. The 200 for Roads still waits in the single action
    // on the stack.
    EXPECT_EQ(player.score, 100u);
    EXPECT_EQ(match.ActionStack.size(), 1u);
}

TEST(Score, EndsTheMatchAtItsLimit)
{
    TestMatch match({"f1/city f2/city"});
    match.Settings.rules.ScoreLimit = 100;
    match.CurrentState = GameState::State::Lobby;
    ActionUtils::AddScore(match, match.Player(1), 100);
    EXPECT_THAT(ActionTexts(match), IsEmpty()) << "it has not begun";
    match.CurrentState = GameState::State::Started;
    // Player 1 was given 100 in the lobby, yet that does not end the match now: it is the score of
    // the player who receives points that counts. Here 99 is one short, and the next 2 make 101,
    // so the limit need not be hit exactly.
    ActionUtils::AddScore(match, match.Player(2), 99);
    EXPECT_THAT(ActionTexts(match), IsEmpty());
    ActionUtils::AddScore(match, match.Player(2), 2);
    EXPECT_THAT(ActionTexts(match), ElementsAre("GameOverAction (PlayerId: 2)"));
}

TEST(Fighting, CountsTheFirstKillByTheTaskItself)
{
    // A unit without a number belongs to the owner of its tile, so the warriors in the cities are
    // those of players 1 and 2. The 9 gives the third one to nature.
    TestMatch match({"f1/city+warrior f2/city+warrior f+warrior9"});
    UnitState& attacker = *match.Tile(0, 0).unit;
    // 500 is far more than needed, and the health stops at 0 instead of going below it. Counters,
    // xp and direction change during the call, but the dead unit is still on its tile until
    // KillUnitAction runs.
    ActionUtils::PerformAttack(match, 1, {0, 0}, {1, 0}, 500);
    // The first kill brings EnableTaskAction and no bump, because the killer task starts out with
    // one kill. Bumping it as well would count this kill twice.
    EXPECT_THAT(ActionTexts(match),
                ElementsAre("EnableTaskAction (PlayerId: 1)", "KillUnitAction (PlayerId: 1, Coordinates: (1,0))"));
    EXPECT_EQ(match.Tile(1, 0).unit->health, 0);
    EXPECT_EQ(match.Player(1).kills, 1u);
    EXPECT_EQ(match.Player(2).casualities, 1u);
    EXPECT_EQ(attacker.xp, 1);
    EXPECT_EQ(attacker.direction, GridDirection::E);

    // Beasts count for nobody but nature.
    ActionUtils::PerformAttack(match, 1, {0, 0}, {2, 0}, 100);
    EXPECT_EQ(match.Player(1).kills, 1u);
    EXPECT_EQ(match.Player(PlayerState::NATURE_PLAYER_ID).casualities, 1u);
}

TEST(Fighting, LeavesAHeadAndSporesBehind)
{
    TestMatch match({"f1/city f1+warrior f1+warrior"});
    UnitState& head = *match.Tile(1, 0).unit;
    UnitState& tail = *match.Tile(2, 0).unit;
    // The link to the follower is a unit id, not a tile. Only the head's side of it is set here.
    head.follower = tail.id;
    head.moved = true;
    head.AddEffect(UnitEffect::Poisoned);
    // Called directly, KillUnit takes the head off the map at once. The tail takes over the spent
    // move, so losing the head gives it no extra move, and a free upgrade is queued that makes it
    // a head itself.
    ActionUtils::KillUnit(match, match.Tile(1, 0));
    EXPECT_FALSE(match.Tile(1, 0).unit);
    EXPECT_TRUE(tail.moved);
    // The spores come from the poison and belong on the tile where the head died, (1,0), not under
    // the tail on (2,0).
    EXPECT_THAT(ActionTexts(match), ElementsAre("UpgradeAction (PlayerId: 1, Type: Centipede, Coordinates: (2,0), Cost: 0)",
                                                "CreateResourceAction (PlayerId: 1, Type: Spores, Coordinates: (1,0))",
                                                "DecreaseScoreAction (PlayerId: 1, Amount: 10)"));
}

TEST(Training, PutsAWarriorIntoAShip)
{
    TestMatch match({"f1/city w1"});
    const UnitData& ship = match.GetGameLogicData().GetUnitData(UnitData::Type::Transportship);
    // Training a ship makes two units: the ship, and a warrior inside it that gets the very next
    // id. The ship has the health of its passenger, and both marks are set so that it can't act in
    // the turn it was trained.
    const Held<UnitState> unit = ActionUtils::TrainUnit(match, match.Player(1), match.Tile(1, 0), ship);
    EXPECT_TRUE(match.Tile(1, 0).unit == unit);
    EXPECT_EQ(unit->passengerUnit->type, UnitData::Type::Warrior);
    EXPECT_EQ(unit->passengerUnit->id, unit->id + 1);
    EXPECT_EQ(unit->health, unit->passengerUnit->health);
    EXPECT_TRUE(unit->moved && unit->attacked);
}

TEST(Training, PushesAsideWhoStandsInTheWay)
{
    struct Case {
        std::string_view what;
        std::vector<std::string> map; // the unit in the middle looks to the north
        uint8_t pushedBy;
        std::string to;
    };
    // North is the larger y. Seen from the middle (1,1), the tile ahead is (1,2), the one behind
    // is (1,0), and (0,2) is ahead to the left.
    for (const Case& expected : {
             // The search starts ahead when the owner pushes and behind when another player does,
             // and tries the left before the right. A ship passes over the first shore it finds:
             // with "f f w" it skips (1,2) and takes the shore at (0,2), although (2,2) is water.
             // If no other tile turns up, as with "o f o", it goes back to the shore it skipped.
             Case{"ahead, if one's own side pushes", {"f f f", "f f1+warrior f", "f f f"}, 1, "(1,2)"},
             Case{"back, if others push", {"f f f", "f f1+warrior f", "f f f"}, 2, "(1,0)"},
             Case{"to the left before the right", {"f f+warrior2 f", "f f1+warrior f", "f f f"}, 1, "(0,2)"},
             Case{"a ship stays at sea", {"w f f", "w w1+transportship w", "w w w"}, 1, "(0,2)"},
             Case{"but takes the second shore it finds", {"f f w", "w w1+transportship w", "w w w"}, 1, "(0,2)"},
             Case{"and the only one if need be", {"o f o", "o w1+transportship o", "o o o"}, 1, "(1,2)"},
             Case{"nowhere", {"m m m", "m f1+warrior m", "m m m"}, 1, ""},
         }) {
        TestMatch match(expected.map);
        match.Tile(1, 1).unit->direction = GridDirection::N;
        // The question and the push have to agree, so both are held against the same expected
        // tile. An empty text means that no neighbour takes the unit.
        EXPECT_EQ(ActionUtils::CanPushUnitDefault(match, expected.pushedBy, match.Tile(1, 1)), expected.to != "");
        EXPECT_TRUE(match.ActionStack.empty()) << "Asking moves nobody";
        EXPECT_EQ(ActionUtils::TryPushUnitDefault(match, expected.pushedBy, match.Tile(1, 1)), expected.to != "")
            << expected.what;
        // A refused push leaves the stack empty, so element 0 may be read only after the check. A
        // successful push merely queues a move, whose text ends with its target.
        const std::string text = match.ActionStack.empty() ? "" : match.ActionStack[0]->ToString();
        EXPECT_TRUE(expected.to.empty() ? text.empty() : text.ends_with("To " + expected.to + ")"))
            << expected.what << ": " << text;
    }
}

TEST(Training, PushesNoPartOfALongUnitAboard)
{
    // The port on (0,0) is the only free neighbour, as the second warrior fills (2,0). A plain
    // warrior is pushed into the port, but the same warrior with a leader has nowhere to go, and
    // the push fails.
    for (const bool isPart : {false, true}) {
        TestMatch match({"w1/port f1/city+warrior f1+warrior"});
        match.Player(1).availableTech.push_back(TechData::Type::Fishing);
        if (isPart) match.Tile(1, 0).unit->leader = match.Tile(2, 0).unit->id;
        EXPECT_EQ(ActionUtils::TryPushUnitDefault(match, 1, match.Tile(1, 0)), !isPart);
    }
}

TEST(Training, RevealsADiverThatIsPushedAshore)
{
    const struct {
        std::string_view what;
        std::vector<std::string> map; // the diver in the middle looks to the north
        std::string actions;
    } cases[] = {
        {"not at sea", {"w w w", "w w1+boat w", "w w w"}, "Move1"},
        {"on the second shore", {"f f w", "w w1+boat w", "w w w"}, "Move1 Reveal1"},
        {"not on the only one", {"o f o", "o w1+boat o", "o o o"}, "Move1"},
    };
    // The diver follows the search order for ships. With "f f w" the shore ahead is passed over
    // and (0,2) is taken as the second one, which reveals the diver. Falling back on the only
    // shore gives the move alone.
    for (const auto& [what, map, actions] : cases) {
        TestMatch match(map);
        UnitState& diver = *match.Tile(1, 1).unit;
        const ChangedRule boat(diver.GetUnitData());
        boat->unitAbilities.push_back(UnitAbility::Type::Dive);
        diver.direction = GridDirection::N;
        diver.AddEffect(UnitEffect::Invisible);
        EXPECT_TRUE(ActionUtils::TryPushUnitDefault(match, 1, match.Tile(1, 1))) << what;
        // Reveal1 comes last in the text, so it lies on top of the stack and runs before the move.
        EXPECT_EQ(ActionNames(match), actions) << what;
    }
}

TEST(Territory, TakesLandAndTheLastCity)
{
    TestMatch match({"f1/city f f2 f2/city f3/city"});
    match.Player(1).score = match.Player(2).score = 500;
    TileData& city = match.Tile(3, 0); // captured a moment ago, its land still goes by the old border
    city.owner = 2;
    // The land is known to the three players beforehand, so no exploring is mixed into the
    // expected actions.
    for (const int32_t x : {0, 1, 2, 3, 4}) match.Tile(x, 0).explorers = {1, 2, 3};
    ActionUtils::RuleArea(match, match.Player(1), city, true);
    // The city counts change during the call, while the scores wait for their actions.
    EXPECT_EQ(match.Player(1).cities, 2);
    EXPECT_EQ(match.Player(2).cities, 0);
    EXPECT_EQ(match.Tile(4, 0).owner, 3) << "another city rules it";
    // (2,0) is worth 20 as plain land, and (3,0) is worth 20 + 100 because a city stands there.
    // (1,0) is nobody's, but it lies two steps from the city, outside its border, and brings
    // nothing. Player 2 drops from one city to none, which adds the WipePlayerAction.
    EXPECT_THAT(ActionTexts(match),
                ElementsAre("IncreaseScoreAction (PlayerId: 1, Amount: 20, Source: (2,0), Delay: 100)",
                            "DecreaseScoreAction (PlayerId: 2, Amount: 20)", "WipePlayerAction (PlayerId: 1, TargetPlayerId: 2)",
                            "IncreaseScoreAction (PlayerId: 1, Amount: 120, Source: (3,0), Delay: 100)",
                            "DecreaseScoreAction (PlayerId: 2, Amount: 120)"));
}

TEST(Levels, FollowTheNeighbours)
{
    TestMatch match({"f1/lumberhut f1/sawmill f1/lumberhut", //
                     "f1/city      f2/city    f          "});
    // Two huts beside the sawmill call for level 2, and that target is what the method returns.
    // The improvement itself changes only when the two queued actions run, one level each.
    EXPECT_EQ(ActionUtils::UpdateImprovementLevel(match, 1, match.Tile(1, 1)), 2);
    EXPECT_THAT(ActionTexts(match), ElementsAre("ImprovementLevelUpAction (PlayerId: 1, Coordinates: (1,1))",
                                                "ImprovementLevelUpAction (PlayerId: 1, Coordinates: (1,1))"));
    // The actions are dropped without being run, so the level is set by hand to 3, one more than
    // two huts allow.
    match.ActionStack.clear();
    match.Tile(1, 1).improvement->level = 3;
    // The check starts at the hut on (0,1) and reaches the sawmill as its neighbour: from 3 down
    // to 2 is one action.
    ActionUtils::CheckSurroundingArea(match, 1, match.Tile(0, 1));
    EXPECT_THAT(ActionTexts(match), ElementsAre("ImprovementLevelDownAction (PlayerId: 1, Coordinates: (1,1))"));
    EXPECT_EQ(ActionUtils::UpdateImprovementLevel(match, 1, match.Tile(2, 0)), 1) << "nothing stands there";
}

TEST(Exploring, MeetsEachPlayerWhoIsSeen)
{
    TestMatch match({"f1/city f2/city+warrior f3/city+warrior2"});
    std::vector<const TileData*> tiles;
    for (const TileData& tile : match.Map.tiles) tiles.push_back(&tile);
    // The player's own tile (0,0) gives no meeting. Repeats are left out only within a tile, so
    // player 2 is met on (1,0) and again on (2,0).
    ActionUtils::CheckTribeConnection(match, match.Player(1), tiles);
    // The unit and the city of one player are one meeting; a guest in the city of another makes two.
    EXPECT_THAT(ActionTexts(match), ElementsAre("MeetAction (PlayerId: 1, OtherPlayerId: 2, Coordinates: (1,0))",
                                                "MeetAction (PlayerId: 1, OtherPlayerId: 2, Coordinates: (2,0))",
                                                "MeetAction (PlayerId: 1, OtherPlayerId: 3, Coordinates: (2,0))"));
}

TEST(Triggers, AreAnsweredTheNewestFirst)
{
    TestMatch match({"f1/city f2/city"});
    EXPECT_EQ(CommandTriggerUtils::TryGetTriggerCommand(match), nullptr);

    // A reward for a city that is somebody else's by now: no answer, and the question stays.
    match.AddPendingCommandTrigger({1, 0, CommandTriggerType::CityLevelUp, {1, 0}});
    {
        LogRecorder log(Logger::LoggingLevel::Error);
        EXPECT_EQ(CommandTriggerUtils::TryGetTriggerCommand(match), nullptr);
        EXPECT_EQ(log.lines.size(), 1u);
    }
    EXPECT_EQ(match.pendingCommandTriggers.size(), 1u);

    // Added last and looked at first, so the stuck question about the city no longer stands in the
    // way.
    match.AddPendingCommandTrigger({1, 2, CommandTriggerType::PeaceRequest, {}});
    EXPECT_EQ(CommandTriggerUtils::TryGetTriggerCommand(match)->GetCommandType(), CommandType::PeaceRequestResponse);
    // No command answers a trigger of type None. The exception also shows that the newest one is
    // taken, since the peace request beneath it would have given a command.
    match.AddPendingCommandTrigger({1, 0, CommandTriggerType::None, {}});
    EXPECT_THROW(CommandTriggerUtils::TryGetTriggerCommand(match), DerevuvoException);
}

TEST(Resigning, RanksTheSameHoweverCommandsArrive)
{
    const auto play = [](bool allAtOnce) {
        TestMatch match({"f1/city f2/city f3/city f4/city"});
        for (const uint8_t id : {1, 2, 3, 4}) match.Player(id).AutoPlay = false;
        // Player 1 issues both commands. The second number is the player who resigns: first 3,
        // then 2.
        const std::vector<std::shared_ptr<CommandBase>> commands{std::make_shared<ResignCommand>(1, 3),
                                                                 std::make_shared<ResignCommand>(1, 2)};
        ActionManager manager(match);
        std::string error;
        if (allAtOnce)
            manager.ExecuteCommands(commands);
        else
            for (const auto& command : commands) EXPECT_TRUE(manager.ExecuteCommand(command, error)) << error;
        std::string ranking;
        for (const PlayerState* player : match.GetPlayersSortedByRankForMultiplayerResults())
            ranking += Format("{0}:{1} ", player->Id, player->resignedAtCommandIndex);
        return ranking;
    };
    // -1 marks a player who has not resigned. Player 3 left with command 0 and player 2 with
    // command 1, so 2 held out longer and ranks above 3. Nature, 255, comes last in spite of its
    // -1.
    EXPECT_EQ(play(false), "1:-1 4:-1 2:1 3:0 255:-1 ");
    // The index has to advance within a batch too. If both commands got the same one, nothing in
    // it would tell players 2 and 3 apart.
    EXPECT_EQ(play(true), play(false));
}

} // namespace rules_test
