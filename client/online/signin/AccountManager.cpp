/*
 * Keeps in memory who the player is, who the friends are and which of them are there, and answers
 * the screens from that. A user record comes in through CacheUserProfileData, which hands it to
 * the token, the disk, the seat and the listeners; friend lists come in through UpdateFriends, and
 * what players are doing through UpdatePlayersStatuses. The typed name lies in the preferences
 * beside a count of its changes, and that count, held against the one noted for a server, decides
 * whether the name here or the account's own holds at a sign-in.
 */
#include "client/online/signin/AccountManager.h"

#include "client/core/GameManager.h"
#include "client/core/events/BackendEvents.h"
#include "client/core/events/GameEvents.h"
#include "client/core/seams/IMatchView.h"
#include "client/core/seams/Seam.h"
#include "client/core/settings/Config.h"
#include "client/core/settings/SystemManager.h"
#include "client/core/storage/CacheManager.h"
#include "client/core/storage/Paths.h"
#include "client/online/connection/QuennoriaBackendAdapter.h"
#include "client/online/lists/LobbyManager.h"
#include "client/online/lists/RemoteGameDataManager.h"
#include "client/online/signin/PlatformServices.h"
#include "client/online/signin/TeslaArcadePlatform.h"
#include "client/ui/text/PlayerNames.h"
#include "logic/model/players/PlayerDataUtils.h"
#include "stage/system/Preferences.h"

#include <map>

