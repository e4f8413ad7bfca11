/*
 * Generates whole worlds from fixed seeds and checks how climates and terrain are spread over
 * them. `World` holds the settings and the players and is filled anew by each `Make`, so a test
 * changes tribes or their rules first and generates afterwards. `ChangedTribe` bends the rules of
 * one tribe for as long as it is in scope.
 */
#include "tests/logic/mapgen/ChangedTribe.h"
#include "tests/logic/mapgen/World.h"

namespace climates_test {

static int64_t Count(const GameState& match, const std::function<bool(const TileData&)>& isWanted)
{
    return std::ranges::count_if(match.Map.tiles, isWanted);
}

TEST(ClimatesTest, OfAliensStayInTheirCapitals)
{
    World world(MapPreset::Lakes, 14, 3);
    world.Player(2).tribe = TribeData::Type::Vazorav;
    world.Make(1);
    const int32_t alien = world.GetGameLogicData().GetTribeData(TribeData::Type::Vazorav).climate;
    EXPECT_EQ(Count(world, [&](const TileData& tile) { return tile.climate == alien; }), 9) << "the capital and its neighbours";
    // No tile may be left with climate 0, so the spreading has to reach the whole map.
    EXPECT_EQ(Count(world, [](const TileData& tile) { return tile.climate == 0; }), 0);

    // With three such tribes, none would spread. Each still gets its 9 tiles, and the other 196 -
    // 27 = 169 fall back to the default climate. The sum holds only because the three capitals'
    // surroundings don't overlap.
    for (uint8_t id = 1; id <= 3; ++id) world.Player(id).tribe = TribeData::Type::Vazorav;
    world.Make(1);
    EXPECT_EQ(Count(world, [](const TileData& tile) { return tile.climate == MapGenerator::DEFAULT_CLIMATE; }), 14 * 14 - 3 * 9)
        << "somebody has to spread over the land";
}

/// Around the capital of the tribe that lives on ice, no water is left open.
TEST(ClimatesTest, FreezeTheSeaOfWhoLivesOnIce)
{
    World world(MapPreset::WaterWorld, 14, 2);
    world.Player(2).tribe = TribeData::Type::Vazorav;
    // A single world might have no sea beside that capital anyway, so several seeds are tried.
    for (int32_t seed = 0; seed < 10; ++seed) {
        world.Make(seed);
        for (const TileData* tile : MapDataExtensions::GetTileNeighbors(world.Map, world.Player(2).startTile))
            EXPECT_FALSE(tile->IsWater());
    }
}

TEST(ClimatesTest, FloodAllLandThatLooksLikeTheCapital)
{
    World world(MapPreset::Lakes, 14, 2);
    ChangedTribe tribe(world);
    tribe->tribeAbilities = {TribeAbility::Type::Flooded};
    world.Player(2).tribe = TribeData::Type::Vazorav;
    world.Make(1);
    for (const TileData& tile : world.Map.tiles) {
        const bool isOpen = tile.terrain == TerrainData::Type::Field || tile.terrain == TerrainData::Type::Forest;
        // This checks both directions: open land of this climate must be flooded, and water,
        // mountains or land of another climate must not.
        EXPECT_EQ(tile.IsWetland(), isOpen && tile.climate == tribe->climate) << tile.coordinates.ToString();
    }
}

/// Shares of nothing are no numbers.
TEST(ClimatesTest, MayHaveNoTerrainAtAll)
{
    World world(MapPreset::Dryland, 14, 2);
    ChangedTribe tribe(world);
    using enum TerrainData::Type;
    // The weights add up to 0, so dividing by their sum would give no number. The generator has to
    // come through that without making mountains.
    tribe->terrainModifier = {{Field, 0}, {Forest, 0}, {Mountain, 0}};
    world.Make(1);
    EXPECT_EQ(Count(world, [](const TileData& tile) { return tile.terrain == Mountain; }), 0);
}

TEST(ClimatesTest, HaveTheTerrainOfTheirTribe)
{
    World world(MapPreset::Dryland, 20, 2);
    ChangedTribe tribe(world);
    using enum TerrainData::Type;
    tribe->terrainModifier = {{Forest, 0}, {Mountain, 3}}; // 0.5 of field and 0.45 of mountain
    world.Make(1);
    const auto mountains = static_cast<double>(Count(world, [](const TileData& tile) { return tile.terrain == Mountain; }));
    const auto fields = static_cast<double>(Count(world, [](const TileData& tile) { return tile.terrain == Field; }));
    // Forest is weighted 0 and left out of the ratio. Shares of exactly 0.45 and 0.5 would give
    // 0.45 / 0.95, about 0.47, which lies within the allowed 0.40 to 0.50.
    EXPECT_NEAR(mountains / (mountains + fields), 0.45, 0.05);
}

} // namespace climates_test
