/*
 * Keeps the player's best score and rating for each tribe on the device, brings them into line
 * with the server, and works out the parts of a rating. The records are one model in memory,
 * reached through OwnRatings, which reads it from CacheManager again after Forget or a change of
 * account. A new record is stored on the device first and uploaded afterwards, so a failed upload
 * loses nothing. A sync first settles a reset that is owed, then uploads, downloads, and either
 * takes the server's copy or merges it. The account or recordsSet may change during a request, so
 * both are compared afterwards.
 */
#include "client/online/records/ScoreManager.h"

#include "backend/client/BackendAdapter.h"
#include "base/Log.h"
#include "client/core/GameManager.h"
#include "client/core/settings/SettingsUtils.h"
#include "client/core/settings/SystemManager.h"
#include "client/core/storage/CacheManager.h"
#include "client/online/signin/AccountManager.h"
#include "client/ui/screens/NetworkUtils.h"
#include "logic/model/GameState.h"
#include "logic/score/ScoreExtensions.h"
#include "stage/system/Preferences.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace {

using TribeRecords = SmallMap<int32_t, TribeRatingViewModel>;

/// One of the two values that a tribe's entry holds.
struct RecordKind {
    const char* word;
    std::optional<uint32_t> TribeRatingViewModel::*value;
};
// Read as entry.*kind.value, which lets one function serve both values.
constexpr RecordKind SCORE{"score", &TribeRatingViewModel::Score}, RATING{"rating", &TribeRatingViewModel::Rating};

// Empty means not read yet, not that there are no records.
std::optional<TribeRatingsViewModel> cachedRatings;
Guid accountOfRatings;
int recordsSet = 0; // by which a sync notices what happened while it waited

TribeRatingsViewModel& OwnRatings()
{
    const Guid account = AccountManager::PlayerAccountId();
    // The exchange must stand first. After the || it would be skipped whenever the account differs
    // or memory is empty, depending on the order, and the account noted here could be out of date.
    // The reference returned is to the shared model, so it should be fetched anew after a wait.
    if (std::exchange(accountOfRatings, account) != account || !cachedRatings)
        cachedRatings = CacheManager::GetCachedTribeRatingsViewModel().value_or(TribeRatingsViewModel());
    return *cachedRatings;
}

const TribeRecords& OwnRecords()
{
    // Gives the reference something lasting to point to when there are no records.
    static const TribeRecords NONE;
    const std::optional<TribeRecords>& records = OwnRatings().Ratings;
    return records ? *records : NONE;
}

bool TryGetRecord(RecordKind kind, TribeData::Type tribe, int32_t& value)
{
    const TribeRatingViewModel* const entry = OwnRecords().Find(static_cast<int32_t>(tribe));
    const std::optional<uint32_t> record = entry ? entry->*kind.value : std::nullopt;
    // No record gives -1 and false. A value too large for the signed result is cut: 3000000000
    // becomes 2147483647.
    value = record ? static_cast<int32_t>(std::min<uint32_t>(*record, std::numeric_limits<int32_t>::max())) : -1;
    return record.has_value();
}

TopTribe FindTop(RecordKind kind)
{
    TopTribe top;
    // An empty optional is less than any number, so a missing value fails the test and is not
    // dereferenced. Of two equal records the first one met stays.
    for (const auto& [tribe, entry] : OwnRecords())
        if (entry.*kind.value > top.Score) top = {*(entry.*kind.value), static_cast<TribeData::Type>(tribe)};
    return top;
}

