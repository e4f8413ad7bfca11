/*
 * Builds the view of a week from the standings table: a list for each ranked league, one for the
 * caller's friends, and the caller's own place. Get picks the week and hands it to Of, which fills
 * the lists and lets AddOwn complete the view for a caller who is signed in. Count is what puts
 * scores into the table. The queries that list or rank share one order, the higher score first and
 * then the lower serial, so that a rank agrees with the place in the list.
 */
#include "backend/server/weekly/Standings.h"

#include "backend/server/accounts/Accounts.h"
#include "backend/server/weekly/Attempts.h"
#include "backend/server/weekly/Leagues.h"
#include "backend/server/weekly/Weeks.h"
#include "logic/weekly/DateUtil.h"
#include "logic/weekly/WeeklyChallengeUtils.h"

namespace Server::Standings {

/// Of rows with account, score and game.
static std::vector<WeeklyChallengeHighscoreViewModel> Shown(Call& call, int32_t week, const std::vector<Database::Row>& rows)
{
    const bool isOver = week < Weeks::Running(call.now); // until then the same moves would give the same score
    std::vector<WeeklyChallengeHighscoreViewModel> list;
    for (const Database::Row& row : rows) {
        const Account* const account = call.store.accounts.Find(row.Id(0));
        // A row whose account is not found is left out here but still counted as a participant, so
        // a list can be shorter than its ParticipantCount.
        if (!account) continue;
        const QuennoriaUserViewModel& user = account->User;
        list.push_back({.QuennoriaUserId = user.QuennoriaId,
                        .Username = user.Alias,
                        .ReplayGameId = isOver || user.QuennoriaId == call.caller ? std::optional(row.Id(2)) : std::nullopt,
                        .Score = static_cast<uint32_t>(row.Number(1)),
                        .AvatarStateData = user.AvatarStateData,
                        .GameVersions = user.GameVersions});
    }
    return list;
}

static int64_t CountPlayers(Call& call, int32_t week, int32_t league)
{
    return call.store.database.Run("SELECT count(*) FROM standings WHERE week = ? AND league = ?", {week, league})[0].Number(0);
}

static LeagueHighscoreViewModel ListOf(Call& call, int32_t week, int32_t league, int32_t rows)
{
    // Among equal scores the lower serial, which is the row written earlier, stands first. With 0
    // rows the list is empty, but the participants are still counted.
    const auto best = call.store.database.Run(
        "SELECT account, score, game FROM standings WHERE week = ? AND league = ? ORDER BY score DESC, serial LIMIT ?",
        {week, league, rows});
    return {.LeagueId = league,
            .ParticipantCount = static_cast<int32_t>(CountPlayers(call, week, league)),
            .Highscores = Shown(call, week, best)};
}

/// It is not cut: the caller finds the own rank in it.
static LeagueHighscoreViewModel ListOfFriends(Call& call, int32_t week)
{
    std::vector<std::string> circle;
    if (!call.caller.IsEmpty()) {
        circle.push_back(call.caller.ToString());
        for (const Guid& id : Accounts::FriendsOf(Accounts::Require(call, call.caller))) circle.push_back(id.ToString());
    }
    // In SQLite a CROSS JOIN keeps the order of its tables, so this goes through the few ids of
    // the circle and looks up each one's standing, instead of reading the whole week. Without a
    // caller the circle is empty, and so is the list.
    const auto all = call.store.database.Run("SELECT account, score, game FROM json_each(?2) CROSS JOIN standings "
                                             "WHERE week = ?1 AND account = value ORDER BY score DESC, serial",
                                             {week, ToJson(circle)});
    return {
        .LeagueId = Leagues::FRIENDS, .ParticipantCount = static_cast<int32_t>(all.size()), .Highscores = Shown(call, week, all)};
}

static void AddOwn(Call& call, int32_t week, WeeklyChallengeViewModel& view)
{
    Database& database = call.store.database;
    view.HasPersonalData = true;
    view.LeagueId = Accounts::Require(call, call.caller).League; // who has no score has not moved since
    view.WeeklyChallengeEntryViewModels = Attempts::OfCaller(call, week);
    const auto own = database.Run("SELECT league, score, serial, fate FROM standings WHERE week = ? AND account = ?",
                                  {week, call.caller.ToString()});
    // Without a counted score the Rank stays at the -1 that Of has set, and the league is the
    // account's present one.
    if (own.empty()) return;

    // The league in which the score was counted. The account's own may have changed since, when
    // the week was closed.
    view.LeagueId = static_cast<int32_t>(own[0].Number(0));
    // Counts who stands ahead: with 900, 700 and 700, the later 700 has one higher score and one
    // equal with a lower serial before it, so its rank is 2 + 1 = 3. The test for >= does not
    // change the result, but gives a plain range of scores to search.
    const auto ahead = database.Run(
        "SELECT count(*) FROM standings WHERE week = ?1 AND league = ?2 AND score >= ?3 AND (score > ?3 OR serial < ?4)",
        {week, view.LeagueId, own[0].Number(1), own[0].Number(2)});
    view.Rank = static_cast<int32_t>(ahead[0].Number(0)) + 1;
    // For a week that is over this is the fate stored with the row; for the running one it is what
    // would happen if the week ended with the present standings.
    view.PromotionState = week < Weeks::Running(call.now)
                              ? static_cast<PromotionState>(own[0].Number(3))
                              : Leagues::FateOf(view.LeagueId, view.Rank, CountPlayers(call, week, view.LeagueId));
}

WeeklyChallengeViewModel Of(Call& call, int32_t week, int32_t rows)
{
    WeeklyChallengeViewModel view{.CurrentServerTime = call.now,
                                  .Week = DateUtil::GetIso8601WeekOfYear(WeeklyChallengeUtils::GetDateFromWeekId(week)),
                                  .WeeklyChallengeTemplateMetadataViewModel = Weeks::Require(call, week),
                                  .LeagueId = Leagues::ENTRY,
                                  .Rank = -1};
    auto& lists = view.LeagueHighscoreViewModels.emplace();
    for (const AdminLeagueViewModel& league : Leagues::Ranked()) lists.push_back(ListOf(call, week, league.Id, rows));
    lists.push_back(ListOfFriends(call, week));
    if (!call.caller.IsEmpty()) AddOwn(call, week, view);
    return view;
}

WeeklyChallengeViewModel Get(Call& call, const WeeklyChallengeBindingModel& request)
{
    constexpr int32_t MAX_ROWS = 100;
    if (!call.caller.IsEmpty()) call.store.accounts.Change(call.caller).LastSeenWeeklyChallenge = call.now;
    // Any date from this week's Monday on gives the running week, and any earlier one last week,
    // however old it is.
    const bool isEarlier = request.Date < WeeklyChallengeUtils::GetMonday(call.now);
    return Of(call, isEarlier ? Weeks::Last(call.now) : Weeks::Running(call.now),
              std::clamp(request.HighscoreEntryCount, 0, MAX_ROWS));
}

// REPLACE removes the player's old row for the week and inserts a new one. An equal score changes
// nothing, so the player keeps the older serial and the place that goes with it: after 500,
// another 500 is ignored, while 600 replaces it.
void Count(Call& call, int32_t week, int32_t league, int32_t score, const Guid& game)
{
    // A new row has the highest serial, and so stands behind its equals.
    call.store.database.Run("REPLACE INTO standings (week, account, league, score, game) SELECT ?1, ?2, ?3, ?4, ?5 "
                            "WHERE NOT EXISTS (SELECT 1 FROM standings WHERE week = ?1 AND account = ?2 AND score >= ?4)",
                            {week, call.caller.ToString(), league, score, game.ToString()});
}

void AddTo(Call& call, StartViewModel& start)
{
    const Account& account = Accounts::Require(call, call.caller);
    start.LeagueViewModels.emplace(Leagues::All().begin(), Leagues::All().end());
    start.LeagueId = account.League;
    start.LastSeenWeeklyChallengeDate = account.LastSeenWeeklyChallenge;
    start.LastWeeklyChallengeEntryDate = account.LastWeeklyChallengeEntry;
}

} // namespace Server::Standings
