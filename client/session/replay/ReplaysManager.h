#pragma once

#include "backend/records/Games.h"
#include "base/Task.h"

#include <functional>

class BackendAdapter;

/// The matches that the player can watch again: the last ones, and the favourites. The server keeps them; here are the two lists as
/// it last told them, and the summary of the replay that was opened last.
///
///     const ReplaysManager::Replays recent = co_await GameManager::GetReplaysManager().GetRecentReplays(false);
///
/// When a list cannot be fetched, the banner says why and the old one stays.
class ReplaysManager : public Owner {
public:
    /// None until the server has told it.
    using Replays = std::optional<std::vector<GameSummaryViewModel>>;

    static constexpr int32_t LATEST_GAMES_MAX = 5, FAVORITES_MAX = 30;

    explicit ReplaysManager(std::function<BackendAdapter&()> getBackend) : getBackend(std::move(getBackend)) {}
    ~ReplaysManager() override { LetGo(); }

    // Who comes while a list is being fetched waits for the same answer.
    Task<bool> UpdateRecentReplays();
    Task<bool> UpdateFavoriteReplays();
    Task<bool> UpdateReplays();

    Task<Replays> GetRecentReplays(bool forceUpdate);
    Task<Replays> GetFavoriteReplays(bool forceUpdate);
    bool HasCachedReplays() const { return recentReplays || favoriteReplays; }
    bool IsReplay(const Guid& gameId) const { return FindCached(gameId); }
    static bool IsReplayValid(const GameSummaryViewModel& summary);
    /// From the lists, or else from the server.
    Task<std::optional<GameSummaryViewModel>> GetGameSummaryViewModel(Guid gameId);

    Task<bool> IsFavoriteReplay(Guid gameId);
    /// Gives why it was refused.
    Task<std::optional<ErrorCode>> SetCachedFavoriteReplay(GameSummaryViewModel summary, bool save);

    const std::optional<GameSummaryViewModel>& GetCurrentReplaySummary() const { return currentReplaySummary; }
    void SetCurrentReplaySummary(std::optional<GameSummaryViewModel> summary) { currentReplaySummary = std::move(summary); }

private:
    Task<bool> Fetch(Replays& list, Task<ServerResponseList<GameSummaryViewModel>> request);
    const GameSummaryViewModel* FindCached(const Guid& gameId) const;

    std::function<BackendAdapter&()> getBackend;
    Task<bool> updateRecentsTask, updateFavoritesTask;
    Replays recentReplays, favoriteReplays;
    ErrorCode whyNotFetched = ErrorCode::None; // the latest list
    std::optional<GameSummaryViewModel> currentReplaySummary;
};
