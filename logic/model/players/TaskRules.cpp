/*
 * Decides for each kind of task how far a player is and when the goal is reached. Some kinds keep
 * a counter that Bump raises, while the others work their number out from the map or the player
 * whenever they are asked. Bump only hints that a check is worthwhile; IsTaskCompleted makes the
 * decision and sets IsCompleted, which OnTaskCompleted sets as well before it pushes the action
 * that reports the task.
 */
#include "logic/data/GameLogicData.h"
#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/model/support/ArrayExtensions.h"
#include "logic/rules/player/TaskCompletedAction.h"

#include <algorithm>

// What the kinds of tasks count, and when they are completed. A task says so once: each IsTaskCompleted notes it with && and =.

static std::string Progress(int64_t done, int64_t goal) { return Format("{0}/{1}", done, goal); }

void TaskBase::OnTaskCompleted(GameState& state, const PlayerState& player)
{
    // With the flag set here, a later IsTaskCompleted gives false, even if the goal had not been
    // checked before.
    IsCompleted = true;
    PushAction<TaskCompletedAction>(state, player.Id, GetTaskType());
}

// ---- Turns without a fight

bool PacifistTask::Bump(const GameState&, int32_t)
{
    // One call is one turn, whatever the amount. From 0, the fifth call without a Reset between
    // returns true. Once completed, the count stands still, and Reset leaves it alone too.
    if (!IsCompleted) ++Turns;
    return IsCompleted || Turns >= PACIFIST_TARGET;
}

void PacifistTask::Reset()
{
    if (!IsCompleted) Turns = 0;
}

bool PacifistTask::IsTaskCompleted(const GameState&, const PlayerState&)
{
    // The first test keeps the assignment from running again after completion, so the flag can't
    // fall back. With 4 turns it stores and returns false, with 5 true, and on the next call it
    // returns false while the flag stays true.
    return !IsCompleted && (IsCompleted = Turns >= PACIFIST_TARGET);
}

std::string PacifistTask::GetCompletionStatus(const GameState&, const PlayerState&) const
{
    return Progress(Turns, PACIFIST_TARGET);
}

// ---- All technologies

static bool Knows(const PlayerState& player, const TechData* tech)
{
    // A null entry counts as known, so a gap in the tribe's list does not keep the goal out of
    // reach.
    return !tech || ArrayExtensions::Contains(player.availableTech, tech->type());
}

bool GeniusTask::IsTaskCompleted(const GameState& state, const PlayerState& player)
{
    // Without this early return the assignment below would report the task again on every later
    // call.
    if (IsCompleted) return false;
    const std::vector<const TechData*> all = state.GetGameLogicData().GetAllTechForTribe(player.tribe);
    return IsCompleted = std::all_of(all.begin(), all.end(), [&](const TechData* tech) { return Knows(player, tech); });
}

std::string GeniusTask::GetCompletionStatus(const GameState& state, const PlayerState& player) const
{
    const GameLogicData& data = state.GetGameLogicData();
    if (!data.TryGetData(player.tribe)) return {};
    std::vector<const TechData*> all = data.GetAllTechForTribe(player.tribe);
    // Null entries and technologies that cost less than 1 are left out of both numbers. Of 25
    // entries with one free, a player who knows 10 of the others sees 10/24.
    std::erase_if(all, [](const TechData* tech) { return !tech || tech->cost < 1; });
    return Progress(std::count_if(all.begin(), all.end(), [&](const TechData* tech) { return Knows(player, tech); }),
                    static_cast<int64_t>(all.size()));
}

// ---- Cities connected to the capital, which does not count itself

static int64_t CountConnectedCities(const GameState& state, const PlayerState& player)
{
    // A city counts when the player owns its tile, it is not on the start tile, and it is
    // connected to this player's own capital. HasImprovement has to come before improvement is
    // used, since a tile may have none.
    return std::count_if(state.Map.tiles.begin(), state.Map.tiles.end(), [&](const TileData& tile) {
        return tile.owner == player.Id && tile.HasImprovement(ImprovementData::Type::City) &&
               tile.coordinates != player.startTile && tile.improvement->connectedToCapitalOfPlayer == player.Id;
    });
}

bool NetworkTask::IsTaskCompleted(const GameState& state, const PlayerState& player)
{
    return !IsCompleted && (IsCompleted = CountConnectedCities(state, player) >= NETWORK_TARGET);
}

std::string NetworkTask::GetCompletionStatus(const GameState& state, const PlayerState& player) const
{
    return Progress(CountConnectedCities(state, player), NETWORK_TARGET);
}

// ---- Stars in hand

bool WealthTask::IsTaskCompleted(const GameState&, const PlayerState& player)
{
    // The stars are compared at the moment of the call. Spending them later does not undo the
    // completion, but the status still follows the purse and can then read 40/100.
    return !IsCompleted && (IsCompleted = player.Currency() >= WEALTH_TARGET);
}

std::string WealthTask::GetCompletionStatus(const GameState&, const PlayerState& player) const
{
    return Progress(player.Currency(), WEALTH_TARGET);
}

// ---- Enemies killed

void KillerTask::EnableTask()
{
    IsStarted = true;
    // Starting from 0, the task is at 1 once enabled, so nine more calls of Bump reach the target
    // of 10.
    ++Kills; // the first one is what enables the task
}

