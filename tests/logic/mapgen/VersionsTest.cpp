#include "logic/mapgen/WorldContinent.h"
#include "tests/logic/mapgen/World.h"

// A match that is set up by older rules gets the world that it had then.

namespace versions_test {

TEST(VersionsTest, DecideWhatAWorldHas)
{
    struct Case {
        int32_t version;
        bool hasLighthouses, seesCorners;
        float whale, aquacrop;
    };
    for (const Case& c : {Case{98, false, true, 0.8f, 0.3f}, Case{99, true, true, 0, 0.3f}, Case{103, true, true, 0, 0.3f},
                          Case{104, true, false, 0, 0}, Case{105, true, false, 0, 0.3f}}) {
        SCOPED_TRACE(c.version);
        World world(MapPreset::Lakes, 11, 4, c.version); // whose capitals lie so near the corners that they are seen
        world.Make(1);
        const auto has = [&](auto isWanted) { return std::ranges::any_of(world.Map.tiles, isWanted); };
        EXPECT_EQ(has([](const TileData& tile) { return tile.HasImprovement(ImprovementData::Type::LightHouse); }),
                  c.hasLighthouses);
        EXPECT_EQ(has([](const TileData& tile) { return tile.HasResource(ResourceData::Type::Starfish); }), c.hasLighthouses);
        const auto corners = ExploreLightHouseTask::GetCorners(world);
        EXPECT_EQ(std::ranges::any_of(
                      corners, [&](WorldCoordinates c) { return !MapDataExtensions::GetTile(world.Map, c)->explorers.empty(); }),
                  c.seesCorners);

        WorldContinent continent;
        continent.SetPlayer(world.Player(1), c.version, false);
        EXPECT_EQ(continent.whale, c.whale);
        EXPECT_EQ(continent.aquacrop, c.aquacrop);
    }
}

/// Before there were continents, all land was cut out of noise, whatever its name.
TEST(VersionsTest, DecideHowLandIsMade)
{
    for (const auto& [version, isNoise] : {std::pair{98, true}, std::pair{99, false}}) {
        World continents(MapPreset::Continents, 16, 4, version), noise(MapPreset::Continents, 16, 4, version);
        noise.settings.mapType = MapPreset::None;
        continents.Make(1);
        noise.Make(1);
        EXPECT_EQ(continents.Cities(true) == noise.Cities(true), isNoise) << version;
    }
}

} // namespace versions_test
