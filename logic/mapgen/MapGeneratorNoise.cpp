/*
 * Builds the land, sea and cities of a map from random noise. Capitals are drawn first, each in
 * its own square of the map, then suburbs joined to them by strips of land, then further cities. A
 * mask fixes these places as land, the noise around them is smoothed, and the sorted noise gives
 * the levels below which a tile becomes water or ocean. Places are passed around as tile indices
 * of a square map, and capitals keep the order of PlayerStates. The steps share one random, so an
 * added or moved draw changes everything after it.
 */
#include "base/Exceptions.h"
#include "base/Sort.h"
#include "logic/mapgen/MapGenerator.h"
#include "logic/mapgen/RandomGeneratorUtils.h"
#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/model/support/MathUtils.h"

#include <cmath>

using MapDataExtensions::ChebyshevDistance;

namespace {

/// The squares of the map from which capitals are drawn. Where they don't fill the map, most of them move a tile inwards.
struct Domains {
    // perSide is the smallest number whose square holds all players, so squares can be left over:
    // 5 players get 3 by 3. size is computed from perSide and must stay declared after it, because
    // members are initialized in the order of their declaration.
    int32_t width, perSide, size;

    Domains(int32_t width, int32_t playerCount)
        : width(width), perSide(static_cast<int32_t>(std::ceil(std::sqrt(static_cast<double>(playerCount))))),
          size(width / perSide)
    {}

    int32_t Start(int32_t place) const
    {
        // The shift is never more than spare, so the last square stays on the map. Width 19 with
        // four squares a side gives size 4, spare 3 and the starts 1, 5, 9 and 14.
        const int32_t spare = width - size * perSide;
        return size * place + std::min(spare, std::max(1, std::min(spare, place) - 1));
    }
};

/// Columns or rows from the first to before the last.
struct Stretch {
    int32_t start, end;
};

} // namespace

/// The nearer to the middle of a domain, the likelier.
static void AddDistanceToProbabilityTable(std::vector<int32_t>& probabilities, int32_t width, WorldCoordinates center,
                                          int32_t domainSize)
{
    for (int32_t i = 0; i < static_cast<int32_t>(probabilities.size()); ++i) {
        // The weight is at least 1, so no tile is ruled out here. With a size of 10 the centre
        // gets 5 * 5 * 5 = 125, a tile next to it 64, and from four tiles away on it is 1.
        const int32_t weight = std::max(1, domainSize / 2 - ChebyshevDistance(WorldCoordinates::FromIndex(i, width), center));
        probabilities[i] = std::max(probabilities[i], weight * weight * weight);
    }
}

// The total weight of the rectangle is the exclusive upper limit for the value given to
// IndexForProbabilityValueInRange. Both need the same table and stretches.
static int32_t CalculateProbabilityInRange(const std::vector<int32_t>& probabilities, int32_t width, Stretch columns,
                                           Stretch rows)
{
    int32_t sum = 0;
    for (int32_t y = rows.start; y < rows.end; ++y)
        for (int32_t x = columns.start; x < columns.end; ++x) sum += probabilities[WorldCoordinates::ToIndex(x, y, width)];
    return sum;
}

// Goes row by row and stops at the first tile whose running sum exceeds the value, so heavier
// tiles are hit more often. With weights 1, 8 and 1 the value 0 gives the first tile, 1 to 8 the
// second and 9 the third. A value not below the total throws.
static int32_t IndexForProbabilityValueInRange(const std::vector<int32_t>& probabilities, int32_t width, int32_t value,
                                               Stretch columns, Stretch rows)
{
    int32_t sum = 0;
    for (int32_t y = rows.start; y < rows.end; ++y)
        for (int32_t x = columns.start; x < columns.end; ++x) {
            const int32_t index = WorldCoordinates::ToIndex(x, y, width);
            if (value < (sum += probabilities[index])) return index;
        }
    throw DerevuvoException(Format("Could not find index for value {0}", value));
}

