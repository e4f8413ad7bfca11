/*
 * Stores a face as one block of bytes, reads it back, and makes random faces from fixed ranges of
 * part identifiers.
 */
#include "logic/model/players/AvatarState.h"

#include "base/Format.h"
#include "base/SubtractiveRandom.h"
#include "logic/model/bytes/RecordBytes.h"

std::string AvatarPartState::ToString() const { return Format("AvatarPartState: id {0}, color {1}", id, color); }

void AvatarState::Serialize(ByteWriter& writer, int32_t version) const
{
    // The block sets the bounds within which Deserialize reads, so what follows the face is found
    // even when the fields differ in length.
    writer.WriteBlock([&] { WriteFields(writer, *this, version); });
}

void AvatarState::Deserialize(ByteReader& reader, int32_t version)
{
    ByteReader block = reader.ReadBlock(); // a newer writer's may be longer
    ReadFields(block, *this, version);
}

std::string AvatarState::ToString() const
{
    // The words do not follow the numbers of the layers: the hat is layer3 and the mouth layer1.
    return Format("AvatarState: head {0}, hat {1}, eyes {2}, facialhair {3}, mouth {4}", layer0, layer3, layer2, layer4, layer1);
}

AvatarState AvatarState::GetRandomAvatar()
{
    using enum AvatarPart::Type;
    // Only the identifiers are given, so each colour stays 0, and the head is the same every time.
    return {{Part1Layer0},
            {GetRandomPart(Part1Layer1, Part6Layer1)},
            {GetRandomPart(Part1Layer2, Part9Layer2)},
            {GetRandomPart(Part1Layer3, Part7Layer3)},
            {GetRandomPart(Part1Layer4, Part17Layer4)}};
}

AvatarPart::Type AvatarState::GetRandomPart(AvatarPart::Type min, AvatarPart::Type max)
{
    // Next leaves out its upper bound, so the 1 lets max itself come up. The parts from min to max
    // must have consecutive numbers.
    return static_cast<AvatarPart::Type>(SubtractiveRandom().Next(static_cast<int32_t>(min), static_cast<int32_t>(max) + 1));
}

std::vector<uint8_t> AvatarState::GetRandomAvatarByteArray() { return SerializationHelpers::ToByteArray(GetRandomAvatar(), -1); }
