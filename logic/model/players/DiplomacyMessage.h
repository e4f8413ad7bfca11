#pragma once

#include "logic/model/bytes/RecordBytes.h"

ENUMERATION(DiplomacyMessageType, int32_t, None = 0, PeaceRequest = 1, EstablishEmbassy = 5);

/// A message that a player has received and not yet handled.
struct DiplomacyMessage {
    DiplomacyMessageType Type = DiplomacyMessageType::None;
    uint8_t Sender = 0;

    FIELDS_OF(DiplomacyMessage, Type | As<uint8_t>(), Sender)
};
