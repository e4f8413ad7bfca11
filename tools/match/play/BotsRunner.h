#pragma once

#include "tools/match/play/MatchRunner.h"

/// Lets computer players have all seats, each as good as its handicap says.
///
/// A match without a living person is decided. Here nobody is one, so whoever acts is made one for as long as that takes.
class BotsRunner : public MatchRunner {
public:
    using MatchRunner::MatchRunner;

    void Run(const std::shared_ptr<CommandBase>& command) override;

private:
    PlayerState& FindPerson(uint8_t playerId);
};
