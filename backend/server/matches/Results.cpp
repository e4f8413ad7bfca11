/*
 * Turns the final state of a match into a ranking and carries it into the accounts. Enter marks
 * the match as ended, has Of rank the players, and hands those whose account is found to Rate,
 * which writes the ratings back into the match's own result. The list stays in the order of the
 * ranks throughout, and rating changes, victories and defeats all rest on that order.
 */
#include "backend/server/matches/Results.h"

#include "backend/server/accounts/Accounts.h"
#include "backend/server/accounts/Presence.h"
#include "logic/model/GameState.h"

#include <cmath>

namespace Server::Results {

// The 32 points are shared among the opponents. Two players with 1000 each expect 0.5, so the
// first gets 16 and the second loses 16; with three equal ones it is 16, 0 and -16. A single
// player has no pair and gets 0.
std::vector<int32_t> RatingChanges(const std::vector<int32_t>& ratings)
{
    std::vector<int32_t> changes;
    for (size_t own = 0; own < ratings.size(); ++own) {
        double change = 0;
        for (size_t other = 0; other < ratings.size(); ++other) {
            if (other == own) continue;
            // Against someone 400 points stronger this is 1 / 11, so a win between two gives about
            // 29 points and a defeat takes about 3.
            const double expected = 1 / (1 + std::pow(10, (ratings[other] - ratings[own]) / 400.0));
            change += 32.0 / static_cast<double>(ratings.size() - 1) * ((own < other) - expected);
        }
        changes.push_back(static_cast<int32_t>(std::lround(change)));
    }
    return changes;
}

static void Rate(Call& call, const Guid& game, const std::vector<PlayerRankingViewModel*>& people)
{
    constexpr size_t MAX_RECENT = 50;
    std::vector<int32_t> ratings;
    // All ratings are read before the first account changes, or later players would be measured
    // against new ratings.
    for (const PlayerRankingViewModel* const one : people)
        ratings.push_back(call.store.accounts.At(*one->QuennoriaUserId).User.Elo);
    const std::vector<int32_t> changes = RatingChanges(ratings);
    for (size_t own = 0; own < people.size(); ++own) {
        const Guid id = *people[own]->QuennoriaUserId;
        Account& account = call.store.accounts.Change(id);
        QuennoriaUserViewModel& user = account.User;
        people[own]->MultiplayerRatingChange = changes[own];
        user.MultiplayerRating = people[own]->ResultingMultiplayerRating = user.Elo += changes[own];
        ++*user.NumMultiplayergames;
        // A lower index is a better rank: one victory over each person further down, one defeat by
        // each further up, counted per opponent.
        for (size_t other = 0; other < people.size(); ++other)
            if (other != own) ++(own < other ? *user.Victories : *user.Defeats)[people[other]->QuennoriaUserId->ToString()];
        account.RecentGames.insert(account.RecentGames.begin(), game);
        if (account.RecentGames.size() > MAX_RECENT) account.RecentGames.pop_back();
        Accounts::TellOfChange(call, id);
        call.Afterwards([&call, id] { Presence::TellStatus(call.service, id); });
    }
}

GameResultViewModel Of(const GameState& state)
{
    std::vector<PlayerRankingViewModel> rankings;
    for (const PlayerState* const player : state.GetPlayersSortedByRankForMultiplayerResults()) {
        // Ranks are counted from the entries already made, so leaving out nature makes no gap.
        if (player->Id == PlayerState::NATURE_PLAYER_ID) continue;
        rankings.push_back({.QuennoriaUserId = player->AccountId == Guid() ? std::nullopt : player->AccountId,
                            .TribeType = static_cast<uint8_t>(player->tribe),
                            .Rank = static_cast<uint8_t>(rankings.size() + 1),
                            .GameVersion = state.Version,
                            .Score = player->score});
    }
    return {std::move(rankings)};
}

void Enter(Call& call, Match& match, const GameState& state)
{
    match.View.State = GameSessionState::Ended;
    match.View.DateEnded = call.now;
    match.View.Result = Of(state);
    std::vector<PlayerRankingViewModel*> people;
    // These point into the result itself, so its list must not grow or move until Rate is done.
    for (PlayerRankingViewModel& one : *match.View.Result->PlayerRankings)
        if (one.QuennoriaUserId && call.store.accounts.Find(*one.QuennoriaUserId)) people.push_back(&one);
    Rate(call, match.Key(), people);
}

} // namespace Server::Results
