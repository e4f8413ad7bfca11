#pragma once

#include "base/SubtractiveRandom.h"
#include "logic/mapgen/MapGeneratorSettings.h"
#include "logic/model/map/WorldCoordinates.h"
#include "logic/model/support/XXHash.h"

#include <functional>
#include <limits>
#include <optional>
#include <span>

struct GameState;
struct MapData;
struct PlayerState;
struct ResourceData;
struct TileData;
struct WorldContinent;

/// Fills the empty map of a new match: land and sea, climates, capitals, villages, resources, ruins. It tries several worlds and
/// keeps the fairest of those that everybody can leave their capital in.
///
///     MapGenerator().Generate(gameState, gameState.Settings.GetMapGeneratorSettings());
class MapGenerator {
public:
    static constexpr std::string_view LOG_PREFIX = "<color=#639ad8>[MapGenerator]</color>";
    static constexpr int32_t MINIMUM_DOMAIN_SIZE = 3;
    static constexpr int32_t DESIRED_DOMAIN_SIZE = 5;
    static constexpr int32_t DEFAULT_CLIMATE = 2;

    enum class MapGenerationType : int32_t { Default = 0, Tutorial = 1 };

    /// How the search for a fair world went.
    struct Search {
        int32_t attempts = 0;
        int32_t failedAttempts = 0; // threw, or left a player without a capital
        int32_t chosenAttempt = -1; // -1: none was any good
        int32_t chosenSeed = -1;
        float inequality = std::numeric_limits<float>::max();
    };
    /// What lies within four steps of a capital for the units that its player starts with.
    struct CityRating {
        float rating = 0;
        int32_t walkable = 0; // tiles that are nobody's or the player's
        int32_t enemy = 0;
        bool isLocked = false;                                     // not a step to take, or an island that one may never leave
        std::vector<std::pair<WorldCoordinates, int32_t>> visited; // with the steps; 0 is closed, or the capital itself
    };

    /// Without a generator for the seeds of the worlds that it tries, nobody can foretell them.
    explicit MapGenerator(SubtractiveRandom* seeds = nullptr) : seeds(seeds) {}

    /// Without a number of iterations the settings say how many worlds are tried.
    Search Generate(GameState& state, const MapGeneratorSettings& settings, const std::function<void()>& onComplete = {},
                    int32_t numIterations = -1);
    /// One world, as the seed makes it. Throws when it can't be finished.
    void GenerateWithSeed(int32_t seed, GameState& state, const MapGeneratorSettings& settings,
                          const std::function<void()>& onComplete = {});
    void GenerateInternal(int32_t seed, GameState& state, const MapGeneratorSettings& settings);

    // ---- How fair it is (MapGeneratorFairness.cpp)

    /// How much better the best capital is than the worst: 1 is perfectly fair. Negative for a world that cannot be played.
    static float GetInequality(const GameState& state);
    static CityRating GetCityRating(const TileData& tile, const GameState& state, const PlayerState* owningPlayer);

    // ---- Where cities may stand (MapGeneratorPlaces.cpp)

    /// The side of the square that each capital has for itself.
    static int32_t DomainSize(int32_t mapWidth, int32_t playerCount);
    /// The least distance between two capitals.
    static int32_t MinCapitalDistance(int32_t mapWidth, int32_t playerCount);
    static bool IsNearCapital(const MapData& map, const TileData& tile, int32_t radius, bool includeCenter);
    static bool IsNearCity(const MapData& map, const TileData& tile, int32_t radius);
    static bool IsNearRuin(const MapData& map, const TileData& tile, int32_t radius);
    static bool IsValidCityLocation(const TileData& tile, const MapData& map);
    static bool IsValidCapitalLocation(const GameState& gameState, const MapData& map, const TileData& tile);
    /// Less is asked for: it may be water.
    static bool IsCapitalPositionPossible(const GameState& gameState, const MapData& map, const TileData& tile);
    /// For a continent that has no better place for a village.
    static bool IsValidForcedCityLocation(const TileData& tile, const MapData& map, bool respectContinents);
    static void SetTileAsCity(TileData& tile);
    static void SetTileAsCapital(GameState& gameState, PlayerState& player, TileData& tile);

    // ---- Resources (MapGeneratorResources.cpp)

    /// Lays one of the resources on the tile, or none: the hash decides by the place. It is part of the rules, for ruins may bring
    /// up new land while a match is played. The tile needs a continent.
    static const ResourceData* AddResource(TileData& tile, std::span<const ResourceData* const> resources, const MapData& map,
                                           const XXHash& fixedRng);

private:
    using Indices = std::vector<int32_t>; // of tiles
    using Mask = std::vector<uint8_t>;    // for each tile, whether it is one of them
    using Noise = std::vector<float>;     // for each tile
    struct Fairness {
        float inequality;
        int32_t lockedCapitals;
    };

