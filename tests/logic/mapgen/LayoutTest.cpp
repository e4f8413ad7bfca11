#include "tests/logic/mapgen/World.h"

namespace layout_test {

using ::testing::ElementsAre;

/// The tutorial speaks of what lies where. A draw too many, or in another place, and its world is a different one.
TEST(LayoutTest, OfTheTutorialStays)
{
    World world(MapPreset::Lakes, 14, 2);
    world.Make(543210);
    EXPECT_EQ(world.Player(1).startTile, WorldCoordinates(9, 4));
    EXPECT_EQ(world.Player(2).startTile, WorldCoordinates(3, 4));
    using C = WorldCoordinates;
    EXPECT_THAT(world.Cities(false), ElementsAre(C(3, 1), C(6, 3), C(7, 7), C(10, 7), C(1, 8), C(4, 9), C(10, 10), C(7, 12)));
}

TEST(LayoutTest, DoesNotHangOnEarlierAttempts)
{
    for (const MapPreset preset : {MapPreset::Continents, MapPreset::Archipelago}) {
        World once(preset, 16, 4), again(preset, 16, 4);
        once.Make(7);
        again.Make(6);
        again.Make(7);
        for (PlayerState& player : again.PlayerStates) player.score = once.Player(player.Id).score; // counts on until the end
        EXPECT_THAT(FindDifferences<GameState>(once, again), testing::IsEmpty());
    }
}

} // namespace layout_test
