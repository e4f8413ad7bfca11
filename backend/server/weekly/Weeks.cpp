/*
 * Keeps the life of a week: Require makes its worlds and its record, and CloseWhatIsOver later
 * moves players between leagues by their final ranks. The weeks table says which weeks exist and
 * which are closed, and the fate in a standings row remembers a move, so that Reopen can take it
 * back. Service::runningWeek holds the last week that was dealt with, which makes repeated calls
 * cheap.
 */
#include "backend/server/weekly/Weeks.h"

#include "backend/server/weekly/Leagues.h"
#include "logic/weekly/WeeklyChallengeUtils.h"
#include "logic/weekly/WeeklyWorld.h"

namespace Server::Weeks {

int32_t Running(DateTime now) { return WeeklyChallengeUtils::GetWeeklyChallengeWeekId(now); }

// Goes back in time and not in ids, because ids have gaps: a year spans 10,000 of them.
int32_t Last(DateTime now) { return Running(now - WeeklyChallengeUtils::WEEK); }

WeeklyChallengeTemplateMetadataViewModel Require(Call& call, int32_t week)
{
    Database& database = call.store.database;
    if (const auto rows = database.Run("SELECT record FROM weeks WHERE id = ?", {week}); !rows.empty())
        return FromJson<WeeklyChallengeTemplateMetadataViewModel>(rows[0].Text(0));

    WeeklyChallengeTemplateMetadataViewModel match;
    for (const AdminLeagueViewModel& league : Leagues::Ranked()) {
        const GameState world = WeeklyWorld::Make(week, VersionManager::GAME_VERSION, league.BotDifficulty);
        database.Run("INSERT INTO weekly_worlds VALUES (?, ?, ?)", {week, league.Id, States::Encode(world)});
        const PlayerState& person = world.GetPlayer(WeeklyWorld::SEAT);
        match = {.Name = world.Settings.gameName,
                 .TribeType = static_cast<uint8_t>(person.tribe),
                 .TribeSkin = static_cast<int16_t>(person.skinType),
                 .GameVersion = world.Version,
                 .DiscordLink = ""};
    }
    // Written after the worlds, so a stored record means that they are there as well. A week that
    // is already past is entered as closed, and CloseWhatIsOver does not pick it up.
    database.Run("INSERT INTO weeks VALUES (?, ?, ?)", {week, ToJson(match), int64_t(week < Running(call.now))});
    return match;
}

Bytes WorldOf(Call& call, int32_t week, int32_t league)
{
    // at(0) throws when there is no such world, so the week must have been through Require, and
    // the league must be a ranked one.
    return call.store.database.Run("SELECT bytes FROM weekly_worlds WHERE week = ? AND league = ?", {week, league}).at(0).Blob(0);
}

static void Close(Store& store, int64_t week)
{
    for (const AdminLeagueViewModel& league : Leagues::Ranked()) {
        const auto list = store.database.Run(
            "SELECT serial, account FROM standings WHERE week = ? AND league = ? ORDER BY score DESC, serial", {week, league.Id});
        for (int64_t rank = 0; const Database::Row& row : list) {
            const PromotionState fate = Leagues::FateOf(league.Id, ++rank, std::ssize(list));
            // A missing account is not moved, but it still takes up a rank and counts among the
            // players.
            if (fate == PromotionState::None || !store.accounts.Find(row.Id(1))) continue;
            store.database.Run("UPDATE standings SET fate = ? WHERE serial = ?", {int64_t(fate), row.Number(0)});
            // The step starts from the league of the row, not of the account, so a player who has
            // just risen is not moved again when the next league is handled.
            store.accounts.Change(row.Id(1)).League = Leagues::After(league.Id, fate);
        }
    }
    store.database.Run("UPDATE weeks SET is_closed = 1 WHERE id = ?", {week});
}

/// The clock was ahead, and the week goes on.
static void Reopen(Store& store, int64_t week)
{
    for (const Database::Row& row :
         store.database.Run("SELECT account, league FROM standings WHERE week = ? AND fate <> 0", {week}))
        if (store.accounts.Find(row.Id(0))) store.accounts.Change(row.Id(0)).League = static_cast<int32_t>(row.Number(1));
    store.database.Run("UPDATE standings SET fate = 0 WHERE week = ?", {week});
    store.database.Run("UPDATE weeks SET is_closed = 0 WHERE id = ?", {week});
}

void CloseWhatIsOver(Service& service, DateTime now)
{
    constexpr int32_t A_YEAR = 10'000; // in ids; a clock that is further behind has rather not been set yet
    const int32_t running = Running(now);
    if (service.runningWeek == running) return;
    Store& store = service.store;
    // The newest week is undone first, so that a player moved in several of them ends in the
    // league of the oldest.
    for (const Database::Row& row : store.database.Run("SELECT id FROM weeks WHERE id >= ?1 AND is_closed AND (SELECT max(id) "
                                                       "FROM weeks WHERE is_closed) < ?2 ORDER BY id DESC",
                                                       {running, running + A_YEAR}))
        Reopen(store, row.Number(0));
    // The oldest is closed first, so that the latest result is the one that stays.
    for (const Database::Row& row :
         store.database.Run("SELECT id FROM weeks WHERE id < ? AND NOT is_closed ORDER BY id", {running}))
        Close(store, row.Number(0));
    store.database.Run("DELETE FROM weekly_replays WHERE week < ?", {Last(now)});
    store.Commit();
    // Set only after the commit: if anything above throws, the next call tries again.
    service.runningWeek = running;
}

bool IsClosed(Call& call, int32_t week)
{
    return !call.store.database.Run("SELECT 1 FROM weeks WHERE id = ? AND is_closed", {week}).empty();
}

} // namespace Server::Weeks
