#pragma once

#include <string>

struct GameState;
struct PlayerState;
enum class BotDifficulty : int32_t;
enum class GameMode : int32_t;
enum class GameType : int32_t;

/// What the interface says of a kind of match. Where there is nothing to say, it is empty.
namespace GameModeUtils {

/// These three give keys.
std::string GetTitle(GameMode mode);
std::string GetDescription(GameMode mode);
std::string GetDifficultyName(BotDifficulty difficulty);
/// These two give texts, for the local player of the open match.
std::string GetWinMessage(GameMode mode);
std::string GetLoseMessage(GameMode mode);

/// The player has all the points that the match asks for.
bool HasReachedGlory(const PlayerState& player, const GameState& state);

bool HighscoreEnabled(GameMode mode);

} // namespace GameModeUtils

namespace GameTypeUtils {
bool IsOnline(GameType type);
} // namespace GameTypeUtils
