/*
 * Checks whether a player may build an improvement on a tile, and pushes the action that builds
 * it. Validate goes from the player to the improvement and then to the tile, each step using what
 * the one before has found.
 */
#include "logic/commands/BuildCommand.h"

#include "logic/commands/CommandValidation.h"
#include "logic/data/GameLogicData.h"
#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/rules/tile/BuildAction.h"

CommandError BuildCommand::Validate(const GameState& gameState) const
{
    if (const CommandError error = CommandBase::Validate(gameState)) return error;
    const PlayerState* player = gameState.TryGetPlayer(PlayerId);
    if (!player) return VALIDATION_ERROR_MISSING_PLAYER;
    const GameLogicData& data = gameState.GetGameLogicData();
    const ImprovementData* improvement = data.TryGetData(Type);
    if (!improvement) return VALIDATION_ERROR_MISSING_IMPROVEMENT_DATA;
    // The price comes before the unlock, so a player who lacks both is told about the price.
    if (!CommandValidation::CanAfford(*player, *improvement)) return VALIDATION_ERROR_CANT_AFFORD;
    if (!data.IsUnlocked(Type, player)) return VALIDATION_ERROR_NOT_UNLOCKED;
    const TileData* tile = MapDataExtensions::GetTile(gameState.Map, Coordinates);
    // A missing tile gives the same error as a tile on which the improvement may not be built.
    if (!tile || !data.CanBuild(gameState, *tile, player, improvement)) return VALIDATION_ERROR_CANT_BUILD;
    return {};
}

void BuildCommand::Execute(GameState& gameState) const
{
    CommandBase::Execute(gameState);
    PushAction<BuildAction>(gameState, PlayerId, Type, Coordinates, true);
}

std::string BuildCommand::ToString() const { return Text("{0} (PlayerId: {1}, Type: {2}, Coordinates: {3})", Type, Coordinates); }
