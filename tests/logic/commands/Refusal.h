#pragma once

#include "tests/support/TestMatch.h"

/// Why the command may not run now; "valid" when it may.
inline std::string RefusalOf(const CommandBase& command, const GameState& match)
{
    std::string_view error;
    return command.IsValid(match, error) ? "valid" : std::string(error);
}

/// What stands in the way, and how to clear it away.
template<class C> struct Obstacle {
    std::string_view refusal;
    std::function<void(TestMatch&, C&)> clear;
};

/// Begins where everything is wrong, and mends one thing after the other. So each refusal is met in its order, and in the end the
/// command may run.
template<class C> void ExpectRefusals(const std::vector<std::string>& map, C command, const std::vector<Obstacle<C>>& obstacles,
                                      int32_t version = VersionManager::GAME_VERSION)
{
    TestMatch match(map, version);
    for (const Obstacle<C>& obstacle : obstacles) {
        EXPECT_EQ(RefusalOf(command, match), obstacle.refusal) << command.ToString();
        obstacle.clear(match, command);
    }
    EXPECT_EQ(RefusalOf(command, match), "valid") << command.ToString();
}
