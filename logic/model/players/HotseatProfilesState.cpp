/*
 * Makes, stores and reads the profiles of the people at one device. The identifier of a profile
 * follows from its place in the list, both when it is made and when it is read, so the two agree
 * after either.
 */
#include "logic/model/players/HotseatProfilesState.h"

#include "base/Format.h"
#include "logic/model/players/AvatarExtensions.h"

namespace {

/// Profiles at one device have no account; their identifiers tell the places.
Guid IdOfPlace(size_t place) { return *Guid::Parse(Format("{0:X8}-0001-0000-0000-000000000000", place)); }

// Goes to ReadCount as the least size of one profile, 82 bytes in all. It has to follow any change
// in what PlayerProfileState::Serialize writes.
constexpr size_t LEAST_PROFILE_BYTES = 37 + 1 + 44; // identifier, empty name, avatar

} // namespace

HotseatProfilesState HotseatProfilesState::CreateRandom(int32_t avatarVersion, int32_t seed)
{
    HotseatProfilesState state;
    for (int32_t i = 0; i < PLAYER_COUNT; ++i) state.players.push_back(CreateRandomPlayerProfileState(i, avatarVersion, seed));
    return state;
}

PlayerProfileState HotseatProfilesState::CreateRandomPlayerProfileState(int32_t index, int32_t avatarVersion, int32_t seed)
{
    PlayerProfileState profile;
    profile.id = IdOfPlace(static_cast<size_t>(index));
    // Each place has a seed of its own: with seed 100, place 3 uses 103 and can be made again
    // without the others.
    profile.avatarState = MakeHeld<AvatarState>(AvatarExtensions::CreateRandomState(avatarVersion, seed + index));
    return profile;
}

void HotseatProfilesState::Serialize(ByteWriter& writer, int32_t version) const
{
    writer.WriteCount<int32_t>(players.size());
    for (const PlayerProfileState& player : players) player.Serialize(writer, version);
}

void HotseatProfilesState::Deserialize(ByteReader& reader, int32_t version)
{
    players.clear();
    for (size_t left = reader.ReadCount<int32_t>(LEAST_PROFILE_BYTES); left > 0; --left) {
        PlayerProfileState& player = players.emplace_back();
        player.Deserialize(reader, version);
        // This has to come after Deserialize, which overwrites the identifier. A stored identifier
        // that cannot be parsed still ends the reading with an error.
        player.id = IdOfPlace(players.size() - 1); // whatever was stored
    }
}
