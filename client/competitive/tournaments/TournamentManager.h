#pragma once

#include "backend/records/Challengermode.h"
#include "backend/records/TournamentQueues.h"
#include "base/Event.h"
#include "base/SmallMap.h"
#include "base/Task.h"

struct QuennoriaUserViewModel;

/// Whoever holds one sees the edits that are made to it. A push or a refresh puts a new one in its place.
using SharedTournament = std::shared_ptr<TournamentViewModel>;
using SharedQueue = std::shared_ptr<TournamentMatchmakingQueueViewModel>;

/// The server's tournaments and queues as far as they are known here, the player's part in them, and the pass that they need.
///
///     const SharedTournament cup = co_await GameManager::GetTournamentManager().GetTournament(id, false);
///
/// What the player does is seen at once, and taken back if the server refuses; its pushes have the last word. The cache stands in
/// TournamentManager.cpp, the rest in Participation.cpp, Queueing.cpp and Linking.cpp.
class TournamentManager : public Owner {
public:
    static constexpr size_t TOP_MEMBER_COUNT = 4;
    using Members = std::vector<TournamentMemberViewModel>;

    struct CachedTournamentData {
        SharedTournament viewModel;
        Members topMembers;   // the player, then friends, then others
        uint64_t heardAt = 0; // a refresh leaves alone what is newer than its answer
        DateTime date = {};   // by the server's clock
    };
    struct CachedMatchmakingData {
        SharedQueue viewModel;
        uint64_t heardAt = 0;
    };

    /// Not for a refresh of the tournaments, whose caller knows of it.
    static inline Event<SharedTournament> OnTournamentUpdated;
    static inline Event<SharedQueue> OnTournamentMatchmakingUpdated;

    ~TournamentManager() override { LetGo(); }

    static std::string GetTournamentFormatDescription(TournamentFormat format);

    // ---- Tournaments

    /// Somebody has asked for one, or one has come by itself.
    bool HasLoadedCache() const { return hasCachedTournaments; }
    /// All of them are known: a listing has succeeded.
    bool HasListed() const { return hasListed; }
    /// Also subscribes to them. A failure is shown in the banner.
    Task<bool> UpdateTournaments();
    /// Waits for the first answer, and asks only once for that.
    Task<std::vector<SharedTournament>> GetTournaments(bool forceUpdate);
    /// Null when it cannot be fetched, which a popup has said.
    Task<SharedTournament> GetTournament(Guid id, bool forceUpdate);
    SharedTournament TryGetCachedTournament(const Guid& id) const;
    Task<Members> GetTournamentTopMembers(Guid id, bool forceUpdate);
    Task<bool> IsTournamentJoined(Guid id);

    Task<> AddOrUpdateTournament(Guid id);
    /// It is in the cache, with the standing of the one before if it has none, before the first wait.
    Task<> AddOrUpdateTournament(SharedTournament tournament);
    void UpdatePersonalViewModel(const Guid& id, const std::optional<TournamentPersonalViewModel>& personal);

    // ---- Taking part. Without a pass the first two open its page and fail; the link that comes back tries again.

    Task<bool> JoinTournament(Guid id);
    Task<bool> ConfirmTournamentParticipation(Guid id);
    Task<bool> LeaveTournament(Guid id);

    // ---- Queues

    bool HasLoadedMatchmakingCache() const { return hasCachedQueues; }
    Task<bool> UpdateMatchmakingQueues();
    Task<std::vector<SharedQueue>> GetMatchmakingQueues(bool forceUpdate);
    Task<SharedQueue> GetMatchmakingViewModel(Guid id, bool forceUpdate);
    SharedQueue TryGetCachedQueue(const Guid& id) const;
    std::optional<TournamentMatchmakingParticipation> GetMatchmakingParticipation(const Guid& id) const;
    std::optional<DateTime> GetMatchmakingStartTime(const Guid& id) const;

