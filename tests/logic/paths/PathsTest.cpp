/*
 * Fixes which way units take, where they may go, what a step costs and how far away the fog is.
 * The tests draw a map in rows, the top one at the highest y, place units and then ask PathFinder,
 * UnitDataExtensions, FastPath or the tile itself. Paths and options are compared in order, so the
 * way ties are broken in the search is part of the contract. A plain step costs 10, and a diagonal
 * one no more than a straight one.
 */
#include "logic/paths/FastPath.h"
#include "logic/paths/PathFinder.h"
#include "logic/queries/UnitDataExtensions.h"
#include "tests/support/Places.h"

// Where units can go, and on which way.

namespace paths_test {

TEST(Paths, TakeTheSameWayEverywhere)
{
    struct Case {
        WorldCoordinates from, to;
        int32_t movement;
        Places path;
    };
    // Paths run from the destination back to the start. Staying in place needs no movement and
    // gives one tile, but x = 8 is off this map of 8 columns, so even (8, 0) to itself gives
    // nothing. From (0, 0) to (2, 0) takes two steps, which a movement of 1 does not cover.
    for (const Case& c :
         {Case{{0, 0}, {3, 1}, 3, {{3, 1}, {2, 1}, {1, 1}, {0, 0}}}, Case{{3, 3}, {0, 1}, 3, {{0, 1}, {1, 1}, {2, 2}, {3, 3}}},
          Case{{5, 5}, {2, 4}, 3, {{2, 4}, {3, 4}, {4, 4}, {5, 5}}},
          Case{{0, 0}, {5, 2}, 5, {{5, 2}, {4, 2}, {3, 2}, {2, 2}, {1, 1}, {0, 0}}},
          Case{{0, 0}, {3, 0}, 3, {{3, 0}, {2, 0}, {1, 0}, {0, 0}}}, Case{{0, 0}, {2, 0}, 1, {}},
          Case{{4, 4}, {4, 4}, 0, {{4, 4}}}, Case{{0, 0}, {-1, 0}, 3, {}}, Case{{0, 0}, {8, 0}, 3, {}},
          Case{{8, 0}, {0, 0}, 3, {}}, Case{{8, 0}, {8, 0}, 3, {}}}) {
        TestMatch match(Fields(8));
        match.AddPlayer(1);
        UnitState& rider = match.AddUnit(1, UnitData::Type::Rider, 0, 0);
        // Moves only the coordinates the unit holds, since the tile at (0, 0) still contains it.
        rider.coordinates = c.from;
        EXPECT_EQ(PathFinder::GetPath(match, c.from, c.to, c.movement, rider), c.path) << c.from.ToString() << c.to.ToString();
    }
}

TEST(Paths, OfferMovesInTheOrderOfTheSearch)
{
    TestMatch match(Fields(8));
    match.AddPlayer(1);
    const UnitState& unit = match.AddUnit(1, UnitData::Type::Rider, 4, 4);
    Places moves = UnitDataExtensions::GetMovementOptions(unit, match, 2);
    // Made relative to the start, so the list reads as offsets: first the 8 tiles around the unit,
    // then the 16 of the second ring. The start itself is not offered.
    for (WorldCoordinates& place : moves) place = place - unit.coordinates;
    EXPECT_EQ(moves, (Places{{-1, -1}, {-1, 0},  {-1, 1}, {0, -1},  {0, 1},  {1, -1}, {1, 0},  {1, 1},
                             {-2, -2}, {-2, -1}, {-2, 0}, {-1, -2}, {0, -2}, {-2, 1}, {-2, 2}, {-1, 2},
                             {0, 2},   {1, -2},  {1, 2},  {2, -2},  {2, -1}, {2, 0},  {2, 1},  {2, 2}}));
}

TEST(Paths, EnterABridgeAlongItsAxis)
{
    TestMatch match({"f f f", "w w/bridge w", "f f f"});
    match.AddPlayer(1);
    match.AddUnit(1, UnitData::Type::Rider, 1, 0);
    const PathFinderSettings rider = PathFinderSettings::CreateForUnit(*match.Tile(1, 0).unit, match);
    const auto canEnterFrom = [&](int32_t x, int32_t y) {
        return PathFinder::IsTileAccessible(match.Tile(1, 1), match.Tile(x, y), rider);
    };
    // This bridge runs from south to north. It can be entered from (1, 0) and from a corner, but
    // not from its sides at x = 0 and x = 2.
    EXPECT_TRUE(canEnterFrom(1, 0));
    EXPECT_TRUE(canEnterFrom(0, 2)) << "the corners lie on the shore";
    EXPECT_FALSE(canEnterFrom(0, 1));
    EXPECT_FALSE(canEnterFrom(2, 1));
    EXPECT_EQ(PathFinder::GetPath(match, {1, 0}, {1, 2}, 3, *rider.unit), (Places{{1, 2}, {1, 1}, {1, 0}}));
}

TEST(Paths, CrossABridgeThatFrostHasPassed)
{
    TestMatch match({"w i w", "f w/bridge f", "w i w"});
    match.AddPlayer(1);
    // Turns the bridge so that it joins the fields on the left and right. The tile (1, 0) below it
    // is ice that a rider could stand on, yet the bridge stays closed from there.
    match.Tile(1, 1).improvement->SetIsBridgeHorizontal(true);
    const UnitState& rider = match.AddUnit(1, UnitData::Type::Rider, 0, 1);
    EXPECT_EQ(PathFinder::GetPath(match, {0, 1}, {2, 1}, 3, rider), (Places{{2, 1}, {1, 1}, {0, 1}}));
    EXPECT_TRUE(PathFinder::GetPath(match, {1, 0}, {1, 1}, 1, rider).empty()) << "its picture lies as before";
}

TEST(Paths, WaitForTheSlowestPart)
{
    TestMatch match(Fields(5));
    match.AddPlayer(1);
    UnitState &head = match.AddUnit(1, UnitData::Type::Rider, 2, 2), &tail = match.AddUnit(1, UnitData::Type::Warrior, 2, 1);
    // All 25 tiles are within 3 steps; the start and the tile of the second unit drop out.
    EXPECT_EQ(UnitDataExtensions::GetMovementOptions(head, match, 3).size(), 23u);
    // The link is kept on both units and has to be set on both. The head is now held to the
    // warrior's single step: 8 neighbours less the one the tail stands on.
    head.follower = tail.id, tail.leader = head.id;
    EXPECT_EQ(UnitDataExtensions::GetMovementOptions(head, match, 3).size(), 7u);
    // A unit with a leader cannot move by itself.
    EXPECT_TRUE(UnitDataExtensions::GetMovementOptions(tail, match, 3).empty());
    // A start off the map gives no options instead of failing.
    head.coordinates = {-1, -1};
    EXPECT_TRUE(UnitDataExtensions::GetMovementOptions(head, match, 3).empty());
}

/// From the first tile to the second.
TEST(Paths, CostWhatTheGroundIsWorth)
{
    struct Case {
        std::vector<std::string> map;
        int32_t cost;
        std::function<void(TestMatch&)> prepare = [](TestMatch&) {};
    };
    // Both tiles need the road. On the tile of player 2 it does not help, and the cost stays 10.
    const auto roads = [](TestMatch& match) { match.Tile(0, 0).hasRoad = match.Tile(1, 0).hasRoad = true; };
    // Expects an enemy on the third tile, next to the target of the step.
    const auto hidden = [](TestMatch& match) { match.Tile(2, 0).unit->AddEffect(UnitEffect::Invisible); };
    const auto skilled = [](TestMatch& match) { match.Player(1).availableTech.push_back(TechData::Type::Vazoravm); };
    const auto flooded = [](TestMatch& match) { match.Tile(1, 0).AddEffect(TileData::EffectType::Flooded); };
    // A cost of 1000 uses up the movement: it is met beside a visible enemy and when a transport
    // lands. The cloak and the hexapod pass enemies freely, and the hexapod ignores the forest
    // too. The battlesled pays 5 onto ice from ice or from a city, otherwise 20. The amphibian
    // pays 30 ashore but 10 on flooded ground, where the jelly still pays 30.
    for (const Case& c : {Case{{"f1+warrior f"}, 10},
                          Case{{"f1+warrior t"}, 30},
                          Case{{"f1+warrior f/fungi"}, 30},
                          Case{{"f1+warrior t"}, 5, roads},
                          Case{{"f1+warrior f2"}, 10, roads},
                          Case{{"f1+warrior f f2+warrior"}, 1000},
                          Case{{"f1+warrior f f2+warrior"}, 10, hidden},
                          Case{{"f1+cloak f f2+warrior"}, 10},
                          Case{{"f1+hexapod t f2+warrior"}, 10},
                          Case{{"i1+battlesled i"}, 5},
                          Case{{"f1/city+battlesled i"}, 5},
                          Case{{"f1+battlesled i"}, 20},
                          Case{{"i1+battlesled f"}, 20},
                          Case{{"f1/city+battlesled f"}, 20},
                          Case{{"i1+warrior i"}, 10},
                          Case{{"i1+warrior i"}, 5, skilled},
                          Case{{"i1+warrior f"}, 10, skilled},
                          Case{{"f1+firedragon m"}, 10},
                          Case{{"w1+amphibian f"}, 30},
                          Case{{"w1+amphibian f"}, 10, flooded},
                          Case{{"w1+jelly f"}, 30, flooded},
                          Case{{"w1+transportship f"}, 1000}}) {
        TestMatch match(c.map);
        c.prepare(match);
        // Built after prepare, so that the technology and the effects added there are taken into
        // account.
        const PathFinderSettings settings = PathFinderSettings::CreateForUnit(*match.Tile(0, 0).unit, match);
        EXPECT_EQ(match.Tile(1, 0).GetMovementCost(match.Map, match.Tile(0, 0), settings), c.cost) << c.map[0];
    }
}

TEST(Paths, StayOutOfWhatIsNotAllowed)
{
    TestMatch match({"f2/city f3/city w1/port w", "f1+warrior f1+cloak f2+warrior f"});
    // Only player 1's side of the relation is set, as only player 1's units are asked to move.
    match.Player(1).relations[uint8_t(2)].State = DiplomacyRelationState::Peace;
    // The first argument is the column of the unit in the bottom row, y = 0.
    const auto canGo = [&](int32_t unit, WorldCoordinates place) {
        return UnitDataExtensions::CanMoveTo(*match.Tile(unit, 0).unit, match, place);
    };
    EXPECT_FALSE(canGo(0, {0, 1})) << "the city of a friend";
    EXPECT_TRUE(canGo(0, {1, 1}));
    EXPECT_FALSE(canGo(1, {1, 1})) << "spies stay outside";
    EXPECT_FALSE(canGo(1, {2, 0})) << "occupied by a friend";
    EXPECT_TRUE(canGo(1, {3, 0})) << "past him";
    EXPECT_FALSE(canGo(1, {2, 1}));
    // Opens the port at (2, 1) for the cloak. The water at (3, 1) stays closed, because a unit on
    // land has to embark at a port.
    match.Player(1).availableTech.push_back(TechData::Type::Fishing);
    EXPECT_TRUE(canGo(1, {2, 1}));
    EXPECT_FALSE(canGo(1, {3, 1})) << "only over the port";
}

TEST(Fog, IsMeasuredInSteps)
{
    TestMatch match({"f f f w f f", "f f f w f f", "f f f w f f"});
    match.AddPlayer(1);
    const PlayerState& player = match.Player(1);
    // Fixes the terrain the player can walk on. The column of water at x = 3 is not part of it and
    // cuts the map in two.
    const auto terrain = match.GetGameLogicData().GetUnlockedMovements(&player);
    const auto distance = [&](int32_t x, int32_t y) {
        return match.Tile(x, y).DistanceToUnexploredTile(player, match, terrain, 5);
    };
    // With nothing unexplored in reach there is no distance at all, rather than a large one.
    EXPECT_EQ(distance(2, 1), std::nullopt);
    match.Tile(5, 1).SetExplored(1, false);
    EXPECT_EQ(distance(4, 1), 1);
    EXPECT_EQ(distance(2, 1), std::nullopt) << "across the water";
    match.Tile(0, 0).SetExplored(1, false);
    EXPECT_EQ(distance(2, 2), 2);

    // A radius of 2 gives a window of 5 by 5 cells around the centre, hence 25.
    constexpr int32_t RADIUS = 2, CELLS = 25;
    std::array<FastPath::LookupFlags, CELLS> lookup;
    std::array<int32_t, CELLS> distances;
    FastPath::PopulateLookup(lookup, {2, 1}, RADIUS, terrain, 1, match);
    const FastPath::TemporaryPathFinderAdapter adapter(PathFinderSettings::CreateForScout(player, terrain, match), {2, 1},
                                                       RADIUS);
    FastPath::PopulateFogDistanceMap(distances, lookup, 5, adapter);
    constexpr int32_t FAR = 1000;
    // The window covers x from 0 to 4 and y from -1 to 3, southern row first. The unexplored (0,
    // 0) is the 0 from which steps are counted, diagonals included. Water, tiles beyond it and
    // cells off the map stay at FAR.
    EXPECT_THAT(distances, testing::ElementsAre(FAR, FAR, FAR, FAR, FAR, // south of the map
                                                0, 1, 2, FAR, FAR,       //
                                                1, 1, 2, FAR, FAR,       //
                                                2, 2, 2, FAR, FAR,       //
                                                FAR, FAR, FAR, FAR, FAR));
    // A radius of 3 needs 49 cells, and the buffer has 25. Sizes that do not fit are refused
    // before anything is written past the end.
    EXPECT_THROW(FastPath::PopulateLookup(lookup, {2, 1}, 3, terrain, 1, match), std::invalid_argument);
    EXPECT_THROW(FastPath::PopulateFogDistanceMap(std::span(distances).first(3), lookup, 5, adapter), std::invalid_argument);
}

} // namespace paths_test
