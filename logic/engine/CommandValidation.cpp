/*
 * Each check throws NotBuilt with its qualified name. A caller must not read that as false: no
 * answer was reached, and the exception passes through any condition that the check stands in.
 */
#include "logic/engine/CommandValidation.h"

#include "logic/NotBuilt.h"

namespace CommandValidation {

// The four overloads of CanAfford throw the same text, so the message alone does not tell which
// one was called.
bool CanAfford(const PlayerState&, const GameState&, const TechData&) { throw NotBuilt("CommandValidation::CanAfford"); }

bool CanAfford(const PlayerState&, const UnitData&) { throw NotBuilt("CommandValidation::CanAfford"); }

bool CanAfford(const PlayerState&, const ImprovementData&) { throw NotBuilt("CommandValidation::CanAfford"); }

bool CanAfford(const PlayerState&, int32_t) { throw NotBuilt("CommandValidation::CanAfford"); }

bool CanTrainUnit(const PlayerState&, const GameState&, UnitData::Type) { throw NotBuilt("CommandValidation::CanTrainUnit"); }

bool HasUnitTerrain(const GameState&, WorldCoordinates, const UnitData&) { throw NotBuilt("CommandValidation::HasUnitTerrain"); }

bool HasUnit(const GameState&, WorldCoordinates) { throw NotBuilt("CommandValidation::HasUnit"); }

bool HasCity(const GameState&, WorldCoordinates) { throw NotBuilt("CommandValidation::HasCity"); }

bool CanCitySupportUnit(const GameState&, WorldCoordinates) { throw NotBuilt("CommandValidation::CanCitySupportUnit"); }

bool HasTempleWithinRange(const GameState&, WorldCoordinates, int32_t)
{
    throw NotBuilt("CommandValidation::HasTempleWithinRange");
}

// The two numbers have the same type, so a call with them swapped still compiles.
bool ContainsOpponentCityOrUnit(const TileData&, uint8_t, uint8_t)
{
    throw NotBuilt("CommandValidation::ContainsOpponentCityOrUnit");
}

} // namespace CommandValidation
