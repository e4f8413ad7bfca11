#pragma once

#include "backend/records/Operations.h"
#include "logic/data/TribeData.h"

struct GameSettings;

/// What the server is asked for when the settings are those of an online match.
namespace SetupRequests {

/// Its room is what the map holds, whatever the number of seats that are taken.
CreateLobbyBindingModel Lobby(const GameSettings& settings, TribeData::Type tribe, SkinType skin,
                              const std::vector<TribeData::Type>& disabledTribes);
SubmitMatchmakingBindingModel Search(const GameSettings& settings);

} // namespace SetupRequests
