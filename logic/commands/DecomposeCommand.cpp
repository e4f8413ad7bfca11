/*
 * Accepts any improvement that can be destroyed, and pushes its decay only if the player owns the
 * land when the command runs.
 */
#include "logic/commands/DecomposeCommand.h"

#include "logic/data/GameLogicData.h"
#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/rules/tile/DecomposeAction.h"

// Whose land it is, is asked when it runs.
CommandError DecomposeCommand::Validate(const GameState& gameState) const
{
    if (const CommandError error = CommandBase::Validate(gameState)) return error;
    const TileData* tile = MapDataExtensions::GetTile(gameState.Map, Coordinates);
    // No tile, a bare tile and an improvement that can't be destroyed all give the same error.
    if (!tile || !tile->improvement || !Quennoria::Data::ImprovementDataExtensions::IsDestructable(tile->improvement->type))
        return VALIDATION_ERROR_MISSING_IMPROVEMENT;
    return {};
}

void DecomposeCommand::Execute(GameState& gameState) const
{
    const TileData* tile = MapDataExtensions::GetTile(gameState.Map, Coordinates);
    // On the land of somebody else the command passes Validate but pushes nothing here.
    if (tile && tile->improvement && tile->owner == PlayerId && gameState.GetGameLogicData().TryGetData(tile->improvement->type))
        PushAction<DecomposeAction>(gameState, PlayerId, Coordinates);
}
