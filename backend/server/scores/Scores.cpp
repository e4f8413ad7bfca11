/*
 * Keeps highscores, tribe ratings and game counts, and fills the start screen. A highscore is not
 * taken from the client's word: Replay plays the sent commands from the sent beginning, and
 * UploadHighscore stores the score that comes out if it beats the one kept. Tribe ratings and game
 * counts are taken as sent where they are higher than before. News and disabled features come from
 * the operator's notices, which are asked for at each request.
 */
#include "backend/server/scores/Scores.h"

#include "backend/server/accounts/Accounts.h"
#include "backend/server/accounts/Presence.h"
#include "backend/server/line/sockets/Line.h"
#include "backend/server/weekly/Standings.h"
#include "logic/engine/ActionManager.h"
#include "logic/engine/CommandBase.h"
#include "logic/match/GameStateUtils.h"
#include "logic/model/bytes/Serialization.h"
#include "logic/queries/PlayerExtensions.h"
#include "logic/score/ScoreDetails.h"

namespace Server::Scores {

// The number comes from a client or a replayed match, so it must be a tribe of the current game
// version before anything is stored under it.
static bool IsTribe(int32_t tribe)
{
    return std::ranges::any_of(GameStateUtils::GetTribes(VersionManager::GAME_VERSION),
                               [&](const TribeData* one) { return static_cast<int32_t>(one->type()) == tribe; });
}

namespace {

/// Gives up on a match that takes too long. It looks between two steps, for from a forged beginning a single command can have very
/// many.
class Judge final : public ActionManager {
public:
    // The end is fixed here once, so the seconds are for the whole replay and not for each
    // command.
    Judge(::GameState& state, double seconds) : ActionManager(state), end(Line::ProcessorTime() + seconds) {}

