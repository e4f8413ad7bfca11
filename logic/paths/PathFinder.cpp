#include "logic/paths/PathFinder.h"

#include "logic/diplomacy/PlayerDiplomacyExtensions.h"
#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/paths/Ground.h"
#include "logic/queries/UnitDataExtensions.h"

namespace PathFinder {

namespace {

constexpr int32_t MOST_STEPS = 1000; // tiles from which a search goes on

struct Neighbor {
    WorldCoordinates offset;
    GridDirection back; // from the neighbour to the middle
};
/// In the order in which all rules look at neighbours.
constexpr Neighbor NEIGHBORS[]{{{-1, -1}, GridDirection::NE}, {{-1, 0}, GridDirection::E}, {{-1, 1}, GridDirection::SE},
                               {{0, -1}, GridDirection::N},   {{0, 1}, GridDirection::S},  {{1, -1}, GridDirection::NW},
                               {{1, 0}, GridDirection::W},    {{1, 1}, GridDirection::SW}};

/// How many steps there can be at most. The first one is always looked at.
constexpr int64_t GetReach(int32_t maxCost)
{
    return std::max<int64_t>(1, int64_t{maxCost} * (Ground::STEP / Ground::QUICK_STEP));
}

/// What one search knows of the map.
class Search {
public:
    static constexpr int32_t UNKNOWN = -1;

    struct Place {
        Ground ground;
        bool isExamined = false;
        int32_t cost = UNKNOWN; // of the best way so far
        int32_t cameFrom = UNKNOWN;
    };

    /// Only the rows that can be reached take memory.
    Search(const MapData& map, const PathFinderSettings& settings, WorldCoordinates start, int32_t maxCost)
        : map(map), settings(settings)
    {
        const int64_t reach = GetReach(maxCost);
        const int64_t south = std::max<int64_t>(0, start.y - reach), north = std::min<int64_t>(map.height - 1, start.y + reach);
        first = static_cast<int32_t>(south) * map.width;
        places.resize(static_cast<size_t>((north - south + 1) * map.width));
    }

    Place& operator[](int32_t index) { return places[index - first]; }

    /// Visits the neighbours that can be entered from the tile, each with the cost of the step.
    template<class F> void ForEachStep(int32_t from, F&& visit)
    {
        if (settings.allowedTerrain.empty()) return;
        const Ground here = Examine(from).ground;
        const WorldCoordinates center = map.tiles[from].coordinates;
        for (const auto& [offset, back] : NEIGHBORS) {
            const int32_t index = MapDataExtensions::GetTileIndex(map, center + offset);
            if (index < 0) continue;
            Ground& there = Examine(index).ground;
            if (!there.IsOpenTo(here, back)) continue;
            if (!there.HasCost()) there.FindCost(map.tiles[index], map, settings);
            visit(index, there.CostFrom(here));
        }
    }

private:
    Place& Examine(int32_t index)
    {
        Place& place = (*this)[index];
        if (!place.isExamined) place.ground = Ground(map.tiles[index], settings), place.isExamined = true;
        return place;
    }

    const MapData& map;
    const PathFinderSettings& settings;
    int32_t first; // the index of the first place
    std::vector<Place> places;
};

/// The tiles from which a search may go on: the cheapest first, and among equals the oldest.
class OpenList {
public:
    void Push(int32_t index, float expectedCost)
    {
        entries.push_back({expectedCost, order++, index});
        std::push_heap(entries.begin(), entries.end());
    }
    int32_t Pop()
    {
        std::pop_heap(entries.begin(), entries.end());
        const int32_t index = entries.back().index;
        entries.pop_back();
        return index;
    }
    bool IsEmpty() const { return entries.empty(); }

private:
    struct Entry {
        float expectedCost;
        uint32_t order;
        int32_t index;

        /// The lesser one comes later.
        bool operator<(const Entry& other) const
        {
            return expectedCost != other.expectedCost ? expectedCost > other.expectedCost : order > other.order;
        }
    };

