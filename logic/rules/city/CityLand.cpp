/*
 * Adapts the land around a city to its owner by pushing one freeze or climate action for a tile
 * where one is due, then explores the area for the owner at once.
 */
#include "logic/rules/city/CityLand.h"

#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/queries/PlayerExtensions.h"
#include "logic/rules/consequences/ActionUtils.h"
#include "logic/rules/tile/ClimateChangeAction.h"
#include "logic/rules/tile/FreezeTileAction.h"

void CityLand::Settle(GameState& gameState, PlayerState& owner, const TileData& cityTile, TribeAbility::Type ability)
{
    // The ability passed in decides who counts as alien. A Vazorav owner with it freezes tiles,
    // another owner with Spread changes the climate of each tile, and an owner without it touches
    // just those tiles that are spreading a climate.
    const bool isAlien = PlayerExtensions::HasTribeAbility(&owner, ability, gameState);
    const bool isFreezing = isAlien && owner.tribe == TribeData::Type::Vazorav;
    const bool isSpreading = isAlien && ability == TribeAbility::Type::Spread;
    const int32_t climate = PlayerExtensions::GetTribeClimate(owner, gameState);

    const std::vector<TileData*> area = ActionUtils::GetCityAreaSorted(gameState, cityTile);
    for (size_t place = area.size(); place-- > 0;) { // the nearest is pushed last, and so comes first
        const TileData& tile = *area[place];
        if (isFreezing)
            PushAction<FreezeTileAction>(gameState, owner.Id, tile.coordinates);
        else if (isSpreading || (!isAlien && tile.IsSpreadingClimate(gameState)))
            PushAction<ClimateChangeAction>(gameState, owner.Id, tile.coordinates, climate);
        ActionUtils::CheckSurroundingArea(gameState, owner.Id, tile);
    }

    // Goes by distance from the city and includes the city tile itself.
    const int32_t borderSize = cityTile.improvement->borderSize;
    for (TileData* tile : MapDataExtensions::GetArea(gameState.Map, cityTile.coordinates, borderSize, true, true))
        ActionUtils::ExploreTile(gameState, owner, *tile, true);
}
