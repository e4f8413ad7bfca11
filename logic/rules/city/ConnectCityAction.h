#pragma once

#include "logic/engine/TileAction.h"

/// A road reaches from a city to its owner's capital, and both gain by it.
class ConnectCityAction : public Action<ActionType::ConnectCity, TileAction> {
public:
    using Action::Action;

    bool IsValid(const GameState& gameState) const override;
    void Execute(GameState& gameState) override;
    std::string ToString() const override;
};
