/*
 * Gathers what the statistics hear about a match and gives it the names they use. The start and
 * the finish are sent from here, whereas DescribeLastTurn returns its parameters for the caller to
 * send. Both reports of an ending take the first player by rank as the winner. The sum of earned
 * currency is kept apart from the matches, for the whole process.
 */
#include "client/platform/analytics/AnalyticsHelpers.h"

#include "base/Text.h"
#include "client/core/GameManager.h"
#include "client/core/seams/IMatchView.h"
#include "client/core/seams/Seam.h"
#include "logic/model/GameState.h"
#include "logic/queries/PlayerExtensions.h"

// Starts at 0 with the process, and nothing here sets it back, so it runs on from one match to the
// next.
static float earnedCurrency = 0;

std::optional<Guid> AnalyticsHelpers::CurrentGameId() { return Seam<IMatchView>::Get().GameId(); }

// Custom goes out as "creative"; the other modes use their own name in lower case. Changing this
// splits the figures of a mode in two.
std::string AnalyticsHelpers::NameOf(GameMode mode)
{
    return mode == GameMode::Custom ? "creative" : ToLowerAscii(EnumText(mode));
}

// The player may be null: the tribe is then an empty value, but its key stays in the event.
void AnalyticsHelpers::SendGameStartEvent(const Guid& gameId, const GameSettings& settings, const PlayerState* player)
{
    GameManager::GetAnalyticsManager().SendEvent("game_start", {{"game_id", gameId},
                                                                {"game_mode", NameOf(settings.baseGameMode)},
                                                                {"game_type", settings.gameType},
                                                                {"opponents", settings.opponentCount},
                                                                {"difficulty", settings.difficulty},
                                                                {"map_type", settings.mapPreset},
                                                                {"map_size", settings.MapSize()},
                                                                {"tribe", player ? player->tribe : AnalyticsValue()}});
}

void AnalyticsHelpers::SendGameFinishEvent(const GameState& state, const PlayerState& player)
{
    // The state must have at least one player, for front() of an empty list is undefined.
    const PlayerState& winner = *state.GetPlayersSortedByRank().front();
    // The result compares addresses, not contents. The player must be the state's own object; a
    // copy of the winner would be reported as "lost".
    GameManager::GetAnalyticsManager().SendEvent("game_finish", {{"game_id", CurrentGameId()},
                                                                 {"result", &winner == &player ? "won" : "lost"},
                                                                 {"score", player.score},
                                                                 {"game_mode", state.Settings.baseGameMode},
                                                                 {"player_tribe", player.tribe},
                                                                 {"player_score", player.score},
                                                                 {"winning_tribe", winner.tribe},
                                                                 {"winning_score", winner.score},
                                                                 {"turns", state.CurrentTurn},
                                                                 {"vehicle_id", ""}});
}

AnalyticsParameters AnalyticsHelpers::DescribeLastTurn(const GameState& state, const PlayerState& player)
{
    // As in SendGameFinishEvent, the player is compared with this one by address, so a copy will
    // not do.
    const PlayerState& winner = *state.GetPlayersSortedByRank().front();
    const AnalyticsParameters shared{{"mode", state.Settings.baseGameMode},
                                     {"winningTribe", winner.tribe},
                                     {"winningScore", winner.score},
                                     {"turns", state.CurrentTurn}};
    // Other types of game get the four shared values and nothing about the player.
    if (state.Settings.gameType != GameType::SinglePlayer) return shared;
    // Death is tested first, so a player who is no longer alive gets "death" even when ranked
    // first.
    const char* const reason = !PlayerExtensions::IsAlive(player, state) ? "death" : &winner == &player ? "won" : "lost";
    // The shared values are taken by their place, to put the player's own between them: mode,
    // reason, winningTribe, winningScore, playerTribe, playerScore, turns. A new entry in the
    // shared list shifts these places and has to be added here too.
    return {shared[0], {"reason", reason}, shared[1], shared[2], {"playerTribe", player.tribe}, {"playerScore", player.score},
            shared[3]};
}

// Adds to the running sum, and a negative amount lowers it. EarnedCurrency reads the sum without
// clearing it.
void AnalyticsHelpers::AddCurrency(float amount) { earnedCurrency += amount; }
float AnalyticsHelpers::EarnedCurrency() { return earnedCurrency; }
