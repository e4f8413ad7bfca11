/*
 * Sets up a square window of tiles around a center; the functions that would work on it throw
 * NotBuilt.
 */
#include "logic/engine/FastPath.h"

#include "logic/NotBuilt.h"

namespace FastPath {

// The window reaches radius tiles to each side, plus the center itself. Center (5, 7) with radius
// 2 gives the corner (3, 5) and width 5. The corner is not clamped, so it can be negative.
TemporaryPathFinderAdapter::TemporaryPathFinderAdapter(PathFinderSettings settings, WorldCoordinates center, int32_t radius)
    : settings(std::move(settings)), topLeftTile(center.x - radius, center.y - radius), width(2 * radius + 1)
{}

bool TemporaryPathFinderAdapter::CanMoveFromTo(int32_t, int32_t) const
{
    throw NotBuilt("FastPath::TemporaryPathFinderAdapter::CanMoveFromTo");
}

void PopulateLookup(std::span<LookupFlags>, WorldCoordinates, int32_t, const std::vector<const TerrainData*>&, uint8_t,
                    const GameState&)
{
    throw NotBuilt("FastPath::PopulateLookup");
}

void PopulateFogDistanceMap(std::span<int32_t>, std::span<const LookupFlags>, int32_t, const TemporaryPathFinderAdapter&)
{
    throw NotBuilt("FastPath::PopulateFogDistanceMap");
}

} // namespace FastPath
