#pragma once

#include "base/SubtractiveRandom.h"
#include "logic/mapgen/MapGeneratorSettings.h"

#include <functional>

struct GameState;
struct MapData;
struct TileData;

/// Fills the empty map of a new match: land and sea, climates, capitals, villages, resources, ruins. It tries several worlds and
/// keeps the fairest.
///
///     MapGenerator().Generate(gameState, gameState.Settings.GetMapGeneratorSettings());
class MapGenerator {
public:
    /// Without a number of iterations the settings say how many worlds are tried.
    void Generate(GameState& state, const MapGeneratorSettings& settings, const std::function<void()>& onComplete = {},
                  int32_t numIterations = -1);
    /// One world, as the seed makes it.
    void GenerateWithSeed(int32_t seed, GameState& state, const MapGeneratorSettings& settings,
                          const std::function<void()>& onComplete = {});
    void GenerateInternal(int32_t seed, GameState& state, const MapGeneratorSettings& settings);

    /// How much better the best capital is than the worst: 1 is perfectly fair. Negative for a world that cannot be played.
    float GetInequality(GameState& state);
    /// The least distance between two capitals.
    static int32_t MinCapitalDistance(int32_t mapWidth, int32_t playerCount);
    static bool IsNearCapital(const MapData& map, const TileData& tile, int32_t radius, bool includeCenter);

private:
    SubtractiveRandom random;
};
