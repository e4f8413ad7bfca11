#pragma once

#include "client/platform/analytics/AnalyticsManager.h"

class Guid;
struct GameSettings;
struct GameState;
struct PlayerState;
enum class GameMode : int32_t;

/// What several places tell the statistics of a match.
namespace AnalyticsHelpers {

/// Nothing when no match is open, or one without an id.
std::optional<Guid> CurrentGameId();
/// As players call it: "perfection", "creative".
std::string NameOf(GameMode mode);

/// For a new match; its player is null when nobody at this device plays.
void SendGameStartEvent(const Guid& gameId, const GameSettings& settings, const PlayerState* player);
/// The result is about to be shown.
void SendGameFinishEvent(const GameState& state, const PlayerState& player);
/// How the match stands when the player ends it. To be asked before the command does so.
AnalyticsParameters DescribeLastTurn(const GameState& state, const PlayerState& player);

/// The stars that the player has earned in this run.
void AddCurrency(float amount);
float EarnedCurrency();

} // namespace AnalyticsHelpers
