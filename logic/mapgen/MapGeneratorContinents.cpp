/*
 * Grows land out of a few seed tiles and settles it. TryGenerateMapFromIslands runs the whole
 * path: smoothed noise, seeds, continents that grow one after the other, villages, capitals chosen
 * among the villages, tiny islands and at last climates. These steps share the continents stored
 * in the map. AddContinents sizes them by the capitals they will carry, so it and
 * TryAddCapitalsToContintents have to deal the players round in the same way. AddClimates finally
 * replaces these continents by one for each player, so nothing after it can count on them.
 */
#include "base/Exceptions.h"
#include "logic/mapgen/MapGenerator.h"
#include "logic/mapgen/RandomGeneratorUtils.h"
#include "logic/mapgen/WorldContinent.h"
#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"

using MapDataExtensions::ChebyshevDistance;

/// Continents that would each carry between one and two players are avoided: the last ones stay empty then.
static int32_t CountPopulatedContinents(int32_t continents, int32_t players)
{
    Log::Verbose("try to distribute {0} players on {1} continents", players, continents);
    // 5 players make 1.25 on 4 continents, 1.67 on 3 and 2.5 on 2, so 2 are settled; 3 players on
    // 2 continents make 1.5 and all go to one. With fewer players than continents the ratio is
    // raised to 1 and the full number is returned, though the dealing does not reach the last
    // ones.
    for (; continents >= 2; --continents) {
        const float ratio = std::max(static_cast<float>(players) / static_cast<float>(continents), 1.0f);
        Log::Verbose("distribute {0} players on {1} continents ({2})", players, continents, ratio);
        if (ratio >= 2 || ratio == 1) {
            Log::Verbose("That number of continents is fine, go on");
            break;
        }
        Log::Verbose("Not possible, reduce number of continents");
    }
    return continents;
}

MapGenerator::Indices MapGenerator::GenerateContinentSeeds(const GameState& gameState, const MapGeneratorSettings& settings)
{
    const MapData& map = gameState.Map;
    if (settings.mapType == MapPreset::Pangea) return {MapDataExtensions::GetIndexUnsafe(map, map.width / 2, map.height / 2)};

    constexpr float LEAST_LAND = 30, MOST_LAND = 200; // of one continent
    const auto tileCount = static_cast<int32_t>(map.tiles.size());
    // Each number from 2 to 7 is tested by the land that one continent would get. With 256 tiles
    // and a wetness of 0.5, 2 continents get 64 each, 3 get 42.5 and 4 get 32, while 5 would get
    // 25.5, below the least. So 2, 3 and 4 are drawn from.
    Indices possible;
    for (int32_t count = 2; count <= 7; ++count) {
        const float land = (1 - settings.wetness) * static_cast<float>(tileCount / count);
        const bool isPossible = land >= LEAST_LAND && land <= MOST_LAND;
        if (isPossible) possible.push_back(count);
        Log::Spam(isPossible ? "{0} continents for {1} players is possible ({2})"
                             : "{0} continents for {1} players is NOT possible ({2})",
                  count, gameState.PlayerCount(), land);
    }
    const int32_t place = random.Next(static_cast<int32_t>(possible.size()));
    // When no number fits, at() throws instead of going on without continents, and the search in
    // Generate books the world as a failed attempt.
    const int32_t count = possible.at(place);
    Log::Spam("Pick {0} continents ({1}/{2})", count, place, possible.size());
    // The routine that places capitals serves here to place the seeds, with the number of
    // continents in the role of the players.
    return GeneratePlayerCapitalPositions(map.width, count);
}

static void JoinContinent(TileData& tile, WorldContinent& continent)
{
    tile.continent = &continent;
    tile.altitude = 1;
    tile.terrain = TerrainData::Type::Field;
    tile.resource = nullptr;
    continent.tiles.push_back(tile.coordinates);
}

