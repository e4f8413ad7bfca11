#pragma once

#include "backend/records/Enumerations.h"
#include "logic/model/bytes/RecordBytes.h"

/// How a match is decided.
struct GameRules {
    NESTED_ENUMERATION(DeathCondition, int32_t, Cities = 0, Units = 1);

    int32_t TurnLimit = 0;  // 0 is none
    int32_t ScoreLimit = 0; // 0 is none
    bool WinByCapital = false;
    bool WinByExtermination = false;
    bool AllowMirrorPick = false;
    bool AllowSpecialTribes = false;
    bool AllowTechSharing = false;
    DeathCondition PlayerDeathCondition = DeathCondition::Cities; // what a player has to lose to be out

    GameRules() = default;
    explicit GameRules(GameMode mode) { LoadPreset(mode); }
    void LoadPreset(GameMode mode);

    FIELDS_OF(GameRules, TurnLimit, ScoreLimit, WinByCapital, AllowMirrorPick, AllowSpecialTribes, WinByExtermination,
              AllowTechSharing, PlayerDeathCondition | As<uint16_t>())
};
