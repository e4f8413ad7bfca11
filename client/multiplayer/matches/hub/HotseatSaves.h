#pragma once

#include "backend/records/Games.h"
#include "base/Task.h"
#include "logic/model/GameStateSummary.h"

/// A match at this device, told as the server tells of its own.
struct HotseatSave {
    GameSummaryViewModel summary;
    GameStateSummary state;
};

/// The saved matches of those who share this device. Both wait for a save that is being written.
namespace HotseatSaves {

/// The last one played first; a file that holds no such match is left out. A save is three whole states, so a worker reads it, and
/// only once for as long as its size and time stay the same.
Task<std::vector<HotseatSave>> GetHotSeatGames();
/// False when the file is still there.
bool DeletePaPGame(const Guid& gameId);

} // namespace HotseatSaves