/// How much a continent wants to grow onto the tile.
float MapGenerator::RateNewLand(const MapData& map, const TileData& tile, const WorldContinent& continent, float noise,
                                MapPreset mapType)
{
    float score = noise + 1;
    const auto edge = static_cast<float>(MapDataExtensions::DistanceToEdge(map, tile.coordinates));
    // Pangea keeps away from the rim: a distance of 1 costs 1, a distance of 4 only 0.25. Other
    // continents are drawn towards it: a distance of 5 costs 1, the rim itself nothing.
    score += mapType == MapPreset::Pangea ? -1 / edge : edge / -5; // on the edge itself no Pangea grows: -1 / 0 is minus infinity
    for (const TileData* neighbor : MapDataExtensions::GetTileNeighbors(map, tile.coordinates)) {
        if (!neighbor->continent || neighbor->continent == &continent) continue;
        if (neighbor->altitude < 0) {
            score -= RandomGeneratorUtils::Range(random, 0.0f, 0.5f);
            continue;
        }
        // Foreign land costs 0.5 to 3 for each neighbour, and 10 more where it touches at a side
        // and not just at a corner. A tile on the rim of a map other than Pangea with a noise of
        // 0.5 starts at 1.5: one corner contact may still leave up to 1, one side contact leaves
        // at most -9. This keeps continents apart.
        score -= RandomGeneratorUtils::Range(random, 0.5f, 3.0f);
        if (MapDataExtensions::ManhattanDistance(neighbor->coordinates, tile.coordinates) == 1) score -= 10;
    }
    return score;
}

/// Adds one tile to the continent, if there is one that it wants.
void MapGenerator::ExpandContinent(MapData& map, WorldContinent& continent, const Noise& noise, MapPreset mapType, Mask& isBroken)
{
    // A copy, so that shuffling does not reorder the continent's own list.
    std::vector<WorldCoordinates> sources = continent.tiles;
    Shuffle(sources);
    for (const WorldCoordinates source : sources) {
        const int32_t sourceIndex = MapDataExtensions::GetIndexUnsafe(map, source);
        if (isBroken[sourceIndex]) continue;
        auto candidates = MapDataExtensions::GetArea(map, source, 1, false, false);
        Shuffle(candidates);
        TileData* best = nullptr;
        // Starting at 0 means that a tile rated 0 or less is refused even if nothing better lies
        // around the source.
        float bestScore = 0;
        for (TileData* candidate : candidates) {
            if (candidate->continent) continue;
            const int32_t index = MapDataExtensions::GetIndexUnsafe(map, candidate->coordinates);
            const float score = RateNewLand(map, *candidate, continent, noise[index], mapType);
            if (score <= bestScore) continue;
            best = candidate;
            bestScore = score;
        }
        if (best) return JoinContinent(*best, continent);
        // The source is not tried again, although a new rating would draw other random numbers.
        // One mask serves all continents, for a tile belongs to one of them at most.
        isBroken[sourceIndex] = true;
    }
}

