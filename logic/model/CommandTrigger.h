#pragma once

#include "logic/model/bytes/RecordBytes.h"
#include "logic/model/map/WorldCoordinates.h"

ENUMERATION(CommandTriggerType, int32_t, None = 0, CityLevelUp = 1, PeaceRequest = 2);

/// A decision that a player owes before the match goes on: a reward to pick for a city, a request for peace to answer.
struct CommandTrigger {
    uint8_t playerId = 0;
    uint8_t opponentId = 0; // who asks for peace
    CommandTriggerType type = CommandTriggerType::None;
    WorldCoordinates coordinates; // of the city

    FIELDS_OF(CommandTrigger, playerId, type | As<uint16_t>(), coordinates, opponentId | Since{VersionManager::DIPLOMACY_VERSION})
};
