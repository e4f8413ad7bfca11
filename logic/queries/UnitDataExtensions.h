#pragma once

#include "logic/data/UnitData.h"
#include "logic/model/map/WorldCoordinates.h"
#include "logic/model/support/Held.h"

struct GameState;
struct TileData;
struct UnitState;

/// What a kind of unit can do, and what a unit can do now. Commands are checked with these questions, battles are computed with
/// them, and the client and the computer player ask the same ones, so nobody sees a choice that the rules refuse.
///
/// Attack and defence are ten times the numbers of the definition, the defence bonus is in tenths: 15 makes half as much again.
namespace UnitDataExtensions {

// ---- A kind of unit

int32_t GetAttack(const UnitData& unitData);
int32_t GetRange(const UnitData& unitData);
int32_t GetMovement(const UnitData& unitData);
int32_t GetSightRange(const UnitData& unitData);
bool HasAbility(const UnitData& unitData, UnitAbility::Type ability);
/// It swims. Some of these walk on land as well, others are bound to the water.
bool IsAquatic(const UnitData& unitData);
bool IsAmphibious(const UnitData& unitData);
bool IsWaterBound(const UnitData& unitData);
bool IsLandBound(const UnitData& unitData);
/// It carries another unit.
bool IsVehicle(const UnitData& unitData);
/// It looks like the land that it was trained on.
bool HasDynamicStyle(const UnitData& unitData);
bool HasDynamicStyle(UnitData::Type type);
bool HasDynamicStyle(const UnitState& unit);

// ---- A unit

int32_t GetAttack(const UnitState& unit, const GameState& gameState);
int32_t GetDefence(const UnitState& unit, const GameState& gameState);
int32_t GetDefenceBonus(const UnitState& unit, const GameState& gameState);
int32_t GetRange(const UnitState& unit, const GameState& gameState);
int32_t GetMovement(const UnitState& unit, const GameState& gameState);
/// A carrier that does not protect its passenger has the health of the passenger.
int32_t GetMaxHealth(const UnitState& unit, const GameState& gameState);
bool IsDamaged(const UnitState& unit, const GameState& gameState);
/// In turns.
uint32_t GetAge(const UnitState& unit, const GameState& gameState);
bool HasAbility(const UnitState& unit, UnitAbility::Type ability);

/// Turns the unit from one tile towards another.
void SetUnitDirection(UnitState& unit, WorldCoordinates origin, WorldCoordinates target);

// ---- Where it can go, and whom it can reach

std::vector<const TerrainData*> GetAllowedTerrain(const UnitState& unit, const GameState& gameState);
std::vector<WorldCoordinates> GetMovementOptions(const UnitState& unit, const GameState& gameState, int32_t range);
bool CanMoveTo(const UnitState& unit, const GameState& gameState, WorldCoordinates coordinates);
std::vector<WorldCoordinates> GetAttackOptions(const UnitState& unit, const GameState& gameState, int32_t range,
                                               bool ignoreDiplomacyRelation = false);
/// As if the unit stood at the position. Without a unit it is the one that stands there.
std::vector<WorldCoordinates> GetAttackOptionsAtPosition(const GameState& gameState, uint8_t playerId, WorldCoordinates position,
                                                         int32_t range, bool includeHiddenTiles = false,
                                                         const UnitState* customUnit = nullptr,
                                                         bool ignoreDiplomacyRelation = false);
/// Where its neighbours stand that it can boost.
std::vector<WorldCoordinates> GetBoostOptions(const UnitState& unit, const GameState& gameState);

// ---- What it can do now

bool CanRecover(const UnitState& unit, const GameState& gameState);
bool CanHealOthers(const UnitState& unit, const GameState& gameState);
bool CanBuild(const UnitState& unit);
bool CanDisband(const UnitState& unit, const GameState& gameState, const PlayerState& player);
bool CanBePromoted(const UnitState& unit, const GameState& gameState);
bool CanFreezeArea(const UnitState& unit, const GameState& gameState, int32_t size);
bool CanFreezeArea(const UnitState& unit, const GameState& gameState, WorldCoordinates coordinates, int32_t size);
bool CanBreakIce(const UnitState& unit, const GameState& gameState);
bool CanCapture(const UnitState& unit, const GameState& gameState, const TileData& tile, bool includeNextTurn,
                bool allowOnlyOnTile);
/// It stands in a city of somebody else.
bool CanOccupy(const UnitState& unit, const GameState& gameState, const TileData* tile);
bool CanExamineRuins(const UnitState& unit, const GameState& gameState, const TileData& tile);
bool CanDisembark(const UnitState& unit, const GameState& gameState);
bool CanPerformAnyAbility(const UnitState& unit, const GameState& gameState);
/// There is still something to do with it in this turn.
bool CanPerformAnyAction(const UnitState& unit, const GameState& gameState);

/// The attacker that a spy's attack on a city is computed with. It stands on no tile.
Held<UnitState> GetInfiltrationAttackUnitState(WorldCoordinates coordinates, uint8_t owner, const GameState& gameState);

} // namespace UnitDataExtensions
