// The queues, and the player's place in them.

#include "client/competitive/tournaments/TournamentManager.h"

#include "base/Clock.h"
#include "base/Log.h"
#include "client/competitive/tournaments/Standing.h"
#include "client/competitive/tournaments/Statuses.h"
#include "client/competitive/tournaments/TournamentInfoPopup.h"
#include "client/competitive/tournaments/TournamentMatchmakingInfoPopup.h"
#include "client/core/GameManager.h"
#include "client/online/connection/QuennoriaBackendAdapter.h"
#include "client/online/notices/NoticePopup.h"
#include "client/ui/popups/PopupManager.h"
#include "client/ui/screens/NetworkUtils.h"
#include "stage/core/Waits.h"

// An offer counts as open only while the next step is to confirm, judged by the server's time. The
// same queue can therefore stop being offered without any change to its data.
static bool IsOffered(const TournamentMatchmakingQueueViewModel& queue)
{
    return QueueStatus::Of(queue, Clock::ServerNow()).step == NextStep::Confirm;
}

/// It runs out soon.
static void TellOfOffer(const Guid& id)
{
    // The notice keeps the id and not the queue, and looks the queue up when it is run. If the
    // queue is gone or the offer no longer open by then, it returns null and opens no popup.
    Notices::Keep([id]() -> PopupBase* {
        const SharedQueue queue = GameManager::GetTournamentManager().TryGetCachedQueue(id);
        if (!queue || !IsOffered(*queue)) return nullptr;
        TournamentMatchmakingInfoPopup::Open(queue);
        return PopupManager::TryGetOpenPopup<TournamentMatchmakingInfoPopup>(id.ToString());
    });
}

Task<bool> TournamentManager::UpdateMatchmakingQueues()
{
    // Set before the wait, so that GetMatchmakingQueues without force does not start another
    // refresh while this one runs.
    hasCachedQueues = hasStartedQueueRefresh = true;
    // One request serves all who ask while it is under way; they wait for the same task.
    if (updateQueuesTask.IsDone()) {
        Log::Info("[TournamentManager] Updating Matchmaking Queues...");
        // The counter orders whatever changes the cache, and the request takes a number too. If it
        // is 7, an entry heard of at 5 gives way to the list, while one pushed at 8 stays.
        queuesAskedAt = ++news;
        updateQueuesTask = QuennoriaBackendAdapter::Instance().ListMatchmakingQueues();
    } else
        Log::Verbose("[TournamentManager] Waiting for Matchmaking Queues to update...");
    // The list comes over HTTP and pushes over the hub, so one that arrives before it may still be the newer.
    const uint64_t askedAt = queuesAskedAt;
    // Local copies of the task and its number, because a later call may start a new request and
    // replace both members while this one waits.
    const auto request = updateQueuesTask;
    const auto response = co_await request;
    NetworkUtils::ShowLoaderNetworkError(response, NetworkUtils::RESULT_DURATION);
    // When several callers wait for one list, the first to go on stamps the entries with numbers
    // above askedAt, and the others then skip them. So a missed offer is told of once.
    if (response.Success && response.Data)
        for (const TournamentMatchmakingQueueViewModel& queue : *response.Data)
            if (const CachedMatchmakingData* const entry = cachedMatchmakingTournaments.Find(queue.QueueId);
                !entry || entry->heardAt < askedAt) {
                // Must be worked out before the update below, which replaces the record it
                // compares with. A queue that was not cached before does not count as missed.
                const bool isMissed = entry && IsOffered(queue) && !IsOffered(*entry->viewModel); // its push
                AddOrUpdateMatchmakingTournament(queue);
                if (isMissed) TellOfOffer(queue.QueueId);
            }
    co_await NextFrame();
    co_return response.Success;
}

Task<std::vector<SharedQueue>> TournamentManager::GetMatchmakingQueues(bool forceUpdate)
{
    // Without force, a refresh that has already started is not waited for: the result is what the
    // cache holds at this moment, which may be nothing.
    if (forceUpdate || !hasStartedQueueRefresh) co_await UpdateMatchmakingQueues();
    std::vector<SharedQueue> all;
    for (const auto& [id, entry] : cachedMatchmakingTournaments) all.push_back(entry.viewModel);
    co_return all;
}

