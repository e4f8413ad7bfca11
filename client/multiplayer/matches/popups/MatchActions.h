#pragma once

#include "backend/records/Games.h"
#include "base/Task.h"

#include <functional>

/// What can be done with a match from outside. Each keeps its own match through every question and wait, and closes that match's
/// popup if one is open when it is done.
namespace MatchActions {

/// Lowers the curtain, and opens a match in that way. However that fails, curtain and banner go again.
void BehindCurtain(std::function<Task<bool>()> open);
/// A match of a newer version only gets the advice to update.
void Open(const GameSummaryViewModel& summary, GameType type, bool isReplay);

void AskToResign(const Guid& gameId);
/// An online match leaves the player's list, one at this device is gone.
void AskToDelete(const Guid& gameId, GameType type);
void AskToLeaveSearch(int64_t searchId);

} // namespace MatchActions
