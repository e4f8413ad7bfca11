/*
 * Keeps the lobbies the player takes part in, by id, and tells the rest of the client when they
 * change. The cache is filled in two ways: UpdateLobbies fetches the whole list, and pushes bring
 * single lobbies through OnReceivedLobbyUpdate. Pushes can arrive while a list is on its way, so
 * both go through Store and Drop, and a lobby's subscription follows its place in the cache.
 * hasListed says whether the last listing succeeded, and heardOf remembers invitations that need
 * no second announcement. Initialize must run before pushes are heard, and Destroy takes the
 * handlers away again.
 */
#include "client/online/lists/LobbyManager.h"

#include "base/Clock.h"
#include "base/Log.h"
#include "client/core/events/BackendEvents.h"
#include "client/online/connection/QuennoriaBackendAdapter.h"
#include "client/online/lists/Newest.h"
#include "client/online/lists/Participators.h"
#include "client/online/signin/AccountManager.h"
#include "client/ui/screens/NetworkUtils.h"
#include "client/ui/text/PlayerNames.h"
#include "logic/model/players/PlayerDataUtils.h"

static void SubscribeToLobbies(std::vector<Guid> ids, bool subscribe)
{
    if (!ids.empty()) QuennoriaBackendAdapter::Instance().SubscribeToLobby({subscribe, std::move(ids)});
}

void LobbyManager::Initialize()
{
    BackendEvents::OnReceivedLobbyUpdate.Add(*this, &LobbyManager::OnReceivedLobbyUpdate);
    BackendEvents::OnRefreshUser.Add(*this, &LobbyManager::OnRefreshUser);
}

void LobbyManager::Destroy()
{
    BackendEvents::OnReceivedLobbyUpdate.Remove(*this, &LobbyManager::OnReceivedLobbyUpdate);
    BackendEvents::OnRefreshUser.Remove(*this, &LobbyManager::OnRefreshUser);
}

// ---- The list

Task<std::vector<LobbyGameViewModel>> LobbyManager::GetLobbies(bool forceUpdate)
{
    // After a failed listing hasListed is still false, so the next call asks the server again. The
    // result is a copy and may then hold only what pushes have brought.
    if (forceUpdate || !hasListed) co_await UpdateLobbies();
    std::vector<LobbyGameViewModel> lobbies;
    for (const auto& [id, lobby] : cachedLobbies) lobbies.push_back(lobby);
    co_return lobbies;
}

Task<bool> LobbyManager::UpdateLobbies()
{
    // Must run before the cache is cleared, or every open invitation would look new and be
    // announced again.
    for (const auto& [id, lobby] : cachedLobbies) // who has accepted may be asked anew, as after a long absence of the server
        if (lobby.GetInvitationStateForPlayer(AccountManager::PlayerAccountId()) != PlayerInvitationState::Accepted)
            heardOf.insert(id);
    cachedLobbies.Clear();
    hasCachedLobbies = true;
    // False until the answer is in, so that IsOpen does not take the emptied cache for proof that
    // a lobby is gone.
    hasListed = false;
    // One request serves all callers that come while it runs. Those who resume later find the
    // lobbies already stored, so no invitation is announced twice.
    if (updateTask.IsDone()) {
        Log::Info("[LobbyManager] Updating Lobbies...");
        updateTask = QuennoriaBackendAdapter::Instance().GetLobbiesInvitations();
    } else
        Log::Verbose("[LobbyManager] Waiting for lobbies to update...");
    // A copy of the handle, because the member may be given a new request while this one is
    // awaited.
    const auto listing = updateTask;
    const ServerResponse<GetLobbyInvitationsViewModel> response = co_await listing;
    // heardOf is kept on failure, so the next successful listing still knows what was there
    // before.
    if (!response.Success) {
        NetworkUtils::ShowLoaderNetworkError(response, NetworkUtils::RESULT_DURATION);
        co_return false;
    }

    std::vector<Guid> joined, left;
    std::vector<LobbyGameViewModel> missed;
    if (response.Data && response.Data->Lobbies)
        for (const LobbyGameViewModel& lobby : *response.Data->Lobbies) {
            if (IsUserParticipant(lobby, AccountManager::PlayerAccountId())) {
                const bool counts =
                    hasEverListed || lobby.StartTime; // whoever starts the game looks into the list for the others
                // Store comes first because it must run for each lobby, whether or not it is
                // announced. In the very first listing, a new lobby without a StartTime is stored
                // silently; in a later one it is announced.
                if (Store(lobby) && counts && !heardOf.contains(lobby.Id)) missed.push_back(lobby);
                joined.push_back(lobby.Id);
            } else if (cachedLobbies.Contains(lobby.Id)) { // a push has brought it meanwhile
                Drop(lobby.Id);
                left.push_back(lobby.Id);
            }
        }
    SubscribeToLobbies(std::move(joined), true);
    SubscribeToLobbies(std::move(left), false);
    hasListed = hasEverListed = true;
    heardOf.clear();
    AccountManager::UpdateActionableGamesCount();
    // Raised last and from copies, so listeners find the cache and flags complete and may change
    // the lobbies.
    for (const LobbyGameViewModel& lobby : missed) BackendEvents::OnReceivedLobbyInvitation.Raise(lobby);
    co_return true;
}

