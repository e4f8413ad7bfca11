#pragma once

#include "logic/model/GameState.h"
#include "tests/support/RawClient.h"

#include <stop_token>

inline constexpr int32_t VERSION = VersionManager::GAME_VERSION;

/// A command of a match, by whom, and in which of all turns. The server has a seed, so all tables can play the same ones.
struct Step {
    size_t seat, turn;
    QuennoriaCommandViewModel command;
};

/// People at a match.
struct Table {
    Table(uint16_t port, size_t people, size_t bots, int32_t width);

    /// So many steps, with at most so many moves in a turn.
    std::vector<Step> Plan(size_t count, size_t movesInTurn);
    /// The people only ever end their turns.
    void KeepBotsBusy(const std::stop_token& stop);

    Guid game;
    std::deque<RawClient> players;
    size_t stepsMade = 0;
    std::optional<double> sentAt;

private:
    GameState Fetch();
};

/// All of them are in it.
Guid StartMatch(std::deque<RawClient>& players, RawClient& owner, size_t bots, int32_t width);
/// The server drops who is silent for long.
void KeepAlive(std::deque<Table>& tables);
/// The next steps of every table, each when it is due and the one before has been answered. Gives the seconds until each answer,
/// sorted.
std::vector<double> Play(std::deque<Table>& tables, std::span<const Step> steps,
                         const std::function<double(size_t table, size_t step)>& secondsUntil);
