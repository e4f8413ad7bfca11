/*
 * Builds the same world twice, once by creating a match and once by gathering players and
 * generating the map directly, and expects equal maps. Both ways start from the same seed.
 */
#include "base/SubtractiveRandom.h"
#include "logic/data/RulesFolder.h"
#include "logic/mapgen/MapGenerator.h"
#include "tools/match/play/NewMatch.h"

/// Who draws a world wants to see the one that is played.
TEST(WorldTest, IsThatOfTheMatch)
{
    static RulesFolder rules("assets/rules");
    QuennoriaDataManager::provider = &rules;
    for (const MapPreset preset : {MapPreset::Continents, MapPreset::Archipelago}) {
        const NewMatch options{.seed = 7, .players = 5, .preset = preset};
        GameState played = options.Create();
        SubtractiveRandom random(options.seed);
        // Gathering comes first and shares its generator with the map, because each number drawn
        // here shifts those that follow.
        GameState drawn = options.GatherPlayers(random);
        MapGenerator(&random).Generate(drawn, drawn.Settings.GetMapGeneratorSettings());
        for (TileData& tile : played.Map.tiles) tile.unit = nullptr;
        EXPECT_THAT(FindDifferences(played.Map, drawn.Map), testing::IsEmpty());
    }
}
