/*
 * Stores the identifier, name and avatar of a profile and reads them back in the same order, which
 * both methods have to keep.
 */
#include "logic/model/players/PlayerProfileState.h"

void PlayerProfileState::Serialize(ByteWriter& writer, int32_t version) const
{
    writer.WriteText(id.ToString());
    writer.WriteText(name);
    avatarState->Serialize(writer, version);
}

void PlayerProfileState::Deserialize(ByteReader& reader, int32_t version)
{
    const std::optional<Guid> read = Guid::Parse(reader.ReadText());
    if (!read) throw ReadError("A profile has no identifier");
    id = *read;
    name = reader.ReadText();
    // Copies of a profile share their avatar, so a new one is made before reading; otherwise the
    // copies would change too.
    avatarState = MakeHeld<AvatarState>();
    avatarState->Deserialize(reader, version);
}
