#pragma once

#include <string>

struct GameSettings;

/// What the menus say about the match that is being set up. Where there is nothing to say, it is empty.
namespace SetupTexts {

/// How one wins.
std::string Mode(const GameSettings& settings);
std::string Network(const GameSettings& settings);
std::string MapSize(const GameSettings& settings);
/// The clock of a live match.
std::string TimeLimit(const GameSettings& settings);
/// Opponents and tiles, and in Perfection the turns and what the score counts.
std::string SinglePlayer(const GameSettings& settings);
/// What a search asks for.
std::string Matchmaking(const GameSettings& settings);
/// For those who choose a tribe for a match with others, a line each: players, world, size, mode and goal.
std::string Overview(const GameSettings& settings, int playerCount);

} // namespace SetupTexts
