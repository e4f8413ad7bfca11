/*
 * Draws which tiles carry trade routes and lists which cities are linked to the capital, on maps
 * small enough to follow by eye. Each test changes tiles, technologies or relations and then asks
 * again on the same match, so the order of the steps matters. Routes are stored on the tiles and
 * have to be updated before connected cities are looked for over water.
 */
#include "tests/support/Places.h"

// Trade routes and connected cities.

namespace trade_test {

/// The map with a star where a route lies, north above.
std::string DrawRoutes(const GameState& state)
{
    std::string picture;
    // Row 0 lies in the south, so the rows are drawn from the last to the first. The check comes
    // before the decrement: a height of 3 gives 2, 1, 0.
    for (int32_t y = state.Map.height; y-- > 0;) {
        for (int32_t x = 0; x < state.Map.width; ++x) picture += state.Map.tiles[x + y * state.Map.width].hasRoute ? '*' : '.';
        picture += '\n';
    }
    return picture;
}

std::string UpdateRoutes(GameState& state, Places* changed = nullptr)
{
    std::vector<TileData*> tiles;
    MapDataExtensions::UpdateRoutes(state, tiles);
    if (changed) *changed = PlacesOf(tiles);
    return DrawRoutes(state);
}

TEST(Trade, GoesFromPortToPort)
{
    TestMatch match(
        {"w  w      w  w      w  w  w  w1/port", "w  w1/port f  w1/port w  w  w  w", "f  f1/city f  f      f  f  f  f"});
    EXPECT_EQ(UpdateRoutes(match), "........\n........\n........\n") << "nobody can sail";
    match.Player(1).availableTech.push_back(TechData::Type::Fishing);
    Places changed;
    // The route leaves the port at (1, 1), passes (2, 2) to the port at (3, 1) and goes on along
    // the top row to the port at (7, 2): seven tiles, the ports included.
    EXPECT_EQ(UpdateRoutes(match, &changed), "..*.****\n.*.*....\n........\n");
    EXPECT_EQ(changed.size(), 7u);

    match.Tile(3, 1).improvement = {};
    EXPECT_EQ(UpdateRoutes(match, &changed), "........\n........\n........\n") << "the others are too far away";
    EXPECT_EQ(changed.size(), 7u) << "those that had a route";
    for (const TileData& tile : match.Map.tiles) EXPECT_FALSE(tile.hadRoute);
}

TEST(Trade, OfANetworkReachesCities)
{
    TestMatch match({"f1/city w1/jetty w f f1/city", "f f f f f"});
    EXPECT_EQ(UpdateRoutes(match), "**...\n.....\n") << "over water alone, which nobody has to know";
    // Water on this tile closes the gap between the jetty's waters and the second city, so the
    // whole row becomes a route.
    match.Tile(3, 1).terrain = TerrainData::Type::Water;
    EXPECT_EQ(UpdateRoutes(match), "*****\n.....\n");
}

TEST(Trade, ConnectsCitiesByRoadsAndRoutes)
{
    TestMatch match({"f1/city f  f1/city  f   f1/city  w1/port  w  w1/port  f1/city"});
    const auto connected = [&](uint8_t player = 1) {
        std::vector<const TileData*> cities;
        MapDataExtensions::FindConnectedCities(match, player, cities);
        return PlacesOf(cities);
    };
    EXPECT_EQ(connected(), (Places{}));
    match.Tile(1, 0).hasRoad = true;
    // The capital at (0, 0) is where the search starts and is not listed itself.
    EXPECT_EQ(connected(), (Places{{2, 0}}));
    match.Tile(3, 0).hasRoad = true;
    match.Player(1).availableTech.push_back(TechData::Type::Fishing);
    UpdateRoutes(match);
    // The road leads on to (4, 0), and the route between the ports at 5 and 7 carries the link to
    // (8, 0).
    EXPECT_EQ(connected(), (Places{{2, 0}, {4, 0}, {8, 0}}));
    match.Tile(3, 0).owner = 2;
    match.AddPlayer(2);
    EXPECT_EQ(connected(), (Places{{2, 0}}));
    match.Player(1).relations[uint8_t(2)].State = DiplomacyRelationState::Peace;
    EXPECT_EQ(connected().size(), 1u) << "the way back out of the other's land needs his peace too";
    match.Player(2).relations[uint8_t(1)].State = DiplomacyRelationState::Peace;
    EXPECT_EQ(connected().size(), 3u);
    match.Tile(0, 0).owner = 2;
    EXPECT_EQ(connected(), (Places{})) << "the capital is lost";
    // A player who isn't in the match gets an empty list.
    EXPECT_EQ(connected(9), (Places{}));
}

} // namespace trade_test
