/*
 * Checks the map queries on small boards: which tiles an area holds and in what order, how map
 * width and number of players depend on each other, who owns which cities and tiles, and how
 * cities are named. Orders are compared exactly, because code that takes the first fitting tile
 * would otherwise choose another one.
 */
#include "logic/model/map/MapDataExtensions.h"
#include "tests/support/Places.h"

namespace map_test {

TEST(Map, AreasComeInTheirOwnOrders)
{
    TestMatch match(Fields(5));
    const MapData& map = match.Map;
    // The middle of a 5 by 5 map, so an area of radius 2 just fits and loses nothing at the edges.
    const WorldCoordinates center(2, 2);
    // Places become steps from the center, which keeps the expected lists readable.
    const auto offsets = [&](const auto& area) {
        Places list = PlacesOf(area);
        for (WorldCoordinates& place : list) place = place - center;
        return list;
    };
    // West to east, and from south to north within each column.
    EXPECT_EQ(offsets(MapDataExtensions::GetTileNeighbors(map, center)),
              (Places{{-1, -1}, {-1, 0}, {-1, 1}, {0, -1}, {0, 1}, {1, -1}, {1, 0}, {1, 1}}));
    // The four straight neighbours come before the four diagonal ones, each group again by x and
    // then y.
    EXPECT_EQ(offsets(MapDataExtensions::GetTileNeighborsSorted(map, center)),
              (Places{{-1, 0}, {0, -1}, {0, 1}, {1, 0}, {-1, -1}, {-1, 1}, {1, -1}, {1, 1}}));
    // Sorted by |x| + |y|: 1 place at 0, 4 at 1, 8 at 2, 8 at 3 and the 4 corners at 4, together
    // 25. Places at equal distance follow no such rule; their order is simply held fixed here.
    EXPECT_EQ(offsets(MapDataExtensions::GetAreaSorted(map, center, 2, true, true)),
              (Places{{0, 0},   {1, 0},   {0, 1},  {0, -1},  {-1, 0}, {1, 1},  {1, -1}, {0, 2},   {0, -2},
                      {-1, -1}, {2, 0},   {-2, 0}, {-1, 1},  {-1, 2}, {1, 2},  {2, 1},  {-1, -2}, {1, -2},
                      {-2, 1},  {-2, -1}, {2, -1}, {-2, -2}, {-2, 2}, {2, -2}, {2, 2}}));
    // The 4 places at distance 1 and the 8 at distance 2, without the center.
    EXPECT_EQ(MapDataExtensions::GetArea(map, center, 2, false, false).size(), 12u); // a diamond
    EXPECT_EQ(PlacesOf(MapDataExtensions::GetTileNeighbors(map, {0, 0})), (Places{{0, 1}, {1, 0}, {1, 1}}));
    // Each coordinate needs its own check: counted row by row, (5, 0) would be entry 5, which is
    // the tile (0, 1).
    for (const WorldCoordinates off : {WorldCoordinates(-1, 0), WorldCoordinates(5, 0), WorldCoordinates(0, 5)})
        EXPECT_EQ(MapDataExtensions::GetTile(map, off), nullptr) << off.ToString();
}

TEST(Map, HasRoomForSoManyPlayers)
{
    // Nine players still fit on 11, the tenth already needs 14, and from 82 on the width stays at
    // 30.
    for (const auto& [players, width] :
         std::map<int32_t, int32_t>{{1, 11}, {9, 11}, {10, 14}, {17, 17}, {81, 29}, {82, 30}, {999, 30}})
        EXPECT_EQ(MapDataExtensions::GetMinimumMapSize(players), width) << players;
    struct Case {
        int32_t width;
        MapPreset preset;
        int32_t opponents;
    };
    // The preset matters as much as the width: 11 holds 3 opponents on Pangea and 8 on Dryland.
    // Width 0 is not treated as a very small map, for Lakes then allows 15, but only 3 at width 3.
    for (const Case& c : {Case{11, MapPreset::Pangea, 3}, Case{16, MapPreset::Pangea, 8}, Case{18, MapPreset::Continents, 17},
                          Case{11, MapPreset::Dryland, 8}, Case{14, MapPreset::Dryland, 15}, Case{30, MapPreset::Lakes, 99},
                          Case{3, MapPreset::Lakes, 3}, Case{0, MapPreset::Lakes, 15}, Case{0, MapPreset::Pangea, 3}})
        EXPECT_EQ(MapDataExtensions::GetMaximumOpponentCountForMapSize(c.width, c.preset), c.opponents) << c.width;
}

TEST(Map, KnowsWhoseIsWhat)
{
    // The first string is the northern row, so the giant's city is at (1, 0). A digit after the
    // terrain is the owner; a unit without its own digit belongs to the owner of the tile.
    TestMatch match(
        {"f1/city  f1        f2/city+warrior", "f1+rider  f1/fruit+warrior2  f2+rider1", "f        f1/city+giant  i2"});
    const MapData& map = match.Map;
    std::vector<const TileData*> tiles;
    MapDataExtensions::GetPlayerCityTiles(map, 1, tiles);
    EXPECT_EQ(PlacesOf(tiles), (Places{{1, 0}, {0, 2}}));
    // The same list is used again and must be emptied by the call, or the two cities would still
    // be in it.
    MapDataExtensions::GetPlayerEmpireTiles(map, 2, tiles);
    EXPECT_EQ(PlacesOf(tiles), (Places{{2, 0}, {2, 1}, {2, 2}}));
    EXPECT_EQ(MapDataExtensions::CountCities(match), 3);
    // The giant and the two riders of player 1, one of them abroad; the warrior of player 2 does
    // not count.
    EXPECT_EQ(MapDataExtensions::GetCityUnitCount(map, {1, 0}), 3);
    EXPECT_FALSE(MapDataExtensions::CanSupportMoreUnits(match.Tile(1, 0), match));
    EXPECT_TRUE(MapDataExtensions::CanSupportMoreUnits(match.Tile(0, 2), match));
    EXPECT_EQ(MapDataExtensions::CountPlayerUnitsWithinOpponentBorders(map, 1, 2), 1);
    EXPECT_EQ(MapDataExtensions::GetNumberOfFrozenTilesOwnedByPlayer(match, 2), 1);
    EXPECT_EQ(MapDataExtensions::ClosestCity(map, {0, 1}, 1), WorldCoordinates(0, 2));
    // Distances are compared as squares: 2 * 2 + 0 against 1 * 1 + 2 * 2. Counted in steps, both
    // cities would be 2 away.
    EXPECT_EQ(MapDataExtensions::ClosestCity(map, {2, 2}, 1), WorldCoordinates(0, 2)); // 4 against 5
    match.Tile(2, 0).improvement = match.Tile(1, 0).improvement;
    match.Tile(2, 0).owner = 1;
    EXPECT_EQ(MapDataExtensions::ClosestCity(map, {1, 1}, 1), WorldCoordinates(1, 0));
    // Player 3 has no city at all.
    EXPECT_EQ(MapDataExtensions::ClosestCity(map, {1, 1}, 3), WorldCoordinates::NULL_COORDINATES);
}

TEST(Map, NamesCitiesFromSyllables)
{
    TestMatch match({"f"});
    EXPECT_EQ(MapDataExtensions::GenerateCityName(match, {0, 0}, "-a"), "");
    const std::string name = MapDataExtensions::GenerateCityName(match, {0, 0}, "é");
    // Both letters take two bytes in UTF-8, so four bytes are two letters. The capital must also
    // work outside ASCII.
    EXPECT_EQ(name.substr(0, 4), "Éé");
    // The length varies, so only its limits are checked, in letters and not in bytes.
    EXPECT_GE(CountLetters(name), 3u);
    EXPECT_LE(CountLetters(name), 7u);
}

} // namespace map_test
