#pragma once

#include "backend/records/Lobby.h"
#include "base/SmallMap.h"
#include "base/Task.h"

#include <set>

struct QuennoriaUserViewModel;

/// The lobbies in which the player takes part, kept up to date by the server's pushes, and what screens want to know of one.
/// BackendEvents::OnLobbiesUpdated tells of every change but a listing, whose caller has the result. An invitation that comes with
/// a listing, for its push was missed, calls as that would have.
///
///     const auto lobbies = co_await GameManager::GetLobbyManager().GetLobbies(false);
///     for (const LobbyGameViewModel& lobby : lobbies) Show(LobbyManager::GetLobbyDescription(lobby, me));
class LobbyManager : public Owner {
public:
    ~LobbyManager() override { LetGo(); }

    void Initialize();
    void Destroy();

    /// Asks the server when forced, and until a listing has succeeded. A failure is shown in the banner.
    Task<std::vector<LobbyGameViewModel>> GetLobbies(bool forceUpdate);
    Task<bool> UpdateLobbies();
    /// Somebody has asked for them, or one has come by itself.
    bool HasLoadedCache() const { return hasCachedLobbies; }
    /// All of them are known: a listing has succeeded.
    bool HasListed() const { return hasListed; }
    /// Holds until the next wait.
    const LobbyGameViewModel* TryGetCachedLobby(const Guid& lobbyId) const { return cachedLobbies.Find(lobbyId); }
    /// It has neither closed nor become a match, as far as the list knows.
    bool IsOpen(const Guid& lobbyId) const;
    int32_t GetActionableLobbyCount() const;
    /// Everybody has answered, and it is the player who has to go on.
    static bool WaitsForPlayer(const LobbyGameViewModel& lobby, DateTime now);
    /// The newest.
    Task<std::optional<Guid>> FindLobbyStartedByTournament(Guid tournamentId);

    /// One in which the player no longer takes part is removed.
    void AddOrUpdateLobby(LobbyGameViewModel lobby);
    void RemoveLobby(Guid lobbyId);

    // ---- Of one lobby

    /// Has neither declined nor left.
    static bool IsUserParticipant(const LobbyGameViewModel& lobby, const Guid& userId);
    static const ParticipatorViewModel* GetLocalParticipator(const LobbyGameViewModel& lobby);
    static const ParticipatorViewModel* GetOwnerParticipator(const LobbyGameViewModel& lobby);
    static bool HasOwner(const LobbyGameViewModel& lobby) { return !lobby.OwnerId.IsEmpty(); }
    /// With the computer players and those who have not answered.
    static int32_t GetActiveParticipatorsCount(const LobbyGameViewModel& lobby);
    /// What it waits for, in the player's language.
    static std::string GetLobbyDescription(const LobbyGameViewModel& lobby, const Guid& userId);
    /// Below 0 when a is the newer one. One without a date is as new as now, which a sort takes once.
    static int32_t SortLobbiesByCreationDate(const LobbyGameViewModel& a, const LobbyGameViewModel& b, DateTime now);

private:
    void OnReceivedLobbyUpdate(const LobbyGameViewModel& lobby);
    void OnRefreshUser(const QuennoriaUserViewModel& user);
    bool Store(LobbyGameViewModel lobby);
    void Drop(const Guid& lobbyId);
    static void FinishUpdate();

    Task<ServerResponse<GetLobbyInvitationsViewModel>> updateTask;
    SmallMap<Guid, LobbyGameViewModel> cachedLobbies;
    std::set<Guid> heardOf; // of those that a listing has cleared away before its answer
    bool hasCachedLobbies = false;
    bool hasListed = false, hasEverListed = false;
};
