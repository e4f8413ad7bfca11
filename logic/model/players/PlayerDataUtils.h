#pragma once

#include "backend/records/Highscores.h"
#include "logic/model/players/PlayerData.h"
#include "logic/model/players/PlayerState.h"

struct GamePlayerSummary;
struct ParticipatorViewModel;
struct QuennoriaFriendViewModel;
struct QuennoriaUserViewModel;
struct TournamentMemberViewModel;
struct TournamentTopMemberViewModel;

/// Makes the players that screens show out of what a match or the backend knows about them.
namespace PlayerDataUtils {

PlayerData GetPlayerData(const QuennoriaUserViewModel& user);
PlayerData GetPlayerData(const QuennoriaFriendViewModel& friendship);
PlayerData GetPlayerData(const ParticipatorViewModel& participant, bool forceLocal);
PlayerData GetPlayerData(const TournamentTopMemberViewModel& member);
PlayerData GetPlayerData(const TournamentMemberViewModel& member);
PlayerData GetPlayerData(const PlayerState& player);
PlayerData GetPlayerData(const GamePlayerSummary& player);
/// As the participant with that account, if there is one. At a shared device, people are local and computer players stay bots.
PlayerData GetPlayerData(const GamePlayerSummary& player, const std::vector<ParticipatorViewModel>& participants, GameType type);

/// An account as far as every list of the backend knows it.
PlayerData GetPlayerData(PlayerData::Type type, const Guid& id, const std::optional<std::string>& name,
                         const std::optional<std::vector<uint8_t>>& avatar,
                         const std::optional<std::vector<ClientGameVersionViewModel>>& versions);
template<IHighscoreData T> PlayerData GetPlayerData(const T& entry)
{
    return GetPlayerData(PlayerData::Type::Player, Guid(entry.QuennoriaUserId), entry.GetNameInternal(), entry.AvatarStateData,
                         entry.GameVersions);
}

std::vector<PlayerData> PlayerDataFromPlayerStates(const PlayerList& players,
                                                   const std::vector<ParticipatorViewModel>& participants);
std::vector<PlayerData> PlayerDataFromGamePlayerSummaries(const std::vector<GamePlayerSummary>& players,
                                                          const std::vector<ParticipatorViewModel>& participants, GameType type);
std::vector<PlayerData> PlayerDataFromFriendViewModels(const std::vector<QuennoriaFriendViewModel>& friends);
std::vector<PlayerData> PlayerDataFromParticipatorViewModels(const std::vector<ParticipatorViewModel>& participants);
std::vector<PlayerData> PlayerDataFromTournamentTopMemberViewModel(const std::vector<TournamentTopMemberViewModel>& members);
std::vector<PlayerData> PlayerDataFromTournamentTopMemberViewModel(const std::vector<TournamentMemberViewModel>& members);

PlayerData::State GetStateFromStatus(FriendshipStatus status);
/// The newest that any of the devices runs; -1 when none is known.
int32_t GetCurrentPlatformGameVersion(const std::optional<std::vector<ClientGameVersionViewModel>>& versions);
Platform GetPlatform(const std::optional<std::vector<ClientGameVersionViewModel>>& versions);

} // namespace PlayerDataUtils
