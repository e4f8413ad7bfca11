/*
 * Prints wishes for a unit, and makes and empties the notes of the computer player.
 */
#include "logic/ai/AIState.h"

#include "logic/model/players/PlayerState.h"

// The abilities aren't printed.
std::string AI::UnitStats::ToString() const { return MilitaryStats{defence, attack, movement, range}.ToString(); }

/// The long lists keep their memory, for the next move needs as much.
void AIState::Clear()
{
    AIState fresh;
    // The old list is emptied before the swap, which keeps its memory but no entries. Whatever
    // isn't named below falls back to its default.
    const auto reuse = [](auto& list, auto& old) { old.clear(), list.swap(old); };
    reuse(fresh.PlayerMapData.units, PlayerMapData.units);
    reuse(fresh.PlayerMapData.empireTiles, PlayerMapData.empireTiles);
    reuse(fresh.PlayerMapData.cityTiles, PlayerMapData.cityTiles);
    reuse(fresh.exploredTiles, exploredTiles);
    reuse(fresh.openCities, openCities);
    reuse(fresh.missions, missions);
    reuse(fresh.foundMissions, foundMissions);
    reuse(fresh.sightings, sightings);
    *this = std::move(fresh);
}

AIState& AIState::Of(const PlayerState& player)
{
    if (!player.aiState) player.aiState = std::make_unique<AIState>();
    return *player.aiState;
}
