/*
 * Places new units on the map and clears the tile for them if somebody stands there. TrainUnit
 * changes the state at once, and TrainUnitScored adds the score for the result.
 * TrainUnitOnOccupiedSpace works through pushed actions, which run in reverse order of pushing.
 * FindWayAside is the search shared by CanPushUnitDefault and TryPushUnitDefault, so the question
 * and the actual push follow the same rules.
 */
#include "logic/data/GameLogicData.h"
#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/paths/PathFinder.h"
#include "logic/queries/UnitDataExtensions.h"
#include "logic/rules/consequences/ActionUtils.h"
#include "logic/rules/unit/KillUnitAction.h"
#include "logic/rules/unit/MoveAction.h"
#include "logic/rules/unit/RevealAction.h"
#include "logic/rules/unit/TrainAction.h"
#include "logic/score/ScoreSheet.h"

namespace ActionUtils {

WorldCoordinates GetHomeCoordinateForTrainedUnit(const GameState& gameState, const TileData& tile)
{
    if (tile.HasImprovement(ImprovementData::Type::City)) return tile.coordinates;
    // Since then only those have a home who are trained in a city.
    if (gameState.Version >= VersionManager::BUGFIXES_Q1_2025) return WorldCoordinates::NULL_COORDINATES;
    // In older matches a unit trained outside a city belongs to the city ruling the tile, or to
    // the tile itself if there is none.
    const bool hasCity = tile.rulingCityCoordinates != WorldCoordinates::NULL_COORDINATES;
    return hasCity ? tile.rulingCityCoordinates : tile.coordinates;
}

// A vehicle trains its passenger through a nested call on the same tile. That ends there as long
// as the Warrior is no vehicle itself.
Held<UnitState> TrainUnit(GameState& gameState, const PlayerState& player, TileData& tile, const UnitData& unitData)
{
    Log::Verbose("Train unit");
    Held<UnitState> unit = UnitState::Create(gameState, player.Id, gameState.CurrentTurn, unitData, tile.coordinates,
                                             GetHomeCoordinateForTrainedUnit(gameState, tile));
    // The vehicle draws its id before the nested call, so its passenger gets a later one. Moving
    // this line would change the ids of both.
    unit->id = gameState.GetNextUnitId();
    unit->moved = unit->attacked = true; // it acts from the next turn on
    if (UnitDataExtensions::HasDynamicStyle(unitData)) {
        unit->style = static_cast<int16_t>(tile.climate);
        unit->skinType = tile.skin;
    }
    if (UnitDataExtensions::IsVehicle(unitData)) {
        // The passenger stands on the tile for a moment, and what happens to it there stays with it.
        unit->passengerUnit =
            TrainUnit(gameState, player, tile, gameState.GetGameLogicData().GetUnitData(UnitData::Type::Warrior));
        // Read after the nested call, so that health the passenger lost on the tile is missing
        // from the vehicle too. Vehicles with Protect keep their own health.
        if (!UnitDataExtensions::HasAbility(unitData, UnitAbility::Type::Protect)) unit->health = unit->passengerUnit->health;
    }
    // The nested call left the passenger in this place, so the vehicle has to be set after it.
    tile.unit = unit;
    CheckStepOnPoison(tile, *unit, gameState);
    if (UnitDataExtensions::HasAbility(unitData, UnitAbility::Type::Tentacles)) UpdateTentacles(gameState);
    return unit;
}

Held<UnitState> TrainUnitScored(GameState& gameState, PlayerState& player, TileData& tile, const UnitData& unitData)
{
    const Held<UnitState> unit = TrainUnit(gameState, player, tile, unitData);
    // The score is taken from the finished unit, after the effects of the tile.
    AddScore(gameState, player, ScoreSheet::GetUnitScore(*unit, gameState));
    return unit;
}

void TrainUnitOnOccupiedSpace(GameState& gameState, uint8_t playerId, UnitData::Type unitType, const TileData& tile)
{
    const GameLogicData& data = gameState.GetGameLogicData();
    const PlayerState* player = gameState.TryGetPlayer(playerId);
    const UnitData* unitData = data.TryGetData(unitType);
    if (!player || !unitData) return;
    // The type trained is the one found for the player's tribe, which may differ from unitType.
    const UnitData* ownUnitData = data.GetOverride(unitData, data.TryGetData(player->tribe));
    // Pushed first so that it runs last: the unit in the way is revealed if need be, then moved or
    // killed, and then the new one finds the tile free.
    PushAction<TrainAction>(gameState, playerId, ownUnitData->type(), tile.coordinates, 0);
    if (!tile.unit) return;
    // Whoever has no way aside dies, since the tile must be empty for the training.
    if (!TryPushUnitDefault(gameState, playerId, tile)) PushAction<KillUnitAction>(gameState, playerId, tile.coordinates);
    // Since then whoever is pushed aside is seen.
    if (gameState.Version >= VersionManager::SUMMER24_BUG_CLEANUP && tile.unit->IsInvisible(gameState, playerId))
        PushAction<RevealAction>(gameState, playerId, tile.coordinates, false);
}

/// Where the unit would go first: ahead, or back when somebody else pushes it. One that follows or leads keeps to its line.
static GridDirection FirstDirection(const GameState& gameState, uint8_t playerId, const UnitState& unit)
{
    if (unit.HasLeader() && unit.HasFollower())
        return GridDirections::Average(unit.LeaderDirection(gameState), unit.FollowerDirection(gameState));
    if (unit.HasFollower()) return unit.FollowerDirection(gameState);
    if (unit.HasLeader()) return unit.LeaderDirection(gameState);
    // A unit facing north first tries south when another player pushes it, and north when its own
    // player does.
    return playerId == unit.owner ? unit.direction : GridDirections::Opposite(unit.direction);
}

namespace {

struct WayAside {
    std::vector<WorldCoordinates> path; // empty: there is none
    // Set when a diving, invisible unit would end up on land.
    bool reveals = false;
};

// The tile must hold a unit, which is read without a check. Nothing is changed here, so callers
// may ask as often as they like.
WayAside FindWayAside(const GameState& gameState, uint8_t playerId, const TileData& tile)
{
    const UnitState& unit = *tile.unit;
    const auto findPath = [&](const TileData& target) {
        return PathFinder::GetPath(gameState, tile.coordinates, target.coordinates, 1, unit);
    };

    const bool isShip = UnitDataExtensions::IsVehicle(unit.GetUnitData()) && tile.IsWater();
    const TileData* firstShore = nullptr; // a ship rather stays at sea
    const bool isDiving = UnitDataExtensions::HasAbility(unit, UnitAbility::Type::Dive) && unit.HasEffect(UnitEffect::Invisible);
    // The order of the fan matters: the search stops at the first direction that gives a path, so
    // the preferred direction comes first.
    for (const GridDirection direction : GridDirections::FanFrom(FirstDirection(gameState, playerId, unit))) {
        const TileData* target =
            MapDataExtensions::GetTile(gameState.Map, tile.coordinates + GridDirections::ToCoordinates(direction));
        // Skips directions that lead off the map or to an occupied tile.
        if (!target || target->unit) continue;
        if (isShip && !target->IsWater() && !firstShore)
            firstShore = target;
        else if (std::vector<WorldCoordinates> path = findPath(*target); !path.empty())
            return {std::move(path), isDiving && target->IsLand()};
    }
    return {firstShore ? findPath(*firstShore) : std::vector<WorldCoordinates>()};
}

} // namespace

bool CanPushUnitDefault(const GameState& gameState, uint8_t playerId, const TileData& tile)
{
    return !FindWayAside(gameState, playerId, tile).path.empty();
}

bool TryPushUnitDefault(GameState& gameState, uint8_t playerId, const TileData& tile)
{
    WayAside way = FindWayAside(gameState, playerId, tile);
    if (way.path.empty()) return false;
    // The move runs in the name of the unit's owner, not of the player who pushes.
    PushAction<MoveAction>(gameState, tile.unit->owner, tile.unit->id, std::move(way.path), MoveAction::MoveReason::Push);
    // Pushed after the move and therefore run before it, while the unit still stands on these
    // coordinates.
    if (way.reveals) PushAction<RevealAction>(gameState, playerId, tile.coordinates, false);
    return true;
}

} // namespace ActionUtils