namespace AccountManager {

static constexpr const char *ALIAS_KEY = "playerAlias", *ALIAS_CHANGES_KEY = "playerAliasChanges";

// What this run has learned so far. hasReadUser tells a record that was not looked for yet from
// one that is not there, currentPlayerData is made from UserModel and must be made anew when that
// changes, and friends and friendViewModels are two forms of one list that UpdateFriends sets
// together.
static struct Known {
    bool hasReadUser = false;
    std::optional<QuennoriaUserViewModel> lastUser; // as it is on the disk
    std::optional<PlayerData> currentPlayerData;
    std::optional<ServerResponseList<QuennoriaFriendViewModel>> friendsErrorResponse;
    std::optional<std::vector<QuennoriaFriendViewModel>> friendViewModels;
    Friends friends;
    std::map<std::string, PlayerStatus> playersStatuses;
} known;

static QuennoriaBackendAdapter& Backend() { return QuennoriaBackendAdapter::Instance(); }

/// Also when the token has run out.
static QuennoriaUserViewModel* UserOfToken()
{
    std::optional<QuennoriaToken>& token = Backend().ClientUserData;
    return token && token->User ? &*token->User : nullptr;
}

void Forget()
{
    known = {};
    Paths::account = Guid();
    TeslaArcadePlatform::Forget();
}

// ---- The player

static std::optional<QuennoriaUserViewModel>& LastUser()
{
    // The exchange gives the old flag and sets it, so the disk is read once, even when it has no
    // record.
    if (!std::exchange(known.hasReadUser, true)) known.lastUser = CacheManager::GetCachedUserViewModel();
    return known.lastUser;
}

const QuennoriaUserViewModel* UserModel()
{
    // A valid token decides alone: without a user in it the answer is null, even if the disk has a
    // record.
    if (Backend().IsAuthenticated()) return UserOfToken();
    return LastUser() ? &*LastUser() : nullptr;
}

// Asks the token and not UserModel, so a record that is only on the disk gives no id, while a
// token that has run out still does.
Guid PlayerAccountId() { return UserOfToken() ? UserOfToken()->QuennoriaId : Guid(); }

void UpdateCurrentPlayerData()
{
    known.currentPlayerData.reset();
    if (!UserModel()) return;
    known.currentPlayerData = PlayerDataUtils::GetPlayerData(*UserModel());
    known.currentPlayerData->state = PlayerData::State::IsYou;
}

const PlayerData* CurrentPlayerData()
{
    if (!known.currentPlayerData) UpdateCurrentPlayerData();
    return known.currentPlayerData ? &*known.currentPlayerData : nullptr;
}

const AvatarState* GetAvatarState() { return CurrentPlayerData() ? CurrentPlayerData()->profile.avatarState.TryGet() : nullptr; }

void SetAvatarData(std::vector<uint8_t> avatar)
{
    if (!UserModel()) throw std::logic_error("There is nobody whose face that could be");
    // A copy, since UserModel points into the very record that CacheUserProfileData will
    // overwrite.
    QuennoriaUserViewModel user = *UserModel();
    user.AvatarStateData = std::move(avatar);
    CacheUserProfileData(std::move(user));
}

std::string AliasInternal() { return CurrentPlayerData() ? CurrentPlayerData()->GetNameInternal() : GetFallbackName(); }

std::string Alias()
{
    if (CurrentPlayerData()) return PlayerDataExtensions::GetPresentableName(*CurrentPlayerData());
    return PlayerDataExtensions::GetPresentableName({.type = PlayerData::Type::Local, .defaultName = GetFallbackName()});
}

/// How many of the changes the server of this run had heard of at the last sign-in there.
static std::string ToldChangesKey() { return Format("{0}Told {1}", ALIAS_CHANGES_KEY, Backend().BackendUri.value().Authority()); }

Task<> SetAlias(const std::string& alias)
{
    if (Preferences::GetText(ALIAS_KEY) == alias) return {};
    Preferences::SetText(ALIAS_KEY, alias);
    // The count before this change is what the server is taken to know. With 2 changes and no note
    // for it, told becomes 2 and the count 3, so HasNewName finds a difference and the new name
    // goes out.
    const int32_t changes = Preferences::GetInt(ALIAS_CHANGES_KEY);
    if (Backend().BackendUri && UserModel() && !Preferences::Has(ToldChangesKey()))
        Preferences::SetInt(ToldChangesKey(), changes); // an older version has signed in without counting
    Preferences::SetInt(ALIAS_CHANGES_KEY, changes + 1);
    Preferences::Save();
    return Backend().LoginAgain();
}

// Without a note for this server no name is new, whatever the count says. Needs a BackendUri, from
// which the key is made.
static bool HasNewName()
{
    const std::string told = ToldChangesKey();
    return Preferences::Has(told) && Preferences::GetInt(told) != Preferences::GetInt(ALIAS_CHANGES_KEY);
}

NameOfTicket GetNameOfTicket()
{
    return {(HasNewName() ? "" : "\n") + GetFallbackName(), Preferences::GetInt(ALIAS_CHANGES_KEY)};
}

void OnNameArrived(const NameOfTicket& name)
{
    // The count that the ticket carried, not the present one. If the ticket left with 3 and the
    // player has changed the name since, 3 is noted against 4 and the newer name still goes out
    // next time.
    Preferences::SetInt(ToldChangesKey(), name.change);
    Preferences::Save();
}

/// Another computer may have given the account another name.
static void TakeNameOf(const QuennoriaUserViewModel& user)
{
    const std::string alias = user.Alias.value_or("");
    if (!SystemManager::IsSteam() || alias.empty() || alias == Config::playerName.defaultValue || HasNewName()) return;
    // The count of changes stays as it is, since a name that came from the server need not be told
    // to it.
    Preferences::SetText(ALIAS_KEY, alias);
    Preferences::Save();
}

std::string GetFallbackName()
{
    if (SystemManager::IsAndroid())
        if (const auto name = PlatformServices::PlayGames().LocalUserName()) return *name;
    if (const std::string alias = Preferences::GetText(ALIAS_KEY); !alias.empty()) return alias;
    const QuennoriaUserViewModel* const user = UserModel(); // a start under another name renames nobody
    return user && user->Alias && !user->Alias->empty() ? *user->Alias : Config::playerName.Value();
}

bool HasChosenName() { return GetFallbackName() != Config::playerName.defaultValue; }

const std::optional<std::vector<uint8_t>>& LastFace()
{
    // Static, because a reference to it is handed out.
    static const std::optional<std::vector<uint8_t>> NONE;
    return LastUser() ? LastUser()->AvatarStateData : NONE;
}

void CacheUserProfileData(QuennoriaUserViewModel user)
{
    // The token comes first, as FollowAccount takes the account's id from it.
    if (Backend().ClientUserData) Backend().ClientUserData->User = user;
    FollowAccount();
    // Only the copy that is kept as the last user gets the old face; the token and the listeners
    // have the record as it came.
    QuennoriaUserViewModel last = user;
    if (!last.AvatarStateData && SystemManager::IsSteam()) last.AvatarStateData = LastFace(); // until the account has its own
    LastUser() = last;
    CacheManager::CacheUserProfileData(last);
    if (Backend().BackendUri) TakeNameOf(user);
    // Before the event, so that listeners who ask for CurrentPlayerData see the new seat.
    UpdateCurrentPlayerData();
    BackendEvents::OnRefreshUser.Raise(user);
}

void FollowAccount()
{
    Paths::account = PlayerAccountId();
    if (!Paths::account.IsEmpty()) Paths::GetUserDirectory(); // from now on it is the one that was used last
}

// ---- Friends

bool HasLoadedFriends() { return known.friendViewModels.has_value(); }

// A forced fetch that fails gives false even if an older list is there, so callers then answer
// with nobody, although that list stays in memory.
static Task<bool> KnowFriends(bool forceUpdate)
{
    if (HasLoadedFriends() && !forceUpdate) co_return true;
    co_return co_await TryGetFriendsFromServer(forceUpdate);
}

Task<bool> TryGetFriendsFromServer(bool forceUpdate)
{
    // Without a connection an unforced call gives up here and leaves no error behind; a forced one
    // asks all the same.
    if (!Backend().IsConnected() && !forceUpdate) co_return false;
    ServerResponseList<QuennoriaFriendViewModel> response = co_await Backend().GetFriends();
    if (!response.Success) {
        known.friendsErrorResponse = std::move(response);
        co_return false;
    }
    UpdateFriends(std::move(response.Data).value_or(std::vector<QuennoriaFriendViewModel>()));
    co_return true;
}

Task<Friends> GetFriends(bool forceUpdate)
{
    const bool areKnown = co_await KnowFriends(forceUpdate);
    co_return areKnown ? known.friends : Friends();
}

Task<std::vector<QuennoriaFriendViewModel>> GetFriendViewModels(bool forceUpdate)
{
    const bool areKnown = co_await KnowFriends(forceUpdate);
    co_return areKnown ? *known.friendViewModels : std::vector<QuennoriaFriendViewModel>();
}

Task<bool> IsFriend(Guid userId, bool forceUpdate)
{
    const bool areKnown = co_await KnowFriends(forceUpdate);
    co_return known.friends.Contains(userId) && areKnown;
}

Task<std::optional<PlayerData>> GetFriendPlayerDataWithId(std::optional<Guid> userId, bool forceUpdate)
{
    if (!userId) co_return std::nullopt;
    const bool isFriend = co_await IsFriend(*userId, forceUpdate);
    co_return isFriend ? std::optional(known.friends.At(*userId)) : std::nullopt;
}

Task<std::optional<QuennoriaFriendViewModel>> GetFriendViewModelWithId(std::optional<Guid> userId)
{
    if (!userId) co_return std::nullopt;
    const std::vector<QuennoriaFriendViewModel> friends = co_await GetFriendViewModels(false);
    const QuennoriaFriendViewModel* const found = GetFriendViewModelWithId(userId, friends);
    co_return found ? std::optional(*found) : std::nullopt;
}

const QuennoriaFriendViewModel* GetFriendViewModelWithId(std::optional<Guid> userId,
                                                         const std::vector<QuennoriaFriendViewModel>& friends)
{
    // Entries without a user are passed over, and a missing userId matches nobody. The result
    // points into the given list and lives no longer than it.
    const auto found =
        std::ranges::find_if(friends, [&](const auto& one) { return one.User && one.User->QuennoriaId == userId; });
    return found == friends.end() ? nullptr : &*found;
}

const ServerResponseList<QuennoriaFriendViewModel>* GetFriendErrorResponse()
{
    return known.friendsErrorResponse ? &*known.friendsErrorResponse : nullptr;
}

Platform GetPreloadedFriendPlatform(std::optional<Guid> userId)
{
    // Asks no server; Unknown can also mean that there is no list yet or nobody with that id.
    // found->User is there, as the search passes over entries without one.
    const auto* const found = HasLoadedFriends() ? GetFriendViewModelWithId(userId, *known.friendViewModels) : nullptr;
    return found ? PlayerDataUtils::GetPlatform(found->User->GameVersions) : Platform::Unknown;
}

// Only for when the list is loaded: it is read here without a check.
static int32_t CountFriendships(FriendshipStatus status)
{
    return static_cast<int32_t>(std::ranges::count(*known.friendViewModels, status, &QuennoriaFriendViewModel::FriendshipStatus));
}

int32_t GetFriendCount()
{
    if (HasLoadedFriends()) return CountFriendships(FriendshipStatus::Accepted);
    return UserModel() ? UserModel()->NumFriends.value_or(0) : 0;
}

Task<int32_t> GetFriendRequestCount()
{
    const bool areKnown = co_await KnowFriends(false);
    co_return areKnown ? CountFriendships(FriendshipStatus::ReceivedRequest) : 0;
}

void UpdateFriends(std::vector<QuennoriaFriendViewModel> friends)
{
    known.friendsErrorResponse.reset();
    known.friendViewModels = friends;
    known.friends.Clear();
    for (const PlayerData& one : PlayerDataUtils::PlayerDataFromFriendViewModels(friends)) known.friends[one.profile.id] = one;
    BackendEvents::OnRefreshFriends.Raise(friends);
    // Nobody waits for this; the statuses come later with an event of their own.
    RefreshFriendsStatuses();
}

void UpdateFriend(const QuennoriaUserViewModel& user)
{
    PlayerData* const seat = known.friends.Find(user.QuennoriaId);
    if (!seat) return;
    // The new seat is made from the user alone, so the friendship must be carried over from the
    // old one.
    const PlayerData::State friendship = seat->state;
    *seat = PlayerDataUtils::GetPlayerData(QuennoriaFriendViewModel{.User = user});
    seat->state = friendship;
    const std::vector<QuennoriaFriendViewModel> friends = *known.friendViewModels;
    BackendEvents::OnRefreshFriends.Raise(friends);
}

// ---- Who is there

static Task<> FetchStatuses(BackendAdapter& backend)
{
    const ServerResponse<PlayersStatusesResponse> response = co_await backend.GetFriendsStatuses();
    if (response.Success && response.Data && response.Data->Statuses) UpdatePlayersStatuses(*response.Data->Statuses);
}

Task<> RefreshFriendsStatuses() { return FetchStatuses(Backend()); }

void UpdatePlayerStatus(const std::string& userId, const PlayerStatus& status) { UpdatePlayersStatuses({{userId, status}}); }

void UpdatePlayersStatuses(const SmallMap<std::string, PlayerStatus>& statuses)
{
    // Merged into what is known: whoever is not named here keeps the last status.
    for (const auto& [userId, status] : statuses) known.playersStatuses[userId] = status;
    BackendEvents::OnPlayersStatusesUpdated.Raise();
}

void ForgetStrangersStatuses()
{
    if (!HasLoadedFriends()) return;
    // Only accepted friends stay, so whoever has merely sent or received a request goes too.
    std::erase_if(known.playersStatuses, [](const auto& entry) {
        const PlayerData* const person = known.friends.Find(Guid::Parse(entry.first));
        return !person || person->state != PlayerData::State::Accepted;
    });
    BackendEvents::OnPlayersStatusesUpdated.Raise();
}

static PlayerStatus StatusOf(const std::string& userId)
{
    const auto found = known.playersStatuses.find(userId);
    return found == known.playersStatuses.end() ? PlayerStatus() : found->second;
}

bool IsPlayerOnline(std::optional<Guid> userId)
{
    // While nobody is signed in PlayerAccountId is empty, and without the test for that an empty
    // id would pass for the player's own.
    if (userId && !userId->IsEmpty() && userId == PlayerAccountId()) return Backend().IsConnected(); // nobody is told of that
    return userId && StatusOf(userId->ToString()).PlayerOnlineStatus != PlayerOnlineStatus::Offline;
}

bool IsPlayerPlayingCurrentGame(const std::string& userId)
{
    const PlayerStatus status = StatusOf(userId);
    return GameManager::OnlineClient() && status.PlayerOnlineStatus == PlayerOnlineStatus::PlayingGame &&
           status.GameId == Seam<IMatchView>::Get().GameId();
}

void UpdateActionableGamesCount()
{
    const RemoteGameDataManager& games = GameManager::GetRemoteGameDataManager();
    const LobbyManager& lobbies = GameManager::GetLobbyManager();
    // Until both lists are there the old count stays. With 2 matches listed and 1 lobby still to
    // come, the badge would say 2 and then jump to 3.
    if (!games.HasListed() || !lobbies.HasListed()) return;
    GameManager::SetActionableGamesCount(games.GetActionableGameCount() + lobbies.GetActionableLobbyCount());
    GameEvents::OnRefreshBadges.Raise();
}

} // namespace AccountManager
