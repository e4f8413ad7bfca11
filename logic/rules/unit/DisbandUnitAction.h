#pragma once

#include "logic/engine/ActionBase.h"
#include "logic/model/map/WorldCoordinates.h"

/// The unit on a tile leaves the map.
class DisbandUnitAction : public Action<ActionType::DisbandUnit> {
public:
    WorldCoordinates Coordinates;
    WorldCoordinates HomeCoordinates; // the unit's home, for the client
    bool GetPaid = false;             // half of what it has cost comes back

    DisbandUnitAction() = default;
    DisbandUnitAction(uint8_t playerId, WorldCoordinates coordinates, bool getPaid)
        : Action(playerId), Coordinates(coordinates), GetPaid(getPaid)
    {}

    FIELDS_OF_DERIVED(DisbandUnitAction, ActionBase, Coordinates, HomeCoordinates,
                      GetPaid | Since{VersionManager::BUGFIXES_Q1_2025})

    void Execute(GameState& gameState) override;
};
