#pragma once

#include "logic/model/players/PlayerProfileState.h"

/// The people who share this device: profiles that a game at one device offers for its seats.
struct HotseatProfilesState {
    static constexpr int32_t PLAYER_COUNT = 16;

    std::vector<PlayerProfileState> players;

    static HotseatProfilesState CreateRandom(int32_t avatarVersion, int32_t seed);
    static PlayerProfileState CreateRandomPlayerProfileState(int32_t index, int32_t avatarVersion, int32_t seed);

    void Serialize(ByteWriter& writer, int32_t version) const;
    void Deserialize(ByteReader& reader, int32_t version);

    FIELDS_OF(HotseatProfilesState, players)
};
