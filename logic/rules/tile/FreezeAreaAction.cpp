/*
 * Freezes an area by pushing an action for each tile and each unit that can freeze. The updates of
 * routes and city connections are pushed first, so they run when the freezing is over.
 */
#include "logic/rules/tile/FreezeAreaAction.h"

#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/rules/city/UpdateCityConnectionsAction.h"
#include "logic/rules/city/UpdateRoutesAction.h"
#include "logic/rules/tile/FreezeTileAction.h"
#include "logic/rules/unit/FreezeUnitAction.h"

void FreezeAreaAction::Execute(GameState& gameState)
{
    const auto area = MapDataExtensions::GetAreaSorted(gameState.Map, Coordinates, Radius, true, true);
    const PlayerState* player = gameState.TryGetPlayer(PlayerId);
    if (area.empty() || !player) return;
    PushAction<UpdateCityConnectionsAction>(gameState, PlayerId, std::vector<uint8_t>{PlayerId});
    PushAction<UpdateRoutesAction>(gameState, PlayerId);
    for (size_t place = area.size(); place-- > 0;) { // the nearest is pushed last, and so freezes first
        const TileData& tile = *area[place];
        // Both questions are asked before anything has frozen, because the pushed actions only run
        // later. One tile's ice cannot change the answer for the next.
        const bool freezesTile = tile.IsFreezable(gameState, *player, OnlyOwnedTiles);
        const bool freezesUnit = FreezeUnits && tile.unit && tile.unit->IsFreezable(gameState, *player);
        if (freezesTile) PushAction<FreezeTileAction>(gameState, PlayerId, tile.coordinates);
        // Pushed after its tile, so the unit freezes first.
        if (freezesUnit)
            PushAction<FreezeUnitAction>(gameState, PlayerId, WorldCoordinates::NULL_COORDINATES, tile.coordinates, 0);
        // A tile that freezes together with its unit counts once.
        if (freezesTile || freezesUnit) ++frozenTiles;
    }
}

std::string FreezeAreaAction::ToString() const
{
    return Text("{0} (PlayerId: {1}, Coordinates: {2}, Radius: {3}, FreezeUnits: {4}, OnlyOwnedTiles: {5})", Coordinates, Radius,
                FreezeUnits, OnlyOwnedTiles);
}
