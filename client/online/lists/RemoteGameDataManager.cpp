/*
 * Holds the player's matches and searches in two caches, filled by whole listings, by single
 * fetches and by pushes. A listing replaces both caches, whereas a push changes single entries and
 * ends in FinishUpdate, which tells the screens and recounts the badge. What a match entry holds
 * besides its summary is derived from that summary in CreateCachedGameDataFromSummary, so an entry
 * is rebuilt rather than patched. The caches can change during any co_await, so nothing that
 * points into them may be kept across one.
 */
#include "client/online/lists/RemoteGameDataManager.h"

#include "base/Log.h"
#include "client/core/events/BackendEvents.h"
#include "client/online/connection/QuennoriaBackendAdapter.h"
#include "client/online/lists/Newest.h"
#include "client/online/lists/Participators.h"
#include "client/online/signin/AccountManager.h"
#include "client/ui/screens/NetworkUtils.h"
#include "logic/model/bytes/Serialization.h"
#include "logic/model/players/PlayerDataUtils.h"

namespace {

template<class T> const T* PointerTo(const std::optional<T>& value) { return value ? &*value : nullptr; }
// The copy survives when the entry it came from is replaced or removed.
template<class T> std::optional<T> CopyOf(const T* value) { return value ? std::optional(*value) : std::nullopt; }

} // namespace

void RemoteGameDataManager::Initialize()
{
    using Self = RemoteGameDataManager;
    BackendEvents::OnReceivedGameSummary.Add(*this, &Self::OnReceivedGameSummary);
    BackendEvents::OnReceivedGameDeletion.Add(*this, &Self::OnGameDeleted);
    BackendEvents::OnReceivedPlayerResignation.Add(*this, &Self::OnReceivedPlayerResignation);
    BackendEvents::OnReceivedMatchmakingGameUpdate.Add(*this, &Self::OnReceivedMatchmakingGameUpdate);
    BackendEvents::OnReceivedPlayerSkipped.Add(*this, &Self::OnReceivedPlayerSkipped);
    BackendEvents::OnRefreshUser.Add(*this, &Self::OnRefreshUser);
}

// Mirrors Initialize: a handler added there has to be removed here as well.
void RemoteGameDataManager::Destroy()
{
    using Self = RemoteGameDataManager;
    BackendEvents::OnReceivedGameSummary.Remove(*this, &Self::OnReceivedGameSummary);
    BackendEvents::OnReceivedGameDeletion.Remove(*this, &Self::OnGameDeleted);
    BackendEvents::OnReceivedPlayerResignation.Remove(*this, &Self::OnReceivedPlayerResignation);
    BackendEvents::OnReceivedMatchmakingGameUpdate.Remove(*this, &Self::OnReceivedMatchmakingGameUpdate);
    BackendEvents::OnReceivedPlayerSkipped.Remove(*this, &Self::OnReceivedPlayerSkipped);
    BackendEvents::OnRefreshUser.Remove(*this, &Self::OnRefreshUser);
}

// ---- The lists

Task<bool> RemoteGameDataManager::UpdateGameSummaries(bool ignoreError)
{
    // One listing at a time: whoever asks while it is under way waits for the same answer.
    if (updateTask.IsDone()) {
        Log::Info("[RemoteGameDataManager] Updating GameSummaries...");
        updateTask = QuennoriaBackendAdapter::Instance().GetGameListingsV3();
    } else
        Log::Verbose("[RemoteGameDataManager] Waiting for GameSummaries to update...");
    // Each caller keeps its own hold on the task, for a later call may put a new one into
    // updateTask while this one waits.
    const auto listing = updateTask;
    const ServerResponse<GameListingViewModel> response = co_await listing;
    // A failure leaves the caches and hasListed as they were.
    if (!response.Success) {
        if (!ignoreError) NetworkUtils::ShowLoaderNetworkError(response, NetworkUtils::RESULT_DURATION);
        co_return false;
    }

    // The old matches are moved aside and not just cleared, for TellOfMissedTurns compares them
    // with the new ones. When two callers shared a listing, the second finds the first one's
    // result here, so no turn is told twice.
    const SmallMap<Guid, CachedGameData> before = std::exchange(gameDataCache, {});
    matchmakingGameDataCache.Clear();
    // The exchange gives the old value, so this is true for the first listing that succeeds and
    // false after it.
    const bool isFirst = !std::exchange(hasListed, true);
    hasLoadedGameDataCache = true;
    // A success without data counts as an empty list, since both caches have been cleared by now.
    if (response.Data && response.Data->gameSummaries)
        for (const GameSummaryViewModel& summary : *response.Data->gameSummaries) CacheNewGameSummaryViewModel(summary);
    if (response.Data && response.Data->matchmakingGameSummaries)
        for (const auto& search : *response.Data->matchmakingGameSummaries) matchmakingGameDataCache[search.Id] = search;
    // Runs once all matches are in. The order of the two calls is the same as after a push.
    for (const auto& [id, game] : gameDataCache) {
        UpdateSkipRequest(game);
        PerformAutoSkipInternal(game);
    }
    AccountManager::UpdateActionableGamesCount();
    // At the first listing there is nothing sound to compare with: every match that waits would
    // pass for a missed turn.
    if (!isFirst) TellOfMissedTurns(before);
    co_return true;
}

