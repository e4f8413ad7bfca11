/*
 * Turns the square around a tile into a grid of flags, then spreads step counts over it from the
 * unseen cells outwards. PopulateLookup has to run first, because PopulateFogDistanceMap reads its
 * flags and not the tiles. The adapter is asked about bridge cells alone, and it needs the same
 * center and radius as the lookup, since cells reach it as bare indexes.
 */
#include "logic/paths/FastPath.h"

#include "logic/data/DataExtensions.h"
#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/paths/PathFinder.h"
#include "logic/queries/TileDataExtensions.h"

namespace FastPath {

namespace {

// Larger than a distance can get: with at most 499 cells taken from the queue, the longest chain
// ends at 499.
constexpr int32_t NO_FOG = 1000;
constexpr size_t MOST_CELLS = 499; // from which the search goes on

LookupFlags Look(const TileData& tile, const std::vector<const TerrainData*>& allowedTerrain, uint8_t playerId,
                 const GameState& state)
{
    LookupFlags flags = LookupFlags::Valid;
    if (!tile.GetExplored(playerId)) flags = flags | LookupFlags::Fog;
    bool isPassable = tile.HasImprovement(ImprovementData::Type::City);
    // Whether a bridge can be entered depends on the side, so its terrain is not judged here and
    // the adapter decides later. A city makes the tile passable whatever lies beneath.
    if (TileDataExtensions::HasImprovementAbility(tile, ImprovementAbility::Type::Bridge, state))
        flags = flags | LookupFlags::CheckFromTo;
    else
        isPassable |= DataExtensions::Contains(allowedTerrain, tile.terrain);
    return isPassable ? flags | LookupFlags::CanMoveOver | LookupFlags::CanEndMoveOn : flags;
}

} // namespace

TemporaryPathFinderAdapter::TemporaryPathFinderAdapter(PathFinderSettings settings, WorldCoordinates center, int32_t radius)
    : settings(std::move(settings)), topLeftTile(center.x - radius, center.y - radius), width(2 * radius + 1)
{}

bool TemporaryPathFinderAdapter::CanMoveFromTo(int32_t fromCell, int32_t toCell) const
{
    const auto tileOf = [&](int32_t cell) {
        return MapDataExtensions::GetTile(settings.gameState->Map, topLeftTile + WorldCoordinates::FromIndex(cell, width));
    };
    const TileData *from = tileOf(fromCell), *to = tileOf(toCell);
    return from && to && PathFinder::IsTileAccessible(*to, *from, settings);
}

void PopulateLookup(std::span<LookupFlags> lookup, WorldCoordinates center, int32_t radius,
                    const std::vector<const TerrainData*>& allowedTerrain, uint8_t playerId, const GameState& state)
{
    const int32_t width = 2 * radius + 1;
    if (lookup.size() != size_t(width) * width) throw std::invalid_argument("Invalid lookup size");
    for (int32_t cell = 0; cell < width * width; ++cell) {
        // With center (10, 10) and radius 2 the width is 5: cell 0 is (8, 8), cell 12 the center
        // and cell 24 (12, 12).
        const WorldCoordinates place = center - WorldCoordinates(radius, radius) + WorldCoordinates::FromIndex(cell, width);
        const TileData* tile = MapDataExtensions::GetTile(state.Map, place);
        lookup[cell] = tile ? Look(*tile, allowedTerrain, playerId, state) : LookupFlags::None;
    }
}

void PopulateFogDistanceMap(std::span<int32_t> distanceMap, std::span<const LookupFlags> lookup, int32_t width,
                            const TemporaryPathFinderAdapter& adapter)
{
    if (distanceMap.size() != lookup.size())
        throw std::invalid_argument("Cannot populate fogDistanceMap, distanceMap and lookup are not equal size");
    const auto cells = static_cast<int32_t>(lookup.size());
    std::vector<int32_t> queue;
    for (int32_t cell = 0; cell < cells; ++cell) {
        const bool isFog = Has(lookup[cell], LookupFlags::Valid | LookupFlags::Fog);
        distanceMap[cell] = isFog ? 0 : NO_FOG;
        if (isFog) queue.push_back(cell);
    }
    constexpr WorldCoordinates STEPS[]{{0, 1}, {0, -1}, {1, 0}, {-1, 0}, {-1, 1}, {1, 1}, {-1, -1}, {1, -1}};
    // Every step counts one and the queue is first in, first out, so the first distance a cell
    // gets is its smallest and no cell is queued twice.
    for (size_t taken = 0; taken < queue.size() && taken < MOST_CELLS; ++taken) {
        const int32_t from = queue[taken], distance = distanceMap[from] + 1;
        for (const WorldCoordinates step : STEPS) {
            const WorldCoordinates place = WorldCoordinates::FromIndex(from, width) + step;
            const int32_t to = place.ToIndex(width);
            // The check of x stops a step from wrapping into another row: with width 5, going west
            // from cell 5 would give index 4, the far end of the row below. Leaving through the
            // top or bottom shows in the index itself.
            if (place.x < 0 || place.x >= width || to < 0 || to >= cells || distance >= distanceMap[to]) continue;
            const bool isOpen = Has(lookup[to], LookupFlags::Valid | LookupFlags::CanMoveOver) ||
                                (Has(lookup[to], LookupFlags::CheckFromTo) && adapter.CanMoveFromTo(from, to));
            if (!isOpen) continue;
            distanceMap[to] = distance;
            queue.push_back(to);
        }
    }
}

} // namespace FastPath
