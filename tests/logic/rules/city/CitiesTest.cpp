/*
 * Checks how cities grow, are captured, take land, connect to their capital and fall to
 * rebellions. A test either executes one action and looks at what it queued, or pushes actions and
 * lets RunActions work through the stack and return the texts of what ran, in the order it ran.
 * Since the action pushed last runs first, a test pushes what must come first at the end. Some
 * tests save and load the queued actions in between, because an action read back keeps only what
 * it writes.
 */
#include "logic/diplomacy/PlayerDiplomacyExtensions.h"
#include "logic/rules/city/CaptureCityAction.h"
#include "logic/rules/city/CityRewardAction.h"
#include "logic/rules/city/DecreasePopulationAction.h"
#include "logic/rules/city/ExpandCityAction.h"
#include "logic/rules/city/IncreasePopulationAction.h"
#include "logic/rules/city/InfiltrateAction.h"
#include "logic/rules/city/InfiltrationRewardAction.h"
#include "logic/rules/city/UpdateCityConnectionsAction.h"
#include "logic/rules/city/UpdateRoutesAction.h"
#include "logic/rules/unit/TrainAction.h"
#include "tests/support/ActionTexts.h"
#include "tests/support/FloodingTribe.h"
#include "tests/support/TestMatch.h"

#include <gmock/gmock.h>

