#pragma once

#include "base/Task.h"
#include "logic/model/GameState.h"

#include <filesystem>

/// A match that scripts and tests put into the data folder, as if a player had left it there, and then open the way a player does:
///
///     co_await PreparedMatch::Make({"42", "--players", "3", "--turn", "12"}).Open();
struct PreparedMatch {
    GameState initial, current;

    /// A seed, then the options of the program `match` and these:
    ///
    ///     --turn N       all seats have been played until player 1 begins that turn
    ///     --welcome      the start command still waits, as in a new match
    ///     --tribe NAME   of player 1
    ///     --people N     so many seats are persons at this device
    static PreparedMatch Make(std::vector<std::string> words);
    /// What `match --save` wrote, with its commands run until player 1 begins the turn; without one, all of them.
    static PreparedMatch Read(const std::filesystem::path& file, std::optional<int32_t> turn);

    /// Writes it; a single-player match takes the place of those that are there.
    Guid Save() const;
    /// Saves it and asks the GameManager for it. Leave the match that shows before, or that one is saved after it.
    Task<bool> Open() const;

private:
    bool IsHotseat() const { return current.Settings.gameType == GameType::PassAndPlay; }
};
