/*
 * Removes a unit from its tile, pays back part of its cost where that applies and takes its score
 * from its owner. A long unit goes from the struck part backwards, each part pushing the action
 * for its follower. What is paid and who is scored depends on the version of the game, so old
 * games must keep their old branches.
 */
#include "logic/rules/unit/DisbandUnitAction.h"

#include "logic/data/GameLogicData.h"
#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/queries/UnitDataExtensions.h"
#include "logic/rules/consequences/ActionUtils.h"
#include "logic/rules/player/IncreaseCurrencyAction.h"
#include "logic/score/DecreaseScoreAction.h"
#include "logic/score/ScoreSheet.h"

void DisbandUnitAction::Execute(GameState& gameState)
{
    const int32_t version = gameState.Version;
    TileData* tile = MapDataExtensions::GetTile(gameState.Map, Coordinates);
    if (!tile || !tile->unit) return;
    // Read before the tile is cleared, as the home cannot be found there afterwards.
    HomeCoordinates = tile->unit->home;
    // Before DIPLOMACY_VERSION a ship was nothing but its passenger.
    const bool isShell = version < VersionManager::DIPLOMACY_VERSION && UnitDataExtensions::IsVehicle(tile->unit->GetUnitData());
    // Held on to here, because the unit is still needed after the tile has let go of it.
    const Held<UnitState> unit = isShell ? tile->unit->passengerUnit : tile->unit;
    if (!unit) return;

    if (const UnitState* follower = unit->HasFollower() ? gameState.TryGetUnit(unit->follower) : nullptr)
        PushAction<DisbandUnitAction>(gameState, PlayerId, follower->coordinates, true);
    // The part in front stays on the map and becomes the new end, so it must not point to a unit
    // that is gone.
    if (UnitState* leader = unit->HasLeader() ? gameState.TryGetUnit(unit->leader) : nullptr) leader->follower = 0;

    const UnitData* data = gameState.GetGameLogicData().TryGetData(unit->type);
    // In older versions a unit of another player brings neither stars nor a loss of score.
    const bool isScored = version >= VersionManager::DIPLOMACY_VERSION || unit->owner == PlayerId;
    if (data && isScored) {
        // Since then the passenger is paid for, too.
        const int32_t cost = version >= VersionManager::DIPLOMACY_VERSION ? unit->GetFullCost(gameState) : data->cost;
        // Older versions pay whatever GetPaid says.
        const bool isPaid = GetPaid || version < VersionManager::SUMMER24_BUG_CLEANUP;
        // The half is rounded down and paid star by star: a cost of 5 gives 2 actions, a cost of 1
        // gives none.
        for (int32_t star = 0; isPaid && star < cost / 2; ++star)
            PushAction<IncreaseCurrencyAction>(gameState, PlayerId, Coordinates,
                                               IncreaseCurrencyAction::DEFAULT_DELAY_MILLISECONDS);
        PushAction<DecreaseScoreAction>(gameState, unit->owner, ScoreSheet::GetUnitScore(*unit, gameState));
    }
    tile->unit = nullptr;
    // Since then its tentacles go with it.
    if (version >= VersionManager::SUMMER24_BUG_CLEANUP && UnitDataExtensions::HasAbility(*unit, UnitAbility::Type::Tentacles))
        ActionUtils::UpdateTentacles(gameState);
}
