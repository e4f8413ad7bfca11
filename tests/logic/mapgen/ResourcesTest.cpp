/*
 * Checks which resources the generator puts on a tile and what it guarantees around a capital. The
 * first tests call `AddResource` directly on water maps, with chances set by hand in a
 * `WorldContinent`; the others make whole worlds and count what lies beside the first player's
 * capital. Nothing here is left to luck: places are decided by a hash and worlds by their seeds.
 */
#include "logic/mapgen/WorldContinent.h"
#include "tests/logic/mapgen/ChangedTribe.h"
#include "tests/logic/mapgen/World.h"

namespace resources_test {

using enum ResourceData::Type;

TEST(ResourcesTest, AreDecidedByTheHashOfTheirPlace)
{
    // Nine by nine tiles of water. What lands on a tile depends on its coordinates, so the places
    // used below can't be swapped for others.
    TestMatch match(std::vector<std::string>(9, "w w w w w w w w w"));
    const TerrainData& water = match.GetGameLogicData().GetTerrainData(TerrainData::Type::Water);
    const ResourceData fish{static_cast<int32_t>(Fish), {&water}}, aquacrop{static_cast<int32_t>(AquaCrop), {&water}};
    const std::vector<const ResourceData*> resources{&fish, &aquacrop};
    WorldContinent continent;
    continent.aquacrop = 0.3f;
    for (TileData& tile : match.Map.tiles) tile.continent = &continent;
    const auto add = [&](TileData& tile) { return MapGenerator::AddResource(tile, resources, match.Map, match.RandomHash()); };

    EXPECT_EQ(add(match.Tile(3, 4)), &aquacrop);
    // Fish comes first in the list and wins where the hash would allow either.
    EXPECT_EQ(add(match.Tile(7, 8)), &fish) << "both would have come";
    EXPECT_TRUE(match.Tile(7, 8).HasResource(Fish));

    match.Tile(3, 4).terrain = TerrainData::Type::Field;
    // The first call has put aquacrop here. It is cleared so that the new terrain alone decides.
    match.Tile(3, 4).resource = nullptr;
    EXPECT_EQ(add(match.Tile(3, 4)), nullptr) << "not on land";
    match.Tile(3, 3).continent = nullptr;
    EXPECT_EQ(add(match.Tile(3, 3)), nullptr);
    // A tile without a continent gets no resource and is turned into ice, so the call changes the
    // tile even when it returns null.
    EXPECT_EQ(match.Tile(3, 3).terrain, TerrainData::Type::Ice);
}

TEST(ResourcesTest, LeaveWhalesRoomForThemselves)
{
    TestMatch match({"w w w w", "w w w w", "w w w w/city"});
    const ResourceData whale{static_cast<int32_t>(Whale), {}};
    const std::vector<const ResourceData*> resources{&whale};
    WorldContinent continent;
    // A chance of 1 rules out the hash as a reason for a refusal.
    continent.whale = 1;
    for (TileData& tile : match.Map.tiles) tile.continent = &continent;
    // The order matters: the whale placed at (0,1) is what keeps the next one from (1,1). The last
    // tile is two steps from that whale and touches the city at (3,0).
    for (const auto& [x, y, isPlaced] : {std::tuple{0, 1, true}, std::tuple{1, 1, false}, std::tuple{2, 1, false}})
        EXPECT_EQ(MapGenerator::AddResource(match.Tile(x, y), resources, match.Map, match.RandomHash()) != nullptr, isPlaced);
}

static int64_t CountBesideCapital(GameState& match, ResourceData::Type type)
{
    return std::ranges::count_if(MapDataExtensions::GetTileNeighbors(match.Map, match.PlayerStates[0].startTile),
                                 [&](const TileData* tile) { return tile->HasResource(type); });
}

/// Where there is no land that fits, the land changes, and where there is none at all, there are fish.
TEST(ResourcesTest, OfTheTribeLieBesideItsCapital)
{
    for (const MapPreset preset : {MapPreset::Dryland, MapPreset::WaterWorld, MapPreset::Pangea})
        for (const ResourceData::Type type : {Fish, Fruit, Game}) {
            World world(preset, 14, 2);
            // Declared after the world whose rules it changes, so it goes out of scope first.
            ChangedTribe tribe(world);
            tribe->startingResource = {&world.GetGameLogicData().GetResourceData(type)};
            for (int32_t seed = 0; seed < 20; ++seed) {
                world.Make(seed);
                // Fish counts as well, since it stands in where no land fits. Either kind has to
                // reach two by itself; one fruit and one fish wouldn't do.
                EXPECT_GE(std::max(CountBesideCapital(world, type), CountBesideCapital(world, Fish)), 2)
                    << EnumText(preset) << " " << EnumText(type) << " " << seed;
            }
        }
}

TEST(ResourcesTest, OfATribeWithoutItsOwnComeFromWhatItCanLearn)
{
    World world(MapPreset::Lakes, 14, 2);
    ChangedTribe tribe(world);
    tribe->startingResource.clear();
    for (int32_t seed = 0; seed < 10; ++seed) {
        world.Make(seed);
        EXPECT_GE(CountBesideCapital(world, Fruit), 2) << "it can harvest them";
    }
    // With its starting tech cut down to the basic one, the tribe can't harvest fruit at once.
    // Fish is then as good an answer, so the check accepts both.
    tribe->startingTech = {&world.GetGameLogicData().GetTechData(TechData::Type::Basic)};
    for (int32_t seed = 0; seed < 10; ++seed) {
        world.Make(seed);
        EXPECT_GE(std::max(CountBesideCapital(world, Fruit), CountBesideCapital(world, Fish)), 2) << "it will learn to";
    }
}

} // namespace resources_test