bool LobbyManager::IsOpen(const Guid& lobbyId) const
{
    const LobbyGameViewModel* const lobby = TryGetCachedLobby(lobbyId);
    // An unknown lobby counts as open until a listing has succeeded. A started one stays open only
    // if it is persistent.
    return lobby ? !lobby->StartedGameId || lobby->IsPersistent : !hasListed;
}

int32_t LobbyManager::GetActionableLobbyCount() const
{
    // The time is read once, so all lobbies are judged by the same moment.
    const auto waits = [now = Clock::ServerNow()](const auto& entry) { return WaitsForPlayer(entry.second, now); };
    return static_cast<int32_t>(std::ranges::count_if(cachedLobbies, waits));
}

bool LobbyManager::WaitsForPlayer(const LobbyGameViewModel& lobby, DateTime now)
{
    return lobby.GetWaitingForPlayersCount() == 0 && LobbyHelpers::IsActionable(lobby, AccountManager::PlayerAccountId(), now);
}

Task<std::optional<Guid>> LobbyManager::FindLobbyStartedByTournament(Guid tournamentId)
{
    const std::vector<LobbyGameViewModel> lobbies = co_await GetLobbies(false);
    const LobbyGameViewModel* const newest = Newest::OfTournament(lobbies, tournamentId);
    // newest is used as a pointer to a lobby of the local list, so the id is copied out before
    // that list ends.
    co_return newest ? std::optional(newest->Id) : std::nullopt;
}

// ---- Changes

void LobbyManager::OnReceivedLobbyUpdate(const LobbyGameViewModel& lobby)
{
    Log::Verbose("[LobbyManager] Lobby updated: {0}", lobby.Id);
    // A list that is there but empty means the lobby is to go.
    if (lobby.Participators && lobby.Participators->empty()) return RemoveLobby(lobby.Id);
    AddOrUpdateLobby(lobby);
}

void LobbyManager::OnRefreshUser(const QuennoriaUserViewModel& user)
{
    bool hasChanged = false;
    // The |= does not stop at the first change, so each lobby is brought up to date and listeners
    // hear of it once.
    for (auto& [id, lobby] : cachedLobbies) hasChanged |= FollowUserIn(lobby, user);
    if (hasChanged) FinishUpdate();
}

void LobbyManager::AddOrUpdateLobby(LobbyGameViewModel lobby)
{
    hasCachedLobbies = true;
    // A push that shows the player has declined or is done removes the lobby instead of updating
    // it.
    if (!IsUserParticipant(lobby, AccountManager::PlayerAccountId())) return RemoveLobby(lobby.Id);
    if (Store(lobby)) SubscribeToLobbies({lobby.Id}, true);
    Log::Spam("[LobbyManager] Participators:");
    for (const ParticipatorViewModel& one : *lobby.Participators)
        Log::Spam(" - {0} (State: {1}, Id: {2})", one.GetNameInternal().value_or(""), one.InvitationState, one.UserId);
    FinishUpdate();
}

