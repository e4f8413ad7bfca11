/*
 * Covers training units, finding their home and pushing others aside; each function throws
 * NotBuilt with its own name, so no unit is made.
 */
#include "logic/engine/ActionUtils.h"

#include "logic/NotBuilt.h"

namespace ActionUtils {

Held<UnitState> TrainUnit(GameState&, const PlayerState&, TileData&, const UnitData&)
{
    throw NotBuilt("ActionUtils::TrainUnit");
}

// The player may be changed here, while TrainUnit takes a constant one.
Held<UnitState> TrainUnitScored(GameState&, PlayerState&, TileData&, const UnitData&)
{
    throw NotBuilt("ActionUtils::TrainUnitScored");
}

WorldCoordinates GetHomeCoordinateForTrainedUnit(const GameState&, const TileData&)
{
    throw NotBuilt("ActionUtils::GetHomeCoordinateForTrainedUnit");
}

void TrainUnitOnOccupiedSpace(GameState&, uint8_t, UnitData::Type, const TileData&)
{
    throw NotBuilt("ActionUtils::TrainUnitOnOccupiedSpace");
}

bool TryPushUnitDefault(GameState&, uint8_t, const TileData&) { throw NotBuilt("ActionUtils::TryPushUnitDefault"); }

} // namespace ActionUtils
