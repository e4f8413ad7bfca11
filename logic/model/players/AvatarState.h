#pragma once

#include "base/Bytes.h"
#include "logic/data/AvatarData.h"

/// One layer of a face: a part of the catalogue and its colour.
struct AvatarPartState {
    AvatarPart::Type id = AvatarPart::Type::None;
    int32_t color = 0;

    std::string ToString() const;

    friend bool operator==(const AvatarPartState&, const AvatarPartState&) = default;
    FIELDS_OF(AvatarPartState, id, color)
};

/// The face that a player has put together. It travels as a few bytes; AvatarExtensions makes faces from the catalogue.
struct AvatarState {
    AvatarPartState layer0; // head
    AvatarPartState layer1; // mouth
    AvatarPartState layer2; // eyes
    AvatarPartState layer3; // hat
    AvatarPartState layer4; // facial hair

    void Serialize(ByteWriter& writer, int32_t version) const;
    void Deserialize(ByteReader& reader, int32_t version);
    std::string ToString() const;

    // Faces for developers' tools, made without the catalogue.
    static AvatarState GetRandomAvatar();
    static AvatarPart::Type GetRandomPart(AvatarPart::Type min, AvatarPart::Type max);
    static std::vector<uint8_t> GetRandomAvatarByteArray();

    friend bool operator==(const AvatarState&, const AvatarState&) = default;
    FIELDS_OF(AvatarState, layer0, layer1, layer2, layer3, layer4)
};
