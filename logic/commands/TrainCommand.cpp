/*
 * Checks whether a player may train a unit on a tile, and pushes the training with its cost.
 * Ordinary units need a city of the player with room for them. Independent units need the city but
 * no room, and agents need neither but must keep away from temples.
 */
#include "logic/commands/TrainCommand.h"

#include "logic/commands/CommandValidation.h"
#include "logic/data/GameLogicData.h"
#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/queries/UnitDataExtensions.h"
#include "logic/rules/unit/TrainAction.h"

CommandError TrainCommand::Validate(const GameState& gameState) const
{
    using namespace CommandValidation;
    if (const CommandError error = CommandBase::Validate(gameState)) return error;
    const PlayerState* player = gameState.TryGetPlayer(PlayerId);
    if (!player) return VALIDATION_ERROR_MISSING_PLAYER;
    const UnitData* unit = gameState.GetGameLogicData().TryGetData(Type);
    if (!unit) return VALIDATION_ERROR_MISSING_UNIT_DATA;
    // Money is asked before unlocking, so a unit that fails both is reported as too expensive.
    if (!CanAfford(*player, *unit)) return VALIDATION_ERROR_CANT_AFFORD;
    if (!CanTrainUnit(*player, gameState, Type)) return VALIDATION_ERROR_NOT_UNLOCKED;

    const bool isAgent = UnitDataExtensions::HasAbility(*unit, UnitAbility::Type::Agent);
    const bool isIndependent = UnitDataExtensions::HasAbility(*unit, UnitAbility::Type::Independent);
    const TileData* tile = MapDataExtensions::GetTile(gameState.Map, Coordinates);
    // The tile must be the city itself; other land that the city rules is not enough.
    const bool isInOwnCity = tile && tile->owner == PlayerId && tile->HasImprovement(ImprovementData::Type::City);
    if (!isAgent && !isInOwnCity) return VALIDATION_ERROR_PLAYER_MISMATCH;
    if (!HasUnitTerrain(gameState, Coordinates, *unit)) return VALIDATION_ERROR_UNIT_LOCKED;
    if (HasUnit(gameState, Coordinates)) return VALIDATION_ERROR_TILE_OCCUPIED;
    // Agents and independent units take no place in the city, so a full one does not stop them.
    if (!isAgent && !isIndependent && !CanCitySupportUnit(gameState, Coordinates))
        return VALIDATION_ERROR_CANT_SUPPORT_MORE_UNITS;
    // The range of 1 takes in the tiles next to the chosen one.
    if (isAgent && HasTempleWithinRange(gameState, Coordinates, 1)) return VALIDATION_ERROR_WITHIN_TEMPLE_RANGE;
    return {};
}

void TrainCommand::Execute(GameState& gameState) const
{
    CommandBase::Execute(gameState);
    if (const UnitData* unit = gameState.GetGameLogicData().TryGetData(Type))
        PushAction<TrainAction>(gameState, PlayerId, Type, Coordinates, unit->cost);
}

std::string TrainCommand::ToString() const { return Text("{0} (PlayerId: {1}, Type: {2}, Coordinates {3})", Type, Coordinates); }
