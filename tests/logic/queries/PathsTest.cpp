/*
 * Checks on an empty 8 by 8 field which of several equally short ways is taken and in what order
 * possible moves are listed. Both follow from the order in which the search visits neighbours, so
 * a change there shows up here even if every way stays as short.
 */
#include "logic/engine/FastPath.h"
#include "logic/engine/PathFinder.h"
#include "logic/engine/UnitDataExtensions.h"
#include "tests/logic/queries/Places.h"

// Where units can go, and on which way.

namespace {

TEST(Paths, TakeTheSameWayEverywhere)
{
    struct Case {
        WorldCoordinates from, to;
        int32_t movement;
        Places path;
    };
    // Paths run from the destination back to the start. A goal out of reach or off the map gives
    // an empty path, and so does (8, 0) to itself, while a start on the map that is its own goal
    // gives that one tile.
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
        // Set by hand because some starts lie off the map, where no unit could be added.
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
    for (WorldCoordinates& place : moves) place = place - unit.coordinates;
    // The 8 near places come first, then the 16 far ones in the order their inner neighbour was
    // visited: (-1, -1) opens five, (-1, 0) only adds (-2, 1). The unit's own tile is missing.
    EXPECT_EQ(moves, (Places{{-1, -1}, {-1, 0},  {-1, 1}, {0, -1},  {0, 1},  {1, -1}, {1, 0},  {1, 1},
                             {-2, -2}, {-2, -1}, {-2, 0}, {-1, -2}, {0, -2}, {-2, 1}, {-2, 2}, {-1, 2},
                             {0, 2},   {1, -2},  {1, 2},  {2, -2},  {2, -1}, {2, 0},  {2, 1},  {2, 2}}));
}

} // namespace
