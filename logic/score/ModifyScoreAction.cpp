/*
 * Shifts the base score stored in the improvement on the target tile, which
 * CalculateImprovementScore later starts from.
 */
#include "logic/score/ModifyScoreAction.h"

#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"

void ModifyScoreAction::Execute(GameState& gameState)
{
    // A missing tile or one without an improvement is passed over.
    TileData* tile = MapDataExtensions::GetTile(gameState.Map, Target);
    if (tile && tile->improvement) tile->improvement->baseScore = static_cast<uint16_t>(tile->improvement->baseScore + Amount);
}

std::string ModifyScoreAction::ToString() const { return Text("{0} (PlayerId: {1}, Amount: {2}, Source: {3})", Amount, Target); }