// Draws a square for each player and then a weighted tile inside it. Later steps take the position
// in the returned list as the player's number, so it must not be reordered.
MapGenerator::Indices MapGenerator::GeneratePlayerCapitalPositions(int32_t width, int32_t playerCount)
{
    const Domains domains(width, playerCount);
    if (domains.size < MINIMUM_DOMAIN_SIZE)
        throw DerevuvoException(Format("Domain size {0} is too small to allow for an isolated capital for all {1} players",
                                       domains.size, playerCount));

    Indices blocks;
    std::vector<int32_t> probabilities(static_cast<size_t>(width) * width);
    for (int32_t y = 0; y < domains.perSide; ++y)
        for (int32_t x = 0; x < domains.perSide; ++x) {
            const WorldCoordinates center(domains.Start(x) + domains.size / 2, domains.Start(y) + domains.size / 2);
            AddDistanceToProbabilityTable(probabilities, width, center, domains.size);
            blocks.push_back(static_cast<int32_t>(blocks.size()));
        }

    const int32_t margin = domains.size >= DESIRED_DOMAIN_SIZE ? 2 : 1;
    const auto inside = [&](int32_t place) {
        const int32_t start = domains.Start(place);
        // Capitals of adjoining squares end up at least 5 tiles apart with margin 2, and 3 with
        // margin 1. The limits 2 and width - 2 leave two tiles to the edge, which
        // GenerateMapFromNoise needs when it marks the four neighbours unchecked.
        return Stretch{std::max(2, start + margin), std::min(width - 2, start + domains.size - margin)};
    };
    Indices capitals;
    for (int32_t player = 0; player < playerCount; ++player) {
        const auto place = blocks.begin() + random.Next(static_cast<int32_t>(blocks.size()));
        const Stretch columns = inside(*place % domains.perSide), rows = inside(*place / domains.perSide);
        // Erased only after both stretches were read through place, which is invalid afterwards.
        // There are at least as many squares as players, so the list doesn't run out.
        blocks.erase(place);
        const int32_t total = CalculateProbabilityInRange(probabilities, width, columns, rows);
        const int32_t index = IndexForProbabilityValueInRange(probabilities, width, random.Next(total), columns, rows);
        Log::Verbose("{0} Adding capital at {1}, {2} for player {3}", LOG_PREFIX, index % width, index / width, player);
        capitals.push_back(index);
    }
    return capitals;
}

static bool IsWithinRangeOfIndices(WorldCoordinates coordinates, const std::vector<int32_t>& indices, int32_t width,
                                   int32_t range)
{
    return std::ranges::any_of(indices, [&](int32_t index) {
        return ChebyshevDistance(coordinates, WorldCoordinates::FromIndex(index, width)) <= range;
    });
}

/// A way of land that strays on its way to the tile.
void MapGenerator::AddLandIndicesBetweenTiles(WorldCoordinates from, int32_t toIndex, Mask& land, int32_t width)
{
    // The way strays at random, so its length needs a limit.
    constexpr int32_t MOST_STEPS = 1000;
    const WorldCoordinates to = WorldCoordinates::FromIndex(toIndex, width);
    const auto step = [&](int32_t place, int32_t distance) {
        int32_t direction = distance > 0 ? 1 : -1;
        // On an axis that already fits, the way sways by one tile: from (4, 4) to (7, 4) a move
        // along both leads to (5, 3) or (5, 5).
        if (distance == 0) direction = RandomGeneratorUtils::Value(random) > 0.5f ? 1 : -1;
        return std::clamp(place + direction, 0, width - 1);
    };
    for (int32_t steps = 0; steps < MOST_STEPS && from != to; ++steps) {
        land[from.ToIndex(width)] = true;
        const WorldCoordinates distance = to - from;
        // Stops beside the target without marking it; GenerateMapFromNoise marks all capitals and
        // suburbs as land later.
        if (MapDataExtensions::ManhattanDistance(from, to) == 1) return;
        const int32_t move = random.Next(1, 4); // 1 goes along x, 2 along y, 3 along both
        if (move != 2) from.x = step(from.x, distance.x);
        if (move != 1) from.y = step(from.y, distance.y);
    }
}

/// The nearest free tile in a ring around the capital, at least three steps away; -1 when there is none.
int32_t MapGenerator::FindSuburb(WorldCoordinates capital, const Indices& capitals, const Indices& suburbs, int32_t width)
{
    Indices candidates;
    // Width 16 gives a limit of 9.6, so the rings from 3 to 9 are tried.
    for (int32_t radius = 3; static_cast<float>(width) * 0.6f > static_cast<float>(radius); ++radius) {
        for (int32_t y = std::max(capital.y - radius, 1); y <= std::min(capital.y + radius, width - 2); ++y)
            for (int32_t x = std::max(capital.x - radius, 1); x <= std::min(capital.x + radius, width - 2); ++x) {
                const WorldCoordinates place(x, y);
                // Only the ring itself is looked at, since nearer tiles have already failed. The
                // range of 2 keeps three steps to every capital and suburb.
                if (ChebyshevDistance(place, capital) == radius && !IsWithinRangeOfIndices(place, capitals, width, 2) &&
                    !IsWithinRangeOfIndices(place, suburbs, width, 2))
                    candidates.push_back(place.ToIndex(width));
            }
        if (!candidates.empty()) return candidates[random.Next(static_cast<int32_t>(candidates.size()))];
    }
    return -1;
}

