/*
 * Finishes getting a pass with the code from the link, and goes on to the tournament in the state
 * if there is one.
 */
#include "client/competitive/account/PassLink.h"

#include "client/competitive/tournaments/TournamentManager.h"
#include "client/core/app/GameManager.h"
#include "client/ui/screens/UIManager.h"

Task<bool> FollowPassLink(std::string code, std::string state)
{
    constexpr std::string_view TOURNAMENT = "tournament%3A";
    TournamentManager& tournaments = GameManager::GetTournamentManager();
    const bool hasPass = co_await tournaments.CompleteChallengermodeAccountOAuth(code);
    // The prefix is matched with its colon still percent-encoded. Any other state, or an id that
    // does not parse, ends the work with the pass alone.
    const std::optional<Guid> id = state.starts_with(TOURNAMENT) ? Guid::Parse(state.substr(TOURNAMENT.size())) : std::nullopt;
    if (!hasPass || !id) co_return hasPass;
    UIManager::OpenTournamentScreen();
    const bool hasJoined = co_await tournaments.IsTournamentJoined(*id);
    const Task<bool> entering = hasJoined ? tournaments.ConfirmTournamentParticipation(*id) : tournaments.JoinTournament(*id);
    co_await entering;
    co_return true;
}
