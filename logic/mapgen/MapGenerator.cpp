/*
 * Builds worlds from seeds and keeps the fairest. Generate draws a seed for each attempt, lets
 * GenerateInternal build the world into the one GameState, rates it, and at the end builds the
 * chosen seed again if a later attempt has overwritten it. This relies on GenerateInternal
 * clearing the map and starting `random` afresh, so that a seed gives the same world under the
 * same settings. The seeds come from another generator than the world's own numbers, so neither
 * sequence disturbs the other.
 */
#include "logic/mapgen/MapGenerator.h"

#include "base/Clock.h"
#include "base/Exceptions.h"
#include "logic/data/GameLogicData.h"
#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/queries/PlayerExtensions.h"

constexpr std::string_view ATTEMPT_FAILED =
    "Crash occured trying to generating map\n  MapType:{0}, w/h: <{1}, {2}>, with seed: {3}\nException:\n  {4}, \n"
    "Original stacktrace:\n{5}\n----";
constexpr std::string_view FINAL_STEP_FAILED =
    "Crash occured IN FINAL STEP to generate a map\n  MapType:{0}, w/h: <{1}, {2}>, with seed: {3}\nException:\n  {4}, \n"
    "Original stacktrace:\n{5}\n----";

/// Time is only taken for somebody who reads it: no world depends on a clock.
static double SecondsForLog() { return Log::IsWritten(Logger::LoggingLevel::Verbose) ? Clock::Seconds() : 0; }

static std::string DescribeFailure(std::string_view format, const GameState& state, const MapGeneratorSettings& settings,
                                   int32_t seed, const std::exception& exception)
{
    return Format(format, settings.mapType, state.Map.width, state.Map.height, seed, exception, "");
}

int32_t MapGenerator::DrawSeed()
{
    // If none was passed in, a generator is made at the first draw and kept, so later draws
    // continue its sequence instead of starting over.
    if (!seeds) seeds = &ownSeeds.emplace();
    return seeds->Next();
}

MapGenerator::Search MapGenerator::Generate(GameState& state, const MapGeneratorSettings& settings,
                                            const std::function<void()>& onComplete, int32_t numIterations)
{
    const double start = SecondsForLog();
    int32_t attempts = numIterations > 0 ? numIterations : settings.equalityIterations;
    int32_t spareBudget = attempts == 1 ? 0 : 15;
    // Lengthens the search by one attempt for a bad world, at most 14 times, for the budget of 15
    // is lowered before it is tested: 10 iterations can become 24. A search of one attempt has no
    // budget and stays at one.
    const auto tryOnceMore = [&] {
        if (--spareBudget > 0) ++attempts;
    };
    Search search;
    int32_t i = 0, lastSeed = -1;
    int32_t leastLocked = std::numeric_limits<int32_t>::max();
    for (; i < attempts; ++i) {
        ++search.attempts;
        lastSeed = DrawSeed();
        // An attempt that throws keeps this -1000 and so fails the same -999 test as a world that
        // was rated invalid.
        Fairness fairness{-1000, 0};
        try {
            GenerateInternal(lastSeed, state, settings);
            fairness = RateCapitals(state);
            if (fairness.inequality < -999)
                Log::Error("{0} INVALID MAP FOUND AT ATTEMPT {1}/{2} with seed {3}", LOG_PREFIX, i, attempts, lastSeed);
        } catch (const std::exception& exception) {
            Log::Error("{0}", DescribeFailure(ATTEMPT_FAILED, state, settings, lastSeed, exception));
        }
        if (fairness.inequality < -999) {
            ++search.failedAttempts;
            tryOnceMore();
            continue;
        }
        Log::Spam("{0} Map inequality is {3}/{4} Attempt {1}/{2}", LOG_PREFIX, i, attempts, fairness.inequality,
                  settings.equalityLimit);
        // A world that shuts somebody in is only better than none.
        if (std::pair(fairness.lockedCapitals, fairness.inequality) < std::pair(leastLocked, search.inequality)) {
            // The pair compares locked capitals first: a world with none locked and an inequality
            // of 1.8 beats one with a locked capital and 1.1. On a tie the earlier world stays.
            leastLocked = fairness.lockedCapitals;
            search.inequality = fairness.inequality;
            search.chosenAttempt = i;
            search.chosenSeed = lastSeed;
        }
        // A world with a locked capital cannot end the search, however equal it is. An open one
        // below the limit does, and it is then both the best and the last built, so it need not be
        // made again.
        if (fairness.lockedCapitals > 0)
            tryOnceMore();
        else if (fairness.inequality < settings.equalityLimit)
            break;
    }

    // A lone attempt reports its seed even if the world failed, and as the last seed it is not
    // built a second time.
    if (attempts == 1) search.chosenSeed = lastSeed;
    Log::Spam("{0} Generated map after {1} iterations, with inequality: {2}", LOG_PREFIX, i, search.inequality);
    Log::Spam("{0} picked map from iteration {1}, with seed: {2}", LOG_PREFIX, search.chosenAttempt, search.chosenSeed);
    // The state holds the world of the last attempt, so a better one from before has to be made
    // again. A failure here goes to the caller, since no further attempt follows.
    if (search.chosenSeed != lastSeed) try {
            GenerateInternal(search.chosenSeed, state, settings);
        } catch (const std::exception& exception) {
            throw DerevuvoException(DescribeFailure(FINAL_STEP_FAILED, state, settings, search.chosenSeed, exception));
        }

    // Scores are counted once the final world stands, not for the attempts that are thrown away.
    // GenerateWithSeed leaves this step out.
    for (PlayerState& player : state.PlayerStates)
        player.score = player.Id == PlayerState::NATURE_PLAYER_ID
                           ? 0
                           : static_cast<uint32_t>(PlayerExtensions::GetScore(player, state).totalScore);
    Log::Verbose("{0} Equal map generated in {1} iterations, {2} seconds. Inequality rating is {3}", LOG_PREFIX, i,
                 SecondsForLog() - start, search.inequality);
    if (onComplete) onComplete();
    return search;
}