Task<SharedQueue> TournamentManager::GetMatchmakingViewModel(Guid id, bool forceUpdate)
{
    // The flag is needed as well as the task, because the task also counts as done before the
    // first request; otherwise that request could never start in UpdateMatchmakingQueues.
    const bool hasListed = hasStartedQueueRefresh && updateQueuesTask.IsDone();
    // A queue that is not cached is worth waiting for until a list has come. After that, its
    // absence is taken as the answer and null is returned, unless the caller forces an update.
    if (forceUpdate || (!hasListed && !TryGetCachedQueue(id))) co_await UpdateMatchmakingQueues();
    co_return TryGetCachedQueue(id);
}

SharedQueue TournamentManager::TryGetCachedQueue(const Guid& id) const
{
    const CachedMatchmakingData* const entry = cachedMatchmakingTournaments.Find(id);
    return entry ? entry->viewModel : nullptr;
}

std::optional<TournamentMatchmakingParticipation> TournamentManager::GetMatchmakingParticipation(const Guid& id) const
{
    const SharedQueue queue = TryGetCachedQueue(id);
    return queue ? queue->OwnParticipation : std::nullopt;
}

std::optional<DateTime> TournamentManager::GetMatchmakingStartTime(const Guid& id) const
{
    return GetMatchmakingParticipation(id).value_or(TournamentMatchmakingParticipation()).JoinedAt;
}

// Each update puts a new object into the cache and leaves the old one untouched. The edits below
// rely on this: a pointer that differs from the cached one tells them that newer data has come.
void TournamentManager::AddOrUpdateMatchmakingTournament(TournamentMatchmakingQueueViewModel queue)
{
    hasCachedQueues = true;
    const SharedQueue shared = std::make_shared<TournamentMatchmakingQueueViewModel>(std::move(queue));
    cachedMatchmakingTournaments[shared->QueueId] = {shared, ++news};
    OnTournamentMatchmakingUpdated.Raise(shared);
}

Task<> TournamentManager::UpdateMatchmakingQueue(TournamentMatchmakingQueueViewModel queue,
                                                 TournamentMatchmakingUpdateReason reason)
{
    Log::Info("[TournamentManager] UpdateMatchmakingQueue(Id: {0}, Reason: {1})", queue.QueueId, reason);
    // Comes first, since TellOfOffer finds the queue in the cache by its id. The queue is copied
    // and not moved, as it is read again below.
    AddOrUpdateMatchmakingTournament(queue);
    if (reason == TournamentMatchmakingUpdateReason::NewOffer) TellOfOffer(queue.QueueId);
    const std::optional<Guid> made = TournamentOf(queue);
    // Only a match that has been made and names its tournament goes on: the popup of the queue
    // closes, and that of the tournament opens once it is loaded.
    if (reason != TournamentMatchmakingUpdateReason::MatchCreated || !made) co_return;
    if (auto* const popup = PopupManager::TryGetOpenPopup<TournamentMatchmakingInfoPopup>(queue.QueueId.ToString()))
        popup->Hide();
    const SharedTournament tournament = co_await GetTournament(*made, false);
    TournamentInfoPopup::Open(tournament);
}

// ---- Coming and going

Task<bool> TournamentManager::JoinMatchmaking(Guid id)
{
    Log::Info("[TournamentManager] Join matchmaking queue: {0}", id);
    SharedQueue edited = GetIsConnected() ? TryGetCachedQueue(id) : nullptr;
    if (edited && QueueingSince(*edited)) edited = nullptr;
    // TemporarilySetHasJoinedQueue writes only into a participation that exists, so an empty one
    // is made first.
    if (edited) edited->OwnParticipation.emplace();
    TemporarilySetHasJoinedQueue(edited, Clock::ServerNow());
    const bool hasPass = co_await BackgroundConnectToChallengermode(std::nullopt);
    if (!hasPass) TemporarilySetHasJoinedQueue(edited, std::nullopt);
    // Without a pass, or if the queue is no longer cached, nothing is sent to the server.
    if (!hasPass || !TryGetCachedQueue(id)) co_return false;

    const auto response = co_await QuennoriaBackendAdapter::Instance().JoinTournamentMatchmaking({id});
    Log::Info(response.Success ? "[TournamentManager] Successfully joined matchmaking queue"
                               : "[TournamentManager] Failed to join matchmaking");
    if (!response.Success) TemporarilySetHasJoinedQueue(edited, std::nullopt);
    co_return FinishQueueOperation(id, response);
}

