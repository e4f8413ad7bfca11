// What the server tells unasked, and who gets it. All of it is done at once, so that no answer overtakes an earlier push.

#include "base/Log.h"
#include "client/competitive/tournaments/TournamentManager.h"
#include "client/competitive/tournaments/TournamentNotices.h"
#include "client/core/GameManager.h"
#include "client/core/events/BackendEvents.h"
#include "client/core/events/GameEvents.h"
#include "client/hud/notifications/NotificationManager.h"
#include "client/multiplayer/matches/popups/GameInfoPopup.h"
#include "client/multiplayer/people/friends/FriendInfoPopup.h"
#include "client/online/connection/QuennoriaBackendAdapter.h"
#include "client/online/lists/LobbyManager.h"
#include "client/online/lists/Participators.h"
#include "client/online/lists/RemoteGameDataManager.h"
#include "client/online/notices/Notices.h"
#include "client/online/signin/AccountManager.h"
#include "client/session/ClientBase.h"
#include "client/ui/popups/PopupManager.h"
#include "client/ui/screens/NetworkUtils.h"

namespace {

constexpr float PUSH_ALERT_SECONDS = 2;

// A summary in which the player has no seat counts as not declined, because the search then gives
// null.
bool HasDeclined(const GameSummaryViewModel& summary)
{
    const ParticipatorViewModel* const own = FindParticipatorIn(summary, AccountManager::PlayerAccountId());
    return own && own->InvitationState == PlayerInvitationState::Declined;
}

/// Of a match that the menu is to show. None elsewhere, behind the popup of a match, and when the banner has said that it failed.
Task<std::optional<GameSummaryViewModel>> FetchForMenu(BackendAdapter& backend, Guid gameId)
{
    // Both tests come before the request, so a push that the menu has no use for costs no call to
    // the server. They hold only for this moment: the callers ask for the menus again after the
    // wait.
    if (!Notices::IsInMenus() || PopupManager::IsPopupShowing<GameInfoPopup>()) co_return std::nullopt;
    const ServerResponse<GameSummaryViewModel> response = co_await backend.GetGameSummaryViewModelByIdAsync(gameId);
    if (response.Success) co_return response.Data;
    NetworkUtils::ShowLoaderError(Localization::Get("misc.pushfailed"), NetworkUtils::RESULT_DURATION);
    co_return std::nullopt;
}

} // namespace

// The text is dropped, and the push has no effect here.
Task<> QuennoriaBackendAdapter::OnNotify(std::string) { co_return; }

// ---- The match that is open

Task<> QuennoriaBackendAdapter::OnCommand(CommandArrayViewModel commands)
{
    // The tests below run in an order that the last branch needs: the session is known to exist
    // before its match is compared, and the list is known to be there and filled before it is
    // handed on. A push that fails one of them is logged with its reason and otherwise lost.
    ClientBase* const session = GameManager::OnlineClient();
    if (!GameManager::GetGameState())
        ::Log::Verbose("{0} Received a command push, but there's no active gamestate, ignoring", LOG_PREFIX);
    else if (!session || session->CurrentGameId() != commands.GameId)
        ::Log::Verbose("{0} Received command for other game ({1}), ignoring.", LOG_PREFIX, commands.GameId);
    else if (!commands.Commands || commands.Commands->empty())
        ::Log::Verbose("{0} Received an OnCommand push, but there were no commands", LOG_PREFIX);
    else
        session->ReceivePush(*commands.Commands);
    co_return;
}

