#pragma once

#include "backend/records/Operations.h"
#include "logic/data/TribeData.h"

struct GameSettings;
struct PlayerData;

/// What the server is asked for when the settings are those of an online match.
namespace SetupRequests {

/// The other seats are those of a match at this device. Online, computer players are added in the lobby.
bool IsInvited(const PlayerData& seat);
/// Its room is what the map holds, whatever the number of seats that are taken.
CreateLobbyBindingModel Lobby(const GameSettings& settings, TribeData::Type tribe, SkinType skin,
                              const std::vector<TribeData::Type>& disabledTribes);
SubmitMatchmakingBindingModel Search(const GameSettings& settings);

} // namespace SetupRequests
