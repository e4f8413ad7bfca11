#pragma once

#include "base/Sort.h"
#include "logic/engine/CommandBase.h"
#include "logic/model/map/CityReward.h"

#include <span>

struct PlayerState;
struct TileData;
struct UnitState;

/// The computer player. It looks at the match anew each time it is asked, remembers nothing, and decides the same on every
/// machine. Whoever plays for a computer player asks, runs the command, and asks again until its turn is over:
///
///     while (…) manager.ExecuteCommand(AI::GetMove(match, player), error);
///
/// All that the player could do is given a score, and the best is done. If that can't be paid yet, nothing is done: so it saves up.
/// With --verbose, `match` prints every choice.
namespace AI {

/// When false, the computer player only ends its turns. Set before a match, by tools.
inline bool isEnabled = true;
/// Writes what there was to choose from, at the level Verbose.
inline bool enableLog = true;

inline constexpr float BREAK_PEACE_LIMIT = 0;    // below this opinion, it may break the peace
inline constexpr int32_t HIGH_AGGRESSION = 5000; // above this, it wants no embassy

/// The next single command of the player; in the end the one that ends the turn. A type other than None restricts what is chosen
/// besides the moves of units.
std::shared_ptr<CommandBase> GetMove(const GameState& gameState, const PlayerState& player,
                                     CommandType specificCommand = CommandType::None);
std::shared_ptr<CommandBase> EndCommand(const GameState& gameState, const PlayerState& player);

// ---- Answers to questions that stop a turn (Answers.cpp)

/// One of the two rewards that are offered to the city.
CityReward ChooseCityReward(const GameState& gameState, const TileData& cityTile, std::span<const CityReward> rewards);
bool ShouldAcceptPeace(const GameState& gameState, uint8_t playerId, uint8_t opponentId);

// ---- How it chooses

struct ScoredCommand {
    std::shared_ptr<CommandBase> command;
    float score = 0;
};
/// The place of a command in the list is part of the choice: the mistakes of easier bots hang on it.
using Options = std::vector<ScoredCommand>;

/// The highest score first.
template<class T> void SortByScore(std::vector<T>& list)
{
    Sort(std::span(list), [](const T& a, const T& b) { return a.score > b.score; });
}
/// The best of the options, or null when it can't be done now. Sorts the list.
std::shared_ptr<CommandBase> PickBestPossibleCommand(const GameState& gameState, Options& options, const PlayerState& player);
/// How far the player errs in a score: up to 50 either way for the easiest bots, 0 for hard ones and for people. The counters say
/// what it is about.
float StupidFactor(const GameState& gameState, const PlayerState& player, int32_t rngCounter1, int32_t rngCounter2);
/// What the price takes away from a score: nothing (1) while it is small change, nearly all of it (0) when it is out of reach.
float getPriceFactor(int32_t price, const PlayerState& player);

} // namespace AI
