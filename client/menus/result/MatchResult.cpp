/*
 * Turns a finished match into ready texts and numbers for the result screen. The constructor
 * copies what it needs of each player into seats, ordered by rank. For an online match it stops
 * there, and Rank later writes header and rows, from the server's rankings or from the seats. Any
 * other match gets its header at once, then rows by game type and rules, and last its stars. The
 * order matters: seats must be complete before pointers into them are taken, and the stars of a
 * Domination match read the last row.
 */
#include "client/menus/result/MatchResult.h"

#include "backend/records/Games.h"
#include "client/online/records/ScoreManager.h"
#include "client/ui/text/GameModeUtils.h"
#include "client/ui/text/Localization.h"
#include "client/ui/text/LocalizationUtils.h"
#include "client/ui/text/PlayerNames.h"
#include "logic/model/GameState.h"
#include "logic/model/bytes/Serialization.h"
#include "logic/queries/PlayerExtensions.h"
#include "logic/score/ScoreDetails.h"

#include <algorithm>
#include <cmath>

namespace {

/// The player's tribe, and what became of it.
std::string DescribeFate(const PlayerState& player, const GameState& state, bool isRatingPrimary)
{
    // The cases go from the strongest to the weakest: resigning hides a later defeat, and either
    // hides score and capitals. A player who fits none is described by the tribe alone.
    const std::string tribe = ClientPlayerExtensions::GetLocalizedTribeName(player, state);
    const auto with = [&](const std::string& fate) { return tribe + LanguageUtils::CommaWithSpace() + fate; };
    const GameMode mode = state.Settings.rulesGameMode;
    // A negative turn means that the player never resigned.
    if (player.resignedTurn >= 0) return with(Localization::Get("gamestats.resignedonturn", player.resignedTurn));
    if (!PlayerExtensions::IsAlive(player, state) && player.killedTurn != 0)
        return with(Localization::Get("gamestatus.killedonturn", player.killedTurn));
    // The score is told in words only where the row's number is a rating. AddScoreRow shows it as
    // the number already and uses the text without it.
    if (mode == GameMode::Glory && isRatingPrimary)
        return with(Localization::Get("gamestatus.score", LocalizationUtils::FormatNumber(player.score)));
    if (mode == GameMode::Might)
        return with(Localization::Get("endscreen.capitals", PlayerExtensions::CountCapitals(player, state)));
    return tribe;
}

/// Who share a device rejoice together.
bool HasWonBesideUs(const GameState& state, uint8_t winnerId)
{
    // Outside a shared-device game the winner stays null and the answer is false. A winner played
    // by the computer, or one who resigned, gives no shared victory either.
    const PlayerState* const winner = state.Settings.gameType == GameType::PassAndPlay ? state.TryGetPlayer(winnerId) : nullptr;
    return winner && !winner->AutoPlay && winner->resignedTurn < 0;
}

std::string DescribeCounts(std::string_view key, const std::vector<int32_t>& counts)
{
    // A list that is too short is filled up with zeros: {7} yields 7 and 0.
    const auto count = [&](size_t place) { return place < counts.size() ? counts[place] : 0; };
    return Localization::Get(key, count(0), count(1));
}

std::optional<AvatarState> FindAvatar(const GameSummaryViewModel& summary, const Guid& user)
{
    // Gives nothing if the summary has no participants, or none with this account and stored
    // avatar data. The row then falls back on the tribe's face.
    if (summary.Participators)
        for (const ParticipatorViewModel& participator : *summary.Participators)
            if (participator.UserId == user && participator.AvatarStateData)
                return SerializationHelpers::FromByteArray<AvatarState>(*participator.AvatarStateData);
    return std::nullopt;
}

} // namespace

