/*
 * Adds a signed amount to the production of the improvement on one tile.
 */
#include "logic/rules/city/ModifyProductionAction.h"

#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"

void ModifyProductionAction::Execute(GameState& gameState)
{
    TileData* tile = MapDataExtensions::GetTile(gameState.Map, Source);
    // Without a tile or an improvement nothing changes. Otherwise a production of 3 and an Amount
    // of -2 give 1.
    if (tile && tile->improvement) tile->improvement->production = static_cast<uint16_t>(tile->improvement->production + Amount);
}

std::string ModifyProductionAction::ToString() const
{
    return Text("{0} (PlayerId: {1}, Amount: {2}, Source: {3})", Amount, Source);
}