bool KillerTask::Bump(const GameState&, int32_t)
{
    // Unlike the turns of PacifistTask, kills are still counted after completion, so the status
    // can read 12/10.
    ++Kills;
    return IsCompleted || Kills >= KILLER_TARGET;
}

void KillerTask::Reset()
{
    if (!IsCompleted) Kills = 0;
}

bool KillerTask::IsTaskCompleted(const GameState&, const PlayerState&)
{
    return !IsCompleted && (IsCompleted = Kills >= KILLER_TARGET);
}

std::string KillerTask::GetCompletionStatus(const GameState&, const PlayerState&) const { return Progress(Kills, KILLER_TARGET); }

// ---- One large city

static int32_t HighestCityLevel(const GameState& state, const PlayerState& player)
{
    // Stays 0 for a player without cities, which shows as 0/5. Levels are not added up: cities of
    // level 3 and 4 give 4.
    int32_t highest = 0;
    for (const TileData& tile : state.Map.tiles)
        if (tile.owner == player.Id && tile.HasImprovement(ImprovementData::Type::City))
            highest = std::max<int32_t>(highest, tile.improvement->level);
    return highest;
}

bool MetropolisTask::IsTaskCompleted(const GameState& state, const PlayerState& player)
{
    return !IsCompleted && (IsCompleted = HighestCityLevel(state, player) >= METROPOLIS_TARGET);
}

std::string MetropolisTask::GetCompletionStatus(const GameState& state, const PlayerState& player) const
{
    return Progress(HighestCityLevel(state, player), METROPOLIS_TARGET);
}

// ---- The whole map

static int32_t CountTiles(const GameState& state) { return static_cast<int32_t>(state.Map.tiles.size()); }

bool ExplorerTask::Bump(const GameState& state, int32_t amount)
{
    // This is a running sum of what callers report, cheap enough to hint when a full count is due.
    ExploredTiles += amount;
    return IsCompleted || ExploredTiles >= CountTiles(state);
}

bool ExplorerTask::IsTaskCompleted(const GameState& state, const PlayerState& player)
{
    if (IsCompleted) return false;
    // The real count replaces the sum kept by Bump. On a map of 100 tiles, a sum of 100 makes Bump
    // return true, but if 97 tiles are found explored here, 97 is stored and the task goes on.
    ExploredTiles = static_cast<int32_t>(std::count_if(state.Map.tiles.begin(), state.Map.tiles.end(),
                                                       [&](const TileData& tile) { return tile.GetExplored(player.Id); }));
    return IsCompleted = ExploredTiles >= CountTiles(state);
}

std::string ExplorerTask::GetCompletionStatus(const GameState& state, const PlayerState&) const
{
    // Shows the stored number without counting the map, so it is as fresh as the last Bump or
    // check.
    return Progress(ExploredTiles, CountTiles(state));
}

// ---- The lighthouses in the corners of the map

std::array<WorldCoordinates, 4> ExploreLightHouseTask::GetCorners(const GameState& state)
{
    // Coordinates start at 0, so a map of 11 by 11 has the corners (10, 10), (0, 0), (0, 10) and
    // (10, 0). TryGetFirstDiscoveredLighthouseTile depends on this order.
    const int32_t right = state.Map.width - 1, top = state.Map.height - 1;
    return {{{right, top}, {0, 0}, {0, top}, {right, 0}}};
}

static bool HasExplored(const GameState& state, WorldCoordinates coordinates, uint8_t playerId)
{
    const TileData* tile = MapDataExtensions::GetTile(state.Map, coordinates);
    // A corner for which there is no tile counts as unexplored.
    return tile && tile->GetExplored(playerId);
}

int32_t ExploreLightHouseTask::GetNumLighthousesExploredBy(uint8_t playerId, const GameState& state)
{
    const auto corners = GetCorners(state);
    return static_cast<int32_t>(std::count_if(corners.begin(), corners.end(),
                                              [&](WorldCoordinates corner) { return HasExplored(state, corner, playerId); }));
}

WorldCoordinates ExploreLightHouseTask::TryGetFirstDiscoveredLighthouseTile(uint8_t playerId, const GameState& state)
{
    // Nature sees everything, so it would otherwise be given the first corner each time. First
    // means first in the order of GetCorners, not the one explored earliest.
    if (playerId != PlayerState::NATURE_PLAYER_ID)
        for (const WorldCoordinates corner : GetCorners(state))
            if (HasExplored(state, corner, playerId)) return corner;
    return WorldCoordinates::NULL_COORDINATES;
}

bool ExploreLightHouseTask::EvaluateTile(const TileData& tile, const GameState& state)
{
    return ArrayExtensions::Contains(GetCorners(state), tile.coordinates);
}

bool ExploreLightHouseTask::IsTaskCompleted(const GameState& state, const PlayerState& player)
{
    // All four corners are needed; the count is taken afresh from the map.
    return !IsCompleted && (IsCompleted = GetNumLighthousesExploredBy(player.Id, state) >= 4);
}

std::string ExploreLightHouseTask::GetCompletionStatus(const GameState& state, const PlayerState& player) const
{
    return Progress(GetNumLighthousesExploredBy(player.Id, state), 4);
}
