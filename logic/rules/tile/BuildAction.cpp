/*
 * Puts an improvement on a tile and sets off all that follows from it: score, currency,
 * population, routes, new terrain, resources and units. Which of these happen depends on the
 * abilities and rewards in the improvement's data. Execute changes the tile and the player
 * directly, but gathers most other consequences as sub actions, which go to the stack together at
 * its end. Some steps differ by the version of the game, so a change to them must keep the older
 * branch as it is.
 */
#include "logic/rules/tile/BuildAction.h"

#include "logic/data/DataExtensions.h"
#include "logic/data/GameLogicData.h"
#include "logic/model/GameState.h"
#include "logic/model/map/ImprovementDataExtensions.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/queries/ResourceDataUtils.h"
#include "logic/rules/city/IncreasePopulationAction.h"
#include "logic/rules/city/UpdateCityConnectionsAction.h"
#include "logic/rules/city/UpdateRoutesAction.h"
#include "logic/rules/consequences/ActionUtils.h"
#include "logic/rules/player/IncreaseCurrencyAction.h"
#include "logic/rules/tile/BuildRoadAction.h"
#include "logic/rules/tile/CreateResourceAction.h"
#include "logic/rules/tile/DestroyResourceAction.h"
#include "logic/rules/tile/FloodTileAction.h"
#include "logic/rules/unit/RevealAction.h"
#include "logic/rules/unit/TrainAction.h"
#include "logic/score/IncreaseScoreAction.h"
#include "logic/score/ScoreExtensions.h"

using enum ImprovementAbility::Type;
using ImprovementDataExtensions::HasAbility;

/// The new building takes the place of whatever stood there.
static void PutUp(const GameState& gameState, const PlayerState& player, const ImprovementData& data, TileData& tile)
{
    // What stood here before is dropped with its level and its effects. Fields not set below keep
    // their defaults.
    ImprovementState& improvement = tile.improvement.emplace();
    improvement.type = data.type();
    improvement.founder = player.Id;
    improvement.founded = static_cast<uint16_t>(gameState.CurrentTurn);
    improvement.borderSize = static_cast<uint16_t>(data.borderSize);
    improvement.production = 1;
    improvement.baseScore = static_cast<uint16_t>(ResourceDataUtils::GetScoreReward(data));
    // The level is worked out from the tile, so the improvement has to be on it already, with its
    // type and founding turn filled in.
    if (HasAbility(&data, Patina))
        improvement.level = static_cast<uint16_t>(ActionUtils::CalculateImprovementLevel(gameState, tile));
    // Only E makes the bridge horizontal; with any other direction the flag is false.
    if (data.type() == ImprovementData::Type::Bridge)
        improvement.SetIsBridgeHorizontal(tile.GetPossibleBridgeDirection(gameState, player) == GridDirection::E);
}

