#pragma once

#include "logic/paths/PathFinder.h"

/// The path finder as plainly as it can be said: every rule is asked anew at every step, and the open list is a sorted one. It is
/// slow and has no other use than to tell whether the quick one has gone astray.
namespace PlainSearch {

std::vector<WorldCoordinates> GetPath(const MapData& map, WorldCoordinates start, WorldCoordinates destination, int32_t maxCost,
                                      const PathFinderSettings& settings);
std::vector<WorldCoordinates> GetMoveOptions(const GameState& state, WorldCoordinates start, int32_t maxCost,
                                             const UnitState& unit);

bool IsTileAccessible(const TileData& tile, const TileData& origin, const PathFinderSettings& settings);
int32_t GetMovementCost(const TileData& tile, const TileData& from, const PathFinderSettings& settings);

} // namespace PlainSearch
