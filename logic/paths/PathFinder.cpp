/*
 * Searches the map for the way to one tile or for the tiles that a unit can get to. Both searches
 * take a tile, let Search visit the neighbors that can be entered, and note a cost when it beats
 * the one known. GetPath takes the most promising tile first and stops at the destination, while
 * GetMoveOptions works through a plain queue. Entrances and tolls come from Ground::Traveller and
 * are kept in Search for the length of one call. IsTileAccessible asks the same rules about a
 * single step.
 */
#include "logic/paths/PathFinder.h"

#include "logic/diplomacy/PlayerDiplomacyExtensions.h"
#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/paths/Ground.h"
#include "logic/queries/UnitDataExtensions.h"

namespace PathFinder {

namespace {

// When the limit is hit, GetPath returns no path even if one exists, and GetMoveOptions returns
// what it has found so far.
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
    // A quick step costs half a usual one, so a maxCost of 3 reaches 6 tiles. The sum is done in
    // 64 bits because maxCost may be very large.
    return std::max<int64_t>(1, int64_t{maxCost} * (Ground::STEP / Ground::QUICK_STEP));
}

/// What one search knows of the map.
class Search {
public:
    static constexpr int32_t UNKNOWN = -1;

    struct Place {
        std::optional<Ground::Entrance> entrance; // once somebody has asked
        std::optional<Ground::Toll> toll;
        int32_t cost = UNKNOWN; // of the best way so far
        const TileData* cameFrom = nullptr;
    };

    /// Only the square that can be reached takes memory, and little until a search gets there.
    Search(const MapData& map, const PathFinderSettings& settings, WorldCoordinates start, int32_t maxCost)
        : map(map), settings(settings), traveller(map, settings)
    {
        // Cutting the reach to the size of the map keeps the sums below from overflowing. The
        // start must lie on the map, which both callers check. With start.x 3, reach 6 and a map
        // 20 wide, the corner is at 0 and the width 10.
        const auto reach = static_cast<int32_t>(std::min<int64_t>(GetReach(maxCost), std::max(map.width, map.height)));
        corner = {std::max(0, start.x - reach), std::max(0, start.y - reach)};
        width = std::min(map.width - 1, start.x + reach) - corner.x + 1;
        height = std::min(map.height - 1, start.y + reach) - corner.y + 1;
        numbers.resize(static_cast<size_t>(width) * height);
    }

    /// Holds until the next one is asked for.
    Place& operator[](WorldCoordinates place)
    {
        // Zero means that the tile has no place yet; otherwise the number is its index in places
        // plus one.
        uint16_t& number = numbers[(place - corner).ToIndex(width)];
        if (number == 0) {
            places.emplace_back();
            // Sixteen bits are enough: 1000 steps with 8 neighbors each and the start make at most
            // 8001 places.
            number = static_cast<uint16_t>(places.size());
        }
        return places[number - 1u];
    }

    /// Visits the neighbours that can be entered from the tile, each with the cost of the step.
    template<class F> void ForEachStep(const TileData& from, F&& visit)
    {
        // Nobody moves without allowed terrain, not even fliers or into cities, which EntranceOf
        // alone would let through.
        if (settings.allowedTerrain.empty()) return;
        const Ground::Footing here = traveller.FootingOn(from);
        for (const auto& [offset, back] : NEIGHBORS) {
            const WorldCoordinates next = from.coordinates + offset;
            // Must come before the tile is read. The square lies within the map, so a neighbor
            // inside it is a real tile.
            if (!(next - corner).IsValid(width, height)) continue;
            Place& there = (*this)[next];
            // Steps through the map's own array, so the tile must be an element of it and not a
            // copy. On a map 20 wide, {0, 1} lies 20 tiles further on and {-1, -1} lies 21 back.
            const TileData& tile = (&from)[offset.ToIndex(map.width)];
            if (!there.entrance) there.entrance = traveller.EntranceOf(tile);
            if (!there.entrance->IsOpenFrom(here, back)) continue;
            // Asked only once the tile proves open from here, so closed tiles never cost the work.
            if (!there.toll) there.toll = traveller.TollOf(tile);
            visit(tile, there, there.toll->From(here));
        }
    }

private:
    const MapData& map;
    const PathFinderSettings& settings;
    const Ground::Traveller traveller;
    WorldCoordinates corner; // in the south-west
    int32_t width, height;
    ShortList<uint16_t, 81> numbers; // of the places, from 1 on
    ShortList<Place, 25> places;
};

/// The tiles from which a search may go on: the cheapest first, and among equals the oldest.
class OpenList {
public:
    OpenList() { entries.reserve(32); }

