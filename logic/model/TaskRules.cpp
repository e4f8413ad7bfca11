/*
 * Holds the per-kind members of the task classes, whose bodies each consist of one throw of
 * NotBuilt with the member's own qualified name. The throw comes before a parameter is read or a
 * field is changed, so a call leaves the task and the game state as they were and gives the caller
 * no value. The name handed to the exception is the only thing that differs between the bodies, so
 * it has to follow when a member is renamed.
 */
#include "logic/NotBuilt.h"
#include "logic/model/TaskBase.h"
#include "logic/model/WorldCoordinates.h"

// What the kinds of tasks count, and when they are completed.

bool PacifistTask::Bump(const GameState&, int32_t) { throw NotBuilt("PacifistTask::Bump"); }
// Of the tasks here, only PacifistTask and KillerTask define Reset, while Bump is defined for
// these two and ExplorerTask.
void PacifistTask::Reset() { throw NotBuilt("PacifistTask::Reset"); }
// This is not a const member, so a body may change the task while checking it, whereas
// GetCompletionStatus is const and can be asked on a const task.
bool PacifistTask::IsTaskCompleted(const GameState&, const PlayerState&) { throw NotBuilt("PacifistTask::IsTaskCompleted"); }
std::string PacifistTask::GetCompletionStatus(const GameState&, const PlayerState&) const
{
    throw NotBuilt("PacifistTask::GetCompletionStatus");
}
bool GeniusTask::IsTaskCompleted(const GameState&, const PlayerState&) { throw NotBuilt("GeniusTask::IsTaskCompleted"); }
std::string GeniusTask::GetCompletionStatus(const GameState&, const PlayerState&) const
{
    throw NotBuilt("GeniusTask::GetCompletionStatus");
}
bool NetworkTask::IsTaskCompleted(const GameState&, const PlayerState&) { throw NotBuilt("NetworkTask::IsTaskCompleted"); }
std::string NetworkTask::GetCompletionStatus(const GameState&, const PlayerState&) const
{
    throw NotBuilt("NetworkTask::GetCompletionStatus");
}
bool WealthTask::IsTaskCompleted(const GameState&, const PlayerState&) { throw NotBuilt("WealthTask::IsTaskCompleted"); }
std::string WealthTask::GetCompletionStatus(const GameState&, const PlayerState&) const
{
    throw NotBuilt("WealthTask::GetCompletionStatus");
}
// EnableTask is defined here for KillerTask alone; the other tasks in these definitions have no
// counterpart to it.
void KillerTask::EnableTask() { throw NotBuilt("KillerTask::EnableTask"); }
bool KillerTask::Bump(const GameState&, int32_t) { throw NotBuilt("KillerTask::Bump"); }
void KillerTask::Reset() { throw NotBuilt("KillerTask::Reset"); }
bool KillerTask::IsTaskCompleted(const GameState&, const PlayerState&) { throw NotBuilt("KillerTask::IsTaskCompleted"); }
std::string KillerTask::GetCompletionStatus(const GameState&, const PlayerState&) const
{
    throw NotBuilt("KillerTask::GetCompletionStatus");
}
bool MetropolisTask::IsTaskCompleted(const GameState&, const PlayerState&) { throw NotBuilt("MetropolisTask::IsTaskCompleted"); }
std::string MetropolisTask::GetCompletionStatus(const GameState&, const PlayerState&) const
{
    throw NotBuilt("MetropolisTask::GetCompletionStatus");
}
bool ExplorerTask::Bump(const GameState&, int32_t) { throw NotBuilt("ExplorerTask::Bump"); }
bool ExplorerTask::IsTaskCompleted(const GameState&, const PlayerState&) { throw NotBuilt("ExplorerTask::IsTaskCompleted"); }
std::string ExplorerTask::GetCompletionStatus(const GameState&, const PlayerState&) const
{
    throw NotBuilt("ExplorerTask::GetCompletionStatus");
}
// The result is an array of exactly four coordinates held by value, so a caller may rely on the
// count and keeps nothing that points into the game state.
std::array<WorldCoordinates, 4> ExploreLightHouseTask::GetCorners(const GameState&)
{
    throw NotBuilt("ExploreLightHouseTask::GetCorners");
}
int32_t ExploreLightHouseTask::GetNumLighthousesExploredBy(uint8_t, const GameState&)
{
    throw NotBuilt("ExploreLightHouseTask::GetNumLighthousesExploredBy");
}
WorldCoordinates ExploreLightHouseTask::TryGetFirstDiscoveredLighthouseTile(uint8_t, const GameState&)
{
    throw NotBuilt("ExploreLightHouseTask::TryGetFirstDiscoveredLighthouseTile");
}
bool ExploreLightHouseTask::EvaluateTile(const TileData&, const GameState&)
{
    throw NotBuilt("ExploreLightHouseTask::EvaluateTile");
}
bool ExploreLightHouseTask::IsTaskCompleted(const GameState&, const PlayerState&)
{
    throw NotBuilt("ExploreLightHouseTask::IsTaskCompleted");
}
std::string ExploreLightHouseTask::GetCompletionStatus(const GameState&, const PlayerState&) const
{
    throw NotBuilt("ExploreLightHouseTask::GetCompletionStatus");
}
