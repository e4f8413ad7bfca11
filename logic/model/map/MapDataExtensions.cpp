/*
 * Answers questions that need the whole map: distances to its edge, sizes that suit a number of
 * players, counts, the nearest city, and names for cities. The counts go through CountTiles, so
 * each costs a full pass over the tiles. Both ways of making a name take their numbers from
 * CityNameSeed, first from the coordinates and then from the number before. Nothing here changes
 * the map.
 */
#include "logic/model/map/MapDataExtensions.h"

#include "backend/records/MapSize.h"
#include "base/Text.h"
#include "logic/mapgen/QuenLanguage.h"
#include "logic/model/GameState.h"

#include <cmath>
#include <limits>

namespace {

template<class F> int32_t CountTiles(const MapData& map, F&& isWanted)
{
    return static_cast<int32_t>(std::count_if(map.tiles.begin(), map.tiles.end(), isWanted));
}

} // namespace

int32_t MapDataExtensions::DistanceToEdgeX(const MapData& map, WorldCoordinates c)
{
    // On a map 11 wide, x = 3 gives min(11, 3, 7) = 3. A tile on the edge has 0, and a place off
    // the map gets a negative number.
    return std::min({int32_t(map.width), c.x, map.width - 1 - c.x});
}

int32_t MapDataExtensions::DistanceToEdgeY(const MapData& map, WorldCoordinates c)
{
    return std::min({int32_t(map.height), c.y, map.height - 1 - c.y});
}

int32_t MapDataExtensions::DistanceToEdge(const MapData& map, WorldCoordinates c)
{
    return std::min({int32_t(map.width), DistanceToEdgeX(map, c), DistanceToEdgeY(map, c)});
}

int32_t MapDataExtensions::GetMinimumMapSize(int32_t playerCount)
{
    // Players are laid out as a square with 3 tiles for each along a side: for 5 players the root
    // is rounded up to 3, which gives 3 * 3 + 2 = 11 before ClampedMapWidth has the last word.
    return MapSizeExtensions::ClampedMapWidth(static_cast<int32_t>(std::ceil(std::sqrt(playerCount))) * 3 + 2, false);
}

int32_t MapDataExtensions::GetMaximumOpponentCountForMapSize(int32_t mapWidth, MapPreset mapPreset)
{
    if (mapPreset == MapPreset::Pangea || mapPreset == MapPreset::Continents) {
        if (mapWidth <= MapSizeExtensions::TINY) return 3;
        if (mapWidth <= MapSizeExtensions::SMALL) return 6;
        return mapWidth <= MapSizeExtensions::NORMAL ? 8 : 17;
    }
    const int32_t blocks = mapWidth / 3;
    // One block of 3 by 3 tiles is reckoned for each player, less one for the player who has the
    // opponents: width 16 gives 5 * 5 - 1 = 24. Narrow maps still allow 3.
    return mapWidth == MapSizeExtensions::ANY ? 15 : std::max(3, blocks * blocks - 1);
}

int32_t MapDataExtensions::GetCityUnitCount(const MapData& map, WorldCoordinates city)
{
    // A unit counts for its home wherever it stands on the map.
    return CountTiles(map, [&](const TileData& tile) { return tile.unit && tile.unit->home == city; });
}

bool MapDataExtensions::CanSupportMoreUnits(const TileData& cityTile, const GameState& state)
{
    // Equality is enough, so a city of level 2 with 2 units may take a third, but no fourth. The
    // tile must hold an improvement, as this is not checked here.
    return cityTile.improvement->level >= GetCityUnitCount(state.Map, cityTile.coordinates);
}

int32_t MapDataExtensions::CountCities(const GameState& state)
{
    return CountTiles(state.Map, [](const TileData& tile) { return tile.HasImprovement(ImprovementData::Type::City); });
}

int32_t MapDataExtensions::CountPlayerUnitsWithinOpponentBorders(const MapData& map, uint8_t playerId, uint8_t opponentId)
{
    return CountTiles(
        map, [&](const TileData& tile) { return tile.owner == opponentId && tile.unit && tile.unit->owner == playerId; });
}

int32_t MapDataExtensions::GetNumberOfFrozenTilesOwnedByPlayer(const GameState& state, uint8_t playerId)
{
    return CountTiles(state.Map, [&](const TileData& tile) { return tile.owner == playerId && tile.IsFrozen(); });
}