// Finds the turns that began while no push arrived, and raises for each the event that its push
// would have raised.
void RemoteGameDataManager::TellOfMissedTurns(const SmallMap<Guid, CachedGameData>& before) const
{
    constexpr size_t MOST = 3;
    // The number of the turn if the match can be read and waits for the player, otherwise null.
    const auto turnOf = [](const CachedGameData* game) {
        return game && game->gameStateSummary && WaitsForPlayer(*game) ? std::optional(game->gameStateSummary->CurrentTurn)
                                                                       : std::nullopt;
    };
    std::vector<GameSummaryViewModel> missed;
    // Waiting in turn 5 before and now says nothing. Waiting in turn 6 after turn 5, or after a
    // turn of somebody else, is told, and so is a waiting match that was not in the old list.
    for (const auto& [id, game] : gameDataCache)
        if (turnOf(&game) && turnOf(&game) != turnOf(before.Find(id))) missed.push_back(game.gameSummaryViewModel);
    // All or nothing: three are told one by one, but of four none is.
    if (missed.size() > MOST) return;
    // The summaries were copied first because OnReceivedGameSummary listens to this event and
    // writes to gameDataCache, which must not happen while that is being looped over.
    for (const GameSummaryViewModel& summary : missed)
        BackendEvents::OnReceivedGameSummary.Raise(summary, StateUpdateReason::ValidCommand);
}

Task<std::vector<GameSummaryViewModel>> RemoteGameDataManager::GetGameSummaryViewModels(bool forceUpdate)
{
    bool isKnown = hasListed && !forceUpdate;
    if (!isKnown) isKnown = co_await UpdateGameSummaries(false);
    std::vector<GameSummaryViewModel> summaries;
    // After a failed update the result is empty, even if older matches are still in the cache.
    if (isKnown)
        for (const auto& [id, game] : gameDataCache) summaries.push_back(game.gameSummaryViewModel);
    co_return summaries;
}

Task<std::vector<MatchmakingGameSummaryViewModel>> RemoteGameDataManager::GetMatchMakingGameSummaryViewModels(bool forceUpdate)
{
    bool isKnown = hasListed && !forceUpdate;
    if (!isKnown) isKnown = co_await UpdateGameSummaries(false);
    std::vector<MatchmakingGameSummaryViewModel> searches;
    // Empty after a failure, as with the matches.
    if (isKnown)
        for (const auto& [id, search] : matchmakingGameDataCache) searches.push_back(search);
    co_return searches;
}

bool RemoteGameDataManager::HasLoadedCache() const
{
    if (!hasLoadedGameDataCache) Log::Info("[RemoteGameDataManager] Someone asks if we have loadedGameDataCache, and we don't");
    return hasLoadedGameDataCache;
}

int32_t RemoteGameDataManager::GetActionableGameCount() const
{
    const auto waits = [](const auto& entry) { return WaitsForPlayer(entry.second); };
    return static_cast<int32_t>(std::ranges::count_if(gameDataCache, waits));
}

// A match that could not be read has neither participator nor current player here, so it does not
// count as waiting.
bool RemoteGameDataManager::WaitsForPlayer(const CachedGameData& game)
{
    const auto invitation = game.localParticipator ? std::optional(game.localParticipator->InvitationState) : std::nullopt;
    return IsGameActionable(AccountManager::PlayerAccountId(), invitation, game.gameSummaryViewModel.State, game.currentPlayerId);
}