    std::vector<Entry> entries;
    uint32_t order = 0;
};

} // namespace

bool IsWithinReach(WorldCoordinates start, WorldCoordinates destination, int32_t maxCost)
{
    return MapDataExtensions::ChebyshevDistance(start, destination) <= GetReach(maxCost);
}

std::vector<WorldCoordinates> GetPath(const GameState& state, WorldCoordinates start, WorldCoordinates destination,
                                      int32_t maxCost, const UnitState& unit)
{
    if (!IsWithinReach(start, destination, maxCost)) return {};
    return GetPath(state.Map, start, destination, maxCost, PathFinderSettings::CreateForUnit(unit, state));
}

std::vector<WorldCoordinates> GetPath(const MapData& map, WorldCoordinates start, WorldCoordinates destination, int32_t maxCost,
                                      const PathFinderSettings& settings)
{
    const int32_t first = MapDataExtensions::GetTileIndex(map, start), last = MapDataExtensions::GetTileIndex(map, destination);
    if (first < 0 || last < 0) return {};
    if (first == last) return {start};
    if (!IsWithinReach(start, destination, maxCost) || !IsAllowedToFinishOnTile(settings, map.tiles[last])) return {};

    Search search(map, settings, start, maxCost);
    OpenList open;
    search[first].cost = 0;
    open.Push(first, 0);
    for (int32_t steps = 0; steps < MOST_STEPS && !open.IsEmpty(); ++steps) {
        const int32_t current = open.Pop();
        if (current == last) {
            std::vector<WorldCoordinates> path;
            for (int32_t index = last; index != first; index = search[index].cameFrom)
                path.push_back(map.tiles[index].coordinates);
            path.push_back(start);
            return path;
        }
        const int32_t spent = search[current].cost;
        if (int64_t(maxCost) * Ground::STEP <= spent) continue;
        search.ForEachStep(current, [&](int32_t next, int32_t stepCost) {
            Search::Place& place = search[next];
            const int32_t cost = spent + stepCost;
            if (place.cost >= 1 && cost >= place.cost) return; // the start counts as never reached
            place.cost = cost;
            place.cameFrom = current;
            open.Push(next, WorldCoordinates::Distance(map.tiles[next].coordinates, destination) + static_cast<float>(cost));
        });
    }
    return {};
}

std::vector<WorldCoordinates> GetMoveOptions(const GameState& state, WorldCoordinates start, int32_t maxCost,
                                             const UnitState& unit)
{
    const MapData& map = state.Map;
    const int32_t first = MapDataExtensions::GetTileIndex(map, start);
    if (first < 0 || unit.HasLeader()) return {};
    if (const UnitState* follower = unit.HasFollower() ? state.TryGetUnit(unit.follower) : nullptr)
        maxCost = std::min(maxCost, UnitDataExtensions::GetMovement(*follower, state));

    const PathFinderSettings settings = PathFinderSettings::CreateForUnit(unit, state);
    Search search(map, settings, start, maxCost);
    std::vector<WorldCoordinates> options;
    std::vector<int32_t> queue{first};
    search[first].cost = 0;
    for (size_t taken = 0; taken < queue.size() && taken < MOST_STEPS; ++taken) {
        const int32_t current = queue[taken];
        const int32_t spent = search[current].cost;
        search.ForEachStep(current, [&](int32_t next, int32_t stepCost) {
            Search::Place& place = search[next];
            const int32_t cost = spent + stepCost;
            const bool isNew = place.cost == Search::UNKNOWN;
            if (!isNew && place.cost <= cost) return;
            place.cost = cost;
            if (isNew && IsAllowedToFinishOnTile(settings, map.tiles[next])) options.push_back(map.tiles[next].coordinates);
            if (cost < int64_t(maxCost) * Ground::STEP) queue.push_back(next);
        });
    }
    return options;
}

std::vector<const TileData*> ValidNeighbors(const MapData& map, WorldCoordinates coordinates, const PathFinderSettings& settings)
{
    std::vector<const TileData*> neighbors;
    const TileData* origin = MapDataExtensions::GetTile(map, coordinates);
    if (!origin || settings.allowedTerrain.empty()) return neighbors;
    for (const TileData* tile : MapDataExtensions::GetTileNeighbors(map, coordinates))
        if (IsTileAccessible(*tile, *origin, settings)) neighbors.push_back(tile);
    return neighbors;
}

bool IsTileAccessible(const TileData& tile, const TileData& origin, const PathFinderSettings& settings)
{
    return Ground(tile, settings)
        .IsOpenTo(Ground(origin, settings), WorldCoordinates::GetDirection(tile.coordinates, origin.coordinates));
}

bool IsAllowedToFinishOnTile(const PathFinderSettings& settings, const TileData& tile)
{
    const PlayerState* player = settings.playerState;
    if (!player || (!settings.shouldAllowOccupiedTiles && tile.GetUnit(*settings.gameState, player->Id))) return false;
    if (!tile.HasImprovement(ImprovementData::Type::City)) return true;
    if (settings.unit && UnitDataExtensions::HasAbility(*settings.unit, UnitAbility::Type::Infiltrate) &&
        tile.HasOpponentCity(player->Id)) {
        Log::Verbose("Infiltrators are not allowed to enter cities");
        return false;
    }
    return !PlayerDiplomacyExtensions::HasPeaceWith(*player, tile.owner) &&
           !PlayerDiplomacyExtensions::HasBrokenPeaceWith(*player, tile.owner);
}

} // namespace PathFinder