void MapGenerator::AddContinents(GameState& gameState, const MapGeneratorSettings& settings, const Indices& startingPositions,
                                 const Noise& noise, int32_t populatedContinentsCount)
{
    constexpr int32_t MOST_STEPS = 1000;
    MapData& map = gameState.Map;
    map.continents.clear();
    for (const int32_t start : startingPositions)
        JoinContinent(map.tiles.at(start), *map.continents.emplace_back(std::make_shared<WorldContinent>()));
    const int32_t players = gameState.PlayerCount();
    // Deals the capitals round in turn: 3 players on 2 populated continents make 2 and 1. The
    // number of populated continents must be at least 1 and not above the number of seeds.
    for (int32_t player = 0; player < players; ++player) ++map.continents[player % populatedContinentsCount]->NumberOfCapitals;

    const auto continents = static_cast<float>(map.continents.size());
    float land = (1 - settings.wetness) * static_cast<float>(map.tiles.size());
    if (continents >= 2) land = (0.5f / continents + 1) * land;
    // Half of the land is split evenly among the continents, the other half goes by capitals. 256
    // tiles with a wetness of 0.5 give 128, raised to 160 for 2 continents; that is 40 for each
    // continent and, with 4 players, 20 for each capital. A continent with 2 capitals aims at 80
    // tiles.
    const float half = land * 0.5f, base = (land - half) / continents, perCapital = half / static_cast<float>(players);
    Log::Verbose("Create {0} continents with {1} tiles each", continents, base);
    Mask isBroken(map.tiles.size()); // nothing around it is worth taking
    for (const auto& continent : map.continents) {
        const float target = base + perCapital * static_cast<float>(continent->NumberOfCapitals);
        Log::Verbose("Create continent with {0} capitals and {1} tiles", continent->NumberOfCapitals, target);
        // A step adds nothing once all sources are broken, so the limit on steps ends the growth
        // of a continent that is hemmed in below its target. Each one grows to the end before the
        // next begins, so later ones get what room is left.
        for (int32_t steps = 0; steps < MOST_STEPS && static_cast<float>(continent->tiles.size()) < target; ++steps)
            ExpandContinent(map, *continent, noise, settings.mapType, isBroken);
    }
    for (const auto& continent : map.continents) Log::Verbose("Continent created with size {0}", continent->tiles.size());
}

/// False also for a village that had to be squeezed in.
bool MapGenerator::AddCityToContinent(const WorldContinent& continent, MapData& map)
{
    if (continent.tiles.size() < 2) {
        Log::Verbose("no space to add a city");
        return false;
    }
    std::vector<WorldCoordinates> places = continent.tiles;
    Shuffle(places);
    // All places are tried by the strict rule before the first is tried by the loose one.
    for (const bool isForced : {false, true})
        for (const WorldCoordinates place : places) {
            TileData& tile = *MapDataExtensions::GetTile(map, place);
            if (isForced ? !IsValidForcedCityLocation(tile, map, true) : !IsValidCityLocation(tile, map)) continue;
            SetTileAsCity(tile);
            return !isForced;
        }
    return false;
}

void MapGenerator::AddCitiesToContintents(MapData& map)
{
    size_t failures = 0;
    // Ends after as many failures in a row as there are continents, that is, when a whole round
    // has brought no regular village. A forced village stays on the map but counts as a failure,
    // so the loose rule cannot keep the loop going.
    for (size_t turn = 0; failures < map.continents.size(); ++turn)
        failures = AddCityToContinent(*map.continents[turn % map.continents.size()], map) ? 0 : failures + 1;
}

/// The village that is farthest from all capitals, one at the coast if there is a choice.
static WorldCoordinates GetBestCityCoordinates(const GameState& gameState, const std::vector<WorldCoordinates>& tiles,
                                               const std::vector<TileData*>& currentCities)
{
    constexpr int32_t FAR_AWAY = 20;
    const MapData& map = gameState.Map;
    const int32_t leastDistance = MapGenerator::MinCapitalDistance(map.width, gameState.PlayerCount());
    WorldCoordinates best = WorldCoordinates::NULL_COORDINATES;
    int32_t bestScore = 0;
    for (const WorldCoordinates place : tiles) {
        const TileData& tile = *MapDataExtensions::GetTile(map, place);
        if (!tile.HasImprovement(ImprovementData::Type::City) || tile.owner != 0) continue;
        // This is also the upper bound: without capitals so far, villages score 20, or 21 at the
        // coast, and the first of the best in the list wins. Distances beyond 20 count as equal.
        int32_t distance = FAR_AWAY;
        for (const TileData* city : currentCities) distance = std::min(distance, ChebyshevDistance(place, city->coordinates));
        if (distance < leastDistance || MapDataExtensions::DistanceToEdge(map, place) <= 1) continue;
        const auto neighbors = MapDataExtensions::GetTileNeighbors(map, place);
        const auto water = std::ranges::count_if(neighbors, [](const TileData* neighbor) { return neighbor->IsWater(); });
        // The coast is worth one step of distance. A coastal village at 7 scores 8 like an inland
        // one at 8, and the one that comes first in the list is kept.
        const int32_t score = water >= 2 && water <= 6 ? distance + 1 : distance;
        if (score <= bestScore) continue;
        best = place;
        bestScore = score;
    }
    return best;
}

