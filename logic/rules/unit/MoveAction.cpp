/*
 * Takes a unit from the last tile of Path to the first and then lets the destination act on it.
 * Execute changes the map at once, while consequences such as a tentacle strike, embarking or
 * dragging the next part of a long unit are pushed as further actions. BeExhausted settles whether
 * the unit may still move or attack; the other helpers run once it stands on its new tile and rely
 * on its updated coordinates. Many branches compare gameState.Version, so a match of an older
 * version keeps its own rules.
 */
#include "logic/rules/unit/MoveAction.h"

#include "logic/data/GameLogicData.h"
#include "logic/diplomacy/PlayerDiplomacyExtensions.h"
#include "logic/model/GameState.h"
#include "logic/model/map/ImprovementDataExtensions.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/queries/BattleHelpers.h"
#include "logic/queries/PlayerExtensions.h"
#include "logic/queries/TileDataExtensions.h"
#include "logic/queries/UnitDataExtensions.h"
#include "logic/rules/consequences/ActionUtils.h"
#include "logic/rules/tile/DestroyImprovementAction.h"
#include "logic/rules/tile/FloodTileAction.h"
#include "logic/rules/tile/FreezeAreaAction.h"
#include "logic/rules/unit/AttackAction.h"
#include "logic/rules/unit/DisembarkAction.h"
#include "logic/rules/unit/EmbarkAction.h"
#include "logic/rules/unit/HealOthersAction.h"