Task<> QuennoriaBackendAdapter::OnGameStateUpdated(GameStateViewModel state, StateUpdateReason reason)
{
    // Held as a Ref, not as the plain pointer of OnCommand, because it is tested again once
    // UpdateGameState has run.
    const Ref session = GameManager::OnlineClient();
    if (!session || session->CurrentGameId() != state.GameId)
        co_return ::Log::Verbose("{0} Received state for other game ({1}), ignoring.", LOG_PREFIX, state.GameId);
    // The bytes are required: value() throws on a push without them, before the session has been
    // touched. The reference stays good throughout, since the state is a parameter by value and
    // lives as long as the coroutine.
    const std::vector<uint8_t>& bytes = state.SerializedGameState.value();
    ::Log::Verbose("{0} Received state from backend ({1}). GameId: {2}, hash: {3}", LOG_PREFIX, reason, state.GameId,
                   std::hash<std::string>()({bytes.begin(), bytes.end()}));
    // The whole state goes in first, then the commands that came with it, and the event is raised
    // last, so that its listeners find a session that is already up to date.
    session->UpdateGameState(bytes, reason);
    if (session && state.ExecutedCommands) session->ReceiveEncodedCommands(*state.ExecutedCommands);
    BackendEvents::OnReceivedGameState.Raise(state.GameId, reason);
}

// ---- All matches

Task<> QuennoriaBackendAdapter::OnGameSummaryUpdated(GameSummaryViewModel summary, StateUpdateReason reason)
{
    ::Log::Verbose("{0} Received game summary from backend ({1}). GameId: {2}", LOG_PREFIX, reason, summary.GameId);
    // Both halves are needed. When another player answers an invitation, the reason is the same
    // but our own seat is not declined, and the summary goes on as an ordinary update. Only our
    // own refusal takes the match off the list, and then no summary event is raised.
    if (reason == StateUpdateReason::InvitationResponse && HasDeclined(summary))
        GameManager::GetRemoteGameDataManager().RemoveGameSummary(summary.GameId);
    else
        BackendEvents::OnReceivedGameSummary.Raise(summary, reason);
    co_return;
}

Task<> QuennoriaBackendAdapter::OnGameDeleted(Guid gameId, GameDeleteReason reason)
{
    // Only this reason has a notice of its own. With the others the deletion is just logged and
    // raised.
    if (reason == GameDeleteReason::CmCanceledGame)
        Notices::TellOfGoneGame(gameId, Localization::Get("onlineview.tournament.game.cancelled"));
    ::Log::Verbose("{0} Game deleted in backend. GameId: {1}. Reason: {2}", LOG_PREFIX, gameId, reason);
    // Returning a void expression runs it first, so the listeners have been called by the time the
    // task is done. The other handlers that end in this way rely on the same.
    co_return BackendEvents::OnReceivedGameDeletion.Raise(gameId, reason);
}

Task<> QuennoriaBackendAdapter::OnMatchmakingGameUpdated(int64_t matchmakingGameId, MatchmakingUpdateReason reason)
{
    ::Log::Verbose("{0} Matchmaking Game {1} updated because of {2}", LOG_PREFIX, matchmakingGameId, reason);
    co_return BackendEvents::OnReceivedMatchmakingGameUpdate.Raise(matchmakingGameId, reason);
}

Task<> QuennoriaBackendAdapter::OnPlayerResigned(PlayerResignedViewModel resignation)
{
    ::Log::Info("{0} User {1} {2} from game with GameId: {3}", LOG_PREFIX, resignation.Resignee,
                resignation.Kicked ? "got kicked" : "resigned", resignation.GameSummary.value().GameId);
    // The log above has already read the summary with value(), so a resignation without one throws
    // there and does not get as far as the listeners.
    co_return BackendEvents::OnReceivedPlayerResignation.Raise(resignation);
}

Task<> QuennoriaBackendAdapter::OnPlayerSkipped(PlayerSkippedViewModel skip)
{
    ::Log::Info("{0} User {1} got skipped ({2}/{3}) from game with GameId: {4}", LOG_PREFIX, skip.SkippedUserId, skip.SkipCount,
                skip.MaxSkipCount, skip.GameId);
    // With a limit of 3, the skips 1 and 2 are raised and the third is not.
    if (skip.SkipCount < skip.MaxSkipCount) BackendEvents::OnReceivedPlayerSkipped.Raise(skip); // the last time is a kick
    co_return;
}

