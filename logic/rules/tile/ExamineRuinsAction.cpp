/*
 * Clears a ruin, exhausts the unit that searched it and hands out the reward the action carries.
 * Each kind of reward has its branch in Execute; the larger ones have a function of their own
 * above it. Most rewards are given by pushing further actions, and since the last one pushed runs
 * first, they are pushed in reverse order. Random choices come from the hash of the game state and
 * the place on the map, so the same state gives the same find. The version of the game decides on
 * several rewards, and older games must keep their branch.
 */
#include "logic/rules/tile/ExamineRuinsAction.h"

#include "logic/data/GameLogicData.h"
#include "logic/mapgen/MapGenerator.h"
#include "logic/mapgen/WorldContinent.h"
#include "logic/model/GameState.h"
#include "logic/model/map/ImprovementDataExtensions.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/queries/PlayerExtensions.h"
#include "logic/rules/city/CaptureCityAction.h"
#include "logic/rules/city/IncreasePopulationAction.h"
#include "logic/rules/city/UpdateCityConnectionsAction.h"
#include "logic/rules/city/UpdateRoutesAction.h"
#include "logic/rules/consequences/ActionUtils.h"
#include "logic/rules/player/IncreaseCurrencyAction.h"
#include "logic/rules/player/ResearchAction.h"
#include "logic/rules/unit/PromoteAction.h"
#include "logic/rules/unit/ScoutMoveAction.h"

UnitData::Type ExamineRuinsAction::GetBattleShipRewardUnit(const GameState& gameState)
{
    // The ship in a wreck changed with the fleet.
    if (gameState.Version < VersionManager::NAVAL_1) return UnitData::Type::Battleship;
    // That makes three ships in all: Battleship before NAVAL_1, Bombership from there until just
    // before NAVAL_5, and Rammership from NAVAL_5 on.
    return gameState.Version < VersionManager::NAVAL_5 ? UnitData::Type::Bombership : UnitData::Type::Rammership;
}

static void GrantPopulation(GameState& gameState, const PlayerState& player, WorldCoordinates ruin)
{
    const WorldCoordinates capital = PlayerExtensions::GetCurrentCapitalCoordinates(player, gameState);
    // A player without a capital gets nothing, for there is no city to grow.
    if (capital == WorldCoordinates::NULL_COORDINATES) return;
    // Each step waits one delay longer than the one before: a reward of 3 would get delays of
    // zero, one and two times the default.
    for (int32_t i = 0; i < RuinsRewardData::POPULATION_REWARD; ++i)
        PushAction<IncreasePopulationAction>(gameState, player.Id, ruin, capital,
                                             i * IncreasePopulationAction::DEFAULT_DELAY_MILLISECONDS);
}

/// Null when there is nothing left to learn.
static const TechData* GrantTech(GameState& gameState, const PlayerState& player, WorldCoordinates ruin)
{
    const std::vector<const TechData*> choice = gameState.GetGameLogicData().GetUnlockableTech(&player);
    // This also keeps the pick below from reaching into an empty list.
    if (choice.empty()) return nullptr;
    // The ruin's coordinates go into the pick, so two ruins searched in the same state can teach
    // different things.
    const TechData* tech = choice[gameState.RandomHash().Range(0, static_cast<int32_t>(choice.size()), ruin.x, ruin.y)];
    if (tech) PushAction<ResearchAction>(gameState, player.Id, tech->type(), 0);
    return tech;
}

/// The resources around a lost city come from the same rules as those of a new world. The land of the finder's tribe lies
/// everywhere meanwhile: what the maker of the map knew of continents is not saved, and every device has to find the same.
static void AddResourcesAround(GameState& gameState, const PlayerState& player, WorldCoordinates city)
{
    constexpr float OUTER_RING_CHANCE = 1.0f / 3;
    MapData& map = gameState.Map;
    WorldContinent continent;
    continent.SetPlayer(player, gameState.Version, false);
    const std::vector<const ResourceData*> resources = gameState.GetGameLogicData().GetAllResources();
    const XXHash random = gameState.RandomHash();
    const auto tryTile = [&](TileData& tile) {
        // Only bare land without an owner is tried; what is already there is never replaced.
        if (tile.resource || tile.improvement || tile.owner != 0) return;
        tile.continent = &continent;
        MapGenerator::AddResource(tile, resources, map, random);
        // The continent lives on this function's stack. The tile must not keep the pointer after
        // the call, or it would point at nothing.
        tile.continent = nullptr;
    };
    // Each direct neighbour gets its try, without a chance to pass first.
    for (TileData* tile : MapDataExtensions::GetTileNeighbors(map, city)) tryTile(*tile);
    for (TileData* tile : MapDataExtensions::GetArea(map, city, 2, true, false)) {
        const WorldCoordinates place = tile->coordinates;
        // Of the tiles at distance 2 about one in three is tried. The distance is the larger of
        // the two offsets, so a tile 2 across and 1 up belongs to this ring. The test also keeps
        // the direct neighbours from a second try.
        if (MapDataExtensions::ChebyshevDistance(place, city) == 2 && random.Value(place.x, place.y) <= OUTER_RING_CHANCE)
            tryTile(*tile);
    }
}

