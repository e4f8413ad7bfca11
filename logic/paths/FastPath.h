#pragma once

#include "logic/model/map/WorldCoordinates.h"
#include "logic/paths/PathFinderSettings.h"

#include <span>

/// How far it is from the tiles around an explorer to the next one that its player has not seen. The square around the explorer is
/// looked at cell by cell, row by row from the south-west, which is much quicker than looking for paths.
namespace FastPath {

enum class LookupFlags : int32_t {
    None = 0, // outside of the map
    Valid = 1,
    CanMoveOver = 2,
    CanEndMoveOn = 4,
    Fog = 8,
    CheckFromTo = 16, // a bridge, which has two ends and two sides
};
constexpr LookupFlags operator|(LookupFlags a, LookupFlags b)
{
    return static_cast<LookupFlags>(static_cast<int32_t>(a) | static_cast<int32_t>(b));
}
constexpr bool Has(LookupFlags flags, LookupFlags all)
{
    return (static_cast<int32_t>(flags) & static_cast<int32_t>(all)) == static_cast<int32_t>(all);
}

/// Answers for two cells of the square what the path finder says about their tiles.
struct TemporaryPathFinderAdapter {
    PathFinderSettings settings;
    WorldCoordinates topLeftTile; // the south-west corner
    int32_t width;

    TemporaryPathFinderAdapter(PathFinderSettings settings, WorldCoordinates center, int32_t radius);
    bool CanMoveFromTo(int32_t fromCell, int32_t toCell) const;
};

/// The lookup has to have as many cells as the square.
void PopulateLookup(std::span<LookupFlags> lookup, WorldCoordinates center, int32_t radius,
                    const std::vector<const TerrainData*>& allowedTerrain, uint8_t playerId, const GameState& state);
/// 1000 stands for cells from which no fog was reached.
void PopulateFogDistanceMap(std::span<int32_t> distanceMap, std::span<const LookupFlags> lookup, int32_t width,
                            const TemporaryPathFinderAdapter& adapter);

} // namespace FastPath
