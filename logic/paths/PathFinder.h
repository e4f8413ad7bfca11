#pragma once

#include "logic/model/map/WorldCoordinates.h"
#include "logic/paths/PathFinderSettings.h"

struct MapData;
struct TileData;

/// Finds ways over the map. A step costs ten, more or less on some ground; a unit has ten for each point of its movement.
namespace PathFinder {

/// From the destination back to the start, both included; empty when there is none within the cost. The way to where one is
/// already is that tile alone.
std::vector<WorldCoordinates> GetPath(const GameState& state, WorldCoordinates start, WorldCoordinates destination,
                                      int32_t maxCost, const UnitState& unit);
std::vector<WorldCoordinates> GetPath(const MapData& map, WorldCoordinates start, WorldCoordinates destination, int32_t maxCost,
                                      const PathFinderSettings& settings);
/// False when the destination is so far away that a search is in vain, even over roads.
bool IsWithinReach(WorldCoordinates start, WorldCoordinates destination, int32_t maxCost);
/// Where the unit can end its move, in the order in which the tiles are reached.
std::vector<WorldCoordinates> GetMoveOptions(const GameState& state, WorldCoordinates start, int32_t maxCost,
                                             const UnitState& unit);

std::vector<const TileData*> ValidNeighbors(const MapData& map, WorldCoordinates coordinates, const PathFinderSettings& settings);
/// One step, from the origin to the tile beside it.
bool IsTileAccessible(const TileData& tile, const TileData& origin, const PathFinderSettings& settings);
bool IsAllowedToFinishOnTile(const PathFinderSettings& settings, const TileData& tile);

} // namespace PathFinder
