/*
 * Handles the land around cities: who owns it, what it is worth, how many people it feeds and how
 * it freezes. RuleArea walks the area within a city's border and hands the tiles that are free or
 * already the city's to TakeTile. Owner, ruling city and city counts change at once, while
 * shouldUseActions decides whether score is pushed as actions or booked directly. The area
 * functions need a city tile with an improvement, since they read its borderSize.
 */
#include "logic/match/WipePlayerAction.h"
#include "logic/model/GameState.h"
#include "logic/model/map/ImprovementDataExtensions.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/queries/PlayerExtensions.h"
#include "logic/rules/city/IncreasePopulationAction.h"
#include "logic/rules/consequences/ActionUtils.h"
#include "logic/score/DecreaseScoreAction.h"
#include "logic/score/IncreaseScoreAction.h"
#include "logic/score/ScoreExtensions.h"
#include "logic/score/ScoreSheet.h"

namespace ActionUtils {

// Where two cities overlap, a tile stays with the city that already rules it. One without a ruling
// city is open to either.
static bool BelongsTo(const TileData& tile, const TileData& cityTile)
{
    return tile.rulingCityCoordinates == WorldCoordinates::NULL_COORDINATES || tile.rulingCityCoordinates == cityTile.coordinates;
}

static std::vector<TileData*> OnlyOf(const Area<MapData>& area, const TileData& cityTile)
{
    std::vector<TileData*> tiles;
    // The copy keeps the order of the area, which is what GetCityAreaSorted relies on.
    std::copy_if(area.begin(), area.end(), std::back_inserter(tiles),
                 [&](const TileData* tile) { return BelongsTo(*tile, cityTile); });
    return tiles;
}

std::vector<TileData*> GetCityArea(GameState& gameState, const TileData& cityTile)
{
    return OnlyOf(MapDataExtensions::GetArea(gameState.Map, cityTile.coordinates, cityTile.improvement->borderSize, true, true),
                  cityTile);
}

std::vector<TileData*> GetCityAreaSorted(GameState& gameState, const TileData& cityTile)
{
    return OnlyOf(
        MapDataExtensions::GetAreaSorted(gameState.Map, cityTile.coordinates, cityTile.improvement->borderSize, true, true),
        cityTile);
}

/// The tile changes hands, and with it what it is worth. Whoever loses its last city by it is out.
static void TakeTile(GameState& gameState, PlayerState& player, const TileData& cityTile, TileData& tile, bool shouldUseActions)
{
    // Both must be read before the owner is overwritten below.
    PlayerState* previousOwner = gameState.TryGetPlayer(tile.owner);
    const bool isNew = tile.owner != player.Id;
    tile.owner = player.Id;
    tile.rulingCityCoordinates = cityTile.coordinates;
    if (tile.HasImprovement(ImprovementData::Type::City)) {
        // If the tile already belonged to this player, the gain here and the loss below cancel
        // out.
        ++player.cities;
        if (previousOwner) {
            --previousOwner->cities;
            if (shouldUseActions && !PlayerExtensions::IsAlive(*previousOwner, gameState))
                PushAction<WipePlayerAction>(gameState, player.Id, previousOwner->Id);
        }
    }
    // Ground the player already held has been scored before. It can still get a new ruling city
    // above.
    if (!isNew) return;
    // One amount serves both sides, so the new owner gains exactly what the previous one loses.
    const int32_t score = ScoreSheet::tileValue + ScoreExtensions::CalculateImprovementScore(gameState, tile);
    if (shouldUseActions) {
        PushAction<IncreaseScoreAction>(gameState, player.Id, score, tile.coordinates, 100);
        if (previousOwner) PushAction<DecreaseScoreAction>(gameState, previousOwner->Id, score);
    } else {
        AddScore(gameState, player, score);
        if (previousOwner) RemoveScore(*previousOwner, score);
    }
}

void RuleArea(GameState& gameState, PlayerState& player, TileData& cityTile, bool shouldUseActions)
{
    const int32_t borderSize = cityTile.improvement->borderSize;
    for (TileData* tile : MapDataExtensions::GetArea(gameState.Map, cityTile.coordinates, borderSize, true, true)) {
        if (BelongsTo(*tile, cityTile)) TakeTile(gameState, player, cityTile, *tile, shouldUseActions);
        // This and the next step run for the whole area, including tiles that another city keeps.
        ExploreTile(gameState, player, *tile, shouldUseActions);
        // Adjacency counts neighbours of the same owner, so a change of owner can shift levels on
        // this tile's surroundings. It has to follow TakeTile.
        CheckSurroundingArea(gameState, player.Id, *tile);
    }
}

void AddPopulationForTiles(GameState& gameState, std::span<const TileData* const> tiles, uint8_t playerId,
                           WorldCoordinates rulingCityCoordinates)
{
    for (const TileData* tile : tiles) {
        if (!tile->improvement) continue;
        int32_t people =
            ImprovementExtensions::CalculateImprovementPopulationAtLevel(*tile->improvement, gameState, tile->improvement->level);
        // One action per person: an improvement worth 3 people pushes three, one worth nothing
        // pushes none.
        for (; people > 0; --people)
            PushAction<IncreasePopulationAction>(gameState, playerId, tile->coordinates, rulingCityCoordinates);
    }
}

void FreezeTile(GameState& gameState, const PlayerState& player, TileData& tile)
{
    if (!tile.IsFreezable(gameState, player, false)) return;
    // Remembered now because the terrain is overwritten next, and the shore lines at the end
    // depend on it.
    const bool wasWater = tile.IsWater();
    if (wasWater) tile.terrain = TerrainData::Type::Ice;
    if (tile.IsWetland()) tile.Drain();
    tile.climate = PlayerExtensions::GetTribeClimate(player, gameState);
    tile.skin = player.skinType;
    // The new ice must be on the map before the ice banks count it.
    CheckIceBankLevels(gameState);
    if (wasWater) MapDataExtensions::GenerateShoreLines(gameState.Map);
}

} // namespace ActionUtils