Task<> SetRecord(RecordKind kind, TribeData::Type tribe, uint32_t value, bool force)
{
    Log::Verbose("[ScoreManager] Set tribe {0} for {1}: {2}", kind.word, tribe, value);
    TribeRatingsViewModel& ratings = OwnRatings();
    if (!ratings.Ratings) ratings.Ratings.emplace();
    const auto number = static_cast<int32_t>(tribe);
    // Asked before the next line, because the [] adds an entry where there is none.
    const bool isKnown = ratings.Ratings->Contains(number);
    TribeRatingViewModel& entry = (*ratings.Ratings)[number];
    // With a record of 500, a 400 is refused unless forced, while another 500 passes and is
    // uploaded again. A missing value is less than any number, so the first record is accepted.
    if (entry.*kind.value > value && !force)
        co_return Log::Verbose("[ScoreManager] The new {0} is lower than the record", kind.word);

    entry.TribeType = number;
    entry.*kind.value = value;
    // Counted before the upload begins, so that a sync which is waiting at this moment does not
    // take an older copy from the server over this record.
    ++recordsSet;
    Log::Verbose("[ScoreManager] {0} {1} for tribe {2}: {3}", isKnown ? "Updated" : "Added", kind.word, tribe, value);
    CacheManager::CacheTribeRatingsViewModel(ratings);

    // The entry is passed by value. After the wait only the parameters are used, since the model
    // may have been forgotten or replaced by then.
    const Task<bool> upload = ScoreManager::UploadTribeRating(entry);
    const bool isUploaded = co_await upload;
    if (isUploaded) Log::Verbose("[ScoreManager] Uploaded {0} for tribe {1}: {2}", kind.word, tribe, value);
}

/// Null where there is none, or the player has not agreed to it.
BackendAdapter* ServerOfRecords()
{
    const bool isAllowed = SystemManager::IsServerAccessSupported() && SettingsUtils::HasServerConsent.Get();
    return isAllowed && GameManager::Instance() ? GameManager::Instance()->backend : nullptr;
}

Task<bool> UploadRecords(TribeRecords records)
{
    BackendAdapter* const server = ServerOfRecords();
    if (!server) co_return false;
    // The key decides: each entry is stamped with the tribe under which it is stored, whatever it
    // held before.
    for (auto& [tribe, entry] : records) entry.TribeType = tribe;
    UploadTribeRatingBindingModel model;
    model.Entries = std::move(records);
    const auto upload = server->IsConnected() ? server->UploadTribeRating(model) : server->UploadTribeRatingHttp(model);
    const auto response = co_await upload;
    if (!response.Success) Log::Warning("[ScoreManager] Failed to upload tribe ratings");
    co_return response.Success;
}

Task<std::optional<TribeRatingsViewModel>> DownloadRatings()
{
    // No server, a failed request and an answer without data all end as nullopt, and the sync
    // treats them alike.
    BackendAdapter* const server = ServerOfRecords();
    if (!server) co_return std::nullopt;
    const auto download = server->IsConnected() ? server->GetTribeRatings() : server->GetTribeRatingsHttp();
    const auto response = co_await download;
    if (!response.Success) co_return std::nullopt;
    co_return response.Data;
}

/// Its records were reset while nothing could be sent, so the server still has them.
std::string OwedResetKey(const Guid& account) { return Format("recordsResetOwed {0}", account); }

Task<ServerResponse<ResponseViewModel>> ClearOnServer(BackendAdapter& server)
{
    // Noted before the request. If another player signs in meanwhile, it is still this account
    // whose debt is struck off.
    const Guid account = AccountManager::PlayerAccountId();
    const auto clearing = server.IsConnected() ? server.ClearTribeRatings() : server.ClearTribeRatingsHttp();
    const auto response = co_await clearing;
    if (response.Success) {
        Preferences::Remove(OwedResetKey(account));
        Preferences::Save(); // or it would be done again
    }
    co_return response;
}

