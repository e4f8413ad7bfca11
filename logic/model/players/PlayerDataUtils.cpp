/*
 * Turns what a match or the backend knows about somebody into a PlayerData. Backend records go
 * through the general GetPlayerData, which fills in identity, avatar, version and platform, and
 * the overload for each record then adds its own numbers. Seats of a match go through FromMatch,
 * unless a participant with the same account can supply more. Both ways start from NewProfile, and
 * the functions for lists apply the matching overload to each record in order.
 */
#include "logic/model/players/PlayerDataUtils.h"

#include "backend/records/Games.h"
#include "backend/records/Tournaments.h"
#include "backend/records/Users.h"
#include "logic/model/GameSettings.h"
#include "logic/model/GameStateSummary.h"

#include <algorithm>

using Type = PlayerData::Type;

namespace {

/// Nothing won or lost yet; the player's own entry is always there.
PlayerProfileState NewProfile(const Guid& id, const std::string& name)
{
    PlayerProfileState profile;
    profile.id = id;
    profile.name = name;
    profile.victories = profile.defeats = SmallMap<Guid, int32_t>{{id, 0}};
    return profile;
}

// A seat knows only whether the computer plays it, so the result is a Bot or Local, never a
// Player. Without an account, the empty Guid serves as identifier and as the key of the results.
PlayerData FromMatch(const std::optional<Guid>& account, const std::string& name, bool isComputer, int32_t handicap)
{
    PlayerData player;
    player.type = isComputer ? Type::Bot : Type::Local;
    player.profile = NewProfile(account.value_or(Guid()), name);
    player.botDifficulty = GameSettings::DifficultyFromHandicap(handicap);
    return player;
}

// A template, because the two tournament records have the same field names but are different
// types. The rating is not taken from them and stays 0.
template<class M> PlayerData FromMember(const M& member)
{
    PlayerData player = PlayerDataUtils::GetPlayerData(Type::Player, member.QuennoriaUserId, member.GetNameInternal(),
                                                       member.AvatarStateData, member.GameVersions);
    player.profile.numFriends = member.NumFriends.value_or(0);
    player.profile.numMultiplayerGames = member.NumMultiplayergames.value_or(0);
    return player;
}

// One key that is no identifier rejects the whole map. If two texts parse to the same identifier,
// the later count replaces the earlier one.
SmallMap<Guid, int32_t> ByIdentifier(const SmallMap<std::string, int32_t>& counts)
{
    SmallMap<Guid, int32_t> result;
    for (const auto& [text, count] : counts) {
        const std::optional<Guid> id = Guid::Parse(text);
        if (!id) throw ReadError("A user's results name somebody without an identifier");
        result[*id] = count;
    }
    return result;
}

// Makes the same test as ByIdentifier without throwing, so that a caller can decide beforehand. A
// missing map passes.
bool HasOnlyIdentifiers(const std::optional<SmallMap<std::string, int32_t>>& counts)
{
    return !counts ||
           std::all_of(counts->begin(), counts->end(), [](const auto& count) { return Guid::Parse(count.first).has_value(); });
}

// The result points into the given list and holds only as long as that list is unchanged. A seat
// without an account matches nobody, since an empty optional equals no identifier.
const ParticipatorViewModel* FindParticipant(const std::vector<ParticipatorViewModel>& participants,
                                             const std::optional<Guid>& account)
{
    const auto found = std::find_if(participants.begin(), participants.end(),
                                    [&](const auto& participant) { return participant.UserId == account; });
    return found == participants.end() ? nullptr : &*found;
}

// Gives one player per record, in the order of the records. An exception from make loses the whole
// list.
template<class L, class F> std::vector<PlayerData> FromAll(const L& records, F&& make)
{
    std::vector<PlayerData> players;
    for (const auto& record : records) players.push_back(make(record));
    return players;
}

} // namespace

