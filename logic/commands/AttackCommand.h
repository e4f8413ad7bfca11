/*
 * Declares the order for one unit to attack a tile, kept as an id and two coordinates that are
 * looked up again whenever it is checked or run.
 */
#pragma once

#include "logic/engine/CommandBase.h"
#include "logic/model/map/WorldCoordinates.h"

struct UnitState;

/// A unit attacks a tile.
class AttackCommand : public Command<CommandType::Attack> {
public:
    uint32_t UnitId = 0;
    // Where the unit stood when the command was made; Validate refuses it once the unit is
    // elsewhere.
    WorldCoordinates Origin;
    WorldCoordinates Target;

    AttackCommand() = default;
    AttackCommand(uint8_t playerId, const UnitState& unit, WorldCoordinates target);

    FIELDS_OF_DERIVED(AttackCommand, CommandBase, UnitId, Origin, Target)

    void Execute(GameState& gameState) const override;
    std::string ToString() const override;

protected:
    CommandError Validate(const GameState& gameState) const override;
};
