/*
 * Takes invisibility off the unit on Coordinates and, if a unit stands on Origin, turns that one
 * towards it and lets the players meet. Without a finder the reveal still happens.
 */
#include "logic/rules/unit/RevealAction.h"

#include "logic/diplomacy/MeetAction.h"
#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/queries/UnitDataExtensions.h"

void RevealAction::Execute(GameState& gameState)
{
    TileData* tile = MapDataExtensions::GetTile(gameState.Map, Coordinates);
    if (!tile || !tile->unit) return;
    tile->unit->RemoveEffect(UnitEffect::Invisible);

    TileData* origin = MapDataExtensions::GetTile(gameState.Map, Origin);
    if (!origin || !origin->unit) return;
    UnitState& finder = *origin->unit;
    UnitDataExtensions::SetUnitDirection(finder, Origin, Coordinates);
    // Before, finding a hidden unit was no meeting.
    if (gameState.Version < VersionManager::SUMMER24_BUG_CLEANUP) return;
    const uint8_t owner = tile->unit->owner;
    // Either side may be acting, so the partner is whichever owner PlayerId is not.
    PushAction<MeetAction>(gameState, PlayerId, PlayerId == owner ? finder.owner : owner, Coordinates);
}