    void AddOrUpdateMatchmakingTournament(TournamentMatchmakingQueueViewModel queue);
    /// For a push. An offer opens the queue's popup, and the tournament that comes of it its own.
    Task<> UpdateMatchmakingQueue(TournamentMatchmakingQueueViewModel queue, TournamentMatchmakingUpdateReason reason);

    Task<bool> JoinMatchmaking(Guid id);
    Task<bool> LeaveMatchmaking(Guid id);
    Task<bool> RespondToMatchmakingOffer(Guid id, bool doAccept);

    // ---- The pass

    /// None when the server does not answer.
    Task<std::optional<ChallengermodeConnectionStatus>> GetConnectionStatus(bool forceUpdate);
    Task<bool> UpdateConnectionStatus();
    bool GetIsConnected() const { return connectionStatus && connectionStatus->IsConnected; }
    void SetConnectionStatus(const ChallengermodeConnectionStatus& status) { connectionStatus = status; }

    Task<bool> ConnectChallengermodeAccount(bool reconnect, std::optional<Guid> tournamentId);
    /// True when the page has been opened. Nothing waits for the player.
    Task<bool> StartChallengermodeAccountOAuth(std::optional<Guid> tournamentId);
    /// With the code that the page's link brings.
    Task<bool> CompleteChallengermodeAccountOAuth(std::string code);
    Task<bool> ReconnectChallengermodeAccount();
    /// True when the player has a pass; else it sets out to get one.
    Task<bool> BackgroundConnectToChallengermode(std::optional<Guid> tournamentId);

private:
    Task<CachedTournamentData> CacheTournamentData(SharedTournament tournament, uint64_t heardAt);
    Task<Members> GetTopMembersForTournament(SharedTournament tournament);
    static TournamentMemberViewModel UserToTournament(const QuennoriaUserViewModel& user, bool confirmed);

    /// Its time to confirm had begun when it was last heard of.
    static bool AsksToConfirm(const CachedTournamentData& entry);

    // Edits. Each leaves a record alone that the cache no longer holds.
    CachedTournamentData* EntryOf(const SharedTournament& tournament);
    void TemporarilySetHasSignedUp(const SharedTournament& tournament, bool has,
                                   std::optional<TournamentMemberViewModel>& overflow);
    void TemporarilySetHasConfirmed(const SharedTournament& tournament, bool has);
    void TemporarilySetSignedUpAndConfirmed(const SharedTournament& tournament, bool signedUp, bool confirmed);
    static std::optional<TournamentMemberViewModel> TemporarilyAddSelf(CachedTournamentData& entry);
    static void TemporarilyRemoveSelf(CachedTournamentData& entry);
    void HandleTournamentError(const Guid& id, const ServerResponse<ResponseViewModel>& response) const;

    /// Since then; none for not at all.
    void TemporarilySetHasJoinedQueue(const SharedQueue& queue, std::optional<DateTime> joinedAt);
    void TemporarilySetHasAcceptedOffer(const SharedQueue& queue, bool has);
    void TellOfEdit(const SharedQueue& queue);
    bool FinishQueueOperation(const Guid& id, const ServerResponse<ResponseViewModel>& response);

    bool FinishLink(const ServerResponse<ChallengermodeConnectionStatus>& response);

    std::optional<ChallengermodeConnectionStatus> connectionStatus;
    SmallMap<Guid, CachedTournamentData> cachedTournaments;
    SmallMap<Guid, CachedMatchmakingData> cachedMatchmakingTournaments;
    Task<ServerResponse<TournamentListViewModel>> updateTask;
    Task<ServerResponseList<TournamentMatchmakingQueueViewModel>> updateQueuesTask;
    uint64_t news = 0; // counts what has been heard
    uint64_t queuesAskedAt = 0;
    bool hasCachedTournaments = false, hasListed = false, hasFailed = false;
    bool hasCachedQueues = false, hasStartedQueueRefresh = false;
};
