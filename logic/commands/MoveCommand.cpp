/*
 * Checks a unit's move and turns it into actions. The path is not kept in the command: Validate
 * and Execute each search for it in the state they are given. Execute marks the unit as moved at
 * once and then pushes the actions, which run in reverse order, so what is pushed after the move
 * happens before it. If the target turns out to be occupied, the unit gets its move back and the
 * tile is revealed instead.
 */
#include "logic/commands/MoveCommand.h"

#include "logic/data/GameLogicData.h"
#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/paths/PathFinder.h"
#include "logic/queries/UnitDataExtensions.h"
#include "logic/rules/unit/HideAction.h"
#include "logic/rules/unit/MoveAction.h"
#include "logic/rules/unit/ReselectAction.h"
#include "logic/rules/unit/RevealAction.h"

/// Empty when the unit does not get there in one move.
static std::vector<WorldCoordinates> FindPath(const GameState& gameState, const UnitState& unit, WorldCoordinates from,
                                              WorldCoordinates to)
{
    // A target off the map or the unit's own tile counts as no path, so neither reaches the
    // search.
    if (MapDataExtensions::GetTileIndex(gameState.Map, to) < 0 || from == to) return {};
    return PathFinder::GetPath(gameState, from, to, UnitDataExtensions::GetMovement(unit, gameState), unit);
}

MoveCommand::MoveCommand(uint8_t playerId, const UnitState& unit, WorldCoordinates target)
    : Command(playerId), From(unit.coordinates), To(target), UnitId(unit.id)
{}

CommandError MoveCommand::Validate(const GameState& gameState) const
{
    if (const CommandError error = CommandBase::Validate(gameState)) return error;
    if (!gameState.TryGetPlayer(PlayerId)) return VALIDATION_ERROR_MISSING_PLAYER;
    const TileData* tile = MapDataExtensions::GetTile(gameState.Map, From);
    // The id is compared as well, since another unit may stand on From by now.
    if (!tile || !tile->unit || tile->unit->id != UnitId) return VALIDATION_ERROR_UNIT_MISSING;
    const UnitState& unit = *tile->unit;
    if (unit.owner != PlayerId) return VALIDATION_ERROR_PLAYER_MISMATCH;
    if (!unit.CanMove()) return VALIDATION_ERROR_CANT_MOVE;
    if (!gameState.GetGameLogicData().TryGetData(unit.type)) return VALIDATION_ERROR_MISSING_UNIT_DATA;
    if (FindPath(gameState, unit, From, To).empty()) return VALIDATION_ERROR_INVALID_PATH;
    return {};
}

void MoveCommand::Execute(GameState& gameState) const
{
    CommandBase::Execute(gameState);
    UnitState* unit = gameState.TryGetUnit(UnitId);
    if (!unit || !gameState.GetGameLogicData().TryGetData(unit->type)) return;
    unit->moved = true;
    // Pushed before the move and so run after it, when the unit has arrived.
    PushAction<ReselectAction>(gameState, PlayerId, UnitId);

    const TileData* target = MapDataExtensions::GetTile(gameState.Map, To);
    if (!target) return;
    if (target->unit) { // the player did not see it, or there would be no path
        // Takes back the flag set above, so the player can give the unit another move after the
        // surprise.
        unit->moved = false;
        PushAction<RevealAction>(gameState, PlayerId, To, unit->coordinates, true);
        return;
    }
    std::vector<WorldCoordinates> path = FindPath(gameState, *unit, From, To);
    if (path.empty()) return;
    PushAction<MoveAction>(gameState, PlayerId, UnitId, std::move(path), MoveAction::MoveReason::Command);

    const bool isInvisible = unit->HasEffect(UnitEffect::Invisible);
    // Runs before the move, while the unit is still on From, which is why From is passed and not
    // the target.
    if (!isInvisible && UnitDataExtensions::HasAbility(*unit, UnitAbility::Type::Hide))
        PushAction<HideAction>(gameState, PlayerId, From);
    // A hidden diver stays under cover when it goes to water or wetland. Any other land brings it
    // up, and it is revealed on From before it moves.
    if (isInvisible && UnitDataExtensions::HasAbility(*unit, UnitAbility::Type::Dive) && target->IsLand() &&
        !target->IsWetland()) {
        Log::Verbose("Underwater unit from moving up on land from {0}, reveal it!", From);
        PushAction<RevealAction>(gameState, PlayerId, From, false);
    }
}

std::string MoveCommand::ToString() const
{
    // Text itself supplies {0} and {1}, so the arguments here start at {2}.
    return Text("{0} (PlayerId: {1}, UnitId: {2}, From: {3}, To {4})", UnitId, From, To);
}
