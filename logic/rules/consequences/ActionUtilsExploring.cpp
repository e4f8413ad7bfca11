/*
 * Uncovers tiles for a player and sets off what follows: score, the explorer task, first meetings,
 * the sight of capitals and the gain from lighthouses. ExploreFromTile picks the tiles and hands
 * them one by one to ExploreTile, which either pushes an action or changes score and map at once.
 * Meetings depend on tiles being explored already, so the direct way looks for them once, after
 * the last tile. Several steps differ by gameState.Version, so that older matches keep their
 * course.
 */
#include "logic/diplomacy/MeetAction.h"
#include "logic/diplomacy/RevealCapitalAction.h"
#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/queries/PlayerExtensions.h"
#include "logic/rules/city/IncreasePopulationAction.h"
#include "logic/rules/consequences/ActionUtils.h"
#include "logic/rules/player/ExploreAction.h"
#include "logic/rules/tile/ImprovementLevelUpAction.h"
#include "logic/score/ScoreSheet.h"

namespace ActionUtils {

// Serves both as the altitude from which the rule holds and as the radius seen from there.
constexpr int32_t MOUNTAIN_ALTITUDE = 2; // from up there everybody sees as far as this

void ExploreFromTile(GameState& gameState, PlayerState& player, const TileData& tile, int32_t sightRange, bool shouldUseActions)
{
    // The height replaces the sight range and isn't added to it: at altitude 1 a range of 1 stays
    // 1, and at altitude 2 ranges of 1 and 3 both become 2.
    const int32_t radius = tile.altitude < MOUNTAIN_ALTITUDE ? sightRange : MOUNTAIN_ALTITUDE;
    const auto tiles = MapDataExtensions::GetAreaSorted(gameState.Map, tile.coordinates, radius, true, true);
    // Runs from the last tile to the first, since what is pushed last runs first, and the actions
    // thus follow the sorted order. The test comes before the decrement, so three tiles give 2, 1,
    // 0 and the unsigned counter never wraps inside the loop.
    for (size_t place = tiles.size(); place-- > 0;) ExploreTile(gameState, player, *tiles[place], shouldUseActions);
    // With actions no tile has been uncovered yet at this point, and the check skips unexplored
    // tiles.
    if (!shouldUseActions) CheckTribeConnection(gameState, player, tiles);
}

void ExploreTile(GameState& gameState, PlayerState& player, TileData& tile, bool shouldUseActions)
{
    // Keeps a tile from being scored or counted twice.
    if (tile.GetExplored(player.Id)) return;
    if (shouldUseActions) {
        PushAction<ExploreAction>(gameState, player.Id, tile.coordinates);
        return;
    }
    AddScore(gameState, player, ScoreSheet::exploreValue);
    tile.SetExplored(player.Id, true);
    CountExploredTile(gameState, player);
}

void CountExploredTile(GameState& gameState, const PlayerState& player)
{
    // Since then explored tiles are no longer counted one by one.
    if (gameState.Version >= VersionManager::NAVAL_1) return;
    if (TaskBase* explorer = GameState::TryGetTask(player, TaskData::Type::Explorer); explorer && explorer->Bump(gameState, 1))
        gameState.CheckTask(player, *explorer);
}

void CheckTribeConnection(GameState& gameState, const PlayerState& player, std::span<const TileData* const> tiles)
{
    // Nature meets nobody, and a player who knows as many others as there are players has nobody
    // left to meet.
    if (player.Id == PlayerState::NATURE_PLAYER_ID || static_cast<int32_t>(player.knownPlayers.size()) >= gameState.PlayerCount())
        return;
    for (const TileData* tile : tiles) {
        if (!tile->GetExplored(player.Id)) continue;
        const UnitState* unit = tile->GetUnit(gameState, player.Id);
        const bool meetsUnit = unit && !PlayerExtensions::KnowsPlayer(player, unit->owner);
        const bool meetsCity = tile->HasOpponentCity(player.Id) && !PlayerExtensions::KnowsPlayer(player, tile->owner);
        if (meetsUnit) PushAction<MeetAction>(gameState, player.Id, unit->owner, tile->coordinates);
        // One meeting is enough when unit and city belong to the same stranger. A unit of player 3
        // in a city of player 3 gives one action, in a city of player 4 two.
        if (meetsCity && !(meetsUnit && unit->owner == tile->owner))
            PushAction<MeetAction>(gameState, player.Id, tile->owner, tile->coordinates);
    }
}

void TryRevealCapital(GameState& gameState, const PlayerState& player, const PlayerState& otherPlayer)
{
    if (!PlayerExtensions::HasAbility(player, PlayerAbility::Type::CapitalVision, gameState)) return;
    const TileData* capital = MapDataExtensions::GetTile(gameState.Map, otherPlayer.startTile);
    // In older matches the start tile was shown only while the other player still owned it. Since
    // DIPLOMACY_VERSION_3 it is shown whoever holds it.
    const bool hasToBeOwned = gameState.Version < VersionManager::DIPLOMACY_VERSION_3;
    if (!capital || capital->GetExplored(player.Id) || (hasToBeOwned && capital->owner != otherPlayer.Id)) return;

    // It was told after the exploring at first, then before it, and now not at all.
    if (gameState.Version < VersionManager::DIPLOMACY_VERSION_3)
        PushAction<RevealCapitalAction>(gameState, player.Id, capital->coordinates);
    // What is pushed last runs first: the telling pushed above comes after this exploring, the one
    // pushed below comes before it. Swapping the pushes would change how older matches play out.
    PushAction<ExploreAction>(gameState, player.Id, capital->coordinates);
    if (gameState.Version >= VersionManager::DIPLOMACY_VERSION_3 && gameState.Version < VersionManager::REFACTOR_VERSION)
        PushAction<RevealCapitalAction>(gameState, player.Id, capital->coordinates);
}

void TryRevealAllCapitals(GameState& gameState, const PlayerState& player)
{
    if (!PlayerExtensions::HasAbility(player, PlayerAbility::Type::CapitalVision, gameState)) return;
    // Only players already met are considered, so this has to be asked again after a new meeting.
    for (const PlayerState& other : gameState.PlayerStates)
        if (other.Id != PlayerState::NATURE_PLAYER_ID && PlayerExtensions::KnowsPlayer(player, other.Id))
            TryRevealCapital(gameState, player, other);
}

void OnRevealLighthouseTile(GameState& gameState, const PlayerState& player, WorldCoordinates tile)
{
    gameState.CheckTask(player, TaskData::Type::ExploreLighthouses);
    EnableTask(gameState, player, TaskData::Type::ExploreLighthouses);
    const WorldCoordinates capital = PlayerExtensions::GetCurrentCapitalCoordinates(player, gameState);
    // A player without a capital gets no population, but the lighthouse still goes up a level.
    // That action is pushed last and so runs before this one.
    if (capital != WorldCoordinates::NULL_COORDINATES) PushAction<IncreasePopulationAction>(gameState, player.Id, tile, capital);
    PushAction<ImprovementLevelUpAction>(gameState, player.Id, tile);
}

} // namespace ActionUtils