Task<std::optional<Guid>> RemoteGameDataManager::FindGameStartedByTournament(Guid tournamentId)
{
    const std::vector<GameSummaryViewModel> summaries = co_await GetGameSummaryViewModels(false);
    const GameSummaryViewModel* const newest = Newest::OfTournament(summaries, tournamentId);
    // Null when no match belongs to the tournament, and also when the list could not be had.
    co_return newest ? std::optional(newest->GameId) : std::nullopt;
}

// ---- One match

RemoteGameDataManager::CachedGameData
RemoteGameDataManager::CreateCachedGameDataFromSummary(const GameSummaryViewModel& summary) const
{
    // The summary is copied here before anything else, so the argument may belong to the very
    // entry that the result will replace.
    CachedGameData game{summary};
    int32_t version = 0;
    if (summary.GameSummaryData)
        game.gameStateSummary = SerializationHelpers::FromByteArray<GameStateSummary>(*summary.GameSummaryData, &version);
    // Data that is absent or unreadable leaves an entry with the summary alone. Whoever reads the
    // other members has to allow for that.
    if (!game.gameStateSummary) return game;

    const GameStateSummary& match = *game.gameStateSummary;
    int32_t standing = 0;
    for (const GamePlayerSummary& player : match.PlayerSummaries) {
        if (player.Id == match.CurrentPlayer) game.currentPlayerId = player.QuennoriaId;
        // Counts the people who are still alive; the bool adds 0 or 1.
        standing += !player.IsDead && !player.AutoPlay;
    }
    // Of three players with one dead and one on AutoPlay, one is standing, so this is true. It is
    // also true with none, and false with two.
    game.lastPlayerStanding = standing < 2;
    game.localParticipator = CopyOf(FindParticipatorIn(summary, AccountManager::PlayerAccountId()));
    // currentPlayerId stays null if no player in the match data has the id of CurrentPlayer.
    if (game.currentPlayerId) game.currentParticipator = CopyOf(FindParticipatorIn(summary, *game.currentPlayerId));
    // The overload that takes the summary is needed, for this entry is not yet in the cache and
    // could not be found by its id.
    if (game.localParticipator) game.localPlayerTimeLeft = CalculateTimeLeftForParticipator(summary, &*game.localParticipator);
    if (game.currentParticipator)
        game.currentPlayerTimeLeft = CalculateTimeLeftForParticipator(summary, &*game.currentParticipator);
    game.playerData = PlayerDataUtils::PlayerDataFromGamePlayerSummaries(
        match.PlayerSummaries, summary.Participators.value_or(std::vector<ParticipatorViewModel>()), match.GameType);
    game.gameVersion = version;
    return game;
}

RemoteGameDataManager::CachedGameData& RemoteGameDataManager::CacheNewGameSummaryViewModel(const GameSummaryViewModel& summary)
{
    CachedGameData game = CreateCachedGameDataFromSummary(summary);
    // The key is still intact when it is read: std::move is only a cast, and game is emptied by
    // the assignment that follows. The reference holds until the cache next changes.
    return gameDataCache[game.gameSummaryViewModel.GameId] = std::move(game);
}

Task<std::optional<GameSummaryViewModel>> RemoteGameDataManager::GetGameSummaryViewModel(Guid gameId)
{
    // A known match is given as cached, without asking the server whether it is still up to date.
    if (const GameSummaryViewModel* const known = TryGetGameSummaryViewModel(gameId)) co_return *known;
    const auto response = co_await QuennoriaBackendAdapter::Instance().GetGameSummaryViewModelByIdAsync(gameId);
    // A fetched match joins the cache quietly: there is no event and no new count, unlike in
    // AddOrUpdateGameSummary.
    if (response.Success && response.Data) co_return CacheNewGameSummaryViewModel(*response.Data).gameSummaryViewModel;
    Log::Error("Failed to fetch game summary for id {0}: {1}", gameId, response.ErrorMessage.value_or(""));
    co_return std::nullopt;
}

const GameSummaryViewModel* RemoteGameDataManager::TryGetGameSummaryViewModel(const Guid& gameId) const
{
    const CachedGameData* const game = gameDataCache.Find(gameId);
    return game ? &game->gameSummaryViewModel : nullptr;
}

// Null for a match that is not in the cache and also for one whose data could not be read.
const GameStateSummary* RemoteGameDataManager::TryGetGameStateSummary(const Guid& gameId) const
{
    const CachedGameData* const game = gameDataCache.Find(gameId);
    return game ? PointerTo(game->gameStateSummary) : nullptr;
}