namespace {

using enum UnitAbility::Type;
using ActionUtils::EmbarkStatus;
using UnitDataExtensions::HasAbility;

// Reads moved before setting it, so the first check hits only units that had moved earlier. A
// skater that ends off the ice loses both move and attack whatever the reason, except that from
// NAVAL_4 on a push spares it.
void BeExhausted(UnitState& unit, const TileData& target, MoveAction::MoveReason reason, int32_t version)
{
    const bool isPushed = reason == MoveAction::MoveReason::Push;
    // Before, whoever had moved already and could not dash lost the attack.
    if (version < VersionManager::NAVAL_1 && unit.moved && !HasAbility(unit, Dash)) unit.attacked = true;
    // A push never costs the move, and an attack move is free only with Escape. The flag is merely
    // left alone in these cases, so a unit that had already moved does not get its move back.
    const bool mayGoOn = isPushed || (reason == MoveAction::MoveReason::Attack && HasAbility(unit, Escape));
    if (!mayGoOn) unit.moved = true;
    // Off the ice a skater is at its wit's end.
    if (HasAbility(unit, Skate) && target.terrain != TerrainData::Type::Ice && !(isPushed && version >= VersionManager::NAVAL_4))
        unit.moved = unit.attacked = true;
}

/// Whoever holds the tile with tentacles strikes.
void StepIntoTentacles(GameState& gameState, const PlayerState& player, const UnitState& unit, const TileData& target)
{
    if (!target.HasEffect(TileData::EffectType::Tentacle)) return;
    const TileData* holder = ActionUtils::getTentacleOwner(gameState, target, player);
    if (!holder) return;
    // The damage is worked out now, with the holder as the attacker, and travels inside the action
    // as a fixed number.
    const int32_t damage = BattleHelpers::GetBattleResults(gameState, *holder->unit, unit, true).attackDamage;
    PushAction<AttackAction>(gameState, holder->unit->owner, holder->coordinates, target.coordinates, damage, false,
                             AttackAction::AnimationType::Passive, 100);
}

/// What some units do wherever they arrive.
void UseAbilities(GameState& gameState, uint8_t playerId, const UnitState& unit, const TileData& target)
{
    // Freezing stands before the version checks and so happens under all rules; Stomp needs at
    // least NAVAL_1, and the abilities below need NAVAL_4.
    if (HasAbility(unit, AutoFreeze)) PushAction<FreezeAreaAction>(gameState, playerId, target.coordinates, 1, true, false);
    // Before, nobody did harm by arriving.
    if (gameState.Version < VersionManager::NAVAL_1) return;
    const bool isReworked = gameState.Version >= VersionManager::NAVAL_4;
    if (HasAbility(unit, Stomp) || (isReworked && HasAbility(unit, Tentacles)))
        ActionUtils::AreaDamage(gameState, unit, target.coordinates);
    if (!isReworked) return;
    if (HasAbility(unit, AutoHeal)) PushAction<HealOthersAction>(gameState, playerId, target.coordinates);
    if (HasAbility(unit, AutoFlood)) PushAction<FloodTileAction>(gameState, playerId, target.coordinates);
}

bool IsEatenByBunny(const GameState& gameState, const PlayerState& player, const TileData& target)
{
    // Since then the same holds as for pulling a building down.
    if (gameState.Version >= VersionManager::NAVAL_1) return target.CanDestroy(gameState, player);
    // Under the older rule cities, ruins and bridges are spared, whoever owns the tile.
    if (!target.improvement || target.HasImprovement(ImprovementData::Type::City) ||
        target.HasImprovement(ImprovementData::Type::Ruin))
        return false;
    const ImprovementData* data = gameState.GetGameLogicData().TryGetData(target.improvement->type);
    return !ImprovementDataExtensions::HasAbility(data, ImprovementAbility::Type::Bridge);
}

EmbarkStatus GetEmbarkStatus(const GameState& gameState, const UnitState& unit, const TileData& start, const TileData& target)
{
    const int32_t version = gameState.Version;
    const bool asksWhosePort = version >= VersionManager::NAVAL_4;
    if (asksWhosePort) return ActionUtils::WillUnitEmbark(&unit, target, gameState);

    // The flags split the older versions into three rule sets. Before DIPLOMACY_VERSION a vehicle
    // that goes from land to land stays a vehicle; later it disembarks on any tile that is not
    // water, wherever it came from.
    const bool onlyPortsServe = version < VersionManager::NAVAL_1;
    const bool boardsOnlyFromLand = version >= VersionManager::DIPLOMACY_VERSION && version < VersionManager::NAVAL_1;
    const bool landsOnlyFromWater = version < VersionManager::DIPLOMACY_VERSION;
    const UnitData& data = unit.GetUnitData();
    const bool needsShip = !UnitDataExtensions::IsAquatic(data) && !HasAbility(data, Fly);
    const bool hasPort = onlyPortsServe ? target.HasImprovement(ImprovementData::Type::Port)
                                        : TileDataExtensions::HasEmbarkImprovement(target, gameState);
    // While boardsOnlyFromLand holds, a unit that comes from water does not embark at a port; it
    // must step onto it from land.
    if (needsShip && target.IsWater() && hasPort && !(boardsOnlyFromLand && start.IsWater())) return EmbarkStatus::Embark;
    const bool isLanding = !target.IsWater() && (start.IsWater() || !landsOnlyFromWater);
    return isLanding && UnitDataExtensions::IsVehicle(data) ? EmbarkStatus::Disembark : EmbarkStatus::None;
}

/// In a match from outside, units may follow each other in a ring, and would drag each other for ever.
bool LeadsToRing(const GameState& gameState, const UnitState& unit)
{
    // A tile holds one unit, so a chain with an end reaches null within as many steps as the map
    // has tiles. On a map of 4 tiles a chain of three is null after 3 steps, while a ring of two
    // still has a next unit after 4.
    const UnitState* next = &unit;
    for (size_t left = gameState.Map.tiles.size(); next && left > 0; --left)
        next = next->HasFollower() ? gameState.TryGetUnit(next->follower) : nullptr;
    return next;
}

/// The next part of a long unit takes the place that was left, or stays if it is still beside the one in front.
void DragFollower(GameState& gameState, uint8_t playerId, const UnitState& unit, WorldCoordinates start)
{
    const UnitState* follower = unit.HasFollower() ? gameState.TryGetUnit(unit.follower) : nullptr;
    if (!follower || LeadsToRing(gameState, unit)) return;
    // If the front goes from (2,2) to (3,2), a follower on (1,2) is now 2 away and moves to (2,2),
    // whereas one on (2,3) is still 1 away and stays.
    const WorldCoordinates from = follower->coordinates;
    // One that was pushed away may be far from a part that stays itself, and must not take its place.
    const bool isLeftBehind = start != unit.coordinates && MapDataExtensions::ChebyshevDistance(from, unit.coordinates) >= 2;
    // A part that stays gets a move from its tile to the same tile, so its own Execute still runs
    // and reaches the part behind it.
    PushAction<MoveAction>(gameState, playerId, follower->id, std::vector<WorldCoordinates>{isLeftBehind ? start : from, from},
                           MoveAction::MoveReason::Command);
}

} // namespace

