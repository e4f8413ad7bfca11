#pragma once

#include "logic/data/UnitData.h"
#include "logic/engine/ActionBase.h"
#include "logic/model/map/WorldCoordinates.h"

/// A new unit appears on a tile.
class TrainAction : public Action<ActionType::Train> {
public:
    UnitData::Type Type = UnitData::Type::None;
    WorldCoordinates Coordinates;
    int32_t Cost = 0;
    WorldCoordinates LookCoordinates = WorldCoordinates::NULL_COORDINATES; // the tile that it faces
    bool trainActionAborted = false; // the tile was taken, and another action trains the unit

    TrainAction() = default;
    TrainAction(uint8_t playerId, UnitData::Type type, WorldCoordinates coordinates, int32_t cost,
                WorldCoordinates lookCoordinates = WorldCoordinates::NULL_COORDINATES)
        : Action(playerId), Type(type), Coordinates(coordinates), Cost(cost), LookCoordinates(lookCoordinates)
    {}

    FIELDS_OF_DERIVED(TrainAction, ActionBase, Type | As<uint16_t>(), Coordinates, Cost,
                      LookCoordinates | Since{VersionManager::DIPLOMACY_VERSION},
                      trainActionAborted | Since{VersionManager::SUMMER24_BUG_CLEANUP})

    void Execute(GameState& gameState) override;
    std::string ToString() const override;
};
