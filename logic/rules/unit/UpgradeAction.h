/*
 * Carries what is needed to turn one unit into another kind: the player, the new type, the tile
 * and the price. EndTurnCommand pushes it for a unit that has grown old enough.
 */
#pragma once

#include "logic/data/UnitData.h"
#include "logic/engine/ActionBase.h"
#include "logic/model/map/WorldCoordinates.h"

/// The unit on a tile turns into another kind of unit.
class UpgradeAction : public Action<ActionType::Upgrade> {
public:
    UnitData::Type Type = UnitData::Type::None;
    WorldCoordinates Coordinates;
    // Stays 0 when a unit grows by age.
    int32_t Cost = 0;

    UpgradeAction() = default;
    UpgradeAction(uint8_t playerId, UnitData::Type type, WorldCoordinates coordinates, int32_t cost)
        : Action(playerId), Type(type), Coordinates(coordinates), Cost(cost)
    {}

    FIELDS_OF_DERIVED(UpgradeAction, ActionBase, Type | As<uint16_t>(), Coordinates, Cost)

    void Execute(GameState& gameState) override;
    std::string ToString() const override;
};
