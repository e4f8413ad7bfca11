/*
 * Poisons the unit on Target and, from NAVAL_4 on, the unit it carries as well. An empty tile is
 * skipped, and Origin is used only for the text, not for the effect.
 */
#include "logic/rules/unit/PoisonUnitAction.h"

#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"

void PoisonUnitAction::Execute(GameState& gameState)
{
    TileData* tile = MapDataExtensions::GetTile(gameState.Map, Target);
    if (!tile || !tile->unit) return;
    tile->unit->AddEffect(UnitEffect::Poisoned);
    // Since then the passenger is poisoned, too.
    if (tile->unit->passengerUnit && gameState.Version >= VersionManager::NAVAL_4)
        tile->unit->passengerUnit->AddEffect(UnitEffect::Poisoned);
}

std::string PoisonUnitAction::ToString() const { return Text("{0} (PlayerId: {1}, Origin: {2}, Target: {3})", Origin, Target); }
