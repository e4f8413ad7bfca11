#pragma once

#include "backend/records/Games.h"
#include "base/SmallMap.h"
#include "base/Task.h"
#include "logic/model/GameStateSummary.h"
#include "logic/model/players/PlayerData.h"

struct QuennoriaUserViewModel;

/// The player's online matches, and those that still look for opponents, kept up to date by the server's pushes. Once a second it
/// works out how much time is left in each, and asks the server to skip whoever has run out of it.
/// BackendEvents::OnGameSummariesUpdated tells of every change but a listing, whose caller has the result. A turn that has begun since
/// the last word of its match is told as if it were pushed; the first listing of a run leaves them all to the badge.
///
///     RemoteGameDataManager& games = GameManager::GetRemoteGameDataManager();
///     const auto summaries = co_await games.GetGameSummaryViewModels(false);
///     if (const GameStateSummary* match = games.TryGetGameStateSummary(id)) Show(PlainName(match->GameName));
///
/// Pointers hold until the next wait, and are null where there is no such thing.
class RemoteGameDataManager : public Owner {
public:
    static constexpr float TURN_TIMER_UPDATE_FREQUENCY = 1, SKIP_TIMER_UPDATE_FREQUENCY = 1; // seconds

    /// One match, with its summary read once. Of one that cannot be read there is the first member only.
    struct CachedGameData {
        GameSummaryViewModel gameSummaryViewModel;
        std::optional<GameStateSummary> gameStateSummary;
        std::optional<ParticipatorViewModel> localParticipator, currentParticipator;
        std::vector<PlayerData> playerData;
        std::optional<Guid> currentPlayerId;
        std::optional<TimeSpan> currentPlayerTimeLeft, localPlayerTimeLeft;
        bool lastPlayerStanding = false;
        int32_t gameVersion = 0;
    };

    ~RemoteGameDataManager() override { LetGo(); }

    void Initialize();
    void Destroy();
    /// Once a frame.
    void Update();

    // ---- The lists. The server is asked when forced, and until a listing has succeeded; after a failure they are empty.

    Task<bool> UpdateGameSummaries(bool ignoreError);
    Task<std::vector<GameSummaryViewModel>> GetGameSummaryViewModels(bool forceUpdate);
    Task<std::vector<MatchmakingGameSummaryViewModel>> GetMatchMakingGameSummaryViewModels(bool forceUpdate);
    /// Something has been listed, or has come by itself.
    bool HasLoadedCache() const;
    /// All of them are known: a listing has succeeded.
    bool HasListed() const { return hasListed; }
    bool HasGameSummaryData() const { return !gameDataCache.IsEmpty(); }
    bool HasMatchmakingSummaryData() const { return !matchmakingGameDataCache.IsEmpty(); }
    int32_t GetActionableGameCount() const;
    /// The newest.
    Task<std::optional<Guid>> FindGameStartedByTournament(Guid tournamentId);

    // ---- One match

    /// From the server unless it is known.
    Task<std::optional<GameSummaryViewModel>> GetGameSummaryViewModel(Guid gameId);
    const CachedGameData* TryGetCachedGameData(const Guid& gameId) const { return gameDataCache.Find(gameId); }
    const GameSummaryViewModel* TryGetGameSummaryViewModel(const Guid& gameId) const;
    const GameStateSummary* TryGetGameStateSummary(const Guid& gameId) const;
    const ParticipatorViewModel* TryGetCurrentParticipator(const Guid& gameId) const;
    const ParticipatorViewModel* TryGetLocalParticipator(const Guid& gameId) const;
    const ParticipatorViewModel* TryGetLocalParticipator(int64_t matchmakingGameId) const;
    bool IsTournamentGame(const Guid& gameId) const;
    /// As far as the list knows.
    bool IsOwnTurn(const Guid& gameId) const;
    /// The same of a search that has found nobody yet.
    bool IsSearching(int64_t matchmakingGameId) const;
    /// It waits for that user.
    static bool IsGameActionable(const Guid& userId, std::optional<PlayerInvitationState> invitationState,
                                 GameSessionState gameState, std::optional<Guid> currentPlayerUserId);
    /// Below 0 when a is the newer one. One without a date is as new as now, which a sort takes once.
    static int32_t SortGamesByCreationDate(const GameSummaryViewModel& a, const GameSummaryViewModel& b, DateTime now);

    // ---- The time that is left; below zero once it has run out

    std::optional<TimeSpan> GetGameTimeLeftForCurrentPlayer(const Guid& gameId) const;
    std::optional<TimeSpan> GetGameTimeLeftForLocalPlayer(const Guid& gameId) const;
    std::optional<TimeSpan> GetGameTimeLeftForParticipator(const Guid& gameId, const ParticipatorViewModel* participator,
                                                           bool forceUpdate) const;
    std::optional<TimeSpan> CalculateTimeLeftForParticipator(const Guid& gameId, const ParticipatorViewModel* participator) const;
    std::optional<TimeSpan> CalculateTimeLeftForParticipator(const GameSummaryViewModel& summary,
                                                             const ParticipatorViewModel* participator) const;

    // ---- Changes

    void AddOrUpdateGameSummary(const GameSummaryViewModel& summary);
    void AddOrUpdateGameSummary(const MatchmakingGameSummaryViewModel& summary);
    std::optional<GameSummaryViewModel> RemoveGameSummary(Guid gameId);
    std::optional<MatchmakingGameSummaryViewModel> DeleteMatchmakingGame(int64_t id);
    /// The player is done with it. It goes from the list at once, and comes back if the server refuses.
    Task<std::optional<ServerResponse<ResponseViewModel>>> DeleteGameAsync(std::optional<Guid> gameId);

private:
    CachedGameData CreateCachedGameDataFromSummary(const GameSummaryViewModel& summary) const;
    CachedGameData& CacheNewGameSummaryViewModel(const GameSummaryViewModel& summary);
    static bool WaitsForPlayer(const CachedGameData& game);
    void TellOfMissedTurns(const SmallMap<Guid, CachedGameData>& before) const;
    static void FinishUpdate();

    void OnReceivedGameSummary(const GameSummaryViewModel& summary, StateUpdateReason reason);
    void OnGameDeleted(Guid gameId, GameDeleteReason reason);
    void OnReceivedMatchmakingGameUpdate(int64_t gameId, MatchmakingUpdateReason reason);
    Task<> FetchMatchmakingGame(int64_t gameId, MatchmakingUpdateReason reason);
    void OnReceivedMatchmakingGameSummary(const MatchmakingGameSummaryViewModel& summary, MatchmakingUpdateReason reason);
    void OnRefreshUser(const QuennoriaUserViewModel& user);

    // In client/online/notices/Pushes.cpp, for the player is told
    void OnReceivedPlayerSkipped(const PlayerSkippedViewModel& skip);
    void OnReceivedPlayerResignation(const PlayerResignedViewModel& resignation);

    // In TurnTimers.cpp
    void UpdateTimer(CachedGameData& game) const;
    void PerformAutoSkipInternal(const CachedGameData& game);
    void UpdateSkipRequest(const CachedGameData& game);

    SmallMap<int64_t, MatchmakingGameSummaryViewModel> matchmakingGameDataCache;
    SmallMap<Guid, CachedGameData> gameDataCache;
    bool hasLoadedGameDataCache = false;
    bool hasListed = false;
    Task<ServerResponse<GameListingViewModel>> updateTask;
    std::vector<SkipTurnBindingModel> skipRequests; // sent by this device
    float skipTimer = 0, turnTimer = 0;
};