// Looks over the whole map, not just the continent that was asked for. Among the regular places it
// draws at random; failing these, it takes the first tile that is merely possible, in the order of
// the map.
WorldCoordinates MapGenerator::GetEmergencyCityPosition(const GameState& gameState)
{
    const MapData& map = gameState.Map;
    const Indices spots = GetAllValidCapitalSpotIndices(gameState, map);
    if (!spots.empty()) return map.tiles[spots[random.Next(static_cast<int32_t>(spots.size()))]].coordinates;
    for (const TileData& tile : map.tiles)
        if (IsCapitalPositionPossible(gameState, map, tile)) return tile.coordinates;
    // TryAddCapitalToContinent finds no tile for these coordinates and reports the failure.
    return WorldCoordinates::NULL_COORDINATES;
}

bool MapGenerator::TryAddCapitalToContinent(GameState& gameState, uint8_t playerId, const WorldContinent& targetContinent,
                                            std::vector<TileData*>& capitals)
{
    WorldCoordinates place = GetBestCityCoordinates(gameState, targetContinent.tiles, capitals);
    if (place == WorldCoordinates::NULL_COORDINATES) {
        Log::Warning("no capital found on this continent");
        place = GetEmergencyCityPosition(gameState);
    }
    TileData* tile = MapDataExtensions::GetTile(gameState.Map, place);
    if (!tile) {
        Log::Error("OMG not even possible to squeeze a city in!");
        return false;
    }
    SetTileAsCity(*tile);
    // The owner keeps the village out of the next search in GetBestCityCoordinates and later tells
    // CrownCapitals whose capital it becomes.
    tile->owner = playerId;
    capitals.push_back(tile);
    return true;
}

/// Until here the capitals are villages that a player owns.
static void CrownCapitals(GameState& gameState, const std::vector<TileData*>& capitals)
{
    for (TileData* tile : capitals) {
        PlayerState& player = gameState.GetPlayer(tile->owner);
        // The owner was only a mark so far; SetTileAsCapital is handed a village that belongs to
        // nobody.
        tile->owner = 0;
        MapGenerator::SetTileAsCapital(gameState, player, *tile);
    }
}

bool MapGenerator::TryAddCapitalsToContintents(GameState& gameState, int32_t populatedContinentsCount)
{
    const MapData& map = gameState.Map;
    std::vector<TileData*> capitals;
    for (int32_t player = 0; player < gameState.PlayerCount(); ++player)
        if (!TryAddCapitalToContinent(gameState, gameState.PlayerStates[player].Id,
                                      *map.continents[player % populatedContinentsCount], capitals))
            return false;
    // Each one once more, now that it is known where all the others are.
    for (TileData* tile : std::vector(capitals)) {
        // An emergency place may lie outside all continents; such a capital has no list to choose
        // from again and stays. The loop runs over a copy because `capitals` changes on the way.
        if (!tile->continent) continue;
        const uint8_t playerId = tile->owner;
        tile->owner = 0;
        // The capital has to be unowned and off the list before the search, or its distance of 0
        // to itself would rule out its own place. If it moves, the old tile remains as an ordinary
        // village.
        std::erase(capitals, tile);
        if (TryAddCapitalToContinent(gameState, playerId, *tile->continent, capitals)) continue;
        Log::Error("Was not able to re-place capital after having removed it, should not happen");
        return false;
    }
    CrownCapitals(gameState, capitals);
    return true;
}