namespace cities_test {

using testing::ElementsAre;
using testing::StartsWith;

constexpr WorldCoordinates HERE(0, 0);

/// "level 2, 1 on the way, 3 people".
std::string SizeOf(const ImprovementState& city)
{
    return Format("level {0}, {1} on the way, {2} people", city.level, city.xp, city.population);
}

/// Reads the actions again from the bytes that the match would be saved with.
void SaveAndLoad(TestMatch& match)
{
    // Each action is replaced in its own slot, so the order of the stack stays the same. Writing
    // and reading use the version of the match, as both sides have to agree on the format.
    for (std::shared_ptr<ActionBase>& action : match.ActionStack) {
        ByteWriter writer;
        GameState::SerializeAction(*action, writer, match.Version);
        ByteReader reader(writer.Bytes());
        action = GameState::DeserializeAction(reader, match.Version);
    }
}

TEST(Cities, AskForARewardBeforeTheyGrowOn)
{
    TestMatch match({"f1/city"});
    const ImprovementState& city = *match.Tile(0, 0).improvement;
    // Two people lift a city from level 1 to level 2 and start the count again at 0. The third
    // increase has to wait, because a reward for the new level must be chosen first.
    for (int i = 0; i < 3; ++i) PushAction<IncreasePopulationAction>(match, 1, HERE, HERE);
    RunActions(match);
    EXPECT_EQ(SizeOf(city), "level 2, 0 on the way, 2 people");
    EXPECT_EQ(ActionNames(match), "IncreasePopulation1 IncreaseScore1 EnableTask1") << "all wait for the answer";

    // Stands for the player's answer: as long as the trigger is pending, RunActions goes no
    // further.
    match.PopPendingCommandTrigger(1, CommandTriggerType::CityLevelUp);
    // Pushed on top, so the reward is given before the increase that was waiting. That one then
    // brings the count to 1 and the people to 3.
    PushAction<CityRewardAction>(match, 1, CityReward::Workshop, HERE);
    RunActions(match);
    EXPECT_EQ(SizeOf(city), "level 2, 1 on the way, 3 people");
    EXPECT_EQ(city.production, 2);
    EXPECT_EQ(match.Player(1).score, 55u);
    EXPECT_EQ(ActionNames(match), "");
}

TEST(Cities, GrowOnlyInTheirOwnersTurn)
{
    TestMatch match({"f1/city f2/city f/city"});
    for (int i = 0; i < 2; ++i) PushAction<IncreasePopulationAction>(match, 2, HERE, WorldCoordinates(1, 0));
    RunActions(match);
    // Two on the way would be enough for level 2, but it is player 1's turn, so player 2's city
    // stays at level 1.
    EXPECT_EQ(SizeOf(*match.Tile(1, 0).improvement), "level 1, 2 on the way, 2 people");

    match.Player(2).score = 100;
    // The three targets are player 2's city, a village that nobody owns, and a place outside the
    // map. The village goes down to -1 without costing anybody points, the last one is ignored,
    // and only player 2 pays: 100 - 5 = 95.
    for (const int32_t x : {1, 2, 9}) PushAction<DecreasePopulationAction>(match, 1, WorldCoordinates(x, 0));
    RunActions(match);
    EXPECT_EQ(SizeOf(*match.Tile(1, 0).improvement), "level 1, 1 on the way, 1 people");
    EXPECT_EQ(SizeOf(*match.Tile(2, 0).improvement), "level 1, -1 on the way, -1 people");
    EXPECT_EQ(match.Player(2).score, 95u);
}

TEST(Cities, GiveWhatWasChosen)
{
    // Each row holds the reward, the actions it queues from the bottom of the stack up, and the
    // border size afterwards. Rewards with an empty text queue nothing, but they are noted in the
    // city's list all the same. With SuperUnit the Move lies above the Train, so the warrior in
    // the city makes room before the new unit arrives.
    const std::tuple<CityReward, const char*, int32_t> cases[] = {
        {CityReward::CityWall, "", 1},
        {CityReward::Workshop, "ModifyProduction1", 1},
        {CityReward::Park, "ModifyProduction1 ModifyScore1 IncreaseScore1", 1},
        {CityReward::Explorer, "ScoutMove1", 1},
        {CityReward::BorderGrowth, "UpdateCityConnections1 UpdateRoutes1 ExpandCity1", 2},
        {CityReward::SuperUnit, "Train1 Move1", 1},
        {CityReward::Resources, "IncreaseCurrency1 IncreaseCurrency1 IncreaseCurrency1 IncreaseCurrency1 IncreaseCurrency1", 1},
        {CityReward::PopulationGrowth, "IncreasePopulation1 IncreasePopulation1 IncreasePopulation1", 1},
        {CityReward::Rebellion, "", 1},
    };
    for (const auto& [reward, actions, borderSize] : cases) {
        TestMatch match({"f1/city+warrior f2/city f3/city"});
        CityRewardAction(1, reward, HERE).Execute(match);
        EXPECT_EQ(ActionNames(match), actions) << EnumText(reward);
        EXPECT_EQ(match.Tile(0, 0).improvement->borderSize, borderSize);
        EXPECT_THAT(match.Tile(0, 0).improvement->rewards, ElementsAre(reward));
        // ExpandCity runs first, then the routes, then the connections, each building on the one
        // before. Element 0 is the update of the connections, and it names the other two players,
        // whose ways may be affected by the new border.
        if (reward == CityReward::BorderGrowth)
            EXPECT_THAT(dynamic_cast<const UpdateCityConnectionsAction&>(*match.ActionStack[0]).playersToUpdate,
                        ElementsAre(2, 3));
    }
}

TEST(Cities, TakeTheLandAroundThem)
{
    // Three tiles belong to nobody: (0,2), (2,1) and (2,0) with the hut. (2,1) is also unexplored,
    // and (2,2) is ruled by a city of player 2, which keeps it.
    TestMatch match({"f  f1      f2/city", //
                     "f1 f1/city f      ", //
                     "f1 f1      t/lumberhut"});
    match.Tile(2, 1).SetExplored(1, false);
    match.Tile(2, 2).rulingCityCoordinates = {2, 2};
    PushAction<ExpandCityAction>(match, 1, WorldCoordinates(1, 1));
    // These are the actions in the order they ran. Exploring (2,1) earns 5, the hut sends one
    // person to the city, which earns another 5, and the three new tiles earn 20 each.
    EXPECT_THAT(RunActions(match), ElementsAre("ExpandCityAction (PlayerId: 1)", //
                                               "ExploreAction (PlayerId: 1, Coordinates: (2,1))",
                                               "IncreaseScoreAction (PlayerId: 1, Amount: 5, Source: (2,1), Delay: 20)",
                                               "IncreasePopulationAction (PlayerId: 1, Source: (2,0), Target: (1,1), Delay: 60)",
                                               "IncreaseScoreAction (PlayerId: 1, Amount: 5, Source: (1,1), Delay: 0)",
                                               "IncreaseScoreAction (PlayerId: 1, Amount: 20, Source: (2,1), Delay: 100)",
                                               "IncreaseScoreAction (PlayerId: 1, Amount: 20, Source: (2,0), Delay: 100)",
                                               "IncreaseScoreAction (PlayerId: 1, Amount: 20, Source: (0,2), Delay: 100)"));
    EXPECT_EQ(match.Tile(2, 2).owner, 2);
    EXPECT_EQ(match.Tile(2, 1).rulingCityCoordinates, WorldCoordinates(1, 1));

    // Read again, it has forgotten its city.
    ++match.Tile(1, 1).improvement->borderSize;
    PushAction<ExpandCityAction>(match, 1, WorldCoordinates(1, 1));
    SaveAndLoad(match);
    // Only the action itself runs and nothing follows from it. The score stays at 5 + 5 + 3 * 20 =
    // 70 from the first time.
    EXPECT_EQ(RunActions(match).size(), 1u);
    EXPECT_EQ(match.Player(1).score, 70u);
}

TEST(Cities, AreFoundedByWhoFindsAVillage)
{
    TestMatch match({"f           f               f1/city", //
                     "f           f/city+warrior1 f1     ", //
                     "t/lumberhut f2+rider2       f      "});
    match.Player(1).AutoPlay = false; // or nobody is left to play for
    TileData& village = match.Tile(1, 1);
    // A foreign unit with its home in the village, to show that the capture takes that home away
    // from it.
    match.Tile(1, 0).unit->home = village.coordinates;
    // The last argument is the owner before the capture. It is 0 for a village.
    CaptureCityAction capture(1, village.coordinates, 0);
    capture.Execute(match);

    const TribeData& ovaro = match.GetGameLogicData().GetTribeData(TribeData::Type::Ovaro);
    // The name is generated a second time for the comparison, so the same match, place and tribe
    // have to give the same name again.
    EXPECT_EQ(village.improvement->name, MapDataExtensions::GenerateCityName(match, {1, 1}, ovaro, SkinType::Default));
    // The warrior that captures the village moves its home there, and the action keeps the old
    // one, the city on (2,2).
    EXPECT_EQ(capture.PreviousHomeTown, WorldCoordinates(2, 2));
    EXPECT_EQ(village.unit->home, village.coordinates);
    EXPECT_EQ(match.Tile(1, 0).unit->home, WorldCoordinates::NULL_COORDINATES);
    EXPECT_EQ(match.Player(1).cities, 2);
    // The 100 for the city itself are added at once. The 20 for each tile wait in the actions
    // below.
    EXPECT_EQ(match.Player(1).score, 100u);
    // The farthest land first. Only what was nobody's feeds the city.
    EXPECT_THAT(ActionTexts(match),
                ElementsAre("IncreaseScoreAction (PlayerId: 1, Amount: 20, Source: (2,0), Delay: 50)",
                            "IncreaseScoreAction (PlayerId: 1, Amount: 20, Source: (0,2), Delay: 50)",
                            "IncreaseScoreAction (PlayerId: 1, Amount: 20, Source: (0,0), Delay: 50)",
                            "IncreaseScoreAction (PlayerId: 1, Amount: 20, Source: (1,2), Delay: 50)",
                            "IncreaseScoreAction (PlayerId: 1, Amount: 20, Source: (1,0), Delay: 50)",
                            "DecreaseScoreAction (PlayerId: 2, Amount: 20)",
                            "IncreaseScoreAction (PlayerId: 1, Amount: 20, Source: (0,1), Delay: 50)",
                            "IncreaseScoreAction (PlayerId: 1, Amount: 20, Source: (1,1), Delay: 50)",
                            "IncreasePopulationAction (PlayerId: 1, Source: (0,0), Target: (1,1), Delay: 60)"));
}

TEST(Cities, TakeTheirGuestsAndTheirOwnerWithThem)
{
    TestMatch match({"f1/city f2/city+cloak1 f3/city f4/city"});
    match.Player(1).AutoPlay = false;
    match.Tile(1, 0).unit->home = {0, 0};
    PlayerDiplomacyExtensions::GetRelation(match.Player(2), 3).EmbassyLevel = 1;
    PlayerDiplomacyExtensions::GetRelation(match.Player(1), 4).EmbassyLevel = 2;
    // The captured tile is new to player 4 alone, and it is player 4 who gets the Explore on top
    // of the stack, which runs first.
    match.Tile(1, 0).SetExplored(4, false);
    CaptureCityAction(1, {1, 0}, 2).Execute(match);
    // Other units take the captured city as their home, as the warrior in the village does. A
    // cloak keeps the one it had.
    EXPECT_EQ(match.Tile(1, 0).unit->home, HERE) << "spies are at home nowhere else";
    EXPECT_EQ(ActionNames(match), "IncreaseScore1 DecreaseScore2 WipePlayer1 DecreaseScore2 DestroyEmbassy3 DestroyEmbassy1 "
                                  "DestroyEmbassy2 Explore4");
}

TEST(Cities, TakeOnTheClimateOfTheirOwner)
{
    const auto capture = [](TribeData::Type tribe) {
        TestMatch match({"f f/city f1/city"});
        match.Player(1).tribe = tribe;
        match.Player(1).AutoPlay = false;
        // The neighbour has a climate of its own, so a change of climate has something to act on
        // besides the village.
        match.Tile(0, 0).climate = 15;
        CaptureCityAction(1, {1, 0}, 0).Execute(match);
        return ActionNames(match) + (match.Tile(1, 0).IsWetland() ? " and floods" : "");
    };
    // Each capture gives two scores, one for (0,0) and one for (1,0). The tribe decides what
    // follows: this one freezes both tiles, while Ovaro changes the climate of just one.
    EXPECT_EQ(capture(TribeData::Type::Vazorav), "IncreaseScore1 IncreaseScore1 FreezeTile1 FreezeTile1");
    EXPECT_EQ(capture(TribeData::Type::Ovaro), "IncreaseScore1 IncreaseScore1 ClimateChange1") << "it heals what was frozen";
    // The match given here is gone after this line, and the next capture builds one of its own.
    // The change therefore works through rules that the matches share, and it has to be made
    // before that capture.
    const FloodingTribe change(TestMatch({"f"}));
    EXPECT_EQ(capture(TribeData::Type::Ovaro), "IncreaseScore1 IncreaseScore1 ClimateChange1 ClimateChange1 and floods");
}

TEST(Cities, AreConnectedByRoads)
{
    TestMatch match({"f1/city f1 f1/city"});
    const ImprovementState &capital = *match.Tile(0, 0).improvement, &city = *match.Tile(2, 0).improvement;
    const auto update = [&](bool hasRoad) {
        match.Tile(1, 0).hasRoad = hasRoad;
        // The connections are pushed before the routes so that they run after them. The other way
        // round they would be judged by the old routes. Players 0 and 9 are not in the match and
        // have to be skipped.
        PushAction<UpdateCityConnectionsAction>(match, 1, std::vector<uint8_t>{0, 1, 9});
        PushAction<UpdateRoutesAction>(match, 1);
        RunActions(match);
        return std::tuple(city.connectedToCapitalOfPlayer, city.population, capital.population, match.Player(1).score);
    };
    using Result = std::tuple<uint8_t, int16_t, int16_t, uint32_t>;
    EXPECT_EQ(update(false), Result(0, 0, 0, 0));
    // The road gives one person to each end, and each is worth 5 points: 2 * 5 = 10. Updating
    // again adds nothing, and cutting the road takes back exactly what it gave, so it can be built
    // and cut repeatedly without gain.
    EXPECT_EQ(update(true), Result(1, 1, 1, 10));
    EXPECT_EQ(update(true), Result(1, 1, 1, 10));
    EXPECT_EQ(update(false), Result(0, 0, 0, 0));
    EXPECT_EQ(update(true), Result(1, 1, 1, 10));
}

TEST(Cities, ChangeTheCapitalThatHoldsThem)
{
    TestMatch match({"f1/city f1/city f2/city"});
    match.Tile(0, 0).improvement->population = match.Tile(2, 0).improvement->population = 3;
    // The city still counts as connected to player 2's capital, as if it had just been captured.
    // It touches its new capital, so no road is needed.
    match.Tile(1, 0).improvement->connectedToCapitalOfPlayer = 2;
    PushAction<UpdateCityConnectionsAction>(match, 1, std::vector<uint8_t>{1});
    RunActions(match);
    EXPECT_EQ(match.Tile(1, 0).improvement->connectedToCapitalOfPlayer, 1);
    // The new capital gains one, 3 to 4, and the old one loses one, 3 to 2. The city loses a
    // person for the old link and gains one for the new, which leaves it at 0.
    EXPECT_EQ(match.Tile(0, 0).improvement->population, 4);
    EXPECT_EQ(match.Tile(1, 0).improvement->population, 0);
    EXPECT_EQ(match.Tile(2, 0).improvement->population, 2);
}

TEST(Rebellions, BeginWithASpyAndWithNobodyElse)
{
    // Each row holds the tile at (0,0), the type the rebellion should be told, a passenger to put
    // aboard, and whether the unit is used up. A spy in a ship counts, and then the ship's type is
    // passed on and the ship goes with it. Where player 1 has no spy, the rebellion still comes,
    // with Cloak as its type, and the unit stays.
    const std::tuple<const char*, UnitData::Type, UnitData::Type, bool> cases[] = {
        {"f+cloak1", UnitData::Type::Cloak, UnitData::Type::None, true},
        {"w+transportship1", UnitData::Type::Transportship, UnitData::Type::Cloak, true},
        {"w+transportship1", UnitData::Type::Cloak, UnitData::Type::Warrior, false},
        {"f+warrior1", UnitData::Type::Cloak, UnitData::Type::None, false},
        {"f+cloak2", UnitData::Type::Cloak, UnitData::Type::None, false},
    };
    for (const auto& [corner, spy, passenger, isGone] : cases) {
        TestMatch match({std::string(corner) + " f2/city f1/city"});
        if (passenger != UnitData::Type::None)
            match.Tile(0, 0).unit->passengerUnit =
                UnitState::Create(match, 1, 0, match.GetGameLogicData().GetUnitData(passenger), HERE, HERE);
        PushAction<InfiltrateAction>(match, 1, WorldCoordinates(2, 0), WorldCoordinates(1, 0));
        SaveAndLoad(match); // from now on it begins on (0, 0)
        // Runs just the one action, so the rebellion it queues is still on top of the stack to be
        // looked at.
        ActionManagerUtils::SimulateAction(match);
        EXPECT_EQ(!match.Tile(0, 0).unit, isGone) << corner;
        const auto& rebellion = dynamic_cast<const InfiltrationRewardAction&>(*match.ActionStack.back());
        EXPECT_EQ(rebellion.UnitType, spy) << corner;
        EXPECT_EQ(rebellion.Coordinates, WorldCoordinates(1, 0));
    }
}

TEST(Rebellions, ChooseAmongEqualTilesBySeedPlaceAndTurn)
{
    // By chance the three tiles in the north are worth 0.098, 0.0096 and 0.083.
    TestMatch match({"f1 f1 f1 f2 f2      f2", //
                     "f1 f1 f1 f1 f2/city f1", //
                     "f1 f1 f1 f1 f1      f1", //
                     "f1 f1 f1 f1 f1      f1", //
                     "f1 f1 f1 f1 f1      f1"});
    // The turn is part of what the chance is drawn from, as is the place of each tile. Another
    // turn or a shifted map would give other values and another order.
    match.CurrentTurn = 7;
    match.Tile(4, 3).improvement->level = 4;
    InfiltrationRewardAction(1, CityReward::Rebellion, {4, 3}, UnitData::Type::Cloak).Execute(match);
    // The daggers are player 1's, but they rise only on player 2's land: the city and the three
    // tiles north of it. The values run from west to east, so (4,4) has 0.0096, (5,4) 0.083 and
    // (3,4) 0.098. They are pushed from the lowest to the highest with the city last, which means
    // that the city gets its dagger first and (4,4) comes at the end.
    EXPECT_THAT(ActionTexts(match), ElementsAre(StartsWith("IncreaseCurrency"), //
                                                "TrainAction (PlayerId: 1, Type: Dagger, Coordinates: (4,4), Cost: 0)",
                                                "TrainAction (PlayerId: 1, Type: Dagger, Coordinates: (5,4), Cost: 0)",
                                                "TrainAction (PlayerId: 1, Type: Dagger, Coordinates: (3,4), Cost: 0)",
                                                "TrainAction (PlayerId: 1, Type: Dagger, Coordinates: (4,3), Cost: 0)"));
}

} // namespace cities_test
