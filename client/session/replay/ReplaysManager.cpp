/*
 * Keeps copies of two server lists, recent and favourite matches, and answers from them where it
 * can. Both updates go through Fetch, which replaces a list after a successful answer and
 * otherwise leaves it alone. Lookups search the recent list before the favourites, and a summary
 * found in neither is asked of the server but not added to the lists. Saving or removing a
 * favourite goes to the server first and changes the copy afterwards.
 */
#include "client/session/replay/ReplaysManager.h"

#include "backend/client/BackendAdapter.h"
#include "client/ui/screens/NetworkUtils.h"
#include "logic/model/GameStateSummary.h"
#include "logic/model/bytes/Serialization.h"

static const GameSummaryViewModel* FindReplay(const ReplaysManager::Replays& list, const Guid& gameId)
{
    if (!list) return nullptr;
    const auto found = std::ranges::find(*list, gameId, &GameSummaryViewModel::GameId);
    return found == list->end() ? nullptr : &*found;
}

// ---- The lists

Task<bool> ReplaysManager::Fetch(Replays& list, Task<ServerResponseList<GameSummaryViewModel>> request)
{
    const ServerResponseList<GameSummaryViewModel> response = co_await request;
    NetworkUtils::ShowLoaderNetworkError(response, 2);
    // Written on success too, and by both lists, so it tells of a given list only right after that
    // list's fetch.
    whyNotFetched = response.ErrorCode;
    if (!response.Success) co_return false;
    // An answer without data counts as an empty list, not as an unknown one, so the getters do not
    // fetch again for it.
    list = response.Data.value_or(std::vector<GameSummaryViewModel>());
    std::erase_if(*list, std::not_fn(&IsReplayValid));
    co_return true;
}

Task<bool> ReplaysManager::UpdateRecentReplays()
{
    // While a fetch runs its task is handed out again, so two screens that ask together cause one
    // request.
    if (updateRecentsTask.IsDone()) updateRecentsTask = Fetch(recentReplays, getBackend().GetRecentGames({LATEST_GAMES_MAX}));
    return updateRecentsTask;
}

Task<bool> ReplaysManager::UpdateFavoriteReplays()
{
    if (updateFavoritesTask.IsDone()) updateFavoritesTask = Fetch(favoriteReplays, getBackend().GetSavedGames());
    return updateFavoritesTask;
}

Task<bool> ReplaysManager::UpdateReplays()
{
    // One after the other: when the recent list fails, the favourites are not asked for.
    const bool hasRecent = co_await UpdateRecentReplays();
    if (!hasRecent) co_return false;
    co_return co_await UpdateFavoriteReplays();
}

Task<ReplaysManager::Replays> ReplaysManager::GetRecentReplays(bool forceUpdate)
{
    // The result is not looked at: after a failed fetch the caller gets the old list, or none if
    // there has not been one.
    if (forceUpdate || !recentReplays) co_await UpdateRecentReplays();
    co_return recentReplays;
}

Task<ReplaysManager::Replays> ReplaysManager::GetFavoriteReplays(bool forceUpdate)
{
    if (forceUpdate || !favoriteReplays) co_await UpdateFavoriteReplays();
    co_return favoriteReplays;
}

// ---- One match

bool ReplaysManager::IsReplayValid(const GameSummaryViewModel& summary)
{
    return summary.GameSummaryData && SerializationHelpers::FromByteArray<GameStateSummary>(*summary.GameSummaryData);
}

// The pointer leads into one of the lists and is void once that list is replaced or changed, so
// copy the summary before waiting for anything.
const GameSummaryViewModel* ReplaysManager::FindCached(const Guid& gameId) const
{
    const GameSummaryViewModel* const recent = FindReplay(recentReplays, gameId);
    return recent ? recent : FindReplay(favoriteReplays, gameId);
}

Task<std::optional<GameSummaryViewModel>> ReplaysManager::GetGameSummaryViewModel(Guid gameId)
{
    if (const GameSummaryViewModel* const cached = FindCached(gameId)) co_return *cached;
    auto asking = getBackend().GetGameSummaryViewModelByIdHttp({gameId});
    const ServerResponse<GameSummaryViewModel> response = co_await asking;
    if (response.Success) co_return response.Data;
    Log::Error("Failed to fetch game summary for id {0}: {1}", gameId, response.ErrorMessage.value_or(""));
    co_return std::nullopt;
}

Task<bool> ReplaysManager::IsFavoriteReplay(Guid gameId)
{
    const Replays favorites = co_await GetFavoriteReplays(false);
    co_return FindReplay(favorites, gameId) != nullptr;
}

Task<std::optional<ErrorCode>> ReplaysManager::SetCachedFavoriteReplay(GameSummaryViewModel summary, bool save)
{
    if (save && !favoriteReplays) {
        const bool isKnown = co_await UpdateFavoriteReplays();
        if (!isKnown) co_return whyNotFetched;
    }
    // The count needs a known list, hence the fetch above. With 29 favourites one more goes to the
    // server; with 30 the server is not asked.
    if (save && std::ssize(*favoriteReplays) >= FAVORITES_MAX) co_return ErrorCode::FavouriteLimitReached;
    auto asking = getBackend().SaveGame({summary.GameId, save});
    const ServerResponse<ResponseViewModel> response = co_await asking;
    if (!response.Success) co_return response.ErrorCode;
    // Comes after the server has agreed, so a refusal leaves the list as it was. A match already
    // listed is not added a second time.
    if (!save && favoriteReplays)
        std::erase_if(*favoriteReplays, [&](const GameSummaryViewModel& each) { return each.GameId == summary.GameId; });
    else if (save && !FindReplay(favoriteReplays, summary.GameId))
        favoriteReplays->push_back(std::move(summary));
    co_return std::nullopt;
}