void RemoteGameDataManager::OnReceivedPlayerSkipped(const PlayerSkippedViewModel& skip)
{
    // Set whether or not the match is found below, and FinishUpdate runs in both cases too. Only
    // the notice depends on the match being in the cache.
    hasLoadedGameDataCache = true;
    if (const CachedGameData* const game = gameDataCache.Find(skip.GameId))
        Notices::TellOfSkip(skip, game->gameStateSummary ? game->gameStateSummary->GameName : "", game->playerData);
    FinishUpdate();
}

void RemoteGameDataManager::OnReceivedPlayerResignation(const PlayerResignedViewModel& resignation)
{
    // Built from the summary in the push instead of being looked up as for a skip, so the notice
    // does not depend on the match being in the cache already.
    const CachedGameData game = CreateCachedGameDataFromSummary(resignation.GameSummary.value());
    if (game.gameStateSummary) Notices::TellOfResignation(resignation, *game.gameStateSummary, game.playerData);
    FinishUpdate();
}

Task<> QuennoriaBackendAdapter::OnInvitation(Guid gameId)
{
    ::Log::Verbose("{0} Got game invitation: {1}", LOG_PREFIX, gameId);
    // Nothing comes back for three reasons that look alike here: the menu was not free, the
    // request failed, or it brought no data. A failure has had its banner by then.
    const std::optional<GameSummaryViewModel> summary = co_await FetchForMenu(*this, gameId);
    if (!summary) co_return;
    // Done before the menus are asked for again. If the player left them during the request, the
    // invitation is still put on the list and only the popup is left out.
    GameManager::GetRemoteGameDataManager().AddOrUpdateGameSummary(*summary);
    if (Notices::IsInMenus()) GameInfoPopup::Offer(*summary);
}

Task<> QuennoriaBackendAdapter::OnGameReadyToStart(Guid gameId)
{
    ::Log::Info("{0} Got game ready to start: {1}", LOG_PREFIX, gameId);
    const std::optional<GameSummaryViewModel> summary = co_await FetchForMenu(*this, gameId);
    // The popup is all that happens here: unlike an invitation, the summary is not put on the
    // list. The menus are tested a second time because the player may have gone into a match while
    // the request ran.
    if (summary && Notices::IsInMenus()) GameInfoPopup::Offer(*summary);
}

Task<> QuennoriaBackendAdapter::OnActionableGamesUpdated(int32_t count)
{
    ::Log::Verbose("{0} ActionableGamesCountUpdated: {1}", LOG_PREFIX, count);
    // Stored before the badges are told to refresh, so that a listener which reads the count gets
    // the new one.
    GameManager::SetActionableGamesCount(count);
    co_return GameEvents::OnRefreshBadges.Raise();
}

// ---- Lobbies

Task<> QuennoriaBackendAdapter::OnLobbyInvitation(LobbyGameViewModel lobby)
{
    ::Log::Verbose("{0} OnLobbyInvitation: {1}", LOG_PREFIX, lobby.Id);
    // The list comes first here, so a listener to the event can already find the lobby in it.
    // OnLobbyUpdated has to tell its notice before the event for the opposite reason.
    GameManager::GetLobbyManager().AddOrUpdateLobby(lobby);
    co_return BackendEvents::OnReceivedLobbyInvitation.Raise(lobby);
}

Task<> QuennoriaBackendAdapter::OnLobbyUpdated(LobbyGameViewModel lobby)
{
    ::Log::Verbose("{0} OnLobbyUpdated: {1}, reason: {2}", LOG_PREFIX, lobby.Id, lobby.UpdatedReason);
    Notices::TellOfLobby(lobby); // while the list still has it as it was
    co_return BackendEvents::OnReceivedLobbyUpdate.Raise(lobby);
}

// ---- People

