#pragma once

#include "logic/engine/ActionBase.h"

/// Finds out anew which cities of some players are connected to their capitals.
class UpdateCityConnectionsAction : public Action<ActionType::UpdateCityConnections> {
public:
    std::vector<uint8_t> playersToUpdate;

    UpdateCityConnectionsAction() = default;
    UpdateCityConnectionsAction(uint8_t playerId, std::vector<uint8_t> playersToUpdate)
        : Action(playerId), playersToUpdate(std::move(playersToUpdate))
    {}

    FIELDS_OF_DERIVED(UpdateCityConnectionsAction, ActionBase, playersToUpdate | Counted<int32_t>())

    void Execute(GameState& gameState) override;
    std::string ToString() const override;
};
