#pragma once

#include "logic/model/map/GridDirection.h"

struct MapData;
struct PathFinderSettings;
struct TileData;

/// What a tile means to somebody on the move, whichever side they come from: may they enter, and what does the step cost? A search
/// looks at most tiles from all sides, so it works this out once for each.
///
///     Ground here(tile, settings), there(neighbor, settings);
///     if (there.IsOpenTo(here, direction)) there.FindCost(neighbor, map, settings), cost += there.CostFrom(here);
class Ground {
public:
    static constexpr int32_t STEP = 10;          // a usual step; a unit has as much for each point of its movement
    static constexpr int32_t QUICK_STEP = 5;     // along roads, over ice
    static constexpr int32_t SLOW_STEP = 20;     // of a skater or a swimmer on land
    static constexpr int32_t SLOWEST_STEP = 30;  // over mountains, through woods
    static constexpr int32_t END_OF_MOVE = 1000; // on board, ashore, next to an enemy

    Ground() = default;
    Ground(const TileData& tile, const PathFinderSettings& settings);

    /// One can step here from there; the side is the direction from here to there.
    bool IsOpenTo(const Ground& there, GridDirection side) const
    {
        return (there.isDryLand ? isOpenToLand : isOpen) &&
               !GridDirections::ContainsDirection(closedSides, GridDirections::ToFlag(side));
    }

    bool HasCost() const { return cost != 0; }
    /// Has to come before the first CostFrom.
    void FindCost(const TileData& tile, const MapData& map, const PathFinderSettings& settings);
    int32_t CostFrom(const Ground& there) const
    {
        const int32_t usual = there.isWater ? costFromWater : cost;
        const bool isQuick = (there.isSmooth && isQuickOverIce) || (there.isRoad && isQuickByRoad);
        return isQuick && usual != END_OF_MOVE ? QUICK_STEP : usual;
    }

private:
    void FindWayIn(const TileData& tile, const PathFinderSettings& settings);

    // The way on
    bool isWater = false;
    bool isDryLand = false;
    bool isSmooth = false; // one gets onto ice with a run-up
    bool isRoad = false;   // that they may use

    // The way in
    bool isOpen = false;
    bool isOpenToLand = false;                               // also to those who come from dry land
    GridDirectionFlag closedSides = GridDirectionFlag::None; // of a bridge

    // What it costs
    bool isQuickOverIce = false;
    bool isQuickByRoad = false;
    int32_t cost = 0;
    int32_t costFromWater = 0;
};