void MoveAction::Execute(GameState& gameState)
{
    if (Path.empty()) return;
    TileData* start = MapDataExtensions::GetTile(gameState.Map, Path.back());
    TileData* target = MapDataExtensions::GetTile(gameState.Map, Path.front());
    PlayerState* player = gameState.TryGetPlayer(PlayerId);
    // The unit is checked by id, so a move does nothing if another unit, or none, stands on its
    // start by the time it runs.
    if (!start || !target || !player || !start->unit || start->unit->id != UnitId) return;
    if (target != start && target->unit) return; // nobody is trampled down
    // Keeps the unit alive while the start tile lets go of it; the reference below depends on
    // that.
    const Held<UnitState> held = start->unit;
    UnitState& unit = *start->unit;
    if (unit.GetUnitData().type() == UnitData::Type::None) return;
    const bool isReworked = gameState.Version >= VersionManager::NAVAL_4;

    BeExhausted(unit, *target, Reason, gameState.Version);
    // Clearing comes before placing because start and target may be the same tile; the other way
    // round the unit would vanish from the map.
    start->unit = nullptr;
    target->unit = held;
    unit.coordinates = target->coordinates;
    // The last leg of the path gives the direction, and a path of a single tile leaves it
    // unchanged.
    if (Path.size() >= 2) UnitDataExtensions::SetUnitDirection(unit, Path[1], Path[0]);

    ActionUtils::CheckStepOnPoison(*target, unit, gameState);
    if (isReworked) {
        if (PlayerExtensions::HasAbility(*player, PlayerAbility::Type::Bubble, gameState))
            ActionUtils::CheckBubbleStep(*target, unit, gameState);
        StepIntoTentacles(gameState, *player, unit, *target);
    }
    // A pushed unit arrives without using its abilities, though poison, bubbles and tentacles
    // above still affect it.
    if (Reason != MoveReason::Push) UseAbilities(gameState, PlayerId, unit, *target);
    if (isReworked) {
        // The bubble lasts on water and wetland and is lost on other land.
        if (target->IsLand() && !target->IsWetland()) ActionUtils::RemoveBubble(unit, gameState);
        if (HasAbility(unit, Tentacles)) ActionUtils::UpdateTentacles(gameState);
    }

    const int32_t sightRange = UnitDataExtensions::GetSightRange(unit.GetUnitData());
    // Exploring from each tile of the path, not just the destination, keeps what the unit saw on
    // its way.
    for (const WorldCoordinates coordinates : Path)
        if (const TileData* tile = MapDataExtensions::GetTile(gameState.Map, coordinates))
            ActionUtils::ExploreFromTile(gameState, *player, *tile, sightRange, true);

    // The destruction is pushed in the name of the tile's owner, not of the player whose bunny
    // arrived.
    if (unit.type == UnitData::Type::Bunny && IsEatenByBunny(gameState, *player, *target))
        PushAction<DestroyImprovementAction>(gameState, target->owner, target->coordinates);
    const EmbarkStatus status = GetEmbarkStatus(gameState, unit, *start, *target);
    if (status == EmbarkStatus::Embark) PushAction<EmbarkAction>(gameState, PlayerId, target->coordinates);
    if (status == EmbarkStatus::Disembark) PushAction<DisembarkAction>(gameState, PlayerId, target->coordinates);
    DragFollower(gameState, PlayerId, unit, start->coordinates);
    // Since then entering a city counts as an attack.
    if (gameState.Version >= VersionManager::DIPLOMACY_VERSION && target->HasOpponentCity(PlayerId))
        PlayerDiplomacyExtensions::ModifyDiplomacyRelationsFromAttack(*player, target->owner, gameState);
}

std::string MoveAction::ToString() const
{
    // An empty vector has no front or back, so an empty path prints the null coordinates instead.
    const WorldCoordinates from = Path.empty() ? WorldCoordinates::NULL_COORDINATES : Path.back();
    const WorldCoordinates to = Path.empty() ? WorldCoordinates::NULL_COORDINATES : Path.front();
    return Text("{0} (PlayerId: {1}, UnitId: {2}, From: {3}, To {4})", UnitId, from, to);
}
