/*
 * Holds the map inspectors and map commands against the game logic they describe. Lines are typed
 * into the console and its answer is read back, then the objects on the stage or the tiles of the
 * match are checked. Ratings are compared with those of the generator itself. In a played match
 * the map commands must refuse and leave the state digest alone; in the test map scene they may
 * generate, search, clear and redraw, and the tests then edit the tiles by hand to trigger single
 * map conditions.
 */
#include "base/Text.h"
#include "client/diagnostics/console/DebugConsole.h"
#include "client/diagnostics/inspectors/InspectCapitalScoring.h"
#include "client/diagnostics/inspectors/InspectPathfinding.h"
#include "client/diagnostics/inspectors/MapTools.h"
#include "client/diagnostics/inspectors/MockedMatch.h"
#include "client/ui/kit/MapExtensions.h"
#include "logic/mapgen/MapGenerator.h"
#include "logic/model/bytes/StateDigest.h"
#include "logic/model/map/MapDataExtensions.h"
#include "tests/support/GameTest.h"
#include "tools/match/play/NewMatch.h"

namespace inspectors_test {

using Capitals = InspectCapitalScoringDebug;
using testing::HasSubstr;

class Inspectors : public GameTest {
protected:
    Inspectors()
    {
        options.config["cl_developer"] = "1";
        Start();
    }
    // The answer is fetched by a second call after the command has run, so the two are kept
    // together here and no other line can come between them.
    static std::string Type(const std::string& line)
    {
        DebugConsole::Instance()->ExecuteCommand(line, false);
        return DebugConsole::Instance()->Answer();
    }
    // The reference points into the given match and must not outlive it. The start tile has to lie
    // on the map, because the result of the lookup is used without a check.
    static TileData& Capital(GameState& match, size_t player = 0)
    {
        return *MapDataExtensions::GetTile(match.Map, match.PlayerStates[player].startTile);
    }
};

/// What the lines behind the first one add up to, and how far rounding may lead away from it.
std::pair<float, float> Sum(const std::string& explanation)
{
    // The rating starts from 100, and each line adds the signed number behind its first bracket:
    // "Island! penalty (-90)" alone would leave 10. Those numbers are shown as whole ones, so each
    // can be wrong by up to 0.5, and ten such lines allow a difference of 5. Lines without a
    // bracket count for nothing; a bracket without a number behind it makes std::stof throw.
    float sum = 100, rounding = 0;
    const std::vector<std::string> lines = Split(explanation, '\n');
    for (size_t i = 1; i < lines.size(); ++i)
        if (const size_t bracket = lines[i].find('('); bracket != std::string::npos) {
            sum += std::stof(lines[i].substr(bracket + 1));
            rounding += 0.5f;
        }
    return {sum, rounding};
}

TEST_F(Inspectors, ExplainTheGeneratorsRating)
{
    Manager();
    for (int32_t seed = 1; seed <= 20; ++seed) {
        GameState match = NewMatch{.seed = seed, .players = 3}.Create();
        for (size_t player = 0; player < 3; ++player) {
            const TileData& capital = Capital(match, player);
            const Capitals::Rating rating = Capitals::GetCityRating(capital, match);
            // Compared exactly, so the inspector has to do the same arithmetic as the generator.
            // Only the printed explanation is allowed to differ by rounding.
            EXPECT_EQ(rating.value, MapGenerator::GetCityRating(capital, match, &match.PlayerStates[player]).rating);
            const auto [sum, rounding] = Sum(rating.explanation);
            EXPECT_NEAR(sum, rating.value, rounding) << "seed " << seed << '\n' << rating.explanation;
        }
    }
    TakeErrors();
}

TEST_F(Inspectors, SayWhenACapitalIsShutIn)
{
    Manager();
    GameState match = NewMatch{}.Create();
    const TileData& capital = Capital(match);
    const auto around = MapDataExtensions::GetTileNeighbors(match.Map, capital.coordinates);
    // Turning the whole ring of neighbours to ocean leaves no tile to walk to, for the player or
    // an enemy, which is what brings the island penalty.
    for (TileData* const tile : around) {
        tile->terrain = TerrainData::Type::Ocean;
        tile->improvement = nullptr;
    }
    EXPECT_THAT(Capitals::GetCityRating(capital, match).explanation,
                HasSubstr("Walkable tiles 0 (+0)\nWalkable enemy tiles 0 (-0)\nIsland! penalty (-90)\n"));
}

TEST_F(Inspectors, StandOnTheTilesOfAMatch)
{
    OpenMatch();
    EXPECT_THAT(Type("capitals"), HasSubstr("Inequality: "));
    EXPECT_TRUE(Capitals::IsShowing());
    EXPECT_EQ(Stage::Root().Below<InspectCapitalScoring>().size(), 3u); // two capitals and how fair that is
    // The same command switches the display off again.
    Type("capitals");
    EXPECT_FALSE(Capitals::IsShowing());

    EXPECT_THAT(Type("paths 99 0"), HasSubstr("paths X Y [RADIUS]"));
    EXPECT_THAT(Type("paths 0 3"), HasSubstr("Around "));
    Run(0.3);
    InspectPathfinding& inspector = *Stage::Root().Below<InspectPathfinding>().at(0);
    // Without a radius it is 2, which makes 5 x 5 labels, row by row from the smallest
    // coordinates. Around (0, 3) label 0 is (-2, 1), label 2 is (0, 1), and label 12 is the
    // middle. Tiles off the map keep a label, but an inactive one, so that these positions hold.
    ASSERT_EQ(inspector.Children().size(), 25u);
    EXPECT_FALSE(inspector.Children()[0]->object.IsActive()); // to the west of the map
    EXPECT_TRUE(inspector.Children()[2]->text.starts_with("0, 1\n"));
    // Skips the five characters of "0, 3\n" to reach the number on the second line. It is 0
    // exactly when player 1 has not explored the tile.
    const int cloud = std::stoi(inspector.Children()[12]->text.substr(5));
    EXPECT_EQ(cloud == 0, !MapDataExtensions::GetTile(Match().Map, {0, 3})->GetExplored(1));

    Type("paths 5 5 3");
    Run(0.3);
    // A radius of 3 gives 7 x 7 labels, and the middle one is 3 * 7 + 3 = 24. The inspector is the
    // same object as before, only moved and enlarged.
    ASSERT_EQ(inspector.Children().size(), 49u);
    EXPECT_TRUE(inspector.Children()[24]->text.starts_with("5, 5\n"));
    Type("paths");
    Run();
    EXPECT_TRUE(Stage::Root().Below<InspectPathfinding>().empty());

    // The digest is taken after the inspectors have gone, so it covers just the six refused
    // commands.
    const uint64_t before = StateDigest(Match());
    for (const char* const line :
         {"map_generate", "map_seed 3", "map_clear", "map_reveal", "map_find CloseRuins", "map_distances"})
        EXPECT_THAT(Type(line), HasSubstr("This match is played")) << line;
    EXPECT_EQ(StateDigest(Match()), before);
    Leave();
    EXPECT_THAT(Type("capitals"), HasSubstr("Unknown command"));
}

TEST_F(Inspectors, MakeMapsInASceneOfTheirOwn)
{
    Boot();
    Stage::Open("TestMap");
    RunUntil([] { return MapRenderer::Current() && MapRenderer::Current()->IsRendered(); });
    // This reference is kept through all commands below, so generating a map has to fill the same
    // GameState and not put another in its place.
    GameState& match = *GameManager::mockedGameState;
    const auto land = [&] {
        std::vector<TerrainData::Type> terrain;
        for (const TileData& tile : match.Map.tiles) terrain.push_back(tile.terrain);
        return terrain;
    };
    // Going back to seed 5 after 6 shows that a map depends on its seed alone and not on the maps
    // made before it.
    Type("map_seed 5");
    const auto fifth = land();
    Type("map_seed 6");
    EXPECT_NE(land(), fifth);
    Type("map_seed 5");
    EXPECT_EQ(land(), fifth);
    EXPECT_THAT(Type("map_seed five"), HasSubstr("map_seed N"));
    Type("map_reveal");
    EXPECT_TRUE(std::ranges::all_of(match.Map.tiles, [](const TileData& tile) { return tile.GetExplored(1); }));

    EXPECT_THAT(Type("map_find"), HasSubstr("CloseRuins"));
    Type("map_find EdgeSpawnOrTooCloseSpawn"); // never comes
    // Half a second gives 30 maps, that is 60 a second, so the search is spread over the frames
    // and does not block the command. Clearing the map also ends the search and reports how far it
    // came.
    Run(0.5);
    EXPECT_THAT(Type("map_clear"), HasSubstr("The search has ended after 30 maps"));
    EXPECT_FALSE(MapRenderer::Current()->IsRendered());
    Type("map_refresh");
    EXPECT_TRUE(MapRenderer::Current()->IsRendered());

    // The name must be one of the list: the search result is used at once, and an unknown name
    // would lead past the end.
    const auto holds = [&](std::string_view name) {
        return std::ranges::find(MapCondition::All(), name, &MapCondition::name)->holds(match);
    };
    // Makes a plain map on which only one condition holds. Each step below then changes just
    // enough for one more to hold, so the order of the steps matters.
    for (TileData& tile : match.Map.tiles) {
        tile.terrain = TerrainData::Type::Field;
        tile.altitude = 1;
        tile.resource = nullptr;
        tile.improvement = nullptr;
    }
    const auto at = [&](int32_t x, int32_t y) -> TileData& { return *MapDataExtensions::GetTile(match.Map, {x, y}); };
    match.PlayerStates[0].startTile = {3, 3};
    match.PlayerStates[1].startTile = {8, 8};
    for (const MapCondition& condition : MapCondition::All())
        EXPECT_EQ(condition.holds(match), condition.name == std::string_view("MissingWaterTilesVizodu")) << condition.name;
    at(5, 5).terrain = TerrainData::Type::Water;
    EXPECT_FALSE(holds("ShallowWaterThatShouldBeOcean"));
    at(5, 5).resource = MakeHeld<ResourceState>(ResourceData::Type::Whale);
    EXPECT_TRUE(holds("WhaleInWater"));
    // Water between fields of altitude 1 was accepted as shallow. Only with its surroundings at -1
    // should it have been ocean.
    for (TileData* const side : MapDataExtensions::GetArea(match.Map, {5, 5}, 1, false, false)) side->altitude = -1;
    EXPECT_TRUE(holds("ShallowWaterThatShouldBeOcean"));
    at(0, 0).improvement.emplace().type = at(2, 2).improvement.emplace().type = ImprovementData::Type::Ruin;
    EXPECT_TRUE(holds("CloseRuins"));
    // The second capital is now 7 rows from the first instead of 5, so it is the edge and not the
    // distance that fulfils the condition, as the logged line confirms.
    match.PlayerStates[1].startTile = {9, 10};
    EXPECT_TRUE(holds("EdgeSpawnOrTooCloseSpawn"));
    EXPECT_THAT(std::exchange(log.lines, {}), testing::Contains(HasSubstr("Edge spawn at")));
    TakeErrors();
}

} // namespace inspectors_test