int32_t MapDataExtensions::CountIceTiles(const GameState& state)
{
    return CountTiles(state.Map, [](const TileData& tile) { return tile.IsFrozen(); });
}

WorldCoordinates MapDataExtensions::ClosestCity(const MapData& map, WorldCoordinates origin, uint8_t owner)
{
    WorldCoordinates closest = WorldCoordinates::NULL_COORDINATES;
    int32_t least = std::numeric_limits<int32_t>::max();
    for (const TileData& tile : map.tiles) {
        if (tile.owner != owner || !tile.HasImprovement(ImprovementData::Type::City)) continue;
        // The squared distance gives the same order as the real one and needs no root. A city on
        // the origin itself has 0 and wins.
        const int32_t distance = (tile.coordinates - origin).SqrMagnitude();
        // Of equally near cities the first in the order of the map stays, which is the
        // southernmost and then the westernmost.
        if (distance < least) least = distance, closest = tile.coordinates;
    }
    return closest;
}

int32_t MapDataExtensions::GetCityPotential(const GameState& state, const TileData& cityTile, const PlayerState& player)
{
    if (!cityTile.HasImprovement(ImprovementData::Type::City)) return 0;
    const ImprovementState& city = *cityTile.improvement;
    int32_t potential = 10 * city.level;
    // A level 2 city with 3 free resources that the player knows of gets 20 + 30 = 50. The city's
    // own tile is in the area but adds nothing, since it holds an improvement.
    for (const TileData* tile : GetArea(state.Map, cityTile.coordinates, city.borderSize, true, true))
        if (!tile->improvement && tile->GetResource(state, player.Id)) potential += 10;
    return potential;
}

// ---- Names of cities

template<class... Keys> static int32_t CityNameSeed(const GameState& state, Keys... keys)
{
    // The range starts at 0 because callers use the number with % to pick a length or an index,
    // which must not be negative.
    return state.RandomHash().Range(0, std::numeric_limits<int32_t>::max(), keys...);
}

static bool HasOtherCityNamed(const MapData& map, std::string_view name, WorldCoordinates coordinates)
{
    // The city's own tile is left out, so a city that already bears the name does not clash with
    // itself.
    return std::ranges::any_of(map.tiles, [&](const TileData& tile) {
        return tile.HasImprovement(ImprovementData::Type::City) && tile.improvement->name == name &&
               tile.coordinates != coordinates;
    });
}

std::string MapDataExtensions::GenerateCityName(const GameState& state, WorldCoordinates coordinates, const TribeData& tribe,
                                                SkinType skin)
{
    constexpr int32_t MOST_WORDS = 20; // a language may have fewer than there are cities
    int32_t seed = CityNameSeed(state, coordinates.x, coordinates.y);
    std::string name = QuenLanguage::MakeWord(state.Version, tribe.type(), skin, 0, seed);
    // The first word and up to 19 more are tried. If all are taken, the last one is used although
    // another city has it.
    for (int32_t words = 1; words < MOST_WORDS && HasOtherCityNamed(state.Map, name, coordinates); ++words) {
        // Each seed is made from the one before; with the coordinates alone every try would give
        // the same word.
        seed = CityNameSeed(state, seed);
        name = QuenLanguage::MakeWord(state.Version, tribe.type(), skin, 0, seed);
    }
    return name;
}

std::string MapDataExtensions::GenerateCityName(const GameState& state, WorldCoordinates coordinates, std::string_view language)
{
    constexpr int32_t MOST_SYLLABLES = 100; // a language may have none that a name can begin with
    const std::vector<std::string> syllables = Split(language, ',');
    int32_t number = CityNameSeed(state, coordinates.x, coordinates.y);
    // Gives 3 to 7 letters: the number 12 gives 12 % 5 + 3 = 5. It is a goal, not a limit, as the
    // last syllable may go beyond it.
    const size_t length = number % 5 + 3;
    std::string name;
    for (int32_t i = 0; i < MOST_SYLLABLES && CountLetters(name) < length; ++i) {
        number = CityNameSeed(state, number);
        name += syllables[number % syllables.size()];
        // Only the first syllable can cause this, and the name then starts anew. The try still
        // counts towards MOST_SYLLABLES, so the name may end up short or empty.
        if (name.starts_with(' ') || name.starts_with('-')) name.clear();
    }
    return RaiseFirstLetter(name);
}
