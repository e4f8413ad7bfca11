/*
 * Runs a player's attempts at the weekly challenge, from the start to the replay that is shown
 * later. Start hands out the week's world for the caller's league with the caller's alias in it,
 * or today's unfinished attempt again. Upload takes the played game, lets the referee play it
 * through from that same world, and stores the score found there. Summary and game are later
 * served from weekly_replays, with the first state rebuilt instead of stored.
 */
#include "backend/server/weekly/Attempts.h"

#include "backend/server/accounts/Accounts.h"
#include "backend/server/matches/Matches.h"
#include "backend/server/matches/Results.h"
#include "backend/server/weekly/Referee.h"
#include "backend/server/weekly/Standings.h"
#include "backend/server/weekly/Weeks.h"
#include "logic/match/StartMatchCommand.h"
#include "logic/model/GameStateSummary.h"
#include "logic/model/bytes/Serialization.h"
#include "logic/queries/PlayerExtensions.h"
#include "logic/score/ScoreDetails.h"
#include "logic/weekly/WeeklyChallengeUtils.h"
#include "logic/weekly/WeeklyWorld.h"

namespace Server::Attempts {

// Empty for an id that is no attempt; at most one row comes, as game is the primary key. The
// subquery gives 1 when a replay is kept.
std::optional<Attempt> Find(Call& call, const Guid& game)
{
    const auto rows = call.store.database.Run("SELECT account, week, league, created, alias, has_finished, "
                                              "game IN (SELECT game FROM weekly_replays) FROM attempts WHERE game = ?",
                                              {game.ToString()});
    if (rows.empty()) return std::nullopt;
    const Database::Row& row = rows[0];
    return {{game, row.Id(0), static_cast<int32_t>(row.Number(1)), static_cast<int32_t>(row.Number(2)), DateTime(row.Number(3)),
             row.Text(4), row.Number(5) != 0, row.Number(6) != 0}};
}

std::vector<WeeklyChallengeEntryViewModel> OfCaller(Call& call, int32_t week)
{
    std::vector<WeeklyChallengeEntryViewModel> entries;
    for (const Database::Row& row :
         call.store.database.Run("SELECT game, created, score, has_finished, game IN (SELECT game FROM weekly_replays), is_valid "
                                 "FROM attempts WHERE account = ? AND week = ? ORDER BY day",
                                 {call.caller.ToString(), week}))
        entries.push_back({.QuennoriaUserId = call.caller,
                           .QuennoriaGameDataId = row.Id(0),
                           .DateCreated = DateTime(row.Number(1)),
                           .Score = static_cast<int32_t>(row.Number(2)),
                           .HasFinished = row.Number(3) != 0,
                           .HasReplay = row.Number(4) != 0,
                           .IsValid = row.Number(5) != 0});
    return entries;
}

static GameState Seated(const Bytes& world, const std::string& alias)
{
    GameState state = States::Decode(world);
    state.TryGetPlayer(WeeklyWorld::SEAT)->UserName = alias;
    return state;
}

// Start, Finish and GetGame set out from the same world, league and alias, so the moves of the
// client meet the state it was given when they are replayed.
static GameState InitialStateOf(Call& call, const Attempt& attempt)
{
    return Seated(Weeks::WorldOf(call, attempt.week, attempt.league), attempt.alias);
}

// ---- The beginning

/// A start does not tell its client's version, so only a notice for all of them counts.
static void RequireChallenge(Call& call)
{
    // Start alone asks this, so an attempt that has begun can still be uploaded.
    for (const Notices::DisabledFeature& disabled : call.service.notices.Current().Disabled)
        if (disabled.Feature == VersionedFeature::WeeklyChallenge && !disabled.Below)
            Refuse(ErrorCode::StateProhibitsOperation, disabled.Message.value_or("The weekly challenge is taking a rest."));
}

static Attempt OfToday(Call& call)
{
    // Both come from the same instant, so midnight cannot fall between them.
    const int32_t week = Weeks::Running(call.now), day = WeeklyChallengeUtils::GetWeekDayAsIndex(call.now);
    const auto begun = call.store.database.Run("SELECT game FROM attempts WHERE account = ? AND week = ? AND day = ?",
                                               {call.caller.ToString(), week, day});
    // Whoever lost the game, by a crash say, gets today's attempt again with the same id, while it
    // is unfinished and young enough. The table's UNIQUE (account, week, day) allows no second
    // one.
    if (!begun.empty()) {
        const Attempt attempt = Find(call, begun[0].Id(0)).value();
        if (attempt.hasFinished || HasPassed(WeeklyChallengeUtils::SECOND_CHANCE, attempt.created, call.now))
            Refuse(ErrorCode::StateProhibitsOperation, "You have had today's attempt. The next one comes at midnight UTC.");
        return attempt;
    }

    Weeks::Require(call, week);
    Account& account = call.store.accounts.Change(call.caller);
    account.LastWeeklyChallengeEntry = call.now;
    const Guid game = Guid::New();
    // League and alias are copied into the row, so a promotion or a new name does not change this
    // attempt's world. Score, has_finished and is_valid start at their defaults 0, 0 and 1.
    call.store.database.Run(
        "INSERT INTO attempts (game, account, week, day, league, created, alias) VALUES (?, ?, ?, ?, ?, ?, ?)",
        {game.ToString(), call.caller.ToString(), week, day, account.League, call.now.Ticks(), account.User.Alias.value_or("")});
    return Find(call, game).value();
}

WeeklyChallengeStartViewModel Start(Call& call)
{
    RequireChallenge(call);
    const Attempt attempt = OfToday(call);
    GameState state = InitialStateOf(call, attempt);
    state.CommandStack.push_back(std::make_shared<StartMatchCommand>(WeeklyWorld::SEAT)); // it waits; the client runs it
    return {.GameId = attempt.game,
            .WeeklyChallengeEntryViewModels = OfCaller(call, attempt.week),
            .GameStateData = States::Encode(state)};
}

// ---- The end

struct Ending {
    int32_t score;
    Bytes state, summary;
    GameResultViewModel result;
};

// Plays the upload through on its own copy of the first state and touches no store. Empty means
// refused: the referee said no, or something threw, such as value() on a missing state.
static std::optional<Ending> Judge(GameState state, const UploadWeeklyChallengeGameBindingModel& upload, size_t maxSize)
try {
    if (!Referee::Replay(state, States::DecodeUpload(upload.CurrentGameStateData.value(), upload.LZ4Compressed, maxSize)))
        return std::nullopt;
    // Counted from the replayed state, not taken from the upload.
    const int32_t score = PlayerExtensions::GetScore(state.GetPlayer(WeeklyWorld::SEAT), state).TotalScoreIncludingBonus();
    // A total of -5 is kept as 0.
    return {{std::max(score, 0), States::Encode(state),
             SerializationHelpers::ToByteArray(GameStateSummary::Of(state), state.Version), Results::Of(state)}};
} catch (const std::exception&) {
    return std::nullopt;
}

static void KeepReplay(Call& call, const Attempt& attempt, const Ending& ending)
{
    // The time of the upload stands for the last command and for the end. The participator is
    // stored as of now, and GetSummary passes it through Accounts::Present before it is shown.
    const GameSummaryViewModel summary{
        .GameId = attempt.game,
        .OwnerId = call.caller,
        .DateCreated = attempt.created,
        .DateLastCommand = call.now,
        .DateEnded = call.now,
        .State = GameSessionState::Ended,
        .Participators = Participators{Accounts::NewParticipator(call, call.caller, PlayerInvitationState::Done)},
        .Result = ending.result,
        .GameSummaryData = ending.summary};
    call.store.database.Run("INSERT INTO weekly_replays VALUES (?, ?, ?, ?)",
                            {attempt.game.ToString(), attempt.week, ToJson(summary), ending.state});
}

static void Finish(Call& call, const Attempt& attempt, const UploadWeeklyChallengeGameBindingModel& request)
{
    // The lambda holds copies of all it needs, the world fetched beforehand, so the judging
    // depends on neither call nor store.
    const std::optional<Ending> ending =
        call.Compute([request, world = Weeks::WorldOf(call, attempt.week, attempt.league), alias = attempt.alias,
                      maxSize = call.service.options.limits.unpacked] { return Judge(Seated(world, alias), request, maxSize); });
    if (!ending) Refuse(ErrorCode::InvalidUserCommand, "These moves do not play your attempt to its end.");

    // A week may close before its attempt is uploaded. Then the score is stored with is_valid 0
    // and does not reach the standings.
    const bool counts = !Weeks::IsClosed(call, attempt.week);
    call.store.database.Run("UPDATE attempts SET has_finished = 1, score = ?, is_valid = ? WHERE game = ?",
                            {ending->score, int64_t(counts), attempt.game.ToString()});
    if (counts) Standings::Count(call, attempt.week, attempt.league, ending->score, attempt.game);
    // An attempt from before the last week leaves no replay: with Last at 41, one of week 40 is
    // finished and scored, but cannot be watched.
    if (attempt.week >= Weeks::Last(call.now)) KeepReplay(call, attempt, *ending);
}

WeeklyChallengeViewModel Upload(Call& call, const UploadWeeklyChallengeGameBindingModel& request)
{
    constexpr int32_t ROWS = 10;
    // A repeated upload skips Finish and gets the standings again, so a client that lost the
    // answer can ask once more. An unknown id makes value() throw.
    if (const Attempt attempt = Find(call, request.GameId).value(); !attempt.hasFinished) Finish(call, attempt, request);
    return Standings::Of(call, Weeks::Running(call.now), ROWS);
}

// ---- Afterwards

GameSummaryViewModel GetSummary(Call& call, const Guid& game)
{
    if (call.store.matches.Find(game)) return Matches::GetSummary(call, game);
    auto summary = FromJson<GameSummaryViewModel>(
        call.store.database.Run("SELECT summary FROM weekly_replays WHERE game = ?", {game.ToString()}).at(0).Text(0));
    Accounts::Present(call.store, *summary.Participators);
    return summary;
}

GameViewModel GetGame(Call& call, const Guid& game)
{
    if (call.store.matches.Find(game)) return Matches::GetGame(call, game);
    // This throws when no replay is kept, so the lines after it can count on its row.
    const GameSummaryViewModel summary = GetSummary(call, game);
    return {.Id = game,
            .OwnerId = summary.OwnerId,
            .DateCreated = summary.DateCreated,
            .DateLastCommand = summary.DateLastCommand,
            .State = summary.State,
            .InitialGameStateData = States::Encode(InitialStateOf(call, Find(call, game).value())),
            .CurrentGameStateData =
                call.store.database.Run("SELECT bytes FROM weekly_replays WHERE game = ?", {game.ToString()}).at(0).Blob(0)};
}

void Forget(Call& call)
{
    // Replays go first: they have no account column and are found through the attempts, which the
    // next statement deletes.
    for (const char* const statement : {"DELETE FROM weekly_replays WHERE game IN (SELECT game FROM attempts WHERE account = ?)",
                                        "DELETE FROM attempts WHERE account = ?", "DELETE FROM standings WHERE account = ?"})
        call.store.database.Run(statement, {call.caller.ToString()});
}

} // namespace Server::Attempts
