/*
 * Works out a knockout bracket and where a player stands in it. Draw turns the seeds in Confirmed
 * into Pairs, with the first round in the upper half of the vector. Decide records a winner and
 * seats it one round on, until pair 1 is won, and StandingOf reads the result back.
 */
#include "backend/server/events/Cup.h"

#include <algorithm>
#include <bit>

namespace Server {

void Cup::Draw()
{
    const size_t size = std::bit_ceil(Confirmed.size());
    // Each pass doubles the field and sets every seed against its mirror: 0 1, then 0 3 1 2, then
    // 0 7 3 4 1 6 2 5. With five players 5, 6 and 7 are nobody, so seeds 0, 1 and 2 have byes.
    std::vector<size_t> seeds = {0};
    while (seeds.size() < size) {
        std::vector<size_t> wider;
        for (const size_t seed : seeds) wider.insert(wider.end(), {seed, 2 * seeds.size() - 1 - seed});
        seeds = std::move(wider);
    }
    Pairs.assign(size, {});
    for (size_t at = 0; at < size; at += 2) {
        const size_t pair = (size + at) / 2;
        // Always a player, given at least two confirmed: the first of two seeds is in the better
        // half, and more than half the places are filled.
        Pairs[pair].Upper = Confirmed[seeds[at]];
        if (seeds[at + 1] < Confirmed.size())
            Pairs[pair].Lower = Confirmed[seeds[at + 1]];
        else
            Decide(pair, *Pairs[pair].Upper);
    }
}

void Cup::Decide(size_t pair, Guid winner)
{
    Pairs.at(pair).Winner = winner;
    // The winner of pair 5 becomes Lower of pair 2, that of pair 4 its Upper.
    if (pair != FINAL) (pair % 2 ? Pairs[pair / 2].Lower : Pairs[pair / 2].Upper) = winner;
}

std::optional<size_t> Cup::FindPair(const Guid& game) const
{
    const auto found = std::ranges::find(Pairs, game, &Pair::Game);
    return found == Pairs.end() ? std::nullopt : std::optional<size_t>(found - Pairs.begin());
}

TournamentPersonalViewModel Cup::StandingOf(const Guid& account) const
{
    if (std::ranges::count(Entrants, account) == 0) return TournamentPersonalViewModel::None();
    const auto confirmed = std::ranges::find(Confirmed, account);
    TournamentPersonalViewModel standing{.HasSignedUp = true, .HasConfirmed = confirmed != Confirmed.end()};
    if (State == TournamentState::Published) {
        standing.OnWaitingList = standing.HasConfirmed && confirmed - Confirmed.begin() >= Entry.Slots;
        return standing;
    }
    // Later rounds have smaller indices, so the first hit is the furthest the player came.
    const auto latest = std::ranges::find_if(Pairs, [&](const Pair& pair) { return pair.Has(account); });
    if (State == TournamentState::Cancelled || latest == Pairs.end()) {
        standing.PariticipationComplete = true;
    } else if (latest->Winner) {
        const auto pairsOfRound = static_cast<int32_t>(std::bit_floor(static_cast<size_t>(latest - Pairs.begin())));
        const bool hasWon = latest->Winner == account;
        standing.PariticipationComplete = true;
        // Who loses in pair 2 or 3 is placed 3 to 4. A winner whose latest pair is decided has won
        // the final.
        standing.BestPlacment = hasWon ? 1 : pairsOfRound + 1;
        standing.WorstPlacement = hasWon ? 1 : std::min(2 * pairsOfRound, static_cast<int32_t>(Confirmed.size()));
    } else {
        standing.WaitingForNextMatch = !latest->Game;
        standing.MatchRunning = latest->HasBegun;
        (latest->HasBegun ? standing.CurrentMatchId : standing.CurrentLobbyId) = latest->Game;
    }
    return standing;
}

} // namespace Server
