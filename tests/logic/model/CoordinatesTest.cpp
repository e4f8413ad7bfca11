/*
 * Checks the arithmetic of directions and areas on the grid, where north is toward larger y and
 * east toward larger x. Directions are turned into steps, flags and back, and areas are listed as
 * text so that their order counts as well as their members.
 */
#include "logic/model/map/WorldCoordinates.h"

namespace coordinates_test {

using enum GridDirection;

TEST(Coordinates, DirectionOfTheNearestWay)
{
    struct Case {
        WorldCoordinates to;
        GridDirection direction;
    };
    // The nearest of eight directions wins. (2,1) lies about 27 degrees above east, nearer to NE
    // at 45, while (3,1) lies about 18 degrees above it, nearer to E.
    for (const Case& c : {Case{{0, 0}, NONE}, Case{{1, 1}, NE}, Case{{2, 1}, NE}, Case{{3, 1}, E}, Case{{0, -5}, S},
                          Case{{-1, 0}, W}, Case{{-7, 7}, NW}, Case{{-100, 1}, W}})
        EXPECT_EQ(WorldCoordinates::GetDirection({}, c.to), c.direction) << c.to.ToString();
    // A zero vector gives SW here, unlike NONE from GetDirection above, so callers must handle it
    // beforehand.
    EXPECT_EQ(WorldCoordinates::GetDirectionFromDistanceVector({}), SW);
    EXPECT_EQ(WorldCoordinates::ToDirection({2, 0}), NONE);
}

TEST(Coordinates, DirectionsTurnAndMeet)
{
    struct Case {
        GridDirection a, b, average;
    };
    // The average lies halfway clockwise from the first direction to the second, so their order
    // matters: N to S passes E, but S to N passes W.
    for (const Case& c : {Case{N, E, NE}, Case{N, S, E}, Case{S, N, W}, Case{W, E, N}, Case{N, N, N}})
        EXPECT_EQ(GridDirections::Average(c.a, c.b), c.average) << EnumText(c.a) << " " << EnumText(c.b);
    for (int32_t d = 0; d < GridDirections::COUNT; ++d) {
        const auto direction = static_cast<GridDirection>(d);
        EXPECT_EQ(GridDirections::ToCoordinates(direction) + GridDirections::ToCoordinates(GridDirections::Opposite(direction)),
                  WorldCoordinates());
        EXPECT_EQ(GridDirections::Previous(GridDirections::Next(direction)), direction);
        EXPECT_EQ(GridDirections::ToCoordinates(GridDirections::ToFlag(direction)), GridDirections::ToCoordinates(direction));
    }
    using Flag = GridDirectionFlag;
    // Opposite flags do not cancel out to (0,0): N wins over S, and E over W.
    EXPECT_EQ(GridDirections::ToCoordinates(Flag::N | Flag::S), WorldCoordinates(0, 1));
    EXPECT_EQ(GridDirections::ToCoordinates(Flag::W | Flag::E), WorldCoordinates(1, 0));
    EXPECT_TRUE(GridDirections::ContainsDirection(Flag::N | Flag::E, Flag::N));
    // Each of the flags asked for must be present, not just one of them.
    EXPECT_FALSE(GridDirections::ContainsDirection(Flag::N, Flag::N | Flag::E));
}

TEST(Coordinates, AreaGoesRowByRow)
{
    const auto area = [](int32_t radius, bool allowDiagonal, bool includeCenter) {
        std::string text;
        for (const WorldCoordinates c : WorldCoordinates::GetArea({5, 5}, radius, allowDiagonal, includeCenter))
            text += c.ToString();
        return text;
    };
    EXPECT_EQ(area(1, false, false), "(5,4)(4,5)(6,5)(5,6)");
    EXPECT_EQ(area(1, true, false), "(4,4)(5,4)(6,4)(4,5)(6,5)(4,6)(5,6)(6,6)");
    EXPECT_EQ(area(0, true, true), "(5,5)");
    // Four arms of two tiles make 8, without the center.
    EXPECT_EQ(WorldCoordinates::GetArea({}, 2, false, false).size(), 8u); // a cross
}

} // namespace coordinates_test