// The continents and their land stay, so the tight attempt works on the same ground.
static void ClearCitiesFromMap(MapData& map)
{
    for (TileData& tile : map.tiles) {
        tile.improvement = nullptr;
        tile.owner = 0;
    }
}

/// One capital after the other in the order of the map, as close together as they may be.
bool MapGenerator::TryAddCapitalsToContentsTight(GameState& gameState)
{
    MapData& map = gameState.Map;
    std::vector<TileData*> capitals;
    auto tile = map.tiles.begin();
    for (int32_t player = 0; player < gameState.PlayerCount(); ++player) {
        // The search resumes at the tile taken last, so IsValidCapitalLocation has to refuse a
        // tile that already holds a city. One pass over the map serves all players; if it reaches
        // the end early, there is no room.
        tile = std::find_if(tile, map.tiles.end(), [&](const TileData& t) { return IsValidCapitalLocation(gameState, map, t); });
        if (tile == map.tiles.end()) return false;
        SetTileAsCity(*tile);
        tile->owner = gameState.PlayerStates[player].Id;
        capitals.push_back(&*tile);
    }
    CrownCapitals(gameState, capitals);
    return true;
}

/// A village alone in open water.
static bool IsPlaceForTinyIsland(const MapData& map, const TileData& tile)
{
    if (!tile.IsWater() || tile.improvement || MapDataExtensions::DistanceToEdge(map, tile.coordinates) <= 0) return false;
    const auto neighbors = MapDataExtensions::GetTileNeighbors(map, tile.coordinates);
    return std::ranges::none_of(neighbors, &TileData::IsLand) && !MapGenerator::IsNearCity(map, tile, 2);
}

void MapGenerator::AddTinyIslands(MapData& map, float wetness)
{
    // The fraction is cut off: 256 tiles with a wetness of 0.5 make 2.56, thus 2 islands.
    auto count = static_cast<int32_t>(wetness * static_cast<float>(map.tiles.size()) / 50);
    Log::Verbose("Add {0} tiny islands", count);
    for (TileData* tile : ShuffleTiles(map)) {
        // Checked only when the tile's turn comes, because an island laid just before rules out
        // the places near it.
        if (!IsPlaceForTinyIsland(map, *tile)) continue;
        SetTileAsCity(*tile);
        if (--count <= 0) return;
    }
}

bool MapGenerator::TryGenerateMapFromIslands(GameState& gameState, const MapGeneratorSettings& settings)
{
    MapData& map = gameState.Map;
    Log::Verbose("{0} creating islands for {1} players", LOG_PREFIX, gameState.PlayerCount());
    Log::Verbose("generate some noise to start with");
    const Mask noLand(map.tiles.size());
    Noise noise = GenerateNoise(noLand, settings.wetness);
    Log::Verbose("{0} Smoothing noise...", LOG_PREFIX);
    SmoothNoise(map.width, map.height, noise, noLand, settings.smoothIterations, settings.surroundingSpaceValue);

    const Indices seeds = GenerateContinentSeeds(gameState, settings);
    const int32_t populated = CountPopulatedContinents(static_cast<int32_t>(seeds.size()), gameState.PlayerCount());
    AddContinents(gameState, settings, seeds, noise, populated);
    AddCitiesToContintents(map);
    if (!TryAddCapitalsToContintents(gameState, populated)) {
        Log::Warning("Failed to add capitals normally, making an attempt to do add them tightly");
        // The villages go first, since here the capitals are set straight on the land and not
        // chosen among villages. New villages follow only when all capitals stand, so they cannot
        // take their places. If even this fails, GenerateLand clears the map and cuts the land out
        // of noise.
        ClearCitiesFromMap(map);
        if (!TryAddCapitalsToContentsTight(gameState)) return false;
        AddCitiesToContintents(map);
    }
    // Laid only now, so that no capital could be chosen on one of them.
    AddTinyIslands(map, settings.wetness);
    Log::Verbose("{0} Expanding climates...", LOG_PREFIX);
    AddClimates(gameState, settings);
    return true;
}