/// Adds others' suburbs and capitals, the nearest first, to a player that has too few suburbs of its own.
static void ConnectToOthers(std::vector<int32_t>& list, int32_t capitalIndex, const std::vector<int32_t>& suburbs,
                            const std::vector<int32_t>& capitals, int32_t suburbCount, int32_t player, int32_t width)
{
    Log::Verbose("Only managed to make {0} of {1} unique suburbs for player {2}, connecting to other players suburbs and/or "
                 "capitals",
                 list.size(), suburbCount, player);
    const WorldCoordinates capital = WorldCoordinates::FromIndex(capitalIndex, width);
    for (int32_t i = 0; i < suburbCount; ++i) {
        // Two tiles are at most width - 1 apart, so the first allowed place always beats this
        // start value.
        int32_t nearest = -1, leastDistance = width;
        for (const auto* places : {&suburbs, &capitals})
            for (const int32_t place : *places) {
                const int32_t distance = ChebyshevDistance(capital, WorldCoordinates::FromIndex(place, width));
                // At equal distance the earlier place stays, and suburbs are looked at before
                // capitals.
                if (place == capitalIndex || distance >= leastDistance || std::ranges::find(list, place) != list.end()) continue;
                nearest = place;
                leastDistance = distance;
            }
        if (nearest < 0) {
            Log::Error("Only managed to find a total of {0} of {1} suburbs for player {2}", list.size(), suburbCount, player);
            return;
        }
        list.push_back(nearest);
    }
}

// Chooses the suburbs of all players, then marks the strips of land that join them to their
// capitals. The result holds only newly made suburbs; places borrowed through ConnectToOthers just
// shape the strips.
MapGenerator::Indices MapGenerator::GenerateSuburbs(const GameState& gameState, const Indices& capitals, int32_t suburbCount,
                                                    Mask& land)
{
    Indices all;
    if (suburbCount == 0) {
        Log::Verbose("Created 0 suburbs");
        return all;
    }
    const int32_t width = gameState.Map.width;
    std::vector<Indices> suburbs(capitals.size());
    // Goes round by round, so each player has had a try at a first suburb before anyone gets a
    // second.
    for (int32_t pass = 0; pass < suburbCount; ++pass)
        for (size_t player = 0; player < capitals.size(); ++player) {
            const WorldCoordinates capital = WorldCoordinates::FromIndex(capitals[player], width);
            const int32_t suburb = FindSuburb(capital, capitals, all, width);
            if (suburb < 0) continue;
            suburbs[player].push_back(suburb);
            all.push_back(suburb);
            const WorldCoordinates place = WorldCoordinates::FromIndex(suburb, width);
            Log::Verbose("{0} Added suburb for {1} : {4} at {2}, distance {3}", LOG_PREFIX, player, place,
                         ChebyshevDistance(capital, place), gameState.PlayerStates[player].tribe);
        }

    // Needs a loop of its own, because ConnectToOthers chooses among the finished suburbs of all
    // players.
    for (size_t player = 0; player < capitals.size(); ++player) {
        Indices& list = suburbs[player];
        if (static_cast<int32_t>(list.size()) != suburbCount)
            ConnectToOthers(list, capitals[player], all, capitals, suburbCount, static_cast<int32_t>(player), width);
        WorldCoordinates center = WorldCoordinates::FromIndex(capitals[player], width);
        for (const int32_t place : list) center = center + WorldCoordinates::FromIndex(place, width);
        // The mean of the capital and its list, hence the + 1: (4, 4), (8, 4) and (6, 10) add up
        // to (18, 18) and give (6, 6). With an empty list it is the capital itself, and nothing is
        // marked.
        center = center / (static_cast<int32_t>(list.size()) + 1);
        AddLandIndicesBetweenTiles(center, capitals[player], land, width);
        for (const int32_t place : list) AddLandIndicesBetweenTiles(center, place, land, width);
    }
    return all;
}

// Drops the index itself too, so a drawn spot can't come up again. With range 2 the spots left are
// at least three tiles away.
static void RemoveIndicesNearIndex(std::vector<int32_t>& indices, int32_t index, int32_t width, int32_t range)
{
    const WorldCoordinates center = WorldCoordinates::FromIndex(index, width);
    std::erase_if(indices, [&](int32_t i) { return ChebyshevDistance(WorldCoordinates::FromIndex(i, width), center) <= range; });
}

