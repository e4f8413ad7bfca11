/*
 * Works out what a ruin gives to a player. A Flooded tribe gets a city where the sea has room for
 * one. Otherwise the reward is drawn from a list that holds only what the player can use now, with
 * a hash over the tile's coordinates.
 */
#include "logic/commands/ExamineRuinsCommand.h"

#include "logic/data/GameLogicData.h"
#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/queries/PlayerExtensions.h"

// An explorer needs a neighboring tile that the player can enter, and something within two tiles
// that is still unexplored.
static bool CanSendExplorer(const GameState& gameState, const PlayerState& player, const TileData& tile)
{
    const auto neighbors = MapDataExtensions::GetTileNeighbors(gameState.Map, tile.coordinates);
    const auto area = MapDataExtensions::GetArea(gameState.Map, tile.coordinates, 2, true, false);
    return std::any_of(neighbors.begin(), neighbors.end(),
                       [&](const TileData* neighbor) { return neighbor->CanBeAccessedByPlayer(gameState, player); }) &&
           std::any_of(area.begin(), area.end(), [&](const TileData* other) { return !other->GetExplored(player.Id); });
}

RuinsReward ExamineRuinsCommand::GetRuinsReward(const GameState& gameState, uint8_t playerId, const TileData& tile)
{
    const PlayerState* player = gameState.TryGetPlayer(playerId);
    if (PlayerExtensions::HasTribeAbility(player, TribeAbility::Type::Flooded, gameState) &&
        ValidLostCityLocation(tile, gameState.Map))
        return RuinsReward::City;

    const GameLogicData& data = gameState.GetGameLogicData();
    // These two are in the list for everybody, so the draw below never faces an empty one.
    std::vector<RuinsReward> candidates{RuinsReward::Resources, RuinsReward::PopulationGrowth};
    if (!tile.IsWater())
        candidates.push_back(RuinsReward::Swordsman);
    else if (data.HasUnlockedMovementOnTerrain(player, TerrainData::Type::Water))
        candidates.push_back(RuinsReward::Battleship);
    if (player && CanSendExplorer(gameState, *player, tile)) candidates.push_back(RuinsReward::Explorer);
    if (!data.GetUnlockableTech(player).empty()) candidates.push_back(RuinsReward::FreeTech);
    // Both length and order of the list decide the result. On land with no explorer and no
    // technology left there are three candidates, so the index is 0, 1 or 2; a fourth candidate
    // can change what the same ruin gives.
    return candidates[gameState.RandomHash().Range(0, static_cast<int32_t>(candidates.size()), tile.coordinates.x,
                                                   tile.coordinates.y)];
}

bool ExamineRuinsCommand::ValidLostCityLocation(const TileData& tile, const MapData& map)
{
    if (tile.owner != 0 || tile.terrain != TerrainData::Type::Ocean) return false;
    // Tiles on the very edge, at distance 0, are ruled out.
    if (MapDataExtensions::DistanceToEdge(map, tile.coordinates) <= 0) return false;
    const auto area = MapDataExtensions::GetArea(map, tile.coordinates, 2, true, false);
    return std::none_of(area.begin(), area.end(), [](const TileData* other) {
        return other->HasImprovement(ImprovementData::Type::City) || other->HasImprovement(ImprovementData::Type::Ruin);
    });
}