MatchResult::MatchResult(const GameState& state, const PlayerState& localPlayer, bool hasWon, const ScoreDetails& score,
                         uint8_t winnerId, const NameOfPlayer& nameOf)
    : localId(localPlayer.Id)
{
    const GameSettings& settings = state.Settings;
    isOnline = settings.gameType == GameType::Multiplayer || settings.gameType == GameType::Competitive;
    header.isWeeklyChallenge = settings.gameType == GameType::WeeklyChallenge;
    // The weekly challenge takes the winning text of Perfection whatever its rules say, while the
    // losing text follows the actual rules.
    winMessage = GameModeUtils::GetWinMessage(header.isWeeklyChallenge ? GameMode::Perfection : settings.rulesGameMode);
    loseMessage = GameModeUtils::GetLoseMessage(settings.rulesGameMode);
    // Nature has an id among the players but no place in a ranking. Both fates are written now,
    // because the state may be gone when Rank chooses between them.
    for (const PlayerState* const player :
         isOnline ? state.GetPlayersSortedByRankForMultiplayerResults() : state.GetPlayersSortedByRank())
        if (player->Id != PlayerState::NATURE_PLAYER_ID)
            seats.push_back({player->Id,
                             player->AccountId.value_or(Guid()),
                             nameOf(*player),
                             static_cast<int32_t>(player->score),
                             DescribeFate(*player, state, false),
                             DescribeFate(*player, state, true),
                             {player->tribe, player->GetVisualSkin(), player->color}});
    // From here on the rows would need the server's ratings, so an online match leaves header,
    // rows and stars untouched.
    if (isOnline) return;

    const bool isAlone = settings.gameType == GameType::SinglePlayer || header.isWeeklyChallenge;
    const auto winner = std::ranges::find(seats, winnerId, &Seat::id);
    // Someone playing alone gets a general title instead of a winner's name, as does a match whose
    // winner has no seat.
    SetHeader(hasWon || header.isWeeklyChallenge || HasWonBesideUs(state, winnerId),
              isAlone || winner == seats.end() ? nullptr : &*winner);
    // Must follow SetHeader, which has just written the texts of a victory. Only title and
    // description change; hasWon stays true.
    if (header.isWeeklyChallenge && !hasWon) { // every attempt has its feast, but not each is a victory
        header.title = Localization::Get("endscreen.gameover");
        header.description = Localization::Get("weeklychallenge.attemptended");
    }
    if (settings.gameType == GameType::PassAndPlay)
        for (const Seat& seat : seats) AddScoreRow(seat);
    if (!isAlone) return;

    if (settings.rulesGameMode == GameMode::Perfection) AddPerfectionRows(score);
    if (settings.rulesGameMode == GameMode::Domination) AddDominationRows(state, localPlayer, hasWon);
    // AddStars comes after the rows because it takes the Domination rating from the last of them.
    if (settings.baseGameMode != GameMode::Custom && !settings.IsTutorial() && !header.isWeeklyChallenge)
        AddStars(state, localPlayer, score.TotalScoreIncludingBonus());
}

void MatchResult::SetHeader(bool hasWon, const Seat* winner)
{
    // With a winner the title bears his name and the face is his. Without one the title is general
    // and the face is the local player's. If no seat matches, the face keeps its old value, at
    // first no tribe at all.
    header.hasWon = hasWon;
    header.description = hasWon ? winMessage : loseMessage;
    header.title = winner ? Localization::Get("endscreen.winner", winner->name)
                          : Localization::Get(hasWon ? "endscreen.victory" : "endscreen.gameover");
    const auto shown = std::ranges::find(seats, winner ? winner->id : localId, &Seat::id);
    if (shown != seats.end()) header.face = shown->face;
}

// ---- Alone against the computer

void MatchResult::AddPerfectionRows(const ScoreDetails& score)
{
    const auto add = [this](std::string_view key, int32_t value, std::string info) {
        rows.push_back({Localization::Get(key), value, std::move(info)});
    };
    add("endscreen.army&territory", score.territoryScore, DescribeCounts("endscreen.units", score.territoryInfoParams));
    add("endscreen.science", score.techScore, DescribeCounts("endscreen.techscore", score.techInfoParams));
    add("endscreen.cities", score.cityScore, DescribeCounts("endscreen.citiescount", score.cityInfoParams));
    add("endscreen.monuments&temples", score.cultureScore, DescribeCounts("endscreen.culture", score.cultureInfoParams));
    // The multiplier is an addition to the whole: 0.5 is shown as 150 percent, since (0.5 + 1) *
    // 100 is 150.
    if (!header.isWeeklyChallenge)
        add("endscreen.bonus", score.difficultyBonus,
            LocalizationUtils::FormatPercent(std::lrint((score.difficultyBonusMultiplier + 1) * 100)));
    add("endscreen.finalscore", score.TotalScoreIncludingBonus(), {});
    // Marks the row just added, so the total has to be the last one.
    rows.back().isTotal = true;
}

