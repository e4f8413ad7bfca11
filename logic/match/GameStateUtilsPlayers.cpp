/*
 * Answers questions about the players of a match without changing it: whose account is to move,
 * who is alive, who gets another turn, and how much time a turn adds. The counts of living players
 * share one filter that leaves out the nature player, and SecondLastPlayerResigned builds on them.
 * The time for a turn is a base from the settings plus a bonus for the cities and units on the
 * map.
 */
#include "logic/engine/CommandBase.h"
#include "logic/match/GameStateUtils.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/queries/PlayerExtensions.h"

namespace GameStateUtils {

std::optional<Guid> GetCurrentPlayerAccountId(const GameState& gameState)
{
    const PlayerState* player = gameState.TryGetPlayer(gameState.CurrentPlayer());
    // A seat that the computer plays yields no account, even if one is stored with it.
    const bool isPerson = player && player->Id != PlayerState::NATURE_PLAYER_ID && !player->AutoPlay;
    return isPerson ? player->AccountId : std::nullopt;
}

std::optional<Guid> GetFirstHumanPlayerAccountId(const GameState& gameState)
{
    const PlayerState* player = gameState.GetFirstHumanPlayer();
    return player ? player->AccountId : std::nullopt;
}

int32_t GetLastPerformedCommandByPlayer(const GameState& gameState, uint8_t playerId)
{
    size_t count = gameState.CommandStack.size();
    const PlayerState* const player = gameState.TryGetPlayer(playerId);
    if (player && player->resignedAtCommandIndex >= 0) // since then the computer has the seat
        count = std::min<size_t>(count, player->resignedAtCommandIndex + 1);
    // Compares before it counts down, so the unsigned place reaches 0 without wrapping and an
    // empty list is skipped.
    for (size_t place = count; place-- > 0;)
        if (gameState.CommandStack[place]->PlayerId == playerId) return static_cast<int32_t>(place);
    return 0;
}

static int32_t CountLiving(const GameState& gameState, auto&& isCounted)
{
    const PlayerList& players = gameState.PlayerStates;
    return static_cast<int32_t>(std::count_if(players.begin(), players.end(), [&](const PlayerState& player) {
        return player.Id != PlayerState::NATURE_PLAYER_ID && isCounted(player) && PlayerExtensions::IsAlive(player, gameState);
    }));
}

int32_t CountAlivePlayers(const GameState& gameState)
{
    return CountLiving(gameState, [](const PlayerState&) { return true; });
}

int32_t CountRealAlivePlayers(const GameState& gameState, const std::optional<Guid>& excludedAccount)
{
    // The excluded account is tested for being there first; otherwise, with none given, players
    // without an account would match it and drop out.
    return CountLiving(gameState, [&](const PlayerState& player) {
        return !player.AutoPlay && !(excludedAccount && player.AccountId == excludedAccount);
    });
}

bool MovesAgain(const GameState& gameState, uint8_t playerId)
{
    if (gameState.CurrentState == GameState::State::FinalTurn) return false;
    // Signed and wide, so that a turn past the limit gives a negative number instead of wrapping.
    const int64_t limit = gameState.Settings.rules.TurnLimit, left = limit - gameState.CurrentTurn;
    const PlayerState& first = gameState.PlayerStates[static_cast<size_t>(gameState.GetNextPlayerIndex(-1))];
    // A limit below 1 means none. With a limit of 30, everybody moves again during turn 28; during
    // turn 29 one turn is left, and only the first player gets it, unless the computer plays for
    // them.
    return limit < 1 || left > 1 || (first.Id == playerId && !first.AutoPlay);
}

bool SecondLastPlayerResigned(const GameState& gameState)
{
    if (CountRealAlivePlayers(gameState) > 1) return false;
    // Stands for never, so without any resignation the answer is false. A last resignation at
    // command 40 and a last defeat at 25 give true.
    int32_t lastResignation = -1;
    int32_t lastDefeat = -1;
    for (const PlayerState& player : gameState.PlayerStates) {
        lastResignation = std::max(lastResignation, player.resignedAtCommandIndex);
        lastDefeat = std::max(lastDefeat, player.wipedAtCommandIndex);
    }
    return lastResignation > lastDefeat;
}

TimeSpan GetBaseTimeIncrement(const GameState& gameState, const PlayerState&)
{
    // The same for every player, which is why the player is not used.
    return TimeSpan::FromSeconds(gameState.Settings.BaseTimeSeconds);
}

TimeSpan GetTimeBonusForPlayer(const GameState& gameState, const PlayerState& player)
{
    std::vector<const TileData*> cities;
    MapDataExtensions::GetPlayerCityTiles(gameState.Map, player.Id, cities);
    int32_t units = 0;
    // Before, only units with a home counted.
    if (gameState.Version >= VersionManager::LOBBY_VERSION_5) {
        std::vector<const UnitState*> all;
        MapDataExtensions::GetPlayerUnits(gameState.Map, player.Id, all);
        units = static_cast<int32_t>(all.size());
    } else
        for (const TileData* city : cities) units += MapDataExtensions::GetCityUnitCount(gameState.Map, city->coordinates);
    const GameSettings& settings = gameState.Settings;
    // The rate for population is multiplied by the count of units: 3 cities at 2 seconds and 5
    // units at 1 second give 11 seconds.
    return TimeSpan::FromSeconds(settings.TimeBonusPerCity * static_cast<float>(cities.size()) +
                                 settings.TimeBonusPerPopulation * static_cast<float>(units));
}

TimeSpan GetTotalTimeIncrement(const GameState& gameState, const PlayerState& player)
{
    return GetBaseTimeIncrement(gameState, player) + GetTimeBonusForPlayer(gameState, player);
}

} // namespace GameStateUtils
