#pragma once

#include "logic/engine/TileAction.h"

/// Tells that a player sees the capital of another. Changes nothing.
class RevealCapitalAction : public Action<ActionType::RevealCapital, TileAction> {
public:
    using Action::Action;
};