void MatchResult::AddDominationRows(const GameState& state, const PlayerState& player, bool hasWon)
{
    const auto add = [this](std::string_view key, int32_t value, std::string info) {
        rows.push_back({Localization::Get(key), value, std::move(info), Localization::Get("common.percent")});
    };
    // The rating depends on victory too, so hasWon is passed on and also picks the text that names
    // the turn goal.
    const PlayerRating rating = PlayerExtensions::GetRating(player, state, hasWon);
    add("endscreen.speedskills", rating.timeScore,
        hasWon ? Localization::Get("endscreen.domination.win", state.CurrentTurn, rating.timeGoal)
               : Localization::Get("endscreen.domination.loss", state.CurrentTurn));
    add("endscreen.battle", rating.battleScore, Localization::Get("endscreen.battle.info", player.casualities));
    add("endscreen.destroyed", rating.wipeScore,
        Localization::Get("endscreen.destroyed.info", player.wipeOuts, state.Settings.opponentCount));
    add("endscreen.rating", rating.difficultyScore,
        Localization::Get(GameModeUtils::GetDifficultyName(state.Settings.difficulty)));
    add("endscreen.finalrating", rating.averageRating, {});
    // Keep the average last: AddStars reads its value through rows.back().
    rows.back().isTotal = true;
}

void MatchResult::AddStars(const GameState& state, const PlayerState& player, int32_t total)
{
    // Both scores start as the points total, and the branches put in what fits the mode. Under
    // other rules the early return leaves both record flags false and the key empty.
    ResultStars& made = stars.emplace(ResultStars{state.Settings.rulesGameMode, total, total});
    int64_t best = 0;
    if (made.mode == GameMode::Perfection) {
        made.nextStarKey = "endscreen.nextstar";
        ScoreManager::TryGetTribeScore(player.tribe, made.previousScore);
        best = ScoreManager::GetTopScoreAcrossAllTribes();
    } else if (made.mode == GameMode::Domination) {
        made.nextStarKey = "endscreen.nextstar.percent";
        // Domination is measured by its rating, not by points, so the total given is replaced.
        made.score = rows.back().value;
        ScoreManager::TryGetTribeRating(player.tribe, made.previousScore);
        best = ScoreManager::GetTopRatingAcrossAllTribes();
    } else
        return;
    // Equalling a record does not break it: after a 70, another 70 sets no flag and a 71 does.
    made.isNewTopResultForTribe = made.previousScore < made.score;
    made.isNewBestAcrossAllTribes = best < made.score;
}

// ---- With other people

void MatchResult::AddScoreRow(const Seat& seat)
{
    rows.push_back({.header = seat.name, .value = seat.score, .info = seat.fate, .face = seat.face});
}

/// Gives the winner, if he is of this match.
const MatchResult::Seat* MatchResult::AddRatingRows(const GameSummaryViewModel& summary)
{
    // Sorted in a copy, so the caller's summary keeps its order. The optionals are read unchecked
    // here, because Rank has tested them before the call.
    std::vector<PlayerRankingViewModel> rankings = *summary.Result->PlayerRankings;
    std::ranges::stable_sort(rankings, {}, &PlayerRankingViewModel::Rank);
    const Seat* winner = nullptr;
    for (const PlayerRankingViewModel& ranking : rankings) {
        const Guid user = ranking.QuennoriaUserId.value_or(Guid());
        const auto seat = std::ranges::find(seats, user, &Seat::account);
        // A ranking without an account must be skipped, as the empty id would match the first
        // computer player's seat.
        if (user == Guid() || seat == seats.end()) continue;
        // Only the first ranking can name the winner. If it has no seat, the result is null and
        // Rank takes the best seat instead.
        if (&ranking == &rankings.front()) winner = &*seat;
        rows.push_back({.header = seat->name,
                        .value = ranking.ResultingMultiplayerRating,
                        .info = seat->fateBesideRating,
                        .face = seat->face,
                        .avatar = FindAvatar(summary, user),
                        .eloChange = ranking.MultiplayerRatingChange});
    }
    return winner;
}

void MatchResult::Rank(const GameSummaryViewModel* summary, const Guid& ownAccount)
{
    const Seat* winner = nullptr;
    // Each link of the chain may be missing, for instance while the server is still working out
    // the ratings. Then the match's own scores are shown, for seats with an account only.
    if (summary && summary->Result && summary->Result->PlayerRankings && !summary->Result->PlayerRankings->empty())
        winner = AddRatingRows(*summary);
    else
        for (const Seat& seat : seats)
            if (seat.account != Guid()) AddScoreRow(seat);
    // The seats are sorted best first, so the front one wins when the server names nobody.
    if (!winner && !seats.empty()) winner = &seats.front();
    // The test for an empty account matters: a computer winner and a player without an account
    // would otherwise be equal and count as a victory.
    SetHeader(winner && winner->account != Guid() && winner->account == ownAccount, winner);
}
