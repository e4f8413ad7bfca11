/*
 * Checks where the generator may put cities, villages and capitals. Most tests ask a placement
 * rule about each tile of a drawn map and compare the resulting picture with the expected one, so
 * a changed rule shows up as a changed pattern. The last one checks the distances between capitals
 * that follow from map width and number of players.
 */
#include "logic/mapgen/WorldContinent.h"
#include "tests/logic/mapgen/World.h"

namespace places_test {

using ::testing::ElementsAre;

/// A map with x wherever the rule agrees, drawn as one sees it.
template<class F> static std::vector<std::string> Mark(const GameState& match, const F& rule)
{
    std::vector<std::string> rows(match.Map.height, std::string(match.Map.width, '.'));
    // Rows are filled from the top, as y grows upwards: on a map of height 12, y = 11 goes into
    // row 0.
    for (const TileData& tile : match.Map.tiles)
        if (rule(tile)) rows[match.Map.height - 1 - tile.coordinates.y][tile.coordinates.x] = 'x';
    return rows;
}

// Twelve by twelve tiles with one city at (5,4), in the eighth row from the top, and a pond from
// (2,6) to (3,7).
static const std::vector<std::string> LAND{
    "f f f f f f       f f f f f f", "f f f f f f       f f f f f f", "f f f f f f       f f f f f f",
    "f f f f f f       f f f f f f", "f f w w f f       f f f f f f", "f f w w f f       f f f f f f",
    "f f f f f f       f f f f f f", "f f f f f f1/city f f f f f f", "f f f f f f       f f f f f f",
    "f f f f f f       f f f f f f", "f f f f f f       f f f f f f", "f f f f f f       f f f f f f"};

TEST(PlacesTest, OfCitiesLieOnFreeLandAwayFromTheEdge)
{
    const TestMatch match(LAND);
    // The two outermost rows and columns stay empty, and so do the fourth ones, with x or y of 3
    // or 8. Around the city, two steps are too near and three are enough: (5,6) is empty, (5,7) is
    // marked. The pond is left out as well.
    EXPECT_THAT(Mark(match, [&](const TileData& tile) { return MapGenerator::IsValidCityLocation(tile, match.Map); }),
                ElementsAre("............", //
                            "............", //
                            "..x.xxxx.x..", //
                            "............", //
                            "....xxxx.x..", //
                            ".........x..", //
                            "..x......x..", //
                            "..x......x..", //
                            "............", //
                            "..x......x..", //
                            "............", //
                            "............"));
}

TEST(PlacesTest, OfCapitalsAreFartherFromOtherCapitals)
{
    TestMatch match(LAND);
    for (uint8_t id = 2; id <= 4; ++id) match.AddPlayer(id); // four players leave each a domain of five tiles
    // Compared with the picture for cities, everything within three steps of the capital is gone:
    // (2,4) is three away and no longer marked, while (9,4) is four away and stays.
    EXPECT_THAT(Mark(match, [&](const TileData& tile) { return MapGenerator::IsValidCapitalLocation(match, match.Map, tile); }),
                ElementsAre("............", //
                            "............", //
                            "..x.xxxx.x..", //
                            "............", //
                            ".........x..", //
                            ".........x..", //
                            ".........x..", //
                            ".........x..", //
                            "............", //
                            ".........x..", //
                            "............", //
                            "............"));
    match.Tile(5, 4).owner = 0; // a village is in nobody's way
    EXPECT_TRUE(MapGenerator::IsValidCapitalLocation(match, match.Map, match.Tile(2, 4)));
    // (2,7) lies in the pond and would be refused by the strict rule. The looser one takes it, but
    // still refuses (1,7), which is too near the edge.
    EXPECT_TRUE(MapGenerator::IsCapitalPositionPossible(match, match.Map, match.Tile(2, 7))) << "in need even at sea";
    EXPECT_FALSE(MapGenerator::IsCapitalPositionPossible(match, match.Map, match.Tile(1, 7)));
}

TEST(PlacesTest, OfSqueezedInVillagesTouchOnlyTheirContinent)
{
    TestMatch match({"f f f f f f", "f f f f f f", "f f f f f f"});
    WorldContinent west, east;
    // The border runs between x = 2 and x = 3. Only (1,1) and (4,1) have all their neighbours on
    // the map and on their own continent; (2,1) already touches the other one.
    for (TileData& tile : match.Map.tiles) tile.continent = tile.coordinates.x < 3 ? &west : &east;
    const auto isValid = [&](const TileData& tile) { return MapGenerator::IsValidForcedCityLocation(tile, match.Map, true); };
    EXPECT_THAT(Mark(match, isValid), ElementsAre("......", ".x..x.", "......"));
    for (TileData& tile : match.Map.tiles) tile.altitude = -1;
    EXPECT_THAT(Mark(match, isValid), ElementsAre("......", "......", "......")) << "alone in the sea";
}

TEST(PlacesTest, KeepCapitalsApartAsFarAsTheMapAllows)
{
    // Width, players, expected domain, expected distance. The second and the last entry share a
    // domain of 5 but differ in distance, 4 and 3, so the distance can't be worked out from the
    // rounded domain.
    for (const auto& [width, players, domain, distance] :
         {std::array{16, 4, 8, 4}, std::array{16, 9, 5, 4}, std::array{16, 16, 4, 3}, std::array{15, 9, 5, 3}}) {
        EXPECT_EQ(MapGenerator::DomainSize(width, players), domain);
        EXPECT_EQ(MapGenerator::MinCapitalDistance(width, players), distance) << width << " " << players;
    }
}

} // namespace places_test