Task<bool> TournamentManager::LeaveMatchmaking(Guid id)
{
    const SharedQueue edited = TryGetCachedQueue(id);
    if (!edited) co_return false;
    Log::Info("[TournamentManager] Leave matchmaking queue: {0}", id);
    // Read before the edit clears it. If the server refuses, the player gets the old time back and
    // the waiting time does not start again from zero.
    const std::optional<DateTime> joinedAt = QueueingSince(*edited);
    TemporarilySetHasJoinedQueue(edited, std::nullopt);
    const auto response = co_await QuennoriaBackendAdapter::Instance().LeaveTournamentMatchmaking({id});
    Log::Info(response.Success ? "[TournamentManager] Successfully left matchmaking queue"
                               : "[TournamentManager] Failed to leave matchmaking queue");
    if (response.Success)
        edited->OwnParticipation.reset();
    else
        TemporarilySetHasJoinedQueue(edited, joinedAt);
    co_return FinishQueueOperation(id, response);
}

Task<bool> TournamentManager::RespondToMatchmakingOffer(Guid id, bool doAccept)
{
    const SharedQueue edited = TryGetCachedQueue(id);
    if (!edited) co_return false;
    Log::Info("[TournamentManager] Respond to matchmaking offer, accept: {0}", doAccept);
    // The whole participation is copied, because the edit may create an offer and changes both its
    // state and its count.
    const std::optional<TournamentMatchmakingParticipation> before = edited->OwnParticipation;
    TemporarilySetHasAcceptedOffer(edited, doAccept);
    const auto response = co_await QuennoriaBackendAdapter::Instance().RespondTournamentMatchmakingOffer({id, doAccept});
    Log::Info(response.Success ? "[TournamentManager] Successfully responded to matchmaking offer"
                               : "[TournamentManager] Failed to respond to matchmaking offer");
    if (!response.Success) edited->OwnParticipation = before; // a newer record is another one
    co_return FinishQueueOperation(id, response);
}

/// With the record that is cached now: an offer may have come before the answer.
bool TournamentManager::FinishQueueOperation(const Guid& id, const ServerResponse<ResponseViewModel>& response)
{
    NetworkUtils::ShowLoaderNetworkError(response, NetworkUtils::RESULT_DURATION);
    // Raised after a refusal too, so that listeners see the state with the edit taken back.
    OnTournamentMatchmakingUpdated.Raise(TryGetCachedQueue(id));
    return response.Success;
}

// ---- Edits

/// A list that is on its way knows nothing of it.
void TournamentManager::TellOfEdit(const SharedQueue& queue)
{
    // The new number protects the edit: if a list was asked for at 12, the edit gets at least 13
    // and that list skips this queue. Callers have checked that the queue is the cached one, so
    // the lookup creates no empty entry.
    cachedMatchmakingTournaments[queue->QueueId].heardAt = ++news;
    OnTournamentMatchmakingUpdated.Raise(queue);
}

void TournamentManager::TemporarilySetHasJoinedQueue(const SharedQueue& queue, std::optional<DateTime> joinedAt)
{
    // Null means that there is nothing to edit, and another object in the cache means that newer
    // data has come. In both cases the edit, or its undoing, is dropped.
    if (!queue || queue != TryGetCachedQueue(queue->QueueId)) return;
    if (std::optional<TournamentMatchmakingParticipation>& own = queue->OwnParticipation) {
        own->Queueing = joinedAt.has_value();
        own->JoinedAt = joinedAt;
    }
    TellOfEdit(queue);
}

void TournamentManager::TemporarilySetHasAcceptedOffer(const SharedQueue& queue, bool has)
{
    // The queue must not be null here, which RespondToMatchmakingOffer checks before it calls. A
    // record that has been replaced is left alone.
    if (queue != TryGetCachedQueue(queue->QueueId)) return;
    if (std::optional<TournamentMatchmakingParticipation>& own = queue->OwnParticipation) {
        TournamentMatchmakingOffer& offer = own->Offer ? *own->Offer : own->Offer.emplace();
        offer.State = has ? TournamentMatchmakingOfferState::HasAccepted : TournamentMatchmakingOfferState::Failed;
        offer.NumberAccepted += has ? 1 : -1;
    }
    TellOfEdit(queue);
}
