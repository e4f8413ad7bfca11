#pragma once

#include "logic/engine/ActionBase.h"

/// The first thing that happens in a match: every player learns what its tribe knows from the start.
class StartMatchAction : public Action<ActionType::StartMatch> {
public:
    using Action::Action;

    void Execute(GameState& gameState) override;
};
