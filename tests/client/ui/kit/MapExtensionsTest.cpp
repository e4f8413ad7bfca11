/*
 * Checks that a tile's position and the tile picked at a position agree, also for negative
 * coordinates.
 */
#include "client/ui/kit/MapExtensions.h"

TEST(Map, TilesLieWhereTheyArePicked)
{
    EXPECT_EQ(MapExtensions::ToPosition({1, 0}), (Vec2{0.4811f, 0.288f}));
    EXPECT_EQ(MapExtensions::ToPosition({0, 1}), (Vec2{-0.4811f, 0.288f}));
    const Vec2 east = MapExtensions::ToPosition({15, 0});
    EXPECT_FLOAT_EQ(east.x, 7.2165f);
    EXPECT_FLOAT_EQ(east.y, 4.32f);

    for (int x = -3; x < 40; ++x)
        for (int y = -3; y < 40; ++y) {
            const Vec2 middle = MapExtensions::ToPosition({x, y});
            // The area that picks a tile lies higher than its middle: 0.3 above still hits it,
            // while 0.24 below already belongs to the tile at (-1, -1).
            for (const Vec2 aside : {Vec2{}, Vec2{0, 0.064f}, Vec2{0, 0.3f}, Vec2{0, -0.2f}, Vec2{0.4f, 0.064f}})
                ASSERT_EQ(MapExtensions::ToWorldCoordinates(middle + aside), WorldCoordinates(x, y)) << x << ' ' << y;
        }
    EXPECT_EQ(MapExtensions::ToWorldCoordinates({0, -0.24f}), WorldCoordinates(-1, -1)); // below its lower corner
    EXPECT_EQ(MapExtensions::ScreenToWorldCoordinates({0, -0.24f}), WorldCoordinates(0, 0));
}
