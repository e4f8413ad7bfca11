/*
 * Runs ExamineRuinsAction directly on small hand-made maps and checks both what it changes at once
 * and what it leaves waiting on the ActionStack. The helper returns the names of the waiting
 * actions without running them, so a test either performs them or clears the stack before it
 * examines again. Tables of versions pin the rules on both sides of each change. The lost city
 * tests look at the tiles around the new city and compare a generated world with its copy.
 */
#include "logic/engine/ActionManagerUtils.h"
#include "logic/model/map/ImprovementDataExtensions.h"
#include "logic/rules/tile/ExamineRuinsAction.h"
#include "tests/logic/mapgen/ChangedTribe.h"
#include "tests/logic/mapgen/World.h"
#include "tests/support/ActionTexts.h"

namespace ruins_test {

using ::testing::ElementsAre;
using ::testing::IsEmpty;

/// What waits afterwards, in the order in which it will run.
static std::string Examine(GameState& match, RuinsReward reward, WorldCoordinates place)
{
    // Execute is called without the action manager, so the reward's follow-up actions stay on the
    // stack. Whatever an earlier call left there is listed too.
    ExamineRuinsAction(1, reward, place).Execute(match);
    std::string names;
    // The stack runs from its back, so it is read in reverse to give the order of execution.
    for (auto action = match.ActionStack.rbegin(); action != match.ActionStack.rend(); ++action)
        names += (names.empty() ? "" : " ") + std::string((*action)->ClassName());
    return names;
}

// Gives a square map: size 5 makes five rows of five "o" tiles.
static std::vector<std::string> MakeSea(size_t size)
{
    std::string row;
    for (size_t x = 0; x < size; ++x) row += "o ";
    return std::vector(size, row);
}

// Keeps only the ring at exactly this distance, where the larger of the two axis differences
// counts: (5, 6) is 2 away from (7, 7). The area reaches 2 tiles, so a larger distance finds
// nothing.
static std::vector<WorldCoordinates> ResourcesAt(const GameState& match, WorldCoordinates city, int32_t distance)
{
    std::vector<WorldCoordinates> places;
    for (const TileData* tile : MapDataExtensions::GetArea(match.Map, city, 2, true, false))
        if (tile->resource && MapDataExtensions::ChebyshevDistance(tile->coordinates, city) == distance)
            places.push_back(tile->coordinates);
    return places;
}

TEST(RuinsTest, AreGoneAndTheFinderIsTired)
{
    TestMatch match({"f1/city  f/ruin+warrior1  f"});
    EXPECT_EQ(Examine(match, RuinsReward::None, {1, 0}), "");
    EXPECT_FALSE(match.Tile(1, 0).improvement);
    EXPECT_TRUE(match.Tile(1, 0).unit->moved && match.Tile(1, 0).unit->attacked);
}

TEST(RuinsTest, HoldWhatTheRewardSays)
{
    TestMatch match({"f1/city  f/ruin+warrior1  f"});
    const int32_t currency = match.Player(1).currency;
    // The ten waiting actions together bring ten currency, which is why they have to be performed
    // before the balance is compared.
    Examine(match, RuinsReward::Resources, {1, 0});
    EXPECT_THAT(ActionTexts(match), testing::SizeIs(10));
    ActionManagerUtils::PerformAllQueuedActions(match);
    EXPECT_EQ(match.Player(1).currency, currency + 10);

    // The ruin went with the first examination, yet the reward is still handed out, as Execute
    // doesn't ask for one. The count of 3 needs the stack to be empty beforehand.
    Examine(match, RuinsReward::PopulationGrowth, {1, 0});
    EXPECT_THAT(ActionTexts(match), testing::SizeIs(3));
    match.ActionStack.clear();

    // The explorer uses up one unit id although all that waits is its move.
    const uint32_t lastUnit = match.CurrentUnitId;
    EXPECT_EQ(Examine(match, RuinsReward::Explorer, {1, 0}), "ScoutMoveAction");
    EXPECT_EQ(match.CurrentUnitId, lastUnit + 1);
    match.ActionStack.clear();

    // The action is kept in a variable here because it notes the chosen technology in Tech, which
    // is read after Execute.
    ExamineRuinsAction find(1, RuinsReward::FreeTech, {1, 0});
    find.Execute(match);
    ASSERT_TRUE(find.Tech);
    ActionManagerUtils::PerformAllQueuedActions(match);
    EXPECT_THAT(match.Player(1).availableTech, testing::Contains(find.Tech->type()));
}

TEST(RuinsTest, HoldNothingForWhoCannotUseIt)
{
    TestMatch match({"f  f/ruin+warrior1  f"}); // no city, and nothing left to learn
    for (const auto& [type, _] : match.GetGameLogicData().AllTechData()) match.Player(1).availableTech.push_back(type);
    for (const RuinsReward reward : {RuinsReward::PopulationGrowth, RuinsReward::FreeTech}) {
        // The examination takes the ruin away, so each round puts a new one there; otherwise the
        // last check would prove nothing in the second round.
        match.Tile(1, 0).improvement.emplace().type = ImprovementData::Type::Ruin;
        EXPECT_EQ(Examine(match, reward, {1, 0}), "");
        EXPECT_FALSE(match.Tile(1, 0).improvement);
    }
}

TEST(RuinsTest, GiveWhatTheirVersionGave)
{
    struct Case {
        int32_t version;
        UnitData::Type ship;
        bool isPromoted, keepsHome;
    };
    using enum UnitData::Type;
    // The versions stand in pairs around each change: the ship changes at 99 and 104, the
    // promotion begins at 104, and the home is lost from 85 to 110 but kept at 84 and 111.
    for (const Case& c :
         {Case{84, Battleship, false, true}, Case{85, Battleship, false, false}, Case{98, Battleship, false, false},
          Case{99, Bombership, false, false}, Case{103, Bombership, false, false}, Case{104, Rammership, true, false},
          Case{110, Rammership, true, false}, Case{111, Rammership, true, true}}) {
        TestMatch match({"f1/city  f/ruin+warrior1  f"}, c.version);
        EXPECT_EQ(ExamineRuinsAction::GetBattleShipRewardUnit(match), c.ship);
        EXPECT_EQ(Examine(match, RuinsReward::Battleship, {1, 0}).ends_with("PromoteAction"), c.isPromoted) << c.version;
        // Without this the battleship's actions would be listed behind those of the swordsman.
        match.ActionStack.clear();
        EXPECT_EQ(Examine(match, RuinsReward::Swordsman, {1, 0}), "MoveAction TrainAction PromoteAction");
        // Read while the move, training and promotion are still waiting.
        EXPECT_EQ(match.Tile(1, 0).unit->home != WorldCoordinates::NULL_COORDINATES, c.keepsHome) << c.version;
    }
}

TEST(LostCityTest, RisesAsItDidInItsVersion)
{
    struct Case {
        int32_t version, level, production;
        bool hasWall, hasResources, keepsIce;
    };
    // At 84 no city rises. From 85 to 106 it has level 3 and a wall, from 107 on level 1, one
    // production and resources around it. Ice beside it melts from 85 to 110.
    for (const Case& c :
         {Case{84, 0, 0, false, false, true}, Case{85, 3, 0, true, false, false}, Case{106, 3, 0, true, false, false},
          Case{107, 1, 1, false, true, false}, Case{110, 1, 1, false, true, false}, Case{111, 1, 1, false, true, true}}) {
        TestMatch match(MakeSea(5), c.version);
        match.AddPlayer(1);
        ChangedTribe tribe(match);
        tribe->resourceModifier = {{ResourceData::Type::Fish, 2}};
        // This tile touches the city at (2, 2), so it shows whether the ice nearby is kept.
        match.Tile(1, 2).terrain = TerrainData::Type::Ice;
        const std::string waiting = Examine(match, RuinsReward::City, {2, 2});
        EXPECT_EQ(match.Tile(1, 2).terrain == TerrainData::Type::Ice, c.keepsIce) << c.version;
        EXPECT_EQ(!ResourcesAt(match, {2, 2}, 1).empty(), c.hasResources) << c.version;
        const TileData& city = match.Tile(2, 2);
        EXPECT_EQ(static_cast<bool>(city.improvement), c.level > 0) << c.version;
        // Version 84 ends here, as there is no improvement whose level could be read.
        if (!city.improvement) continue;
        EXPECT_EQ(waiting, "CaptureCityAction UpdateRoutesAction UpdateCityConnectionsAction");
        EXPECT_EQ(city.improvement->level, c.level) << c.version;
        EXPECT_EQ(city.improvement->production, c.production) << c.version;
        EXPECT_EQ(ImprovementDataExtensions::HasReward(city.improvement.TryGet(), CityReward::CityWall), c.hasWall) << c.version;
        EXPECT_TRUE(city.IsWetland() && match.Tile(2, 1).terrain == TerrainData::Type::Water);
    }
}

TEST(LostCityTest, HasResourcesByTheHashOfTheirPlace)
{
    TestMatch match(MakeSea(15));
    match.AddPlayer(1);
    ChangedTribe tribe(match);
    tribe->resourceModifier = {{ResourceData::Type::Fish, 2}}; // whoever is asked says yes
    // With the same terrain everywhere, only the place of a tile can make a difference.
    for (TileData& tile : match.Map.tiles) tile.terrain = TerrainData::Type::Water;
    Examine(match, RuinsReward::City, {7, 7});
    EXPECT_THAT(ResourcesAt(match, {7, 7}, 1), testing::SizeIs(8));
    using C = WorldCoordinates;
    // All 8 tiles of the inner ring have a resource, but only 6 of the 16 in the outer one. The
    // list is in the order of GetArea, by x and then by y.
    EXPECT_THAT(ResourcesAt(match, {7, 7}, 2), ElementsAre(C(5, 6), C(5, 7), C(5, 8), C(5, 9), C(6, 5), C(7, 9)));
}

/// The device that made the world must not know more of it than one that has read it.
TEST(LostCityTest, IsTheSameOnEveryDevice)
{
    World world(MapPreset::WaterWorld, 16, 2);
    world.Make(1);
    GameState other = world.Copy();
    // The cities lie three columns apart, so their areas of two tiles overlap at x 7 and 8, and
    // the second one meets tiles around which the first has already risen.
    for (const WorldCoordinates ruin : {WorldCoordinates(6, 7), WorldCoordinates(9, 7)}) {
        Examine(world, RuinsReward::City, ruin);
        Examine(other, RuinsReward::City, ruin);
        EXPECT_THAT(ResourcesAt(world, ruin, 1), testing::Not(IsEmpty()));
        EXPECT_THAT(FindDifferences(world.Map, other.Map), IsEmpty());
        // The second ruin is examined after another copy, so anything that Copy fails to carry
        // over from the first would show as a difference.
        other = other.Copy();
    }
}

} // namespace ruins_test