    int32_t DrawSeed();
    static Fairness RateCapitals(const GameState& state);
    static void ClearMapData(MapData& map);
    void GenerateLand(GameState& state, const MapGeneratorSettings& settings);
    template<class List> void Shuffle(List& list)
    {
        const auto count = static_cast<int32_t>(list.size());
        for (int32_t i = 0; i < count - 1; ++i) std::swap(list[i], list[random.Next(i, count)]);
    }
    std::vector<TileData*> ShuffleTiles(MapData& map);
    static Indices GetAllValidCitySpotIndices(const MapData& map);
    static Indices GetAllValidCapitalSpotIndices(const GameState& gameState, const MapData& map);

    // ---- Land cut out of noise (MapGeneratorNoise.cpp)

    void GenerateMapFromNoise(GameState& gameState, const MapGeneratorSettings& settings);
    Indices GeneratePlayerCapitalPositions(int32_t width, int32_t playerCount);
    Indices GenerateSuburbs(const GameState& gameState, const Indices& capitals, int32_t suburbCount, Mask& land);
    int32_t FindSuburb(WorldCoordinates capital, const Indices& capitals, const Indices& suburbs, int32_t width);
    void AddLandIndicesBetweenTiles(WorldCoordinates from, int32_t toIndex, Mask& land, int32_t width);
    void GeneratePreTerrainCities(const MapData& map, Indices& cities, int32_t cityCount);
    Noise GenerateNoise(const Mask& land, float wetness);
    static void SmoothNoise(int32_t width, int32_t height, Noise& noise, const Mask& land, int32_t iterations,
                            float surroundingSpaceValue);
    static void SetTerrainFromNoise(GameState& gameState, const Noise& noise, const Indices& cities, const Indices& capitals,
                                    const Mask& land, float wetness, float percentShallows);
    void AddPostTerrainCities(MapData& map, int32_t maxCityCount);

    // ---- Land that grows from seeds (MapGeneratorContinents.cpp)

    /// False when there is no room for all players.
    bool TryGenerateMapFromIslands(GameState& gameState, const MapGeneratorSettings& settings);
    Indices GenerateContinentSeeds(const GameState& gameState, const MapGeneratorSettings& settings);
    void AddContinents(GameState& gameState, const MapGeneratorSettings& settings, const Indices& startingPositions,
                       const Noise& noise, int32_t populatedContinentsCount);
    void ExpandContinent(MapData& map, WorldContinent& continent, const Noise& noise, MapPreset mapType, Mask& isBroken);
    float RateNewLand(const MapData& map, const TileData& tile, const WorldContinent& continent, float noise, MapPreset mapType);
    void AddCitiesToContintents(MapData& map);
    bool AddCityToContinent(const WorldContinent& continent, MapData& map);
    bool TryAddCapitalsToContintents(GameState& gameState, int32_t populatedContinentsCount);
    bool TryAddCapitalToContinent(GameState& gameState, uint8_t playerId, const WorldContinent& targetContinent,
                                  std::vector<TileData*>& capitals);
    WorldCoordinates GetEmergencyCityPosition(const GameState& gameState);
    static bool TryAddCapitalsToContentsTight(GameState& gameState);
    void AddTinyIslands(MapData& map, float wetness);

    // ---- Climates and ground (MapGeneratorClimates.cpp)

    void AddClimates(GameState& gameState, const MapGeneratorSettings& settings);
    void AddTerrain(MapData& map);

    // ---- Resources (MapGeneratorResources.cpp)

    void AddResources(GameState& gameState, float richness);
    const ResourceData& getStartingResourceForPlayer(const GameState& gameState, const PlayerState& player);
    void addStartingResourcesToCapital(GameState& gameState, const PlayerState& player, const ResourceData& startingResource,
                                       int32_t minResourcesCount);

    // ---- What else is found (MapGeneratorFeatures.cpp)

    static void MakeOcean(GameState& gameState, bool shouldConvertShallows);
    static void AddLightHouseImprovements(GameState& gameState);
    static void FloodClimates(GameState& gameState);
    void AddRuins(GameState& gameState, int32_t amount);
    void AddStarfish(MapData& map, float amount);
    static void PrepareAlienClimates(GameState& gameState);

    SubtractiveRandom* seeds; // of the worlds that it tries
    std::optional<SubtractiveRandom> ownSeeds;
    SubtractiveRandom random{0}; // of the world that it is making
    MapGenerationType mapGenerationType = MapGenerationType::Default;
};
