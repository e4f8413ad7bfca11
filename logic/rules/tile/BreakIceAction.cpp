/*
 * Turns the ice of one tile back into water or ocean, chosen by the tile's altitude, and then has
 * the ice banks checked again. The version of the game decides which tests come first.
 */
#include "logic/rules/tile/BreakIceAction.h"

#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/rules/consequences/ActionUtils.h"

void BreakIceAction::Execute(GameState& gameState)
{
    TileData* tile = MapDataExtensions::GetTile(gameState.Map, Coordinates);
    if (!tile) return;
    // Since then a hidden unit keeps the ice whole, and is found.
    if (gameState.Version >= VersionManager::SUMMER24_BUG_CLEANUP &&
        ActionUtils::ActionIsBlockedByInvisibleUnit(gameState, tile, PlayerId, true, true))
        return;

    // Before NAVAL_1 nobody looks for breakable ice: altitude alone decides, and the shore lines
    // are not drawn anew.
    const bool looksFirst = gameState.Version >= VersionManager::NAVAL_1;
    if (!looksFirst || tile->HasBreakableIce(gameState, PlayerId)) {
        if (tile->altitude == -1) tile->terrain = TerrainData::Type::Water;
        if (tile->altitude == -2) tile->terrain = TerrainData::Type::Ocean;
    }
    ActionUtils::CheckIceBankLevels(gameState);
    if (looksFirst) MapDataExtensions::GenerateShoreLines(gameState.Map);
}