Task<> QuennoriaBackendAdapter::OnUserUpdated(QuennoriaUserViewModel user)
{
    ::Log::Verbose("{0} User updated (pub-sub): {1}", LOG_PREFIX, user.QuennoriaId);
    // Our own profile ends here: it goes to the profile cache, and neither the friends nor
    // OnRefreshUser hear of it. Moving the user out is possible because nothing after this line
    // runs in that case.
    if (user.QuennoriaId == AccountManager::PlayerAccountId()) co_return AccountManager::CacheUserProfileData(std::move(user));
    AccountManager::UpdateFriend(user);
    BackendEvents::OnRefreshUser.Raise(user);
}

Task<> QuennoriaBackendAdapter::OnFriendsUpdated(std::vector<QuennoriaFriendViewModel> friends)
{
    ::Log::Verbose("{0} Friends updated: {1}", LOG_PREFIX, friends.size());
    co_return AccountManager::UpdateFriends(std::move(friends));
}

Task<> QuennoriaBackendAdapter::OnPlayerStatusUpdated(Guid playerId, PlayerStatus status)
{
    ::Log::Verbose("{0} Player status updated: {1} {2}", LOG_PREFIX, playerId, status.PlayerOnlineStatus);
    co_return AccountManager::UpdatePlayerStatus(playerId.ToString(), status);
}

Task<> QuennoriaBackendAdapter::OnFriendRequestReceived(Guid userId)
{
    ::Log::Verbose("{0} Friend request received from user {1}", LOG_PREFIX, userId);
    // Outside the menus a short alert is enough, and the asker is not looked up at all.
    if (!Notices::IsInMenus())
        co_return NotificationManager::Alert(Localization::Get("friendlist.requestrecieved"), PUSH_ALERT_SECONDS);
    // The lookup may take a while. If it finds nobody, or the menus are gone when it returns,
    // nothing is shown, not even the alert.
    const std::optional<PlayerData> asker = co_await AccountManager::GetFriendPlayerDataWithId(userId, false);
    if (asker && Notices::IsInMenus()) FriendInfoPopup::ShowRequest(*asker);
}

Task<> QuennoriaBackendAdapter::OnFriendRequestAccepted(Guid userId)
{
    ::Log::Verbose("{0} User {1} has accepted your friend request.", LOG_PREFIX, userId);
    co_return NotificationManager::Alert(Localization::Get("friendlist.requestaccepted"), PUSH_ALERT_SECONDS);
}

// ---- Tournaments

Task<> QuennoriaBackendAdapter::OnTournamentUpdated(TournamentViewModel tournament, TournamentUpdateReason reason)
{
    ::Log::Verbose("{0} PUSH: OnTournamentUpdated, tournamentId {1}, reason: {2}", LOG_PREFIX, tournament.Id, reason);
    // The tournament is moved into a shared record, so the manager and the notice work on one
    // object without a copy. From here on the parameter is emptied, which is why its id is logged
    // above and only the record is used below.
    const SharedTournament record = std::make_shared<TournamentViewModel>(std::move(tournament));
    GameManager::GetTournamentManager().AddOrUpdateTournament(record);
    co_return Notices::TellOfTournament(*record, reason);
}

Task<> QuennoriaBackendAdapter::OnTournamentPersonalUpdated(TournamentPersonalUpdatedViewModel update)
{
    ::Log::Verbose("{0} PUSH: OnTournamentPersonalUpdated, tournamentId {1}, reason: {2}", LOG_PREFIX, update.TournamentId,
                   update.Reason);
    co_return GameManager::GetTournamentManager().UpdatePersonalViewModel(update.TournamentId, update.PersonalUpdatedViewModel);
}

Task<> QuennoriaBackendAdapter::OnTournamentMatchmakingUpdated(TournamentMatchmakingQueueViewModel queue,
                                                               TournamentMatchmakingUpdateReason reason)
{
    ::Log::Verbose("{0} PUSH: OnTournamentMatchmakingUpdated, tournamentId {1}, reason: {2}", LOG_PREFIX, queue.QueueId, reason);
    // The queue is given away here, so anything that reads it, like the log above, has to come
    // before.
    GameManager::GetTournamentManager().UpdateMatchmakingQueue(std::move(queue), reason);
    co_return;
}
