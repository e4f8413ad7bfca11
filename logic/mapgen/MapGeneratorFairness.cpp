/*
 * Measures how evenly a map treats its players. From each capital a breadth-first walk of up to
 * four steps gathers the tiles open to the tribe's first movements, and finds, open tiles and
 * foreign tiles are turned into one rating. RateCapitals divides the highest rating by the lowest
 * and counts the locked capitals. The map is only read, so start tiles, cities and owners have to
 * be set before.
 */
#include "logic/data/GameLogicData.h"
#include "logic/mapgen/MapGenerator.h"
#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"

#include <array>
#include <limits>

constexpr int32_t MOST_STEPS = 4; // from the capital

/// What is found on one tile is worth the more, the nearer it lies.
static float RateFinds(const TileData& tile, float steps)
{
    using enum ImprovementData::Type;
    if (tile.HasImprovement(Ruin) || tile.HasImprovement(LightHouse)) return 20 / steps;
    // A city without an owner at two steps adds 100 / 2 = 50, an owned one at four steps takes
    // away 50 / 4 = 12.5. Steps must not be 0, so the walk leaves its first tile unrated.
    if (tile.HasImprovement(City)) return (tile.owner != 0 ? -50 : 100) / steps;
    return 0;
}

/// Without water beside the capital no port can be built, and without another city on its island no border ever reaches the sea.
/// Mountains and whatever else is closed at first can be walked later.
static bool IsShutIn(const TileData& capital, const MapData& map)
{
    if (std::ranges::any_of(MapDataExtensions::GetTileNeighbors(map, capital.coordinates), &TileData::IsWater)) return false;
    std::vector<const TileData*> island{&capital};
    std::vector<bool> isVisited(map.tiles.size());
    isVisited[capital.coordinates.ToIndex(map.width)] = true;
    for (size_t i = 0; i < island.size(); ++i)
        for (const TileData* neighbor : MapDataExtensions::GetTileNeighbors(map, island[i]->coordinates)) {
            if (neighbor->IsWater() || isVisited[neighbor->coordinates.ToIndex(map.width)]) continue;
            if (neighbor->HasImprovement(ImprovementData::Type::City)) return false;
            isVisited[neighbor->coordinates.ToIndex(map.width)] = true;
            island.push_back(neighbor);
        }
    return true;
}

MapGenerator::CityRating MapGenerator::GetCityRating(const TileData& tile, const GameState& state,
                                                     const PlayerState* owningPlayer)
{
    constexpr int32_t SIDE = 2 * MOST_STEPS + 1;
    const GameLogicData& data = state.GetGameLogicData();
    const TribeData* tribe = owningPlayer ? data.TryGetData(owningPlayer->tribe) : nullptr;
    const std::vector<const TerrainData*> movements =
        tribe ? data.GetMovementsWithUnlockedTeck(tribe->startingTech) : std::vector<const TerrainData*>();
    const uint8_t playerId = owningPlayer ? owningPlayer->Id : PlayerState::NO_PLAYER_ID;

    CityRating result;
    std::array<bool, SIDE * SIDE> isVisited{}; // nothing lies farther away
    const auto visit = [&](const TileData& found) -> bool& {
        const WorldCoordinates offset = found.coordinates - tile.coordinates;
        // Offsets from -4 to 4 are moved to 0 to 8 to fit the 9 by 9 table: (-4, 4) becomes (0,
        // 8), index 72.
        return isVisited[WorldCoordinates(offset.x + MOST_STEPS, offset.y + MOST_STEPS).ToIndex(SIDE)];
    };
    visit(tile) = true;
    result.visited.emplace_back(tile.coordinates, 0);
    std::vector<float> scores; // in the order of the walk
    // The list grows while it is walked: the nearest tiles come first.
    for (size_t i = 0; i < result.visited.size(); ++i) {
        // Copied, not referenced, because emplace_back below can move the list to new storage.
        const auto [coordinates, steps] = result.visited[i];
        // Past the first entry, 0 steps mark a closed tile: it stays in the list but is neither
        // rated nor walked through.
        if (steps == 0 && i > 0) continue;
        const TileData& current = *MapDataExtensions::GetTile(state.Map, coordinates);
        scores.push_back(steps > 0 ? RateFinds(current, static_cast<float>(steps)) : 0);
        if (steps > 0) ++(current.owner != 0 && current.owner != playerId ? result.enemy : result.walkable);
        if (steps == MOST_STEPS) continue;
        for (const TileData* neighbor : MapDataExtensions::GetTileNeighbors(state.Map, coordinates)) {
            // Marks the tile and tells whether it was marked before. The first visit comes by a
            // shortest way, so later ones can be dropped.
            if (std::exchange(visit(*neighbor), true)) continue;
            const bool isOpen = !tribe || neighbor->CanBeAccessedWithMovements(state, movements);
            result.visited.emplace_back(neighbor->coordinates, isOpen ? steps + 1 : 0);
        }
    }

    float sum = 0;
    // Float sums depend on their order, so adding from the near end could change the last digits
    // of a rating.
    for (size_t i = scores.size(); i-- > 0;) sum = scores[i] + sum;
    result.rating = sum + 100 + static_cast<float>(result.walkable) * 0.25f + static_cast<float>(result.enemy) / -3;
    // Few open tiles cost extra: 90 for none, 27 for one, 18 for two, 9 for three. Three open
    // tiles and nothing else give 100 + 0.75 - 9 = 91.75.
    if (result.walkable == 0)
        result.rating -= 90;
    else if (result.walkable <= 3)
        result.rating += static_cast<float>((4 - result.walkable) * -9);
    result.isLocked = result.walkable == 0 || IsShutIn(tile, state.Map);
    return result;
}

MapGenerator::Fairness MapGenerator::RateCapitals(const GameState& state)
{
    constexpr float UNPLAYABLE = -1000;
    float lowest = std::numeric_limits<float>::max(), highest = std::numeric_limits<float>::lowest();
    int32_t lockedCapitals = 0;
    for (const PlayerState& player : state.PlayerStates) {
        if (player.Id == PlayerState::NATURE_PLAYER_ID) continue;
        const TileData* capital = MapDataExtensions::GetTile(state.Map, player.startTile);
        // One capital that is absent or not its player's own settles the result for the whole map;
        // -1000 is a mark, not a ratio.
        if (!capital || !capital->HasImprovement(ImprovementData::Type::City) || capital->owner != player.Id)
            return {UNPLAYABLE, 0};
        const CityRating rating = GetCityRating(*capital, state, &player);
        lowest = std::min(lowest, rating.rating);
        highest = std::max(highest, rating.rating);
        lockedCapitals += rating.isLocked;
    }
    // Keeps the divisor above zero. Ratings of 120 and 80 give 1.5, while 120 and -5 give about
    // 120000.
    if (lowest <= 0) lowest = 0.001f;
    const float inequality = highest / lowest;
    Log::Spam("Map Inequality {0}, highest {1}, lowest {2}", inequality, highest, lowest);
    return {inequality, lockedCapitals};
}

float MapGenerator::GetInequality(const GameState& state) { return RateCapitals(state).inequality; }
