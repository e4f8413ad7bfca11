/*
 * Marks the improvement on a tile as decomposing and leaves it standing; a tile without an
 * improvement stays as it is.
 */
#include "logic/rules/tile/DecomposeAction.h"

#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"

void DecomposeAction::Execute(GameState& gameState)
{
    TileData* tile = MapDataExtensions::GetTile(gameState.Map, Coordinates);
    if (tile && tile->improvement) tile->improvement->AddEffect(ImprovementEffect::decomposing);
}

std::string DecomposeAction::ToString() const { return Text("{0} (PlayerId: {1}, Coordinates: {2})", Coordinates); }
