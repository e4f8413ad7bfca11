/*
 * Sorts lobbies and matches into the five sections of the list. Each item goes through a
 * SectionOf, which gives its section or nothing if the player has no place in it. Matches are
 * ordered by time left before they are handed out, so each section inherits that order. The result
 * holds pointers only, and the lobbies and summaries must outlive it.
 */
#include "client/multiplayer/matches/hub/MatchSections.h"

#include "client/multiplayer/matches/rows/Participants.h"
#include "client/online/lists/GameSummaryUtils.h"
#include "client/online/lists/LobbyManager.h"
#include "client/online/signin/AccountManager.h"
#include "logic/model/GameStateSummary.h"

#include <algorithm>

namespace {

TimeSpan TimeLeftOf(const GameSummaryViewModel& summary, DateTime now)
{
    // Before the first turn has ended the clock runs from the creation. With a limit of 1440
    // minutes and a turn ended 1380 minutes ago, 60 are left; an overdue match comes out negative.
    // Without either date the match counts as having the most time.
    const std::optional<DateTime> since = summary.DateLastEndTurn ? summary.DateLastEndTurn : summary.DateCreated;
    return since ? TimeSpan::FromMinutes(summary.TimeLimit) - (now - *since) : TimeSpan(INT64_MAX);
}

std::optional<MatchSections::Kind> SectionOf(const LobbyGameViewModel& lobby, DateTime now)
{
    const std::optional<PlayerInvitationState> own = lobby.GetInvitationStateForPlayer(AccountManager::PlayerAccountId());
    if (!own) return std::nullopt;
    if (own == PlayerInvitationState::Invited) return MatchSections::INVITATIONS;
    return LobbyManager::WaitsForPlayer(lobby, now) ? MatchSections::YOUR_TURN : MatchSections::THEIR_TURN;
}

std::optional<MatchSections::Kind> SectionOf(const MatchSections::Match& match)
{
    // A state that cannot be read gives empty summaries, hence no local player, and the match is
    // left out.
    const PlayerSummaries players = match.state ? GameSummaryUtils::GetPlayerSummaries(*match.state) : PlayerSummaries();
    if (!players.Local) return std::nullopt;
    const PlayerInvitationState own = InvitationStateOf(*match.summary, players.Local);
    if (own == PlayerInvitationState::Invited) return MatchSections::INVITATIONS;
    // Asked before defeat, so a match that is over stands under the finished ones even if the
    // player was out earlier.
    if (match.summary->State == GameSessionState::Ended) return MatchSections::FINISHED;
    if (IsOut(*match.summary, players.Local)) return MatchSections::DEFEATED;
    return players.IsLocalPlayerCurrent() ? MatchSections::YOUR_TURN : MatchSections::THEIR_TURN;
}

} // namespace

MatchSections MatchSections::Of(std::span<const LobbyGameViewModel> lobbies, std::vector<Match> matches, DateTime now)
{
    MatchSections all;
    // Any lobby counts as a game here, even one that gets no section below.
    all.hasNoGamesYet = lobbies.empty();
    for (const LobbyGameViewModel& lobby : lobbies)
        if (const std::optional<Kind> kind = SectionOf(lobby, now)) all.sections[*kind].lobbies.push_back(&lobby);

    std::ranges::stable_sort(matches, std::greater(), [now](const Match& match) { return TimeLeftOf(*match.summary, now); });
    for (const Match& match : matches)
        if (const std::optional<Kind> kind = SectionOf(match)) {
            all.sections[*kind].matches.push_back(match);
            // One match outside the defeated section makes this false for good. Two defeats and no
            // lobby leave it true; a match that was left out does not touch it.
            all.hasNoGamesYet &= kind == DEFEATED;
        }
    // With 5, 30 and 1 hours left the sort gives 30, 5, 1. Only the player's own turns are turned
    // round, to 1, 5, 30, so the most urgent stands first.
    std::ranges::reverse(all.sections[YOUR_TURN].matches);
    return all;
}