// Also null when the current player has no seat among the summary's participators.
const ParticipatorViewModel* RemoteGameDataManager::TryGetCurrentParticipator(const Guid& gameId) const
{
    const CachedGameData* const game = gameDataCache.Find(gameId);
    return game ? PointerTo(game->currentParticipator) : nullptr;
}

const ParticipatorViewModel* RemoteGameDataManager::TryGetLocalParticipator(const Guid& gameId) const
{
    const CachedGameData* const game = gameDataCache.Find(gameId);
    return game ? PointerTo(game->localParticipator) : nullptr;
}

const ParticipatorViewModel* RemoteGameDataManager::TryGetLocalParticipator(int64_t matchmakingGameId) const
{
    const MatchmakingGameSummaryViewModel* const search = matchmakingGameDataCache.Find(matchmakingGameId);
    // Searched for at each call, since a search is cached as its bare summary, without a
    // participator picked out beforehand.
    return search ? FindParticipatorIn(*search, AccountManager::PlayerAccountId()) : nullptr;
}

bool RemoteGameDataManager::IsTournamentGame(const Guid& gameId) const
{
    const GameSummaryViewModel* const summary = TryGetGameSummaryViewModel(gameId);
    return summary && summary->GameContext && summary->GameContext->ExternalTournamentId;
}

// An unanswered invitation counts too, whoever's turn it is, because WaitsForPlayer accepts it.
bool RemoteGameDataManager::IsOwnTurn(const Guid& gameId) const
{
    const CachedGameData* const game = gameDataCache.Find(gameId);
    return game && WaitsForPlayer(*game);
}

bool RemoteGameDataManager::IsSearching(int64_t matchmakingGameId) const
{
    const MatchmakingGameSummaryViewModel* const search = matchmakingGameDataCache.Find(matchmakingGameId);
    // An unknown search gets the benefit of the doubt until a listing has succeeded. After that,
    // its absence means that it is gone.
    return search ? !search->LobbyId : !hasListed;
}

bool RemoteGameDataManager::IsGameActionable(const Guid& userId, std::optional<PlayerInvitationState> invitationState,
                                             GameSessionState gameState, std::optional<Guid> currentPlayerUserId)
{
    // Comes before the other checks, so an open invitation counts whatever the state of the match
    // and whoever is to move.
    if (invitationState == PlayerInvitationState::Invited) return true;
    // A null current player equals no user, so such a match waits for nobody.
    return gameState != GameSessionState::Ended && invitationState != PlayerInvitationState::Resigned &&
           currentPlayerUserId == userId;
}

int32_t RemoteGameDataManager::SortGamesByCreationDate(const GameSummaryViewModel& a, const GameSummaryViewModel& b, DateTime now)
{
    return Newest::Compare(a, b, now);
}

// ---- Changes

void RemoteGameDataManager::FinishUpdate()
{
    // To be called once the cache has its new content, for listeners may read it right away.
    BackendEvents::OnGameSummariesUpdated.Raise();
    AccountManager::UpdateActionableGamesCount();
}

void RemoteGameDataManager::AddOrUpdateGameSummary(const GameSummaryViewModel& summary)
{
    CacheNewGameSummaryViewModel(summary);
    FinishUpdate();
}

void RemoteGameDataManager::AddOrUpdateGameSummary(const MatchmakingGameSummaryViewModel& summary)
{
    // Passed on as PlayerJoined because that reason leads to storing it; PlayerLeft could remove
    // it instead.
    OnReceivedMatchmakingGameSummary(summary, MatchmakingUpdateReason::PlayerJoined);
}

std::optional<GameSummaryViewModel> RemoteGameDataManager::RemoveGameSummary(Guid gameId)
{
    // Copied before the removal, after which a pointer to it would dangle. If the match is unknown
    // the result is null, yet the update is still told.
    const std::optional<GameSummaryViewModel> removed = CopyOf(TryGetGameSummaryViewModel(gameId));
    gameDataCache.Remove(gameId);
    FinishUpdate();
    return removed;
}

std::optional<MatchmakingGameSummaryViewModel> RemoteGameDataManager::DeleteMatchmakingGame(int64_t id)
{
    Log::Info("Delete matchmaking game...");
    // As in RemoveGameSummary, the copy has to come first.
    const auto removed = CopyOf(matchmakingGameDataCache.Find(id));
    matchmakingGameDataCache.Remove(id);
    FinishUpdate();
    return removed;
}