    void Update() override
    {
        if (Line::ProcessorTime() > end) throw std::runtime_error("The match takes too long");
        ActionManager::Update();
    }

private:
    const double end;
};

} // namespace

/// None, or an exception, where it is no ended match of one player for Perfection.
static std::optional<PlayerHighscoreViewModel> Replay(const UploadHighscoresBindingModel& upload, const Limits& limits)
{
    GameState state = States::DecodeUpload(upload.InitialGameStateData.value(), upload.LZ4Compressed, limits.beginning);
    // Only the version and the commands of this state are used. Its score is never read.
    const GameState claimed = States::DecodeUpload(upload.CurrentGameStateData.value(), upload.LZ4Compressed, limits.unpacked);
    // The first state has to be a real beginning: not past Started, still in turn 0, of the same
    // version as the claimed one, and with a human player, whose score will count.
    if (state.Settings.gameType != GameType::SinglePlayer || state.Settings.baseGameMode != GameMode::Perfection ||
        state.CurrentState > GameState::State::Started || state.CurrentTurn > 0 || state.Version != claimed.Version ||
        state.PlayerCount() > GameStateUtils::GetMaxPlayers(state.Version) || !state.GetFirstHumanPlayer())
        return std::nullopt;

    if (state.HasQueuedCommands() || !state.ActionStack.empty()) return std::nullopt; // they would run without validation

    GameRules usual; // the sent ones may say anything
    usual.LoadPreset(GameMode::Perfection);
    // The id is kept from before the replay, so that the score at the end is read for the same
    // player.
    const uint8_t seat = state.GetFirstHumanPlayer()->Id;
    Judge judge(state, limits.replay);
    // Commands that the beginning already holds are not run again: with 2 there and 10 claimed,
    // places 2 to 9 are played. A command after the end, beyond the usual turn limit or refused by
    // the logic makes the whole upload count for nothing.
    for (size_t place = state.CommandStack.size(); place < claimed.CommandStack.size(); ++place)
        if (std::string error; state.CurrentState == GameState::State::Ended || state.CurrentTurn > uint32_t(usual.TurnLimit) ||
                               !judge.ExecuteCommand(claimed.CommandStack[place], error))
            return std::nullopt;
    const PlayerState& player = *state.TryGetPlayer(seat);
    // The commands may also run out before the match is over, which does not count either.
    if (state.CurrentState != GameState::State::Ended || !IsTribe(static_cast<int32_t>(player.tribe))) return std::nullopt;
    const int32_t score = PlayerExtensions::GetScore(player, state).TotalScoreIncludingBonus();
    // The score is sent unsigned, so a negative one becomes 0 and does not wrap around to a huge
    // number.
    return {{.TribeType = static_cast<int32_t>(player.tribe), .Score = static_cast<uint32_t>(std::max(score, 0))}};
}

void UploadHighscore(Call& call, const UploadHighscoresBindingModel& request)
{
    // The work has its own copies of the request and the limits, so it does not reach into the
    // call while it runs.
    const auto result = call.Compute([request, limits = call.service.options.limits] {
        try {
            return Replay(request, limits);
        } catch (const std::exception&) {
            // Bytes that cannot be decoded and a replay that took too long get the same answer.
            Refuse(ErrorCode::GameStateDeserializationFailed, "This match cannot be read.");
        }
    });
    if (!result) Refuse(ErrorCode::StateProhibitsOperation, "Only a match for Perfection that was played to its end counts.");
    // A score already kept is replaced only by a greater one: after 5000, an upload of 4000 leaves
    // 5000.
    call.store.database.Run("INSERT INTO highscores VALUES (?1, ?2, ?3) ON CONFLICT DO UPDATE SET score = max(score, ?3)",
                            {call.caller.ToString(), int64_t(result->TribeType), int64_t(result->Score)});
}

std::vector<HighscoreViewModel> GetHighscores(Call& call, const TribeHighscoresBindingModel& request)
{
    std::vector<HighscoreViewModel> list;
    // Without a tribe in the request the first parameter is 1, which lets every row through, and
    // the 0 for the tribe has no effect. Equal scores are ordered by rowid, so their order does
    // not change between requests.
    for (const Database::Row& row : call.store.database.Run(
             "SELECT account, tribe, score FROM highscores WHERE ? OR tribe = ? ORDER BY score DESC, rowid LIMIT 100",
             {int64_t(!request.TribeType), int64_t(request.TribeType.value_or(0))})) {
        const Account* const account = call.store.accounts.Find(row.Id(0));
        // The limit was applied before this, so the list can be shorter than 100 even when more
        // scores exist.
        if (!account) continue;
        const QuennoriaUserViewModel& user = account->User;
        list.push_back({.QuennoriaUserId = user.QuennoriaId,
                        .Username = user.Alias,
                        .Score = static_cast<uint32_t>(row.Number(2)),
                        .TribeType = static_cast<int32_t>(row.Number(1)),
                        .AvatarStateData = user.AvatarStateData,
                        .GameVersions = user.GameVersions});
    }
    return list;
}

void UploadTribeRatings(Call& call, const UploadTribeRatingBindingModel& request)
{
    if (!request.Entries) return;
    for (const auto& [tribe, sent] : *request.Entries) {
        // An unknown tribe is passed over, and the other entries still count.
        if (!IsTribe(tribe)) continue;
        TribeRatingViewModel& kept = call.store.accounts.Change(call.caller).TribeRatings[tribe];
        // Rating and score rise independently: 3 and 900 kept, with 2 and 1000 sent, become 3 and
        // 1000.
        kept = {tribe, std::max(kept.Rating, sent.Rating), std::max(kept.Score, sent.Score)};
    }
}

void UploadGameCount(Call& call, const UploadNumSingleplayerGamesBindingModel& request)
{
    // An equal or lower count ends here, so the account is not changed and nobody is told.
    if (request.Count <= Accounts::Require(call, call.caller).User.NumGames) return;
    call.store.accounts.Change(call.caller).User.NumGames = request.Count;
    Accounts::TellOfChange(call, call.caller);
}

TribeRatingsViewModel GetTribeRatings(Call& call)
{
    return {.QuennoriaUserId = call.caller, .Ratings = Accounts::Require(call, call.caller).TribeRatings};
}

void ClearTribeRatings(Call& call) { call.store.accounts.Change(call.caller).TribeRatings.Clear(); }

// ---- The start screen

NewsObject GetNews(Call& call, const GetNewsBindingModel& request)
{
    std::vector<NewsItem> news = call.service.notices.Current().News;
    // News without a date is not filtered out.
    if (request.StartDate)
        std::erase_if(news, [&](const NewsItem& item) { return item.Date && *item.Date < request.StartDate->UnixSeconds(); });
    return {.News = news};
}

VersioningViewModel GetVersioning(Call& call, const VersioningBindingModel& request)
{
    const Notices::Content& notices = call.service.notices.Current();
    const std::optional<SemanticVersion> version = SemanticVersion::Parse(request.SemanticVersion.value_or(""));
    VersioningViewModel view{.SystemMessage = notices.SystemMessage};
    auto& statuses = view.VersionEnabledStatuses.emplace();
    // With Below at 2.1.0, version 2.0.9 is disabled and 2.1.0 is not. A version that cannot be
    // parsed is an empty optional, which compares as less than any real one, so it counts as
    // below. Notices has already checked that Below can be parsed.
    for (const Notices::DisabledFeature& disabled : notices.Disabled)
        if (!disabled.Below || version < SemanticVersion::Parse(*disabled.Below))
            statuses.push_back({disabled.Feature, false, disabled.Message});
    return view;
}

StartViewModel GetStartScreen(Call& call, const StartBindingModel& request)
{
    const auto isUnseen = [&](const NewsItem& item) {
        // An item without a date counts as unseen only when the client names no last seen time,
        // for an empty date is never greater.
        return !request.LastSeenNews || item.Date > request.LastSeenNews->UnixSeconds();
    };
    StartViewModel start{.UnseenNewsItemCount =
                             static_cast<int32_t>(std::ranges::count_if(call.service.notices.Current().News, isUnseen)),
                         .ActionableGamesCount = Presence::CountActionable(call.service, call.caller)};
    Standings::AddTo(call, start);
    return start;
}

} // namespace Server::Scores