PlayerData PlayerDataUtils::GetPlayerData(PlayerData::Type type, const Guid& id, const std::optional<std::string>& name,
                                          const std::optional<std::vector<uint8_t>>& avatar,
                                          const std::optional<std::vector<ClientGameVersionViewModel>>& versions)
{
    PlayerData player;
    player.type = type;
    player.profile = NewProfile(id, name.value_or(""));
    // Without bytes, or when they yield no face, the profile keeps its default avatar.
    if (avatar)
        if (const auto state = SerializationHelpers::FromByteArray<AvatarState>(*avatar))
            player.profile.avatarState.emplace(*state);
    // Without any known version this sets -1, in place of the 0 that a new profile starts with.
    player.profile.gameVersion = GetCurrentPlatformGameVersion(versions);
    player.profile.platform = GetPlatform(versions);
    return player;
}

PlayerData PlayerDataUtils::GetPlayerData(const QuennoriaUserViewModel& user)
{
    PlayerData player =
        GetPlayerData(Type::Player, user.QuennoriaId, user.GetNameInternal(), user.AvatarStateData, user.GameVersions);
    PlayerProfileState& profile = player.profile;
    profile.numFriends = user.NumFriends.value_or(0);
    profile.numGames = user.NumGames.value_or(0);
    profile.numMultiplayerGames = user.NumMultiplayergames.value_or(0);
    profile.multiplayerRating = user.Elo;
    // The map of the record replaces the one from NewProfile as a whole, so the player's own entry
    // of 0 remains only if the record has no map or names the player too. A bad key throws from
    // here.
    if (user.Victories) profile.victories = ByIdentifier(*user.Victories);
    if (user.Defeats) profile.defeats = ByIdentifier(*user.Defeats);
    return player;
}

PlayerData PlayerDataUtils::GetPlayerData(const QuennoriaFriendViewModel& friendship)
{
    // A copy, because the results may have to be dropped before the conversion.
    QuennoriaUserViewModel user = friendship.User.value();
    // One bad key in either map drops both, and the friend then shows the empty results of
    // NewProfile. Without this test ByIdentifier would throw, and FromAll would pass that on to
    // the caller.
    if (!HasOnlyIdentifiers(user.Victories) || !HasOnlyIdentifiers(user.Defeats)) // one such record must not cost the whole list
        user.Victories = user.Defeats = std::nullopt;
    PlayerData player = GetPlayerData(user);
    // The overload for users has set Player, so the type has to be corrected afterwards.
    player.type = Type::Friend;
    player.state = GetStateFromStatus(friendship.FriendshipStatus);
    return player;
}

// forceLocal changes nothing but the type; name, avatar and numbers come from the participant in
// both cases.
PlayerData PlayerDataUtils::GetPlayerData(const ParticipatorViewModel& participant, bool forceLocal)
{
    PlayerData player = GetPlayerData(forceLocal ? Type::Local : Type::Player, participant.UserId, participant.GetNameInternal(),
                                      participant.AvatarStateData, participant.GameVersion);
    player.profile.numFriends = participant.NumberOfFriends;
    player.profile.numMultiplayerGames = participant.NumberOfMultiplayerGames;
    player.profile.multiplayerRating = participant.MultiplayerRating;
    return player;
}

PlayerData PlayerDataUtils::GetPlayerData(const TournamentTopMemberViewModel& member) { return FromMember(member); }

PlayerData PlayerDataUtils::GetPlayerData(const TournamentMemberViewModel& member) { return FromMember(member); }

PlayerData PlayerDataUtils::GetPlayerData(const PlayerState& player)
{
    return FromMatch(player.AccountId, player.UserName, player.AutoPlay, player.handicap);
}

PlayerData PlayerDataUtils::GetPlayerData(const GamePlayerSummary& player)
{
    return FromMatch(player.QuennoriaId, player.UserName, player.AutoPlay, player.Handicap);
}

