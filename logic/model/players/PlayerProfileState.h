#pragma once

#include "backend/records/Platform.h"
#include "base/Guid.h"
#include "logic/model/players/AvatarState.h"
#include "logic/model/support/Held.h"

#include <optional>

/// What is known about a player who is shown somewhere. Copies share the avatar and have maps of their own.
struct PlayerProfileState {
    Guid id;
    std::string name;
    Held<AvatarState> avatarState;
    int32_t numGames = 0;
    int32_t numMultiplayerGames = 0;
    int32_t numFriends = 0;
    int32_t gameVersion = 0; // the newest that the player's devices run; −1 is unknown
    int32_t multiplayerRating = 0;
    enum Platform platform = Platform::Unknown;
    std::optional<SmallMap<Guid, int32_t>> victories; // games won, by opponent
    std::optional<SmallMap<Guid, int32_t>> defeats;

    /// Only id, name and avatar are stored, on the device on which several people play.
    void Serialize(ByteWriter& writer, int32_t version) const;
    void Deserialize(ByteReader& reader, int32_t version);

    FIELDS_OF(PlayerProfileState, id, name, avatarState, numGames, numMultiplayerGames, numFriends, gameVersion,
              multiplayerRating, platform, victories, defeats)
};
