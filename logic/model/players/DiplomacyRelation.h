#pragma once

#include "logic/model/bytes/RecordBytes.h"

ENUMERATION(DiplomacyRelationState, int32_t, Neutral = 0, Peace = 1, War = 2, BrokenPeace = 3);

/// What a player has with one other player.
struct DiplomacyRelation {
    static constexpr int32_t DEFAULT_TURN = -100; // it has never happened

    DiplomacyRelationState State = DiplomacyRelationState::Neutral;
    int32_t LastAttackTurn = DEFAULT_TURN; // on the other player
    int32_t EmbassyLevel = 0;              // of the other player, in this player's capital; 0 is none
    int32_t LastPeaceBrokenTurn = DEFAULT_TURN;
    int32_t FirstMeet = DEFAULT_TURN;
    int32_t EmbassyBuildTurn = DEFAULT_TURN;
    int32_t PreviousAttackTurn = DEFAULT_TURN; // the attack before the last one; for the victim, the last one

    FIELDS_OF(DiplomacyRelation, State | As<uint8_t>(), LastAttackTurn, EmbassyLevel | As<uint8_t>(), LastPeaceBrokenTurn,
              FirstMeet, EmbassyBuildTurn, PreviousAttackTurn | Since{VersionManager::DIPLOMACY_VERSION_3})
};