// The id is taken by value, since it is still needed after Drop, which may destroy the lobby it
// came from.
void LobbyManager::RemoveLobby(Guid lobbyId)
{
    if (cachedLobbies.IsEmpty()) return;
    Drop(lobbyId);
    SubscribeToLobbies({lobbyId}, false);
    FinishUpdate();
}

/// True when it is new.
bool LobbyManager::Store(LobbyGameViewModel lobby)
{
    const Guid id = lobby.Id;
    // Asked before the assignment, because operator[] creates the entry.
    const bool isNew = !cachedLobbies.Contains(id);
    cachedLobbies[id] = std::move(lobby);
    Log::Verbose(isNew ? "[LobbyManager] Added lobby: {0}" : "[LobbyManager] Updated lobby: {0}", id);
    return isNew;
}

// Neither unsubscribes nor raises an event; the callers do, so that UpdateLobbies can gather
// several.
void LobbyManager::Drop(const Guid& lobbyId)
{
    if (cachedLobbies.Remove(lobbyId)) Log::Verbose("[LobbyManager] Removing cached lobby: {0}", lobbyId);
}

void LobbyManager::FinishUpdate()
{
    BackendEvents::OnLobbiesUpdated.Raise();
    AccountManager::UpdateActionableGamesCount();
}

// ---- Of one lobby

bool LobbyManager::IsUserParticipant(const LobbyGameViewModel& lobby, const Guid& userId)
{
    const ParticipatorViewModel* const one = FindParticipatorIn(lobby, userId);
    // A pending invitation counts as taking part.
    return one && one->InvitationState != PlayerInvitationState::Declined && one->InvitationState != PlayerInvitationState::Done;
}

const ParticipatorViewModel* LobbyManager::GetLocalParticipator(const LobbyGameViewModel& lobby)
{
    return FindParticipatorIn(lobby, AccountManager::PlayerAccountId());
}

const ParticipatorViewModel* LobbyManager::GetOwnerParticipator(const LobbyGameViewModel& lobby)
{
    return FindParticipatorIn(lobby, lobby.OwnerId);
}

int32_t LobbyManager::GetActiveParticipatorsCount(const LobbyGameViewModel& lobby)
{
    const auto bots = static_cast<int32_t>(lobby.Bots ? lobby.Bots->size() : 0);
    // 1 bot, 2 who accepted and 1 still waited for make 4.
    return bots + lobby.GetAcceptedPlayersCount() + lobby.GetWaitingForPlayersCount();
}

std::string LobbyManager::GetLobbyDescription(const LobbyGameViewModel& lobby, const Guid& userId)
{
    const ParticipatorViewModel *const local = GetLocalParticipator(lobby), *const owner = GetOwnerParticipator(lobby);
    const int32_t waiting = lobby.GetWaitingForPlayersCount(), accepted = lobby.GetAcceptedPlayersCount();
    // The checks run from the player's own answer to the start of the game, and the first that
    // fits decides the text.
    if (!local || local->InvitationState != PlayerInvitationState::Accepted) return Localization::Get("gameitem.join");
    // The player is counted on top of the opponents: with an OpponentCount of 3, 1 waiting and 2
    // accepted make 3 of 4, so more are sought.
    if (lobby.IsMatchmakingLobby() && waiting + accepted != lobby.OpponentCount + 1)
        return Localization::Get("matchmakinggameinfo.waitingforplayers2");
    if (waiting > 0)
        return Localization::Get("onlineview.lobby.waitingforplayers", waiting,
                                 Localization::Get(waiting == 1 ? "misc.player" : "misc.players"));
    // Bots are not counted here.
    if (accepted <= 1) return Localization::Get("gamesettings.notenoughplayers");
    if (LobbyHelpers::CanBeStartedByPlayer(lobby, userId, Clock::ServerNow())) return Localization::Get("gameitem.ready");
    if (!owner) return Localization::Get("gameitem.ready.wait.noowner");
    return Localization::Get("gameitem.ready.wait",
                             PlayerDataExtensions::GetPresentableName(PlayerDataUtils::GetPlayerData(*owner, false)));
}

// The caller passes the time, so one sort can compare all pairs at the same moment.
int32_t LobbyManager::SortLobbiesByCreationDate(const LobbyGameViewModel& a, const LobbyGameViewModel& b, DateTime now)
{
    return Newest::Compare(a, b, now);
}
