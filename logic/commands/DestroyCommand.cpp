/*
 * Lets the owner of a tile, or nature, tear down an improvement that can be destroyed.
 */
#include "logic/commands/DestroyCommand.h"

#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/rules/tile/DestroyImprovementAction.h"

CommandError DestroyCommand::Validate(const GameState& gameState) const
{
    if (const CommandError error = CommandBase::Validate(gameState)) return error;
    const TileData* tile = MapDataExtensions::GetTile(gameState.Map, Coordinates);
    if (!tile || !tile->improvement || !Quennoria::Data::ImprovementDataExtensions::IsDestructable(tile->improvement->type))
        return VALIDATION_ERROR_MISSING_IMPROVEMENT;
    // Nature owns no such land but may destroy on any tile, so it is exempt from the owner check.
    if (tile->owner != PlayerId && PlayerId != PlayerState::NATURE_PLAYER_ID) return VALIDATION_ERROR_PLAYER_MISMATCH;
    return {};
}

void DestroyCommand::Execute(GameState& gameState) const
{
    // Actions pushed last run first, so what the base pushes comes after the destruction.
    CommandBase::Execute(gameState);
    PushAction<DestroyImprovementAction>(gameState, PlayerId, Coordinates);
}
