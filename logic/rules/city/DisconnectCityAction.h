#pragma once

#include "logic/engine/TileAction.h"

/// A city loses its road to the capital, and both lose by it.
class DisconnectCityAction : public Action<ActionType::DisconnectCity, TileAction> {
public:
    using Action::Action;

    bool IsValid(const GameState& gameState) const override;
    void Execute(GameState& gameState) override;
    std::string ToString() const override;
};