// The list must already hold the capitals and suburbs, as new cities keep their distance only from
// what is in it. A count of zero or less adds none, and fewer are added when the spots run out.
void MapGenerator::GeneratePreTerrainCities(const MapData& map, Indices& cities, int32_t cityCount)
{
    Indices spots;
    for (int32_t y = 1; y <= map.height - 2; ++y)
        for (int32_t x = 1; x <= map.width - 2; ++x) spots.push_back(MapDataExtensions::GetIndexUnsafe(map, x, y));
    for (const int32_t city : cities) RemoveIndicesNearIndex(spots, city, map.width, 2);
    for (; cityCount > 0 && !spots.empty(); --cityCount) {
        const int32_t city = spots[random.Next(static_cast<int32_t>(spots.size()))];
        Log::Verbose("{0} Added city at {1}", LOG_PREFIX, WorldCoordinates::FromIndex(city, map.width));
        cities.push_back(city);
        RemoveIndicesNearIndex(spots, city, map.width, 2);
    }
}

MapGenerator::Noise MapGenerator::GenerateNoise(const Mask& land, float wetness)
{
    Noise noise(land.size());
    for (size_t i = 0; i < noise.size(); ++i) {
        const float value = RandomGeneratorUtils::Value(random);
        // Land is squeezed into the range from wetness to 1: with wetness 0.4 a value of 0.5
        // becomes 0.6 * 0.5 + 0.4 = 0.7. Land or not, each tile takes one draw, so the mask
        // doesn't shift the random sequence.
        noise[i] = land[i] ? (1 - wetness) * value + wetness : value;
    }
    return noise;
}

void MapGenerator::SmoothNoise(int32_t width, int32_t height, Noise& noise, const Mask& land, int32_t iterations,
                               float surroundingSpaceValue)
{
    Noise smooth(noise.size());
    for (; iterations > 0; --iterations) {
        for (int32_t y = 0; y < height; ++y)
            for (int32_t x = 0; x < width; ++x) {
                const int32_t index = WorldCoordinates::ToIndex(x, y, width);
                float sum = 0;
                for (int32_t nearY = y - 1; nearY <= y + 1; ++nearY)
                    for (int32_t nearX = x - 1; nearX <= x + 1; ++nearX) {
                        const WorldCoordinates near(nearX, nearY);
                        // Tiles outside the map count too, so surroundingSpaceValue pulls the edge
                        // towards land or water. If it is 0, a corner among values of 0.9 drops to
                        // 4 * 0.9 / 9 = 0.4.
                        sum += near.IsValid(width, height) ? noise[near.ToIndex(width)] : surroundingSpaceValue;
                    }
                // Fixed land keeps its noise but still counts for its neighbours. Writing into a
                // second table lets the whole pass read old values.
                smooth[index] = land[index] ? noise[index] : sum / 9;
            }
        std::swap(noise, smooth);
    }
}

/// One pass in the order of the map: a capital looks at neighbours that are partly still water.
void MapGenerator::SetTerrainFromNoise(GameState& gameState, const Noise& noise, const Indices& cities, const Indices& capitals,
                                       const Mask& land, float wetness, float percentShallows)
{
    MapData& map = gameState.Map;
    Noise sorted = noise;
    Sort(std::span(sorted));
    // Levels come from ranks, not from fixed heights, so smoothing doesn't shift the share of
    // water. For 121 tiles, wetness 0.5 gives index 60 and percentShallows 0.25 gives 0.75 * 60 =
    // 45: if all values differ, 60 tiles lie below the water level and 45 of them below the ocean
    // level.
    const int32_t waterIndex = MathUtils::RoundHalfEven(static_cast<float>(noise.size() - 1) * wetness);
    const int32_t oceanIndex = MathUtils::RoundHalfEven((1 - percentShallows) * static_cast<float>(waterIndex));
    const float waterLevel = sorted.at(waterIndex), oceanLevel = sorted.at(oceanIndex);

    Mask isCity(noise.size());
    for (const int32_t city : cities) isCity[city] = true;
    for (size_t i = 0; i < map.tiles.size(); ++i) {
        TileData& tile = map.tiles[i];
        if (isCity[i]) {
            const auto capital = std::ranges::find(capitals, static_cast<int32_t>(i));
            if (capital != capitals.end())
                SetTileAsCapital(gameState, gameState.PlayerStates[capital - capitals.begin()], tile);
            else
                SetTileAsCity(tile);
        } else if (noise[i] < waterLevel) {
            const bool isOcean = noise[i] < oceanLevel;
            tile.terrain = isOcean ? TerrainData::Type::Ocean : TerrainData::Type::Water;
            tile.altitude = isOcean ? -2 : -1;
        } else {
            tile.terrain = TerrainData::Type::Field;
            tile.altitude = 1;
        }
    }
    // Comes after the levels, so strips and cities are land however low their noise is. The map
    // can therefore hold less water than wetness asks for.
    for (size_t i = 0; i < map.tiles.size(); ++i)
        if (land[i]) map.tiles[i].terrain = TerrainData::Type::Field, map.tiles[i].altitude = 1;
}