// Neither rates the world nor catches anything: when the build throws, onComplete is not called.
void MapGenerator::GenerateWithSeed(int32_t seed, GameState& state, const MapGeneratorSettings& settings,
                                    const std::function<void()>& onComplete)
{
    GenerateInternal(seed, state, settings);
    if (onComplete) onComplete();
}

void MapGenerator::GenerateLand(GameState& state, const MapGeneratorSettings& settings)
{
    const bool hasContinents = settings.mapType == MapPreset::Continents || settings.mapType == MapPreset::Pangea;
    // Since then continents are made of islands.
    if (hasContinents && state.Version >= VersionManager::NAVAL_1) {
        if (TryGenerateMapFromIslands(state, settings)) return;
        Log::Warning("Can't fit players on map using island gen, using old gen");
        // The island way may have left land and villages behind before it gave up, and the noise
        // way needs an empty map.
        ClearMapData(state.Map);
    }
    GenerateMapFromNoise(state, settings);
}

// Replaces the whole map by a new one of the same size, so pointers to tiles taken earlier must
// not be used afterwards.
void MapGenerator::ClearMapData(MapData& map) { map = MapData(map.width, map.height); }

std::vector<TileData*> MapGenerator::ShuffleTiles(MapData& map)
{
    std::vector<TileData*> tiles;
    MapDataExtensions::SelectTiles(map, tiles, [](const TileData&) { return true; });
    Shuffle(tiles);
    return tiles;
}

void MapGenerator::GenerateInternal(int32_t seed, GameState& state, const MapGeneratorSettings& settings)
{
    if (state.PlayerCount() < 1) throw DerevuvoException("Nobody would live in this world");
    MapData& map = state.Map;
    // The state is used again for the next attempt, so queued actions and tasks from the world
    // before have to go.
    state.ActionStack.clear();
    for (PlayerState& player : state.PlayerStates) player.tasks.clear();
    Log::Verbose("Generating map with random seed {0}", seed);
    random = SubtractiveRandom(seed);
    const double start = SecondsForLog();
    const bool isTutorial = state.Settings.rulesGameMode == GameMode::Tutorial;
    mapGenerationType = isTutorial ? MapGenerationType::Tutorial : MapGenerationType::Default;
    Log::Info("{0} Generating world of size {1}x{2}...", LOG_PREFIX, map.width, map.height);
    ClearMapData(map);
    GenerateLand(state, settings);
    Log::Verbose("{0} Adding Terrain...", LOG_PREFIX);
    AddTerrain(map);
    Log::Verbose("{0} Converting water into ocean...", LOG_PREFIX);
    MakeOcean(state, settings.shallowPercentOfWater == 0);

    const auto tileCount = static_cast<int32_t>(map.tiles.size());
    // There were no lighthouses before.
    if (state.Version >= VersionManager::NAVAL_1) {
        Log::Verbose("{0} Adding lightHouses...", LOG_PREFIX);
        AddLightHouseImprovements(state);
    }
    Log::Verbose("{0} Adding resources...", LOG_PREFIX);
    AddResources(state, settings.richness);
    Log::Verbose("{0} Deciding start resources and terrain", LOG_PREFIX);
    for (const PlayerState& player : state.PlayerStates) {
        Log::Verbose("{0} Add starting resources for {1}", LOG_PREFIX, player);
        if (player.Id == PlayerState::NATURE_PLAYER_ID) continue;
        // In the tutorial a capital is first given Game with a count of 3, then its own starting
        // resource with a count of 2 like in other modes.
        if (isTutorial)
            addStartingResourcesToCapital(state, player, state.GetGameLogicData().GetResourceData(ResourceData::Type::Game), 3);
        addStartingResourcesToCapital(state, player, getStartingResourceForPlayer(state, player), 2);
    }
    Log::Verbose("{0} Converting water into ocean again after start areas...", LOG_PREFIX);
    // The first run came before the start areas, so it could not take account of anything they
    // changed.
    MakeOcean(state, settings.shallowPercentOfWater == 0);
    Log::Verbose("{0} applying flooded climate", LOG_PREFIX);
    FloodClimates(state);
    Log::Verbose("{0} Adding ruins...", LOG_PREFIX);
    // The integer division drops the rest: 256 tiles ask for 6 ruins. With a wetness of 0.5 they
    // ask for 5.12 starfish below.
    AddRuins(state, tileCount / 40);
    // There were no starfish before.
    if (state.Version >= VersionManager::NAVAL_1) {
        Log::Verbose("{0} Adding starfish...", LOG_PREFIX);
        AddStarfish(map, settings.wetness * static_cast<float>(tileCount) / 25);
    }
    Log::Verbose("{0} Preparing alien climates...", LOG_PREFIX);
    PrepareAlienClimates(state);
    // Since then nobody knows a corner from the start.
    if (state.Version >= VersionManager::NAVAL_5)
        for (const WorldCoordinates corner : ExploreLightHouseTask::GetCorners(state))
            MapDataExtensions::GetTile(map, corner)->explorers.clear();
    MapDataExtensions::GenerateShoreLines(map);
    // The tiles hold plain pointers to continents that the map's list owns, so the pointers are
    // reset before the list is emptied.
    for (TileData& tile : map.tiles) tile.continent = nullptr;
    map.continents.clear();
    Log::Verbose("{0} Generated a {1}x{2} world in {3} seconds", LOG_PREFIX, map.width, map.height, SecondsForLog() - start);
}
