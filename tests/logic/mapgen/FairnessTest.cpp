/*
 * Checks how the generator rates the start of each player and how it searches for a fair world
 * with these ratings. `GetCityRating` looks at one capital, `GetInequality` sums up a whole world
 * in a number that is smaller for fairer worlds, and `Generate` tries seeds until a world is good
 * enough or its tries are used up. Small drawn maps pin down the ratings; the search is tested by
 * repeating its attempts with the same seeds.
 */
#include "tests/logic/mapgen/ChangedTribe.h"
#include "tests/logic/mapgen/World.h"
#include "tests/support/LogRecorder.h"

namespace fairness_test {

// Tells whether any player is shut in at the start. Players whose start tile isn't on the map are
// passed over.
static bool HasLockedCapital(const World& world)
{
    return std::ranges::any_of(world.PlayerStates, [&](const PlayerState& player) {
        const TileData* capital = MapDataExtensions::GetTile(world.Map, player.startTile);
        return capital && MapGenerator::GetCityRating(*capital, world, &player).isLocked;
    });
}

TEST(FairnessTest, RatesWhatLiesWithinFourSteps)
{
    // The tribe can't climb yet.
    TestMatch match({"m  m  m       m  m  m  m  m ",                //
                     "m  f1/city  f/ruin  f/city  f  f  f  f/city", //
                     "m  m  m       m  m  m  m  m "});
    const MapGenerator::CityRating rating = MapGenerator::GetCityRating(match.Tile(1, 1), match, &match.Player(1));
    // These are the tiles from x = 2 to 5. The city at x = 7 is six steps away and doesn't count.
    EXPECT_EQ(rating.walkable, 4);
    EXPECT_EQ(rating.enemy, 0);
    EXPECT_FLOAT_EQ(rating.rating, 20 + 50 + 100 + 4 * 0.25f);

    match.AddPlayer(2);
    // The free city two steps away becomes an enemy's: its 50 turn into -25, and its tile is no
    // longer walkable, which leaves 3 of the 4. The rating falls from 171 to about 86.4.
    match.Tile(3, 1).owner = 2;
    EXPECT_FLOAT_EQ(MapGenerator::GetCityRating(match.Tile(1, 1), match, &match.Player(1)).rating,
                    20 - 25 + 100 + 3 * 0.25f - 1 / 3.0f - 9);
    // This was the only tile beside the capital that isn't a mountain, so now nothing can be
    // reached.
    match.Tile(2, 1).terrain = TerrainData::Type::Water;
    EXPECT_FLOAT_EQ(MapGenerator::GetCityRating(match.Tile(1, 1), match, &match.Player(1)).rating, 10) << "no way out";
}

TEST(FairnessTest, KnowsWhoMayNeverGetAway)
{
    struct Case {
        std::vector<std::string> map;
        bool isLocked;
    };
    // In the first map, the water at x = 3 doesn't touch the capital at (1,1); in the second, it
    // comes up to it at (2,1). In the last one, all eight neighbours are mountains, so the city
    // two steps away is of no use.
    for (const Case& c : {Case{{"f f f w f/city", "f f1/city f w f", "f f m w f"}, true},  //
                          Case{{"f f f w f/city", "f f1/city w w f", "f f m w f"}, false}, // room for a port
                          Case{{"f f f w f", "f f1/city f w f", "f f m m f/city"}, false}, // a way over the mountains
                          Case{{"m m m w", "m f1/city m f/city", "m m m w"}, true}}) {     // not a step to take
        TestMatch match(c.map);
        EXPECT_EQ(MapGenerator::GetCityRating(match.Tile(1, 1), match, &match.Player(1)).isLocked, c.isLocked) << c.map[1];
    }
}

TEST(FairnessTest, RefusesAWorldWithoutACapital)
{
    World world(MapPreset::Pangea, 14, 3);
    world.Make(1);
    EXPECT_GE(MapGenerator::GetInequality(world), 1);
    // Player 2 loses the capital tile to player 1. The result -1000 marks such a world; it is
    // lower than that of any proper world, so it must not be mistaken for a very fair one.
    MapDataExtensions::GetTile(world.Map, world.Player(2).startTile)->owner = 1;
    EXPECT_EQ(MapGenerator::GetInequality(world), -1000);
}

TEST(SearchTest, KeepsTheFairestWorld)
{
    World world(MapPreset::Pangea, 14, 4);
    // Inequality is at least 1 for a proper world, so a limit of 0 is never met and the search
    // uses up all its tries.
    world.settings.equalityLimit = 0; // none is good enough
    // The second generator repeats the draws of the first. This works only as long as `Generate`
    // draws exactly one seed for each attempt.
    SubtractiveRandom seeds(5), sameSeeds(5);
    const MapGenerator::Search search = MapGenerator(&seeds).Generate(world, world.settings);
    EXPECT_GE(search.attempts, 15) << "one more for each world that shuts somebody in";
    EXPECT_FALSE(HasLockedCapital(world));
    // The world left behind has to be the chosen one, not the one tried last.
    EXPECT_FLOAT_EQ(MapGenerator::GetInequality(world), search.inequality);
    for (int32_t attempt = 0; attempt < search.attempts; ++attempt) {
        World other(MapPreset::Pangea, 14, 4);
        const int32_t seed = sameSeeds.Next();
        other.Make(seed);
        // Worlds that shut somebody in may be fairer by number, but they don't compete.
        if (!HasLockedCapital(other)) EXPECT_GE(MapGenerator::GetInequality(other), search.inequality);
        if (attempt == search.chosenAttempt) EXPECT_EQ(seed, search.chosenSeed);
    }
    for (const PlayerState& player : world.PlayerStates) EXPECT_EQ(player.score > 0, player.Id != PlayerState::NATURE_PLAYER_ID);
}

TEST(SearchTest, StopsAtAWorldThatIsFairEnough)
{
    World world(MapPreset::Lakes, 14, 2);
    // The limit is so high that the first world meets it.
    world.settings.equalityLimit = 1e9f;
    EXPECT_EQ(MapGenerator().Generate(world, world.settings).attempts, 1);
}

TEST(SearchTest, TriesNothingWhenNothingIsAskedFor)
{
    World world(MapPreset::Lakes, 14, 2);
    world.settings.equalityIterations = 0;
    bool isCompleted = false;
    // Even without a single try, the callback is called, and the world stays without cities.
    EXPECT_EQ(MapGenerator().Generate(world, world.settings, [&] { isCompleted = true; }).attempts, 0);
    EXPECT_TRUE(isCompleted);
    EXPECT_TRUE(world.Cities(true).empty());
}

/// The players don't fit onto the map: each failure gives another try, until that has been enough.
TEST(SearchTest, GivesUpInTheEnd)
{
    World world(MapPreset::Lakes, 10, 9);
    LogRecorder log(Logger::LoggingLevel::Error);
    try {
        MapGenerator().Generate(world, world.settings);
        // Reached only if nothing was thrown. FAIL returns from the test without throwing, so the
        // handler below doesn't swallow it.
        FAIL() << "there is no room for that";
    } catch (const std::exception& exception) {
        EXPECT_THAT(exception.what(),
                    testing::HasSubstr("IN FINAL STEP to generate a map\n  MapType:Lakes, w/h: <10, 10>, with seed: -1"));
    }
    EXPECT_EQ(log.lines.size(), 15 + 14u);
}

TEST(SearchTest, FailsForAnUnknownTribe)
{
    World world(MapPreset::Lakes, 14, 2);
    world.Player(2).tribe = TribeData::Type::Doruvuv; // not of this small world
    EXPECT_THROW(world.Make(1), std::exception);
    World empty(MapPreset::Lakes, 14, 0);
    EXPECT_THROW(empty.Make(1), std::exception);
}

/// Where a continent has no village left for a capital, that ends up on a lone tile in the sea; and many islands have no port.
/// Nobody should start there as long as there is another world.
TEST(SearchTest, AvoidsCapitalsWithoutAWayOut)
{
    // Generates the given number of worlds one after the other in the same object, and counts
    // those in which somebody is shut in. The fixed seed makes the counts the same in each run.
    const auto count = [](MapPreset preset, uint16_t size, int32_t players, int32_t worlds) {
        int32_t locked = 0;
        SubtractiveRandom seeds(1);
        World world(preset, size, players);
        for (int32_t i = 0; i < worlds; ++i) {
            MapGenerator(&seeds).Generate(world, world.settings);
            locked += HasLockedCapital(world);
        }
        return locked;
    };
    // With nine players on small continents it can't always be avoided, so up to 29 of 300 worlds
    // may fail; with four players among islands, none of 100 may.
    EXPECT_LT(count(MapPreset::Continents, 18, 9, 300), 30);
    EXPECT_EQ(count(MapPreset::WaterWorld, 16, 4, 100), 0);
}

} // namespace fairness_test
