/*
 * Answers each call about what a unit is, has or may do by throwing NotBuilt with the function's
 * qualified name. UnitCommand.cpp uses this namespace under the alias Can, and its table calls
 * several of these functions from mayRun. UnitCommand::Validate catches nothing, so such an
 * exception leaves it in place of a CommandError.
 */
#include "logic/engine/UnitDataExtensions.h"

#include "logic/NotBuilt.h"

namespace UnitDataExtensions {

// GetAttack, GetRange, GetMovement and HasAbility each have one form for UnitData and one for
// UnitState. The type of the first argument picks the overload, but both forms throw the same
// text.
int32_t GetAttack(const UnitData&) { throw NotBuilt("UnitDataExtensions::GetAttack"); }

int32_t GetRange(const UnitData&) { throw NotBuilt("UnitDataExtensions::GetRange"); }

int32_t GetMovement(const UnitData&) { throw NotBuilt("UnitDataExtensions::GetMovement"); }

int32_t GetSightRange(const UnitData&) { throw NotBuilt("UnitDataExtensions::GetSightRange"); }

bool HasAbility(const UnitData&, UnitAbility::Type) { throw NotBuilt("UnitDataExtensions::HasAbility"); }

bool IsAquatic(const UnitData&) { throw NotBuilt("UnitDataExtensions::IsAquatic"); }

bool IsAmphibious(const UnitData&) { throw NotBuilt("UnitDataExtensions::IsAmphibious"); }

bool IsWaterBound(const UnitData&) { throw NotBuilt("UnitDataExtensions::IsWaterBound"); }

bool IsLandBound(const UnitData&) { throw NotBuilt("UnitDataExtensions::IsLandBound"); }

bool IsVehicle(const UnitData&) { throw NotBuilt("UnitDataExtensions::IsVehicle"); }

bool HasDynamicStyle(const UnitData&) { throw NotBuilt("UnitDataExtensions::HasDynamicStyle"); }

// Three forms accept the data, its type or a unit on the map; the exception names HasDynamicStyle
// for each.
bool HasDynamicStyle(UnitData::Type) { throw NotBuilt("UnitDataExtensions::HasDynamicStyle"); }

bool HasDynamicStyle(const UnitState&) { throw NotBuilt("UnitDataExtensions::HasDynamicStyle"); }

int32_t GetAttack(const UnitState&, const GameState&) { throw NotBuilt("UnitDataExtensions::GetAttack"); }

int32_t GetDefence(const UnitState&, const GameState&) { throw NotBuilt("UnitDataExtensions::GetDefence"); }

int32_t GetDefenceBonus(const UnitState&, const GameState&) { throw NotBuilt("UnitDataExtensions::GetDefenceBonus"); }

int32_t GetRange(const UnitState&, const GameState&) { throw NotBuilt("UnitDataExtensions::GetRange"); }

int32_t GetMovement(const UnitState&, const GameState&) { throw NotBuilt("UnitDataExtensions::GetMovement"); }

int32_t GetMaxHealth(const UnitState&, const GameState&) { throw NotBuilt("UnitDataExtensions::GetMaxHealth"); }

bool IsDamaged(const UnitState&, const GameState&) { throw NotBuilt("UnitDataExtensions::IsDamaged"); }

uint32_t GetAge(const UnitState&, const GameState&) { throw NotBuilt("UnitDataExtensions::GetAge"); }

// The Boost row calls this form first, so its exception comes before GetBoostOptions is reached.
bool HasAbility(const UnitState&, UnitAbility::Type) { throw NotBuilt("UnitDataExtensions::HasAbility"); }

// The unit is passed writable, but the throw leaves its direction as it was.
void SetUnitDirection(UnitState&, WorldCoordinates, WorldCoordinates) { throw NotBuilt("UnitDataExtensions::SetUnitDirection"); }

std::vector<const TerrainData*> GetAllowedTerrain(const UnitState&, const GameState&)
{
    throw NotBuilt("UnitDataExtensions::GetAllowedTerrain");
}

// The path and option functions throw instead of returning an empty vector, which a caller would
// read as a unit with nowhere to go.
std::vector<WorldCoordinates> GetMovementOptions(const UnitState&, const GameState&, int32_t)
{
    throw NotBuilt("UnitDataExtensions::GetMovementOptions");
}

bool CanMoveTo(const UnitState&, const GameState&, WorldCoordinates) { throw NotBuilt("UnitDataExtensions::CanMoveTo"); }

std::vector<WorldCoordinates> GetAttackOptions(const UnitState&, const GameState&, int32_t, bool)
{
    throw NotBuilt("UnitDataExtensions::GetAttackOptions");
}

// Takes a position and a player id rather than a placed unit. The unit comes as a pointer that is
// not read, so null and a real unit end alike.
std::vector<WorldCoordinates> GetAttackOptionsAtPosition(const GameState&, uint8_t, WorldCoordinates, int32_t, bool,
                                                         const UnitState*, bool)
{
    throw NotBuilt("UnitDataExtensions::GetAttackOptionsAtPosition");
}

// The Boost row takes an empty result as a missing target and any entry as permission, so the
// contents of the vector do not matter to that check.
std::vector<WorldCoordinates> GetBoostOptions(const UnitState&, const GameState&)
{
    throw NotBuilt("UnitDataExtensions::GetBoostOptions");
}

// A false result becomes VALIDATION_ERROR_CANT_RECOVER in the Recover row.
bool CanRecover(const UnitState&, const GameState&) { throw NotBuilt("UnitDataExtensions::CanRecover"); }

bool CanHealOthers(const UnitState&, const GameState&) { throw NotBuilt("UnitDataExtensions::CanHealOthers"); }

bool CanBuild(const UnitState&) { throw NotBuilt("UnitDataExtensions::CanBuild"); }

// The Disband row has no mayRun, so UnitCommand::Validate does not call this.
bool CanDisband(const UnitState&, const GameState&, const PlayerState&) { throw NotBuilt("UnitDataExtensions::CanDisband"); }

bool CanBePromoted(const UnitState&, const GameState&) { throw NotBuilt("UnitDataExtensions::CanBePromoted"); }

// The FreezeArea row uses this form with its AREA of 1. The other form adds a place before the
// number.
bool CanFreezeArea(const UnitState&, const GameState&, int32_t) { throw NotBuilt("UnitDataExtensions::CanFreezeArea"); }

bool CanFreezeArea(const UnitState&, const GameState&, WorldCoordinates, int32_t)
{
    throw NotBuilt("UnitDataExtensions::CanFreezeArea");
}

// Takes no reach, unlike CanFreezeArea; the BreakIce row gives AREA only to the action.
bool CanBreakIce(const UnitState&, const GameState&) { throw NotBuilt("UnitDataExtensions::CanBreakIce"); }

bool CanCapture(const UnitState&, const GameState&, const TileData&, bool, bool)
{
    throw NotBuilt("UnitDataExtensions::CanCapture");
}

bool CanOccupy(const UnitState&, const GameState&, const TileData*) { throw NotBuilt("UnitDataExtensions::CanOccupy"); }

// The ExamineRuins row calls this only once it has a tile, so the reference is valid.
bool CanExamineRuins(const UnitState&, const GameState&, const TileData&)
{
    throw NotBuilt("UnitDataExtensions::CanExamineRuins");
}

// The Disembark row turns false into its own literal error text.
bool CanDisembark(const UnitState&, const GameState&) { throw NotBuilt("UnitDataExtensions::CanDisembark"); }

bool CanPerformAnyAbility(const UnitState&, const GameState&) { throw NotBuilt("UnitDataExtensions::CanPerformAnyAbility"); }

// CanPerformAnyAction and CanPerformAnyAbility are separate functions: neither calls the other,
// and each throws its own name.
bool CanPerformAnyAction(const UnitState&, const GameState&) { throw NotBuilt("UnitDataExtensions::CanPerformAnyAction"); }

// Starts from a place and a player id rather than an existing unit, and throws before any unit is
// made.
Held<UnitState> GetInfiltrationAttackUnitState(WorldCoordinates, uint8_t, const GameState&)
{
    throw NotBuilt("UnitDataExtensions::GetInfiltrationAttackUnitState");
}

} // namespace UnitDataExtensions