static void RaiseLostCity(GameState& gameState, const PlayerState& player, TileData& tile)
{
    using enum TerrainData::Type;
    MapData& map = gameState.Map;
    // Since that version the city rises small, with level 1, production 1 and fresh resources
    // around it. Before, it had level 3, a wall and no production.
    const bool isSmall = gameState.Version >= VersionManager::ZOVODAZU_REWORK_BALANCE;
    for (TileData* side : MapDataExtensions::GetArea(map, tile.coordinates, 1, false, false)) {
        // Since then the water gets its depth, and ice stays.
        if (gameState.Version >= VersionManager::BUGFIXES_Q1_2025) {
            // The altitude is set under ice as well. BreakIceAction reads it later, and at -1
            // turns the ice into water.
            side->altitude = -1;
            if (side->terrain == Ice) continue;
        }
        side->terrain = Water;
    }

    ImprovementState& city = tile.improvement.emplace();
    city.type = ImprovementData::Type::City;
    city.borderSize = 1;
    city.level = isSmall ? 1 : 3;
    city.production = isSmall ? 1 : 0;
    if (!isSmall) ImprovementDataExtensions::AddReward(&city, CityReward::CityWall);
    // This follows the loop over the surroundings, so the city itself ends up on land whatever the
    // loop has touched.
    tile.terrain = Field;
    tile.AddEffect(TileData::EffectType::Flooded);
    if (isSmall) AddResourcesAround(gameState, player, tile.coordinates);

    // These three run from the bottom up: the city is captured first, then the routes are updated,
    // and the connections last. In another order the updates would not yet count the city as the
    // player's.
    PushAction<UpdateCityConnectionsAction>(gameState, player.Id, std::vector<uint8_t>{player.Id});
    PushAction<UpdateRoutesAction>(gameState, player.Id);
    PushAction<CaptureCityAction>(gameState, player.Id, tile.coordinates, PlayerState::NO_PLAYER_ID);
    // The shore lines wait until the water around and the field under the city are both in place.
    MapDataExtensions::GenerateShoreLines(map);
}

void ExamineRuinsAction::Execute(GameState& gameState)
{
    TileData* tile = MapDataExtensions::GetTile(gameState.Map, Coordinates);
    const PlayerState* player = gameState.TryGetPlayer(PlayerId);
    if (!tile || !player) return;
    // The ruin has to go before the reward is given, because a lost city puts its own improvement
    // on this tile.
    tile->improvement = nullptr;
    // Done before the reward, so that it is the finder who is spent and not a unit the ruin
    // brings.
    if (tile->unit) tile->unit->MakeExhauseted(gameState);

    const bool isOld = gameState.Version < VersionManager::DIPLOMACY_VERSION_7;
    // The finder is still standing on the tile, so a new unit cannot simply be placed there.
    const auto train = [&](UnitData::Type type) { ActionUtils::TrainUnitOnOccupiedSpace(gameState, PlayerId, type, *tile); };
    switch (Reward) {
    case RuinsReward::None:
        break;
    case RuinsReward::Resources:
        ActionUtils::PayOut(gameState, PlayerId, Coordinates, RuinsRewardData::RESOURCE_REWARD);
        break;
    case RuinsReward::PopulationGrowth:
        GrantPopulation(gameState, *player, Coordinates);
        break;
    case RuinsReward::Explorer:
        ScoutMoveAction::SendOut(gameState, PlayerId, Coordinates);
        break;
    case RuinsReward::FreeTech:
        // Tech stays null if the player has nothing left to learn.
        Tech = GrantTech(gameState, *player, Coordinates);
        break;
    case RuinsReward::SuperUnit:
        train(UnitData::Type::Giant);
        break;
    case RuinsReward::Seamonster:
        train(UnitData::Type::Levadon);
        break;
    case RuinsReward::Battleship:
        // Since then the ship is a veteran.
        if (gameState.Version >= VersionManager::NAVAL_5) PushAction<PromoteAction>(gameState, PlayerId, Coordinates);
        // The promotion was pushed before this, so it runs after the training and meets the new
        // ship.
        train(GetBattleShipRewardUnit(gameState));
        break;
    case RuinsReward::Swordsman:
        // Pushed ahead of the training for the same reason as with the ship, but in games of every
        // version.
        PushAction<PromoteAction>(gameState, PlayerId, Coordinates);
        train(UnitData::Type::Swordsman);
        // For a while whoever stood there lost their home by this.
        if (!isOld && gameState.Version < VersionManager::BUGFIXES_Q1_2025 && tile->unit)
            tile->unit->home = WorldCoordinates::NULL_COORDINATES;
        break;
    case RuinsReward::City:
        // In games before DIPLOMACY_VERSION_7 this find clears the ruin and exhausts the unit, but
        // no city rises.
        if (!isOld) RaiseLostCity(gameState, *player, *tile);
        break;
    }
}

std::string ExamineRuinsAction::ToString() const
{
    return Text("{0} (PlayerId: {1}, Coordinates: {2}, Reward: {3})", Coordinates, Reward);
}
