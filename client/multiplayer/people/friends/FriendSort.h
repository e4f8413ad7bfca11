#pragma once

#include <vector>

struct PlayerData;

/// By the names that are shown, as the player's language orders them. Namesakes keep their order, and who has no name comes last.
void FriendSort(std::vector<PlayerData>& people);
