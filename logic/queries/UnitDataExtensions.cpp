/*
 * Answers what a kind of unit or a single unit can do, from its definition, its effects, the tile
 * it stands on and the relations of its owner. The questions build on each other: the small ones
 * about abilities and turn state feed those about movement, targets and actions, and
 * CanPerformAnyAction draws them together. Nearly all of it only reads the state; SetUnitDirection
 * changes the unit it is given, and GetInfiltrationAttackUnitState makes a new one. A unit must
 * have its definition set before its numbers are asked for.
 */
#include "logic/queries/UnitDataExtensions.h"

#include "logic/commands/CommandValidation.h"
#include "logic/data/DataExtensions.h"
#include "logic/diplomacy/PlayerDiplomacyExtensions.h"
#include "logic/model/GameState.h"
#include "logic/model/map/ImprovementDataExtensions.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/model/support/ArrayExtensions.h"
#include "logic/paths/PathFinder.h"
#include "logic/queries/PlayerExtensions.h"
#include "logic/queries/TileDataExtensions.h"

namespace UnitDataExtensions {

namespace {

constexpr int32_t NO_BONUS = 10; // in tenths
constexpr int32_t SHELTERED = 15;
constexpr int32_t WALLED = 40;
constexpr int32_t WEAKENED = 7;

/// The rules of the match know this kind of unit.
bool HasDefinition(const UnitState& unit) { return unit.GetUnitData().type() != UnitData::Type::None; }

// Looks the tile up by the unit's coordinates, and the result may be null, so callers check it
// first.
const TileData* TileOf(const UnitState& unit, const GameState& gameState)
{
    return MapDataExtensions::GetTile(gameState.Map, unit.coordinates);
}

} // namespace

// ---- A kind of unit

int32_t GetAttack(const UnitData& unitData) { return unitData.attack * 10; }
int32_t GetRange(const UnitData& unitData) { return unitData.range; }
int32_t GetMovement(const UnitData& unitData) { return unitData.movement; }
int32_t GetSightRange(const UnitData& unitData) { return HasAbility(unitData, UnitAbility::Type::Scout) ? 2 : 1; }
bool HasAbility(const UnitData& unitData, UnitAbility::Type ability)
{
    return ArrayExtensions::Contains(unitData.unitAbilities, ability);
}
bool IsAquatic(const UnitData& unitData) { return HasAbility(unitData, UnitAbility::Type::Swim); }
// The swimmers that are left once carriers and those with a terrain list of their own are taken
// out.
bool IsAmphibious(const UnitData& unitData) { return IsAquatic(unitData) && !IsWaterBound(unitData); }
// A swimmer is held to the water if it carries another unit or if its definition lists the terrain
// it moves on. Anything that does not swim is never water bound, even with such a list.
bool IsWaterBound(const UnitData& unitData)
{
    return IsAquatic(unitData) && (IsVehicle(unitData) || !unitData.movementTerrain.empty());
}
bool IsLandBound(const UnitData& unitData) { return !IsAquatic(unitData); }
bool IsVehicle(const UnitData& unitData) { return HasAbility(unitData, UnitAbility::Type::Carry); }
bool HasDynamicStyle(const UnitData& unitData) { return HasDynamicStyle(unitData.type()); }
bool HasDynamicStyle(UnitData::Type type) { return type == UnitData::Type::Zuvovere; }
bool HasDynamicStyle(const UnitState& unit) { return HasDynamicStyle(unit.type); }

// ---- A unit

int32_t GetAttack(const UnitState& unit, const GameState&)
{
    // The boost is a flat 50 on the scaled value, not a percentage: a definition with 20 gives
    // 200, boosted 250.
    return GetAttack(unit.GetUnitData()) + (unit.HasEffect(UnitEffect::Boosted) ? 50 : 0);
}

int32_t GetDefence(const UnitState& unit, const GameState& gameState)
{
    // The bonus in tenths is multiplied in without dividing, which is what keeps defence on the
    // same scale as attack: defence 10 gives 100 plain, 150 sheltered and 400 behind a wall.
    return unit.GetUnitData().defence * GetDefenceBonus(unit, gameState);
}

// The bonuses replace each other and never add up. Poison beats everything, then comes an
// improvement with Defend, then an own city for units with Fortify, and last the terrain.
int32_t GetDefenceBonus(const UnitState& unit, const GameState& gameState)
{
    if (unit.HasEffect(UnitEffect::Poisoned)) return WEAKENED;
    const TileData* tile = TileOf(unit, gameState);
    if (!tile) return NO_BONUS;
    const PlayerState* owner = unit.owner == PlayerState::NO_PLAYER_ID ? nullptr : gameState.TryGetPlayer(unit.owner);
    // Terrain shelters only from a player bonus of 2 upwards. A unit without an owner gets nothing
    // from it, since the bonus is asked of the player.
    int32_t bonus = owner && PlayerExtensions::GetDefenceBonus(*owner, tile->terrain, gameState) >= 2 ? SHELTERED : NO_BONUS;
    const ImprovementData* data = tile->improvement ? gameState.GetGameLogicData().TryGetData(tile->improvement->type) : nullptr;
    // Without Fortify a unit in its own city keeps whatever the terrain gave it, wall or no wall.
    if (data && tile->HasImprovement(ImprovementData::Type::City) && tile->owner == unit.owner &&
        HasAbility(unit, UnitAbility::Type::Fortify))
        bonus = ImprovementDataExtensions::HasReward(tile->improvement.TryGet(), CityReward::CityWall) ? WALLED : SHELTERED;
    return ImprovementDataExtensions::HasAbility(data, ImprovementAbility::Type::Defend) ? WALLED : bonus;
}

int32_t GetRange(const UnitState& unit, const GameState&) { return GetRange(unit.GetUnitData()); }

int32_t GetMovement(const UnitState& unit, const GameState&)
{
    // Each effect that is present adds one: movement 1 with both Boosted and Bubble becomes 3.
    return GetMovement(unit.GetUnitData()) + unit.HasEffect(UnitEffect::Boosted) + unit.HasEffect(UnitEffect::Bubble);
}

int32_t GetMaxHealth(const UnitState& unit, const GameState&)
{
    // The carrier is only a shell around its passenger unless it has Protect. Then its own
    // definition and promotions count instead.
    const bool isShell = unit.passengerUnit && !HasAbility(unit, UnitAbility::Type::Protect);
    const UnitState& body = isShell ? *unit.passengerUnit : unit;
    // Every promotion adds 50: a body with health 100 that was promoted once has 150.
    return body.GetUnitData().health + body.promotionLevel * 50;
}

bool IsDamaged(const UnitState& unit, const GameState& gameState) { return unit.health < GetMaxHealth(unit, gameState); }

// The result is unsigned, so createdTurn must not lie after the current turn.
uint32_t GetAge(const UnitState& unit, const GameState& gameState) { return gameState.CurrentTurn - unit.createdTurn; }

bool HasAbility(const UnitState& unit, UnitAbility::Type ability) { return HasAbility(unit.GetUnitData(), ability); }

void SetUnitDirection(UnitState& unit, WorldCoordinates origin, WorldCoordinates target)
{
    if (origin == target) return; // it goes on looking where it looks
    unit.direction = WorldCoordinates::GetDirection(origin, target);
    // Depends on the order of the values in GridDirection: N and everything declared before it are
    // flipped. Reordering that enumeration would turn units the wrong way.
    unit.flipped = unit.direction <= GridDirection::N;
}

// ---- Where it can go, and whom it can reach

std::vector<const TerrainData*> GetAllowedTerrain(const UnitState& unit, const GameState& gameState)
{
    std::vector<const TerrainData*> allowed;
    if (!HasDefinition(unit)) return allowed;
    const GameLogicData& data = gameState.GetGameLogicData();
    // Flying units get every terrain at once, without asking what their owner has unlocked.
    if (HasAbility(unit, UnitAbility::Type::Fly)) {
        for (const auto& [type, terrain] : data.AllTerrainData())
            if (type != TerrainData::Type::None) allowed.push_back(&terrain);
        return allowed;
    }
    allowed = data.GetUnlockedMovements(gameState.TryGetPlayer(unit.owner));
    if (const auto& own = unit.GetUnitData().movementTerrain; !own.empty()) {
        const bool canNavigate = HasAbility(unit, UnitAbility::Type::Navigate);
        // Takes the unlocked list out and leaves allowed empty, to be filled again from the unit's
        // own list. What remains is terrain on both lists, or the whole own list for a unit with
        // Navigate.
        const std::vector<const TerrainData*> unlocked = std::exchange(allowed, {});
        for (const TerrainData* terrain : own)
            if (canNavigate || ArrayExtensions::Contains(unlocked, terrain)) allowed.push_back(terrain);
    }
    // Swimmers get water even if neither the owner's unlocks nor their own list contain it.
    // AddOnce keeps it from appearing twice.
    const TerrainData* water = data.TryGetData(TerrainData::Type::Water);
    if (water && HasAbility(unit, UnitAbility::Type::Swim)) ArrayExtensions::AddOnce(allowed, water);
    return allowed;
}

std::vector<WorldCoordinates> GetMovementOptions(const UnitState& unit, const GameState& gameState, int32_t range)
{
    return PathFinder::GetMoveOptions(gameState, unit.coordinates, range, unit);
}

bool CanMoveTo(const UnitState& unit, const GameState& gameState, WorldCoordinates coordinates)
{
    // CanMove comes first, so a unit that is done for the turn costs no path search.
    return unit.CanMove() &&
           ArrayExtensions::Contains(GetMovementOptions(unit, gameState, GetMovement(unit, gameState)), coordinates);
}

std::vector<WorldCoordinates> GetAttackOptions(const UnitState& unit, const GameState& gameState, int32_t range,
                                               bool ignoreDiplomacyRelation)
{
    // Zero attack alone does not rule a unit out: with Convert or Infiltrate it still has targets.
    // A unit without a known definition is not called harmless either.
    const bool isHarmless = HasDefinition(unit) && unit.GetUnitData().attack == 0 &&
                            !HasAbility(unit, UnitAbility::Type::Convert) && !HasAbility(unit, UnitAbility::Type::Infiltrate);
    if (unit.HasLeader() || isHarmless) return {};
    // No custom unit is passed on, so Infiltrate and Drench are read from whoever stands at these
    // coordinates on the map.
    return GetAttackOptionsAtPosition(gameState, unit.owner, unit.coordinates, range, false, nullptr, ignoreDiplomacyRelation);
}

std::vector<WorldCoordinates> GetAttackOptionsAtPosition(const GameState& gameState, uint8_t playerId, WorldCoordinates position,
                                                         int32_t range, bool includeHiddenTiles, const UnitState* customUnit,
                                                         bool ignoreDiplomacyRelation)
{
    using namespace PlayerDiplomacyExtensions;
    const TileData* ownTile = MapDataExtensions::GetTile(gameState.Map, position);
    // May stay null when the position is empty or off the map. Then neither special ability
    // applies and only visible units of others are targets.
    const UnitState* unit = customUnit ? customUnit : ownTile ? ownTile->unit.TryGet() : nullptr;
    const PlayerState* player = gameState.TryGetPlayer(playerId);
    const bool infiltrates = unit && HasAbility(*unit, UnitAbility::Type::Infiltrate);
    const bool drenches = unit && HasAbility(*unit, UnitAbility::Type::Drench);

    // Broken peace protects just as peace does. With ignoreDiplomacyRelation, or for an unknown
    // player, nobody is protected here.
    const auto isProtected = [&](uint8_t owner) {
        return !ignoreDiplomacyRelation && player && (HasPeaceWith(*player, owner) || HasBrokenPeaceWith(*player, owner));
    };
    // Called only when infiltrates is true, which guarantees that unit is not null. Peace is asked
    // separately from isProtected, so it shields a city even when diplomacy is ignored.
    const auto canInfiltrate = [&](const TileData& tile) {
        // Since then a city that is robbed cannot be robbed again.
        return tile.HasOpponentCity(unit->owner) && !(player && HasPeaceWith(*player, tile.owner)) &&
               !tile.IsBeingCaptured(gameState) && !isProtected(tile.owner) &&
               (gameState.Version < VersionManager::DIPLOMACY_VERSION_5 ||
                !tile.improvement->HasEffect(ImprovementEffect::robbed));
    };
    const auto isTarget = [&](const TileData& tile) {
        // An empty tile can be a target only for a unit that infiltrates or drenches, so the
        // others skip it before the costlier checks.
        if (!tile.unit && !infiltrates && !drenches) return false;
        if (!includeHiddenTiles && !tile.GetExplored(playerId)) return false;
        // Decides for good: an infiltrator aims at cities alone, never at units in the field.
        if (infiltrates) return canInfiltrate(tile);
        // Floodable land counts without anybody on it, and no relation is asked, not even about a
        // unit standing there. On other tiles a drenching unit needs a target like the rest.
        if (drenches && tile.isFloodable()) return true;
        const UnitState* target = tile.GetUnit(gameState, playerId, includeHiddenTiles);
        return target && target->owner != playerId && !isProtected(target->owner);
    };
    std::vector<WorldCoordinates> targets;
    // The callback always returns false, so the search is never satisfied and visits the whole
    // area. Returning true after a hit would cut the list short.
    MapDataExtensions::AnyInArea(gameState.Map, position, range, false, [&](const TileData& tile) {
        if (isTarget(tile)) targets.push_back(tile.coordinates);
        return false;
    });
    return targets;
}

// Checks only the neighbours: own units, not boosted yet and without a leader. Whether this unit
// is able to boost at all is for the caller to ask.
std::vector<WorldCoordinates> GetBoostOptions(const UnitState& unit, const GameState& gameState)
{
    std::vector<WorldCoordinates> options;
    for (const TileData* tile : MapDataExtensions::GetTileNeighbors(gameState.Map, unit.coordinates))
        if (tile->unit && tile->unit->owner == unit.owner && !tile->unit->HasEffect(UnitEffect::Boosted) &&
            !tile->unit->HasLeader())
            options.push_back(tile->coordinates);
    return options;
}

// ---- What it can do now

bool CanRecover(const UnitState& unit, const GameState& gameState)
{
    return !unit.HasLeader() && CanBuild(unit) && (unit.HasEffect(UnitEffect::Poisoned) || IsDamaged(unit, gameState));
}

bool CanHealOthers(const UnitState& unit, const GameState&)
{
    return HasAbility(unit, UnitAbility::Type::Heal) && CanBuild(unit);
}

// Both attack and move must still be open. Recovering, healing others, capturing and examining
// ruins rest on this test as well, so changing it changes all of them.
bool CanBuild(const UnitState& unit) { return unit.CanAttack() && unit.CanMove(); }

bool CanDisband(const UnitState& unit, const GameState& gameState, const PlayerState& player)
{
    return !unit.attacked && !unit.moved && !unit.HasLeader() &&
           gameState.GetGameLogicData().IsUnlocked(PlayerAbility::Type::Disband, &player);
}

bool CanBePromoted(const UnitState& unit, const GameState& gameState)
{
    // In a carrier it is the passenger that learns, so xp, level and limit are all taken from it.
    const UnitState& learner = unit.passengerUnit ? *unit.passengerUnit : unit;
    const UnitData& data = learner.GetUnitData();
    // A unit can be promoted only once, since any level above 0 is refused.
    if (learner.xp < 1 || learner.promotionLevel > 0) return false; // most have not fought
    if (!HasDefinition(learner) || data.hidden || HasAbility(data, UnitAbility::Type::Static)) return false;
    const int32_t limit = data.getPromotionLimit(gameState.TryGetPlayer(learner.owner), gameState);
    // A limit below 1 means that this unit cannot be promoted. Otherwise reaching it is enough: xp
    // 3 with limit 3 qualifies.
    return limit >= 1 && learner.xp >= limit;
}

bool CanFreezeArea(const UnitState& unit, const GameState& gameState, int32_t size)
{
    return CanFreezeArea(unit, gameState, unit.coordinates, size);
}

// The coordinates may differ from the unit's own, which lets a caller ask about a tile before the
// unit goes there. The turn state and ability are still those of the unit.
bool CanFreezeArea(const UnitState& unit, const GameState& gameState, WorldCoordinates coordinates, int32_t size)
{
    const PlayerState* owner = gameState.TryGetPlayer(unit.owner);
    return !unit.moved && !unit.attacked && HasAbility(unit, UnitAbility::Type::FreezeArea) && owner &&
           MapDataExtensions::AnyInArea(gameState.Map, coordinates, size, false,
                                        [&](const TileData& tile) { return tile.IsFreezable(gameState, *owner, false); });
}

bool CanBreakIce(const UnitState& unit, const GameState& gameState)
{
    if (unit.HasLeader() || unit.attacked) return false;
    const bool isNaval = gameState.Version >= VersionManager::NAVAL_1;
    // Since NAVAL_1 a unit with Dash may break ice after moving; before that any move rules it
    // out.
    if (unit.moved && !(isNaval && HasAbility(unit, UnitAbility::Type::Dash))) return false;
    // Units that make ice do not break it. Which ability marks them depends on the version.
    if (HasAbility(unit, isNaval ? UnitAbility::Type::AutoFreeze : UnitAbility::Type::FreezeArea)) return false;
    return MapDataExtensions::AnyInArea(gameState.Map, unit.coordinates, 1, false,
                                        [&](const TileData& tile) { return tile.HasBreakableIce(gameState, unit.owner); });
}

bool CanCapture(const UnitState& unit, const GameState& gameState, const TileData& tile, bool includeNextTurn,
                bool allowOnlyOnTile)
{
    if (unit.owner == PlayerState::NATURE_PLAYER_ID || unit.HasLeader()) return false;
    // With includeNextTurn the spent turn is overlooked, so a unit that has just arrived counts as
    // a threat to the city.
    if (!includeNextTurn && !CanBuild(unit)) return false;
    if (allowOnlyOnTile && tile.coordinates != unit.coordinates) return false;
    if (!tile.HasImprovement(ImprovementData::Type::City) || tile.owner == unit.owner) return false;
    const PlayerState* owner = gameState.TryGetPlayer(unit.owner);
    // An owner that is not among the players has no treaties, so nothing holds its unit back.
    return !owner || !PlayerDiplomacyExtensions::HasPeaceWith(*owner, tile.owner);
}

// Unlike CanCapture this asks neither about peace nor about a leader or what the unit has done
// this turn.
bool CanOccupy(const UnitState& unit, const GameState&, const TileData* tile)
{
    return tile && tile->HasImprovement(ImprovementData::Type::City) && tile->coordinates == unit.coordinates &&
           tile->owner != unit.owner;
}

bool CanExamineRuins(const UnitState& unit, const GameState&, const TileData& tile)
{
    return tile.HasImprovement(ImprovementData::Type::Ruin) && tile.coordinates == unit.coordinates && CanBuild(unit) &&
           !unit.HasLeader() && unit.owner != PlayerState::NATURE_PLAYER_ID;
}

bool CanDisembark(const UnitState& unit, const GameState& gameState)
{
    const TileData* tile = TileOf(unit, gameState);
    if (!unit.passengerUnit || !tile) return false;
    // A unit that is carried can get off on wetland or where the improvement has the Bridge
    // ability.
    return tile->IsWetland() || TileDataExtensions::HasImprovementAbility(*tile, ImprovementAbility::Type::Bridge, gameState);
}

// Goes from questions about the unit itself to those that need its owner, and stops at the first
// yes. Healing others counts only if somebody next to it needs it, the unit itself excluded.
bool CanPerformAnyAbility(const UnitState& unit, const GameState& gameState)
{
    const TileData* tile = TileOf(unit, gameState);
    if (CanRecover(unit, gameState) || CanBePromoted(unit, gameState) || CanFreezeArea(unit, gameState, 1) ||
        CanBreakIce(unit, gameState) ||
        (CanHealOthers(unit, gameState) && tile &&
         !TileDataExtensions::GetHealOptions(*tile, unit.owner, gameState, false).empty()))
        return true;
    const PlayerState* owner = gameState.TryGetPlayer(unit.owner);
    if (!owner) return false;
    const GameLogicData& data = gameState.GetGameLogicData();
    if (!unit.moved && !unit.attacked && data.IsUnlocked(PlayerAbility::Type::Disband, owner)) return true;
    if (!HasDefinition(unit) || HasAbility(unit, UnitAbility::Type::Grow)) return false;
    const auto upgrades = data.GetUnlockedUpgradesForUnit(owner, gameState, &unit.GetUnitData());
    // An unlocked upgrade counts only when the owner can pay for it now. Units with Grow never get
    // this far.
    return std::any_of(upgrades.begin(), upgrades.end(),
                       [&](const UnitData* upgrade) { return CommandValidation::CanAfford(*owner, *upgrade); });
}

bool CanPerformAnyAction(const UnitState& unit, const GameState& gameState)
{
    // Not having moved is enough for a yes, even if no tile is open to it.
    if (!unit.moved) return true;
    const bool canStillAttack = !unit.attacked && HasAbility(unit, UnitAbility::Type::Dash);
    // After a move only an attack by Dash or a promotion can be left, so the searches below are
    // spared for all other units.
    if (!canStillAttack && !CanBePromoted(unit, gameState)) return false;
    // A moved unit with Dash but without targets or abilities ends up as false. One without a
    // known definition is reported as still active.
    return CanPerformAnyAbility(unit, gameState) || !HasDefinition(unit) ||
           !GetAttackOptions(unit, gameState, GetRange(unit, gameState)).empty();
}

Held<UnitState> GetInfiltrationAttackUnitState(WorldCoordinates coordinates, uint8_t owner, const GameState& gameState)
{
    Held<UnitState> unit = MakeHeld<UnitState>();
    unit->type = UnitData::Type::Dagger;
    // The definition has to be set before GetMaxHealth reads it. If the version has no Dagger, the
    // error is logged and the unit is still returned.
    if (const UnitData* data = gameState.GetGameLogicData().TryGetData(unit->type))
        unit->SetUnitData(*data);
    else
        Log::Error("Could not find unitData for {0} in version {1}", unit->type, gameState.Version);
    unit->health = static_cast<uint16_t>(GetMaxHealth(*unit, gameState));
    unit->coordinates = coordinates;
    unit->owner = owner;
    return unit;
}

} // namespace UnitDataExtensions