    // A tile is pushed again when a cheaper way to it turns up, and its older entry stays. That
    // does no harm, as GetPath reads the cost from Search and a second visit finds nothing to
    // improve.
    void Push(const TileData& tile, float expectedCost)
    {
        entries.push_back({expectedCost, order++, &tile});
        std::push_heap(entries.begin(), entries.end());
    }
    // The list must not be empty. The tile belongs to the map, so the reference outlasts the
    // entry.
    const TileData& Pop()
    {
        std::pop_heap(entries.begin(), entries.end());
        const TileData& tile = *entries.back().tile;
        entries.pop_back();
        return tile;
    }
    bool IsEmpty() const { return entries.empty(); }

private:
    struct Entry {
        float expectedCost;
        uint32_t order;
        const TileData* tile;

        /// The lesser one comes later.
        bool operator<(const Entry& other) const
        {
            // The standard heap hands out its greatest entry, hence the reversed comparison: a
            // cost of 25 comes before 30, and at equal cost order 4 before order 7. The order also
            // makes the result the same on each run.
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
    // Spares the work of creating settings when the destination is too far anyway.
    if (!IsWithinReach(start, destination, maxCost)) return {};
    return GetPath(state.Map, start, destination, maxCost, PathFinderSettings::CreateForUnit(unit, state));
}

std::vector<WorldCoordinates> GetPath(const MapData& map, WorldCoordinates start, WorldCoordinates destination, int32_t maxCost,
                                      const PathFinderSettings& settings)
{
    const TileData *first = MapDataExtensions::GetTile(map, start), *last = MapDataExtensions::GetTile(map, destination);
    if (!first || !last) return {};
    // Comes before the check of the destination, which could refuse the tile because the unit
    // itself stands on it.
    if (first == last) return {start};
    if (!IsWithinReach(start, destination, maxCost) || !IsAllowedToFinishOnTile(settings, *last)) return {};

    const int64_t budget = int64_t{maxCost} * Ground::STEP;
    const auto canStillArrive = [&](const TileData& tile, int32_t cost) { // the last step may cost more than there is
        const int32_t steps = MapDataExtensions::ChebyshevDistance(tile.coordinates, destination);
        // Assumes quick steps for the rest of the way and leaves out the last one. With a budget
        // of 30 and two steps to go, a cost of 20 passes (20 + 5 < 30) and 25 does not.
        return steps == 0 || cost + int64_t{steps - 1} * Ground::QUICK_STEP < budget;
    };
    Search search(map, settings, start, maxCost);
    OpenList open;
    search[start].cost = 0;
    open.Push(*first, 0);
    for (int32_t steps = 0; steps < MOST_STEPS && !open.IsEmpty(); ++steps) {
        const TileData& current = open.Pop();
        // The path ends when the destination is taken from the list, not when it is first seen, so
        // a cheaper way found in between still counts.
        if (&current == last) {
            std::vector<WorldCoordinates> path;
            for (const TileData* tile = last; tile != first; tile = search[tile->coordinates].cameFrom)
                path.push_back(tile->coordinates);
            path.push_back(start);
            return path;
        }
        // Copied, because a reference into the search would not survive the places added by
        // ForEachStep.
        const int32_t spent = search[current.coordinates].cost;
        // Other tiles are pushed only while below the budget, so this stops the start itself when
        // maxCost is 0.
        if (budget <= spent) continue;
        search.ForEachStep(current, [&](const TileData& next, Search::Place& place, int32_t stepCost) {
            const int32_t cost = spent + stepCost;
            // The start may therefore get a cost and a predecessor later, but the way back ends at
            // it and never follows them.
            if (place.cost >= 1 && cost >= place.cost) return; // the start counts as never reached
            if (!canStillArrive(next, cost)) return;
            place.cost = cost;
            place.cameFrom = &current;
            open.Push(next, WorldCoordinates::Distance(next.coordinates, destination) + static_cast<float>(cost));
        });
    }
    return {};
}

std::vector<WorldCoordinates> GetMoveOptions(const GameState& state, WorldCoordinates start, int32_t maxCost,
                                             const UnitState& unit)
{
    const MapData& map = state.Map;
    const TileData* first = MapDataExtensions::GetTile(map, start);
    // A unit with a leader does not move by itself, so it has no options.
    if (!first || unit.HasLeader()) return {};
    // The slower of the two sets the pace: with a movement of 3 and a follower that has 1, the
    // search uses 1.
    if (const UnitState* follower = unit.HasFollower() ? state.TryGetUnit(unit.follower) : nullptr)
        maxCost = std::min(maxCost, UnitDataExtensions::GetMovement(*follower, state));

    const PathFinderSettings settings = PathFinderSettings::CreateForUnit(unit, state);
    Search search(map, settings, start, maxCost);
    std::vector<WorldCoordinates> options;
    options.reserve(std::size(NEIGHBORS));
    ShortList<const TileData*, 32> queue{first};
    search[start].cost = 0;
    for (size_t taken = 0; taken < queue.size() && taken < MOST_STEPS; ++taken) {
        const TileData& current = *queue[taken];
        const int32_t spent = search[current.coordinates].cost;
        search.ForEachStep(current, [&](const TileData& next, Search::Place& place, int32_t stepCost) {
            const int32_t cost = spent + stepCost;
            // A tile reached again at a lower cost is queued again but not listed twice. The start
            // has cost 0 from the beginning and so is never listed.
            const bool isNew = place.cost == Search::UNKNOWN;
            if (!isNew && place.cost <= cost) return;
            place.cost = cost;
            if (isNew && IsAllowedToFinishOnTile(settings, next)) options.push_back(next.coordinates);
            // The last step may cost more than is left. With a budget of 10 a forest at 30 is
            // still an option, but the search does not go on from it.
            if (cost < int64_t(maxCost) * Ground::STEP) queue.push_back(&next);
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
    const Ground::Traveller traveller(settings.gameState->Map, settings);
    // The direction runs from the tile back to the origin, like Neighbor::back, since closed sides
    // are counted from the tile being entered.
    return traveller.EntranceOf(tile).IsOpenFrom(traveller.FootingOn(origin),
                                                 WorldCoordinates::GetDirection(tile.coordinates, origin.coordinates));
}

bool IsAllowedToFinishOnTile(const PathFinderSettings& settings, const TileData& tile)
{
    const PlayerState* player = settings.playerState;
    // Any unit that the player can see blocks the end of a move, including the player's own.
    if (!player || (!settings.shouldAllowOccupiedTiles && tile.GetUnit(*settings.gameState, player->Id))) return false;
    if (!tile.HasImprovement(ImprovementData::Type::City)) return true;
    if (settings.unit && UnitDataExtensions::HasAbility(*settings.unit, UnitAbility::Type::Infiltrate) &&
        tile.HasOpponentCity(player->Id)) {
        Log::Verbose("Infiltrators are not allowed to enter cities");
        return false;
    }
    // A city is refused while there is peace with its owner, and also when that peace has been
    // broken.
    return !PlayerDiplomacyExtensions::HasPeaceWith(*player, tile.owner) &&
           !PlayerDiplomacyExtensions::HasBrokenPeaceWith(*player, tile.owner);
}

} // namespace PathFinder
