/*
 * Lengthens a unit by one Segment, trained on a free tile next to it and linked behind it.
 * FindTileBehind picks the place, and Execute then trains the part, links it, explores around it
 * and pushes its score. If there is no room, or the eater, the player or the Segment data cannot
 * be found, nothing changes.
 */
#include "logic/rules/unit/EatAction.h"

#include "logic/data/GameLogicData.h"
#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/paths/PathFinder.h"
#include "logic/queries/TileDataExtensions.h"
#include "logic/queries/UnitDataExtensions.h"
#include "logic/rules/consequences/ActionUtils.h"
#include "logic/score/IncreaseScoreAction.h"
#include "logic/score/ScoreSheet.h"

/// The place for the new part: as far behind the unit as can be. It never is a port, from which it would sail off by itself.
static TileData* FindTileBehind(GameState& gameState, const UnitState& unit)
{
    // The search begins opposite to where the unit faces: one that faces north tries south first,
    // then turns away from it step by step.
    for (const GridDirection direction : GridDirections::FanFrom(GridDirections::Opposite(unit.direction))) {
        TileData* tile = MapDataExtensions::GetTile(gameState.Map, unit.coordinates + GridDirections::ToCoordinates(direction));
        // The tile must be on the map and empty, and the unit itself must be able to get there
        // with a movement of 1. Terrain that it could not enter is thus ruled out for its new
        // part, too.
        if (tile && !tile->unit && !TileDataExtensions::HasEmbarkImprovement(*tile, gameState) &&
            !PathFinder::GetPath(gameState, unit.coordinates, tile->coordinates, 1, unit).empty())
            return tile;
    }
    return nullptr;
}

void EatAction::Execute(GameState& gameState)
{
    UnitState* eater = gameState.TryGetUnit(Eater);
    PlayerState* player = gameState.TryGetPlayer(PlayerId);
    const UnitData* segmentData = gameState.GetGameLogicData().TryGetData(UnitData::Type::Segment);
    TileData* tile = eater && player && segmentData ? FindTileBehind(gameState, *eater) : nullptr;
    if (!tile) return;

    // The place is known only now, so the action records it while it runs.
    Coordinates = tile->coordinates;
    const Held<UnitState> segment = ActionUtils::TrainUnit(gameState, *player, *tile, *segmentData);
    // TrainUnit has put the segment on the tile. The link must be set on both sides, as
    // disbanding, exploding and converting follow it in either direction.
    tile->unit->leader = eater->id;
    eater->follower = segment->id;
    ActionUtils::ExploreFromTile(gameState, *player, *tile, UnitDataExtensions::GetSightRange(*segmentData), true);
    ActionUtils::CheckSurroundingArea(gameState, PlayerId, *tile);
    PushAction<IncreaseScoreAction>(gameState, PlayerId, ScoreSheet::GetUnitScore(*segment, gameState), Coordinates, 0);
}

std::string EatAction::ToString() const { return Text("{0} (PlayerId: {1}, Type: {2}, Coordinates: {3})", Eater, Coordinates); }
