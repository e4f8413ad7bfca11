/*
 * Overwrites every rule with the preset of a mode, so changes made before a call are lost. A mode
 * named in no list, such as Custom, gets no limits and no way to win.
 */
#include "logic/model/GameRules.h"

void GameRules::LoadPreset(GameMode mode)
{
    const auto isOneOf = [mode](auto... modes) { return ((mode == modes) || ...); };
    TurnLimit = isOneOf(GameMode::Perfection, GameMode::Tutorial) ? 30 : 0;
    ScoreLimit = isOneOf(GameMode::Glory) ? 10000 : 0;
    WinByCapital = isOneOf(GameMode::Might);
    WinByExtermination = isOneOf(GameMode::Domination, GameMode::Might);
    AllowMirrorPick = false;
    AllowSpecialTribes = true;
    AllowTechSharing = true;
    PlayerDeathCondition = DeathCondition::Cities;
}
