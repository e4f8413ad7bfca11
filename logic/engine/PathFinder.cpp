/*
 * Each search and tile test throws NotBuilt, so a caller gets neither an empty path nor a false
 * from here.
 */
#include "logic/engine/PathFinder.h"

#include "logic/NotBuilt.h"

namespace PathFinder {

// Both overloads of GetPath throw the same text. The two coordinates share a type, so swapping
// them still compiles.
std::vector<WorldCoordinates> GetPath(const GameState&, WorldCoordinates, WorldCoordinates, int32_t, const UnitState&)
{
    throw NotBuilt("PathFinder::GetPath");
}

std::vector<WorldCoordinates> GetPath(const MapData&, WorldCoordinates, WorldCoordinates, int32_t, const PathFinderSettings&)
{
    throw NotBuilt("PathFinder::GetPath");
}

std::vector<WorldCoordinates> GetMoveOptions(const GameState&, WorldCoordinates, int32_t, const UnitState&)
{
    throw NotBuilt("PathFinder::GetMoveOptions");
}

std::vector<const TileData*> ValidNeighbors(const MapData&, WorldCoordinates, const PathFinderSettings&)
{
    throw NotBuilt("PathFinder::ValidNeighbors");
}

// Takes two tiles of one type, so the compiler does not catch a swapped pair.
bool IsTileAccessible(const TileData&, const TileData&, const PathFinderSettings&)
{
    throw NotBuilt("PathFinder::IsTileAccessible");
}

bool IsAllowedToFinishOnTile(const PathFinderSettings&, const TileData&)
{
    throw NotBuilt("PathFinder::IsAllowedToFinishOnTile");
}

} // namespace PathFinder