/// Takes the tribes that are missing, and the values that are higher.
void MergeRecords(TribeRecords& own, const TribeRecords& downloaded)
{
    Log::Verbose("[ScoreManager] Upload failed, update local data with online data...");
    int count = 0;
    for (const auto& [tribe, theirs] : downloaded) {
        TribeRatingViewModel* const ours = own.Find(tribe);
        for (const RecordKind kind : {SCORE, RATING}) {
            const std::optional<uint32_t>& value = theirs.*kind.value;
            // An own 500 against 700 becomes 700, and an own 700 against 500 stays. A value that
            // our entry lacks is left so, which means the exchange below has an old value to log.
            if (!value || (ours && (!(ours->*kind.value) || ours->*kind.value >= value))) continue;
            ++count;
            if (ours)
                Log::Verbose("[ScoreManager] - Updated cached {0} ({1}) with downloaded {0} ({2})", kind.word,
                             *std::exchange(ours->*kind.value, value), *value);
            else
                Log::Verbose("[ScoreManager] - Added new {0} value ({1})", kind.word, *value);
        }
        // A missing tribe is taken whole, after both its values were counted, so it may add 2 to
        // the count. An entry with neither value is not added.
        if (!ours && (theirs.Score || theirs.Rating)) own[tribe] = theirs;
    }
    Log::Verbose("[ScoreManager] Updated {0} values", count);
}

} // namespace

// ---- On the device

bool ScoreManager::TryGetTribeScore(TribeData::Type tribe, int32_t& score) { return TryGetRecord(SCORE, tribe, score); }
bool ScoreManager::TryGetTribeRating(TribeData::Type tribe, int32_t& rating) { return TryGetRecord(RATING, tribe, rating); }

int32_t ScoreManager::GetRecord(TribeData::Type tribe, GameMode mode)
{
    int32_t record = -1;
    // Every mode other than Perfection is measured by rating. Without a record the result is -1.
    TryGetRecord(mode == GameMode::Perfection ? SCORE : RATING, tribe, record);
    return record;
}

TopTribe ScoreManager::GetTopTribe() { return FindTop(SCORE); }
uint32_t ScoreManager::GetTopRatingAcrossAllTribes() { return FindTop(RATING).Score; }

// The task is not waited for, so the caller goes on while the upload may still be running, and
// does not hear whether it worked.
void ScoreManager::SetTribeScore(TribeData::Type tribe, uint32_t score, bool force) { SetRecord(SCORE, tribe, score, force); }
void ScoreManager::SetTribeRating(TribeData::Type tribe, uint32_t rating, bool force) { SetRecord(RATING, tribe, rating, force); }

// Empties only memory. The copy on the device stays and is read again at the next use.
void ScoreManager::Forget() { cachedRatings.reset(); }

// ---- With the server

Task<bool> ScoreManager::UploadTribeRating(TribeRatingViewModel entry) { return UploadRecords({{entry.TribeType, entry}}); }

// False means that there was no server, that an owed reset failed, or that the account changed on
// the way. True means that it ran to the end, even if the upload or the download failed.
Task<bool> ScoreManager::SyncTribeRatings()
{
    BackendAdapter* const server = ServerOfRecords();
    if (!server) co_return false;
    const Guid account = AccountManager::PlayerAccountId();
    // Comes before everything else, or the download would bring back the very records that the
    // player had reset.
    if (Preferences::Has(OwedResetKey(account))) {
        const auto cleared = co_await ClearOnServer(*server);
        if (!cleared.Success || AccountManager::PlayerAccountId() != account) co_return false;
    }
    Forget();
    // Noted before the first record is sent. Anything set from here on may be missing from what
    // the server returns.
    const int setBefore = recordsSet;
    bool isUploaded = false;
    if (OwnRatings().Ratings) {
        const Task<bool> upload = UploadRecords(OwnRecords());
        isUploaded = co_await upload;
    }
    const std::optional<TribeRatingsViewModel> downloaded = co_await DownloadRatings();
    // From here on OwnRatings would be the other player's, and these records must not be written
    // into them.
    if (AccountManager::PlayerAccountId() != account) co_return false;

    TribeRatingsViewModel& own = OwnRatings();
    Log::Verbose(downloaded ? "[ScoreManager] Successfully downloaded ratings"
                            : "[ScoreManager] Failed to download rating values");
    // If the count was 4 and a record set during the upload made it 5, the server's copy may lack
    // that one, so it is merged instead of taken over. When this is false there are records of our
    // own, which the merge relies on.
    const bool serverKnowsAll = !own.Ratings || (isUploaded && recordsSet == setBefore);
    if (downloaded && serverKnowsAll) {
        own = *downloaded;
        Log::Verbose("[ScoreManager] Local values updated");
    } else if (downloaded && downloaded->Ratings)
        MergeRecords(*own.Ratings, *downloaded->Ratings);
    CacheManager::CacheTribeRatingsViewModel(own);
    Log::Verbose("[ScoreManager] Successfully synced tribe ratings");
    co_return true;
}

