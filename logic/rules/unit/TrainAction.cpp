/*
 * Pays for a unit and places it, or leaves an occupied tile to TrainUnitOnOccupiedSpace. Score and
 * embarking are gathered as sub-actions and go onto the action stack together at the very end,
 * after sight and surroundings have been dealt with.
 */
#include "logic/rules/unit/TrainAction.h"

#include "logic/data/GameLogicData.h"
#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/queries/UnitDataExtensions.h"
#include "logic/rules/consequences/ActionUtils.h"
#include "logic/rules/unit/EmbarkAction.h"
#include "logic/score/IncreaseScoreAction.h"
#include "logic/score/ScoreSheet.h"

void TrainAction::Execute(GameState& gameState)
{
    const int32_t version = gameState.Version;
    TileData* tile = MapDataExtensions::GetTile(gameState.Map, Coordinates);
    const UnitData* data = gameState.GetGameLogicData().TryGetData(Type);
    PlayerState* player = gameState.TryGetPlayer(PlayerId);
    if (!tile || !data || !player) return;
    // Paid before the tile is checked for a unit, so the occupied case is charged here too.
    player->SetCurrency(player->Currency() - Cost);

    const bool makesRoomForAll = version >= VersionManager::SUMMER24_BUG_CLEANUP; // before, others were simply replaced
    // In older versions only the player's own unit takes this branch, and Execute then goes on to
    // exploring with the flag still false.
    if (tile->unit && (makesRoomForAll || tile->unit->owner == PlayerId)) {
        ActionUtils::TrainUnitOnOccupiedSpace(gameState, PlayerId, Type, *tile);
        trainActionAborted = makesRoomForAll;
        if (makesRoomForAll) return;
    } else {
        Held<UnitState> unit = ActionUtils::TrainUnit(gameState, *player, *tile, *data);
        AddSubAction<IncreaseScoreAction>(PlayerId, ScoreSheet::GetUnitScore(*unit, gameState), Coordinates, 0);
        // Since then a new unit may be told where to look.
        if (version >= VersionManager::DIPLOMACY_VERSION) {
            if (LookCoordinates != WorldCoordinates::NULL_COORDINATES)
                UnitDataExtensions::SetUnitDirection(*unit, Coordinates, LookCoordinates);
            // The unit must already stand on the tile, since both calls work from the map with it
            // in place.
            if (UnitDataExtensions::HasAbility(*data, UnitAbility::Type::Tentacles)) {
                ActionUtils::AreaDamage(gameState, *unit, Coordinates);
                ActionUtils::UpdateTentacles(gameState);
            }
            // A unit that neither swims nor flies cannot stay on water as it is, so it embarks at
            // once.
            if (tile->IsWater() && !UnitDataExtensions::IsAquatic(*data) &&
                !UnitDataExtensions::HasAbility(*data, UnitAbility::Type::Fly))
                AddSubAction<EmbarkAction>(PlayerId, Coordinates);
        }
    }
    ActionUtils::ExploreFromTile(gameState, *player, *tile, UnitDataExtensions::GetSightRange(*data), true);
    ActionUtils::CheckSurroundingArea(gameState, PlayerId, *tile);
    CommitSubActionsToStack(gameState.ActionStack);
}

std::string TrainAction::ToString() const
{
    return Text("{0} (PlayerId: {1}, Type: {2}, Coordinates: {3}, Cost: {4})", Type, Coordinates, Cost);
}
