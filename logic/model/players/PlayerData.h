#pragma once

#include "backend/records/Enumerations.h"
#include "logic/data/TribeData.h"
#include "logic/model/players/PlayerProfileState.h"

/// A player as seen outside the map: a seat in the set-up of a match or in a lobby, a friend, a line of a highscore.
/// PlayerDataUtils makes them.
struct PlayerData {
    /// Local is a person at this device, Player one somewhere else.
    NESTED_ENUMERATION(Type, int32_t, None = 0, Bot = 1, Local = 2, Friend = 3, Player = 4);
    /// What the player is to the user.
    NESTED_ENUMERATION(State, int32_t, None = 0, IsYou = 1, Accepted = 2, SentRequest = 3, ReceivedRequest = 4, Rejected = 5);

    Type type = Type::None;
    State state = State::None;
    bool knownTribe = false; // chosen or revealed
    TribeData::Type tribe = TribeData::Type::None;
    TribeData::Type tribeMix = TribeData::Type::None;
    BotDifficulty botDifficulty = BotDifficulty::Easy;
    SkinType skinType = SkinType::Default;
    PlayerProfileState profile;
    std::string defaultName; // for a profile without name

    const std::string& GetNameInternal() const { return profile.name.empty() ? defaultName : profile.name; }

    FIELDS_OF(PlayerData, type, state, knownTribe, tribe, tribeMix, botDifficulty, skinType, profile, defaultName)
};