Task<> ScoreManager::SyncNumSingleplayerGames(std::optional<int32_t> serverValue)
{
    UploadNumSingleplayerGamesBindingModel model;
    model.Count = CacheManager::GetCachedNumSingleplayerGames();
    // A server's 12 against 9 here is stored on the device, and 9 against 12 is answered with an
    // upload. A missing value is less than any count and so leads to an upload as well.
    if (serverValue >= model.Count) co_return CacheManager::CacheNumSinglePlayerGames(*serverValue);
    BackendAdapter* const server = ServerOfRecords();
    if (!server) co_return;
    const auto upload =
        server->IsConnected() ? server->UploadNumSingleplayerGames(model) : server->UploadNumSingleplayerGamesHttp(model);
    co_await upload;
}

Task<bool> ScoreManager::ClearScoresAndRatings()
{
    // With a server the records on the device go only after the server has cleared its own, so a
    // failure leaves both as they were. Without one they go at once, and the debt is noted for
    // SyncTribeRatings to settle.
    if (BackendAdapter* const server = ServerOfRecords()) {
        Token loader = NetworkUtils::HoldLoader();
        const auto response = co_await ClearOnServer(*server);
        loader.End();
        NetworkUtils::ShowLoaderNetworkError(response, NetworkUtils::RESULT_DURATION);
        if (!response.Success) co_return false;
    } else if (const QuennoriaUserViewModel* const last = AccountManager::UserModel()) {
        Preferences::SetInt(OwedResetKey(last->QuennoriaId), 1);
        Preferences::Save();
    }
    // Both copies have to go: with memory alone emptied, the next use would read the old records
    // back from the device.
    Forget();
    CacheManager::ClearTribeRatingsViewModelCache();
    co_return true;
}

// ---- What a rating is made of

int32_t ScoreManager::GetTimeGoal(const GameState& state) { return state.Settings.opponentCount * 10; }

float ScoreManager::GetTimeScore(const GameState& state)
{
    // At least 1, which keeps the division below from meeting a zero.
    const double turns = std::max(static_cast<int32_t>(state.CurrentTurn), 1);
    // With 3 opponents the goal is 30 turns: up to turn 30 the score is 100, and at turn 40 it is
    // 75.
    return static_cast<float>(std::nearbyint(std::min(100.0, GetTimeGoal(state) / turns * 100)));
}

float ScoreManager::GetBattleScore(const PlayerState& player)
{
    // The added one keeps the divisor above zero and gives a player without any losses 100. With 4
    // kills and 5 losses it is 5 of 10, so 50.
    const double won = player.kills + 1.0;
    return static_cast<float>(std::nearbyint(won / (won + player.casualities) * 100));
}

float ScoreManager::GetWipeOutScore(const GameState& state, const PlayerState& player)
{
    const int32_t opponents = state.Settings.opponentCount;
    // Without opponents there is nothing to divide by, and the score is 0. Otherwise 1 of 3 gives
    // 33, and 2 of 3 gives 67.
    return opponents < 1 ? 0 : std::nearbyint(static_cast<float>(player.wipeOuts) / static_cast<float>(opponents) * 100);
}

float ScoreManager::GetDifficultyScore(const GameState& state)
{
    return std::nearbyint(ScoreExtensions::GetDifficultyScore(state));
}