PlayerData PlayerDataUtils::GetPlayerData(const GamePlayerSummary& player, const std::vector<ParticipatorViewModel>& participants,
                                          GameType type)
{
    const ParticipatorViewModel* participant = FindParticipant(participants, player.QuennoriaId);
    const bool isAtOneDevice = type == GameType::PassAndPlay;
    // At a shared device a computer player keeps the data of its seat even if a participant has
    // its account, since the participant would turn it into a Local. In other games a participant
    // that is found always wins, and the result is a Player.
    if (!participant || (isAtOneDevice && player.AutoPlay)) return GetPlayerData(player);
    return GetPlayerData(*participant, isAtOneDevice);
}

std::vector<PlayerData> PlayerDataUtils::PlayerDataFromPlayerStates(const PlayerList& players,
                                                                    const std::vector<ParticipatorViewModel>& participants)
{
    return FromAll(players, [&](const PlayerState& player) {
        const ParticipatorViewModel* participant = FindParticipant(participants, player.AccountId);
        // No game type is known here, so a participant becomes a Player in every case. Only seats
        // without one go by AutoPlay and become Bot or Local.
        return participant ? GetPlayerData(*participant, false) : GetPlayerData(player);
    });
}

std::vector<PlayerData> PlayerDataUtils::PlayerDataFromGamePlayerSummaries(const std::vector<GamePlayerSummary>& players,
                                                                           const std::vector<ParticipatorViewModel>& participants,
                                                                           GameType type)
{
    return FromAll(players, [&](const auto& player) { return GetPlayerData(player, participants, type); });
}

std::vector<PlayerData> PlayerDataUtils::PlayerDataFromFriendViewModels(const std::vector<QuennoriaFriendViewModel>& friends)
{
    // Goes through the overload for friendships, which drops unreadable results instead of
    // throwing.
    return FromAll(friends, [](const auto& friendship) { return GetPlayerData(friendship); });
}

std::vector<PlayerData>
PlayerDataUtils::PlayerDataFromParticipatorViewModels(const std::vector<ParticipatorViewModel>& participants)
{
    return FromAll(participants, [](const auto& participant) { return GetPlayerData(participant, false); });
}

std::vector<PlayerData>
PlayerDataUtils::PlayerDataFromTournamentTopMemberViewModel(const std::vector<TournamentTopMemberViewModel>& members)
{
    return FromAll(members, [](const auto& member) { return GetPlayerData(member); });
}

std::vector<PlayerData>
PlayerDataUtils::PlayerDataFromTournamentTopMemberViewModel(const std::vector<TournamentMemberViewModel>& members)
{
    return FromAll(members, [](const auto& member) { return GetPlayerData(member); });
}

// Translates by name, because a cast of the number would give a wrong state. A status whose name
// has no counterpart becomes None, so renaming an entry in just one of the enumerations loses its
// translation without an error.
PlayerData::State PlayerDataUtils::GetStateFromStatus(FriendshipStatus status)
{
    // The two enumerations have the same names and other numbers.
    const EnumNames::Entry* state = NamesOf<PlayerData::State>().Find(EnumText(status));
    return state ? static_cast<PlayerData::State>(state->value) : PlayerData::State::None;
}

int32_t PlayerDataUtils::GetCurrentPlatformGameVersion(const std::optional<std::vector<ClientGameVersionViewModel>>& versions)
{
    // Takes the highest over all entries, whatever their platform: 104, 110 and 107 give 110. An
    // empty list gives -1 just as a missing one does.
    int32_t newest = -1;
    if (versions)
        for (const ClientGameVersionViewModel& version : *versions) newest = std::max(newest, version.GameVersion);
    return newest;
}

Platform PlayerDataUtils::GetPlatform(const std::optional<std::vector<ClientGameVersionViewModel>>& versions)
{
    // The first entry decides, not the one with the newest version, so the platform and the
    // version of a profile can come from different devices.
    return versions && !versions->empty() ? versions->front().Platform : Platform::Unknown;
}