Task<std::optional<ServerResponse<ResponseViewModel>>> RemoteGameDataManager::DeleteGameAsync(std::optional<Guid> gameId)
{
    if (!gameId) co_return std::nullopt;
    // Kept so that the match can be put back without asking the server for it again.
    const std::optional<GameSummaryViewModel> removed = RemoveGameSummary(*gameId);
    Token loader = NetworkUtils::HoldLoader();
    const SetParticipationDoneBindingModel request{*gameId};
    const auto response = co_await QuennoriaBackendAdapter::Instance().SetParticipationDone(request);
    loader.End();
    // If a push or a listing has brought the match back during the wait, that entry stays, for it
    // is newer than the copy.
    if (!response.Success && removed && !gameDataCache.Contains(*gameId)) AddOrUpdateGameSummary(*removed);
    co_return response;
}

// ---- Pushes

void RemoteGameDataManager::OnReceivedGameSummary(const GameSummaryViewModel& summary, StateUpdateReason reason)
{
    // One push is enough for this flag, but not for hasListed: the rest of the list is still
    // unknown, and the next reader has to ask for it.
    hasLoadedGameDataCache = true;
    // Has to be read before the summary is cached, after which the match is always known.
    const bool wasKnown = gameDataCache.Contains(summary.GameId);
    const CachedGameData& game = CacheNewGameSummaryViewModel(summary);
    const bool begins = reason == StateUpdateReason::GameCreated || reason == StateUpdateReason::ValidStartGame;
    // The search has become this match, and would otherwise stand in the lists beside it.
    if (begins && summary.MatchmakingGameId) matchmakingGameDataCache.Remove(*summary.MatchmakingGameId);
    if (wasKnown) {
        UpdateSkipRequest(game);
        PerformAutoSkipInternal(game);
    }
    FinishUpdate();
}

void RemoteGameDataManager::OnGameDeleted(Guid gameId, GameDeleteReason)
{
    // With no matches cached there is nothing to remove, and the listeners are not troubled.
    if (HasGameSummaryData()) RemoveGameSummary(gameId);
}

void RemoteGameDataManager::OnReceivedMatchmakingGameUpdate(int64_t gameId, MatchmakingUpdateReason reason)
{
    Log::Info("[RemoteGameDataManager] Recieved Matchmaking game update");
    // The push carries an id and a reason but no summary, so that is fetched. Nobody waits for the
    // task here; the cache changes when the answer comes.
    if (reason != MatchmakingUpdateReason::GameDeleted)
        FetchMatchmakingGame(gameId, reason);
    else if (HasMatchmakingSummaryData())
        DeleteMatchmakingGame(gameId);
}

Task<> RemoteGameDataManager::FetchMatchmakingGame(int64_t gameId, MatchmakingUpdateReason reason)
{
    const auto response = co_await QuennoriaBackendAdapter::Instance().GetMatchmakingGameById(gameId);
    // If the fetch fails, the search stays in the cache as it was.
    if (response.Success && response.Data) OnReceivedMatchmakingGameSummary(*response.Data, reason);
}

void RemoteGameDataManager::OnReceivedMatchmakingGameSummary(const MatchmakingGameSummaryViewModel& summary,
                                                             MatchmakingUpdateReason reason)
{
    // PlayerLeft may be about anybody. Only when the player is missing from the participators was
    // it they who left; if an opponent went, the search is kept and updated.
    const bool hasLeft =
        reason == MatchmakingUpdateReason::PlayerLeft && !FindParticipatorIn(summary, AccountManager::PlayerAccountId());
    if (!hasLeft) {
        matchmakingGameDataCache[summary.Id] = summary;
        FinishUpdate();
    } else if (HasMatchmakingSummaryData())
        DeleteMatchmakingGame(summary.Id);
}

// Carries a user's new name and face into the matches and searches in which they have a seat.
void RemoteGameDataManager::OnRefreshUser(const QuennoriaUserViewModel& user)
{
    bool hasChanged = false;
    for (auto& [id, game] : gameDataCache)
        if (FollowUserIn(game.gameSummaryViewModel, user)) {
            // The whole entry is made anew because its participators and playerData are copies
            // taken from the summary, and would go on showing the old name.
            game = CreateCachedGameDataFromSummary(game.gameSummaryViewModel);
            hasChanged = true;
        }
    // A search has no such copies, so changing its seat is enough. FollowUserIn runs for each one,
    // since |= does not stop at the first true.
    for (auto& [id, search] : matchmakingGameDataCache) hasChanged |= FollowUserIn(search, user);
    // One event for all the changes together, and none when the user has no seat here or looks the
    // same as before.
    if (hasChanged) FinishUpdate();
}
