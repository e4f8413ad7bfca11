#pragma once

#include "logic/model/map/GridDirection.h"

struct MapData;
struct PathFinderSettings;
struct TileData;

/// What a tile means to somebody on the move. A step has three sides, and each depends on one tile alone, so a search works it out
/// once for each: where one stands, whether one may enter the next tile, and what that costs.
///
///     const Ground::Traveller traveller(map, settings);
///     const Ground::Footing here = traveller.FootingOn(tile);
///     if (traveller.EntranceOf(next).IsOpenFrom(here, side)) cost += traveller.TollOf(next).From(here);
namespace Ground {

constexpr int32_t STEP = 10;          // a usual step; a unit has as much for each point of its movement
constexpr int32_t QUICK_STEP = 5;     // along roads, over ice
constexpr int32_t SLOW_STEP = 20;     // of a skater or a swimmer on land
constexpr int32_t SLOWEST_STEP = 30;  // over mountains, through woods
constexpr int32_t END_OF_MOVE = 1000; // on board, ashore, next to an enemy

/// The tile that one comes from.
struct Footing {
    bool isWater;
    bool isDryLand;
    bool isSmooth; // one gets onto ice with a run-up
    bool isRoad;   // that they may use
};

struct Entrance {
    bool isOpen = false;
    bool isOpenToLand = false;                               // also to those who come from dry land
    GridDirectionFlag closedSides = GridDirectionFlag::None; // of a bridge

    /// The side is the direction in which the footing lies.
    bool IsOpenFrom(const Footing& footing, GridDirection side) const
    {
        return (footing.isDryLand ? isOpenToLand : isOpen) &&
               !GridDirections::ContainsDirection(closedSides, GridDirections::ToFlag(side));
    }
};

struct Toll {
    int32_t fromLand, fromWater;
    bool isQuickOverIce = false;
    bool isQuickByRoad = false;

    int32_t From(const Footing& footing) const
    {
        const int32_t usual = footing.isWater ? fromWater : fromLand;
        const bool isQuick = (footing.isSmooth && isQuickOverIce) || (footing.isRoad && isQuickByRoad);
        return isQuick && usual != END_OF_MOVE ? QUICK_STEP : usual;
    }
};

/// Whoever the settings speak of, with what they can do.
class Traveller {
public:
    Traveller(const MapData& map, const PathFinderSettings& settings);

    Footing FootingOn(const TileData& tile) const;
    Entrance EntranceOf(const TileData& tile) const;
    Toll TollOf(const TileData& tile) const;

private:
    Toll TollOfLand(const TileData& tile) const;
    bool MayUseRoad(const TileData& tile) const;
    bool IsHeldUpOn(const TileData& tile) const;
    bool ChangesShipOn(const TileData& tile, bool isFromWater) const;

    const MapData& map;
    const PathFinderSettings& settings;
    const bool flies, skates, swims, creeps;
    const bool passesUnseen;  // through enemies whom they see
    const bool passesEnemies; // nobody beside the way holds them up
};

} // namespace Ground