void BuildAction::Execute(GameState& gameState)
{
    TileData* tile = MapDataExtensions::GetTile(gameState.Map, Coordinates);
    const ImprovementData* data = gameState.GetGameLogicData().TryGetData(Type);
    PlayerState* player = gameState.TryGetPlayer(PlayerId);
    // Nothing has changed up to here, so an unknown tile, type or player leaves the game as it
    // was.
    if (!tile || !data || !player) return;
    const bool isRoad = Type == ImprovementData::Type::Road;
    const bool isCleanedUp = gameState.Version >= VersionManager::SUMMER24_BUG_CLEANUP;

    // A road is a flag on the tile and not an improvement, and a discrete type leaves no
    // improvement behind either. For both, what stands on the tile stays.
    if (!isRoad && !HasAbility(data, Discrete)) {
        PutUp(gameState, *player, *data, *tile);
        // PutUp has to come first, because the score is read from the improvement on the tile. A
        // score of zero or less adds no action.
        if (const int32_t score = ScoreExtensions::CalculateImprovementScore(gameState, *tile); score > 0)
            AddSubAction<IncreaseScoreAction>(PlayerId, score, Coordinates, 0);
    }
    // A consumed improvement stands just long enough to be scored above, and is then taken off
    // again.
    if (HasAbility(data, Consumed)) {
        // A canal leaves the resource of its tile alone.
        if (tile->resource && Type != ImprovementData::Type::Canal) AddSubAction<DestroyResourceAction>(PlayerId, Coordinates);
        tile->improvement = nullptr;
    }
    if (isRoad) AddSubAction<BuildRoadAction>(PlayerId, Coordinates);
    // These are the kinds of building that can change which places are linked.
    if (isRoad || ImprovementDataExtensions::IsRouteOpener(data) || HasAbility(data, Bridge) || HasAbility(data, Fill)) {
        // For a road only the city connections are updated here, not the routes.
        if (!isRoad) AddSubAction<UpdateRoutesAction>(PlayerId);
        AddSubAction<UpdateCityConnectionsAction>(PlayerId, std::vector<uint8_t>{PlayerId});
    }

    // Each unit of currency is an action of its own: a reward of 3 adds three of them.
    for (int32_t left = DataExtensions::GetCurrency(data->rewards); left > 0; --left)
        AddSubAction<IncreaseCurrencyAction>(PlayerId, Coordinates, IncreaseCurrencyAction::DEFAULT_DELAY_MILLISECONDS);
    // The price comes off at once, while the rewards wait as sub actions. Without DeductCost the
    // building is free and still pays its rewards.
    if (DeductCost) player->SetCurrency(player->Currency() - data->cost);
    // People need a city to live in. If no tile lies at the ruling city's coordinates, this reward
    // is left out.
    if (MapDataExtensions::GetTile(gameState.Map, tile->rulingCityCoordinates))
        for (int32_t left = DataExtensions::GetPopulation(data->rewards); left > 0; --left)
            AddSubAction<IncreasePopulationAction>(PlayerId, Coordinates, tile->rulingCityCoordinates);

    if (HasAbility(data, Flood)) AddSubAction<FloodTileAction>(PlayerId, Coordinates);
    // Filled ground must not stay flooded. Older games take off the effect alone, newer ones leave
    // the work to Drain.
    if (HasAbility(data, Fill)) {
        if (isCleanedUp)
            tile->Drain();
        else
            tile->RemoveEffect(TileData::EffectType::Flooded);
    }
    // One improvement can create several things. Terrain changes right here, while resources and
    // units come as sub actions; an entry of type None is passed over.
    for (const Creates& created : data->creates) {
        if (created.terrain && created.terrain->type() != TerrainData::Type::None) tile->terrain = created.terrain->type();
        if (created.resource && created.resource->type() != ResourceData::Type::None)
            AddSubAction<CreateResourceAction>(PlayerId, created.resource->type(), Coordinates,
                                               CreateResourceAction::CreateReason::None);
        // In games before SUMMER24_BUG_CLEANUP a unit of another player on the tile keeps the new
        // unit from being trained. Since then it is trained whoever stands there.
        const bool isTaken = !isCleanedUp && tile->unit && tile->unit->owner != PlayerId;
        if (created.unit && created.unit->type() != UnitData::Type::None && !isTaken)
            AddSubAction<TrainAction>(PlayerId, created.unit->type(), Coordinates, 0);
    }

    if (HasAbility(data, Manual) && tile->unit) { // it was the unit that built
        // Building costs the unit both its move and its attack.
        tile->unit->moved = tile->unit->attacked = true;
        // Since then building gives a hidden unit away.
        if (gameState.Version >= VersionManager::NAVAL_4 && tile->unit->HasEffect(UnitEffect::Invisible))
            AddSubAction<RevealAction>(PlayerId, Coordinates, false);
    }
    if (HasAbility(data, Bubble) && tile->unit) ActionUtils::CheckBubbleStep(*tile, *tile->unit, gameState);
    // By now the tile's terrain and improvement are settled, and so the check of the neighbourhood
    // sees them as they will be.
    ActionUtils::CheckSurroundingArea(gameState, PlayerId, *tile);
    if (Type == ImprovementData::Type::IceBank) ActionUtils::CheckIceBankLevels(gameState);
    // The player keeps a list of the unique improvements built, and this is where the new one
    // enters it.
    if (HasAbility(data, Unique)) player->builtUniqueImprovements.push_back(Type);
    // Until this call the sub actions are only gathered. Without it the score, the rewards and the
    // updates above would never run.
    CommitSubActionsToStack(gameState.ActionStack);
}

std::string BuildAction::ToString() const { return Text("{0} (PlayerId: {1}, Type: {2}, Coordinates: {3})", Type, Coordinates); }
