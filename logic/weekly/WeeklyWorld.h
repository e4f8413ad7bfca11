#pragma once

#include "logic/model/GameState.h"

/// The match of a week. Its id decides all of it: land, opponents, the tribe and skin of the person, and the name.
namespace WeeklyWorld {

inline constexpr uint8_t SEAT = 1; // of the person

/// Without a command. How strong the opponents are changes neither map nor seed.
GameState Make(int32_t weekId, int32_t gameVersion, BotDifficulty difficulty);

} // namespace WeeklyWorld
