/*
 * Rebuilds the trade routes of all players and finds the cities that trade joins to a capital.
 * UpdateRoutes first wipes the old routes, then gathers each player's stops and lets Link mark the
 * tiles on the paths between them. The result lives in hasRoute on the tiles, while hadRoute holds
 * the former state during the rebuild. FindConnectedCities reads hasRoute through
 * HasMatchingTransportPath, so it needs routes that are up to date.
 */
#include "logic/data/DataExtensions.h"
#include "logic/model/GameState.h"
#include "logic/model/map/ImprovementDataExtensions.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/model/support/ArrayExtensions.h"
#include "logic/paths/PathFinder.h"

// Which tiles trade goes over, and which cities it reaches.

namespace {

/// A building that trade comes from or goes to.
struct Stop {
    // Points into state.Map.tiles, so that vector must not be resized while stops are in use.
    const TileData* tile;
    const ImprovementData* building;
};

bool IsCity(const Stop& stop) { return stop.building->type() == ImprovementData::Type::City; }

/// Opens the shortest way between the two, if one is short enough.
void Link(GameState& state, const PlayerState& player, const std::vector<const TerrainData*>& movements, const Stop& from,
          const Stop& to, std::vector<TileData*>& changedTiles)
{
    // The range of from limits both the straight distance and the path. The range of to is never
    // asked, so the order of the two matters.
    const int32_t range = from.building->range;
    // No path is shorter than the straight distance, so this spares a search that must fail: at
    // range 5, a stop 6 tiles off is dropped here.
    if (MapDataExtensions::ChebyshevDistance(from.tile->coordinates, to.tile->coordinates) > range) return;
    std::vector<const TerrainData*> ways;
    // Towards a city every terrain of from will do. Between two openers, a terrain must serve both
    // buildings and be unlocked for the player.
    for (const TerrainData* terrain : from.building->routes)
        if (IsCity(to) ||
            (ArrayExtensions::Contains(to.building->routes, terrain) && ArrayExtensions::Contains(movements, terrain)))
            ways.push_back(terrain);
    if (ways.empty()) return;
    const PathFinderSettings settings = PathFinderSettings::CreateRouterSettings(player, std::move(ways), state.Version, state);
    for (const WorldCoordinates place :
         PathFinder::GetPath(state.Map, from.tile->coordinates, to.tile->coordinates, range, settings)) {
        TileData* tile = MapDataExtensions::GetTile(state.Map, place);
        tile->hasRoute = true;
        // Paths may share tiles, and each is listed once. A tile that had a route before and has
        // one again is listed too.
        ArrayExtensions::AddOnce(changedTiles, tile);
    }
}

} // namespace

void MapDataExtensions::ResetRoutes(MapData& map, std::vector<TileData*>& list)
{
    SelectTiles(map, list, [](const TileData& tile) { return tile.hasRoute; });
    // Whoever calls this has to lower hadRoute again, as UpdateRoutes does at its end.
    for (TileData* tile : list) tile->hasRoute = false, tile->hadRoute = true;
}

void MapDataExtensions::UpdateRoutes(GameState& state, std::vector<TileData*>& changedTiles)
{
    std::vector<TileData*> oldRoutes;
    // Link only ever sets hasRoute, so without this a route whose building is gone would stay.
    ResetRoutes(state.Map, oldRoutes);
    const GameLogicData& data = state.GetGameLogicData();
    for (const PlayerState& player : state.PlayerStates) {
        if (player.Id == PlayerState::NATURE_PLAYER_ID) continue;
        std::vector<Stop> openers, cities;
        for (const TileData& tile : state.Map.tiles) {
            // Both ends of a route belong to the same player; stops of others are never linked,
            // even in peace.
            if (tile.owner != player.Id || !tile.improvement) continue;
            const ImprovementData* building = data.TryGetData(tile.improvement->type);
            if (ImprovementDataExtensions::IsRouteOpener(building)) openers.push_back({&tile, building});
            if (building && building->type() == ImprovementData::Type::City) cities.push_back({&tile, building});
        }
        if (openers.empty()) continue;
        const std::vector<const TerrainData*> movements = data.GetUnlockedMovements(&player);
        for (size_t i = 0; i < openers.size(); ++i) {
            const auto linkWith = [&](const Stop& stop) { Link(state, player, movements, openers[i], stop, changedTiles); };
            // Starting after i links each pair once, from the earlier tile to the later: three
            // openers give 0-1, 0-2 and 1-2.
            std::for_each(openers.begin() + static_cast<std::ptrdiff_t>(i) + 1, openers.end(), linkWith);
            if (ImprovementDataExtensions::HasAbility(openers[i].building, ImprovementAbility::Type::Network))
                std::for_each(cities.begin(), cities.end(), linkWith);
        }
    }
    for (TileData* tile : oldRoutes) {
        // Link has listed the tiles with a route now; this adds those that lost theirs.
        if (!tile->hasRoute) ArrayExtensions::AddOnce(changedTiles, tile);
        tile->hadRoute = false;
    }
}

void MapDataExtensions::FindConnectedCities(const GameState& state, uint8_t playerId, std::vector<const TileData*>& connected)
{
    constexpr int32_t MOST_STEPS = 10000;
    const PlayerState* player = playerId == PlayerState::NATURE_PLAYER_ID ? nullptr : state.TryGetPlayer(playerId);
    const TileData* capital = player ? GetTile(state.Map, player->startTile) : nullptr;
    // A capital in other hands connects nothing, so the list is left as it was.
    if (!capital || capital->owner != playerId) return;
    std::vector<const TileData*> stack{capital};
    std::vector<bool> isVisited(state.Map.tiles.size());
    for (int32_t steps = 0; !stack.empty(); ++steps) {
        // Cities found up to this point stay in the list, so the result may be incomplete.
        if (steps == MOST_STEPS) return Log::Error("Too many iterations while looking for connected cities");
        const TileData* tile = stack.back();
        stack.pop_back();
        isVisited[GetIndexUnsafe(state.Map, tile->coordinates)] = true;
        // The capital is where the search starts and is not reported. Owners aren't compared, so a
        // city of a player at peace can be listed as well.
        if (tile != capital && tile->HasImprovement(ImprovementData::Type::City)) connected.push_back(tile);
        for (const TileData* neighbor : GetTileNeighbors(state.Map, tile->coordinates))
            if (!isVisited[GetIndexUnsafe(state.Map, neighbor->coordinates)] && tile->HasMatchingTransportPath(*neighbor, state))
                stack.push_back(neighbor);
    }
}
