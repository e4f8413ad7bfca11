/*
 * Walks through the stored matches page by page in the order of their ids and has those deleted
 * that ended a while ago and that no recent list, saved list or listed tournament holds any more.
 * The place it has reached is kept in service.archive, so one walk can spread over many short
 * calls, with a pause after the last page.
 */
#include "backend/server/matches/Archive.h"

#include "backend/server/line/sockets/Line.h"
#include "backend/server/matches/Matches.h"

namespace Server::Archive {

static constexpr TimeSpan PAUSE = TimeSpan::FromHours(1);
static constexpr TimeSpan LEAST_TIME = TimeSpan::FromHours(1); // for whoever looks at the result, or has just been sent the link

// One participator whose recent list still has it is enough; accounts that are gone do not count.
static bool IsRecent(Store& store, const Match& match)
{
    return std::ranges::any_of(IdsOf(match), [&](const Guid& user) {
        const Account* const account = store.accounts.Find(user);
        return account && Contains(account->RecentGames, match.Key());
    });
}

static bool IsOfListedTournament(const Store& store, const Match& match)
{
    if (!match.View.GameContext) return false;
    const auto cup = store.cups.InMemory().find(*match.View.GameContext->ExternalTournamentId);
    return cup != store.cups.InMemory().end() && cup->second.IsListed;
}

// Anybody may have saved it, not just those who played, so all accounts are searched.
static bool IsSaved(const Store& store, const Match& match)
{
    return std::ranges::any_of(store.accounts.InMemory(),
                               [&](const auto& entry) { return Contains(entry.second.SavedGames, match.Key()); });
}

// HasEnded has to come first, for DateEnded is dereferenced next. The search through all accounts
// comes last, so it runs only for matches that nothing else keeps.
static bool IsForgotten(Store& store, const Match& match, DateTime now)
{
    return match.HasEnded() && now - *match.View.DateEnded >= LEAST_TIME && !IsRecent(store, match) &&
           !IsOfListedTournament(store, match) && !IsSaved(store, match);
}

void DoWhatIsDue(Service& service, Dispatcher& dispatcher, DateTime now)
{
    constexpr double LONGEST = 0.005; // of one look, in which everybody waits
    std::optional<std::string>& reached = service.archive.reached;
    if (!reached && !HasPassed(PAUSE, service.archive.looked, now)) return;

    const double end = Line::RealTime() + LONGEST;
    const auto rows =
        service.store.database.Run("SELECT id FROM matches WHERE id > ? ORDER BY id LIMIT 100", {reached.value_or("")});
    for (const Database::Row& row : rows) {
        reached = row.Text(0);
        for (const Guid& game : service.store.matches.WithoutGone({row.Id(0)}))
            if (IsForgotten(service.store, service.store.matches.At(game), now))
                dispatcher.DoChore(game, [game](Call& call) { Matches::Delete(call, game); });
        // reached stays set, so the next call goes on behind this match without waiting for the
        // pause.
        if (Line::RealTime() >= end) return;
    }
    // Only an empty page ends the walk. Then the cursor is cleared and the pause begins.
    if (!rows.empty()) return;
    reached.reset();
    service.archive.looked = now;
}

} // namespace Server::Archive