// The valid spots are read from the finished terrain just once, so each new city has to strike out
// its own surroundings.
void MapGenerator::AddPostTerrainCities(MapData& map, int32_t maxCityCount)
{
    Indices spots = GetAllValidCitySpotIndices(map);
    for (; maxCityCount > 0 && !spots.empty(); --maxCityCount) {
        const int32_t city = spots[random.Next(static_cast<int32_t>(spots.size()))];
        SetTileAsCity(map.tiles[city]);
        RemoveIndicesNearIndex(spots, city, map.width, 2);
    }
}

void MapGenerator::GenerateMapFromNoise(GameState& gameState, const MapGeneratorSettings& settings)
{
    MapData& map = gameState.Map;
    const int32_t players = gameState.PlayerCount();
    Log::Verbose("{0} Generating player capitals..", LOG_PREFIX);
    const Indices capitals = GeneratePlayerCapitalPositions(map.width, players);
    // Cities lie at least three tiles apart, so about a third of the width fits along a side:
    // width 16 gives 5, and with 4 players 25 - 4 = 21 slots remain.
    const auto slotsPerSide = static_cast<int32_t>(static_cast<float>(map.width) * 0.33f);
    const int32_t slots = slotsPerSide * slotsPerSide - players;
    const auto cityMax = static_cast<int32_t>(settings.postTerrainCityDensity * static_cast<float>(slots));
    Log::Verbose("{0} Will attempt to add another {1} cities apart from capitals, max {2}", LOG_PREFIX, cityMax, slots);

    Mask land(map.tiles.size());
    // The division drops the rest, so 10 cities for 4 players allow 2 suburbs each. minSuburbCount
    // is applied last and wins over both other limits.
    const int32_t suburbCount = std::max(settings.minSuburbCount, std::min(settings.maxSuburbCount, cityMax / players));
    Log::Verbose("{0} Generating {1} player suburbs..", LOG_PREFIX, suburbCount);
    const Indices suburbs = GenerateSuburbs(gameState, capitals, suburbCount, land);
    Log::Verbose("{0} Generating player capitals..", LOG_PREFIX);

    Indices cities = capitals;
    cities.insert(cities.end(), suburbs.begin(), suburbs.end());
    const int32_t freeSlots = slots - static_cast<int32_t>(suburbs.size());
    const auto preCount = static_cast<int32_t>(settings.preTerrainCityDensity * static_cast<float>(freeSlots));
    GeneratePreTerrainCities(map, cities, preCount);
    for (const int32_t city : cities) land[city] = true;

    // Tiles beside a capital start with raised noise but aren't fixed. Smoothing and terrain use
    // land instead of this copy, so they can still turn into water.
    Mask noiseLand = land;
    for (const int32_t capital : capitals)
        for (const int32_t neighbor : {capital + 1, capital - 1, capital + map.width, capital - map.width})
            noiseLand[neighbor] = true;
    Log::Verbose("{0} Generating land noise...", LOG_PREFIX);
    Noise noise = GenerateNoise(noiseLand, settings.wetness);
    Log::Verbose("{0} Smoothing land...", LOG_PREFIX);
    SmoothNoise(map.width, map.height, noise, land, settings.smoothIterations, settings.surroundingSpaceValue);
    Log::Verbose("{0} Generating terrain from noise data...", LOG_PREFIX);
    SetTerrainFromNoise(gameState, noise, cities, capitals, land, settings.wetness, settings.shallowPercentOfWater);
    Log::Verbose("{0} Generating post terrain cities...", LOG_PREFIX);
    AddPostTerrainCities(map, cityMax - preCount);
    Log::Verbose("{0} Expanding climates...", LOG_PREFIX);
    AddClimates(gameState, settings);
}
