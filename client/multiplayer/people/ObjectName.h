#pragma once

#include <string>

struct PlayerData;

/// What the row or the disc of somebody is called among the objects, where scripts find it. It is the same in every language: a
/// computer player's difficulty, "Person3" for the fourth place at this device, else the name.
std::string ObjectNameOf(const PlayerData& player);
