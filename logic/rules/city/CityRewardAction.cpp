/*
 * Records the chosen reward on the city and sets off what it brings. Execute looks the reward up
 * in a table of functions that share one signature, and nearly all of them work by pushing further
 * actions or calling ActionUtils. GrowBorder also changes the city directly, because the actions
 * it pushes rely on the new border size.
 */
#include "logic/rules/city/CityRewardAction.h"

#include "logic/model/GameState.h"
#include "logic/model/map/ImprovementDataExtensions.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/queries/CityRewardData.h"
#include "logic/rules/city/ExpandCityAction.h"
#include "logic/rules/city/IncreasePopulationAction.h"
#include "logic/rules/city/ModifyProductionAction.h"
#include "logic/rules/city/UpdateCityConnectionsAction.h"
#include "logic/rules/city/UpdateRoutesAction.h"
#include "logic/rules/consequences/ActionUtils.h"
#include "logic/rules/player/IncreaseCurrencyAction.h"
#include "logic/rules/tile/FreezeAreaAction.h"
#include "logic/rules/unit/ScoutMoveAction.h"
#include "logic/score/IncreaseScoreAction.h"
#include "logic/score/ModifyScoreAction.h"

// ---- What each reward brings

static void AddPark(GameState& gameState, uint8_t playerId, TileData& city)
{
    // Both actions carry the same amount, and the IncreaseScoreAction runs first because it is
    // pushed last.
    PushAction<ModifyScoreAction>(gameState, playerId, city.coordinates, CityRewardData::PARK_SCORE);
    PushAction<IncreaseScoreAction>(gameState, playerId, CityRewardData::PARK_SCORE, city.coordinates, 50);
}

// The behaviour is a template argument, so that each variant is a plain function that fits the
// table in Execute.
template<ScoutMoveAction::ScoutBehaviourType BEHAVIOUR>
static void SendExplorer(GameState& gameState, uint8_t playerId, TileData& city)
{
    ScoutMoveAction::SendOut(gameState, playerId, city.coordinates, BEHAVIOUR);
}

static void PayResources(GameState& gameState, uint8_t playerId, TileData& city)
{
    ActionUtils::PayOut(gameState, playerId, city.coordinates, CityRewardData::RESOURCE_REWARD);
}

static void AddPeople(GameState& gameState, uint8_t playerId, TileData& city)
{
    // One action for each person, so that the check for a new level is made after every single
    // one.
    for (int32_t left = CityRewardData::POPULATION_REWARD; left > 0; --left)
        PushAction<IncreasePopulationAction>(gameState, playerId, city.coordinates, city.coordinates, 0);
}

static void TrainGiant(GameState& gameState, uint8_t playerId, TileData& city)
{
    ActionUtils::TrainUnitOnOccupiedSpace(gameState, playerId, UnitData::Type::Giant, city);
}

/// Others may lose a road by it, so their cities are looked at.
static void GrowBorder(GameState& gameState, uint8_t playerId, TileData& city)
{
    // Raised before any action is pushed, so ExpandCityAction already finds the wider border: a
    // size of 1 becomes 2, and the area is taken with 2.
    ++city.improvement->borderSize;
    std::vector<uint8_t> others;
    for (const PlayerState& player : gameState.PlayerStates)
        if (player.Id != PlayerState::NATURE_PLAYER_ID && player.Id != playerId) others.push_back(player.Id);

    // What is pushed last runs first.
    if (gameState.GetPlayer(playerId).tribe == TribeData::Type::Vazorav)
        PushAction<FreezeAreaAction>(gameState, playerId, city.coordinates, city.improvement->borderSize, false, true);
    // Read from the bottom up: the land is claimed, then the player's routes are updated, then the
    // connections of the others, and for Vazorav the freezing comes at the end. Connections
    // checked before the land changes hands would miss the roads it cuts.
    PushAction<UpdateCityConnectionsAction>(gameState, playerId, std::move(others));
    PushAction<UpdateRoutesAction>(gameState, playerId);
    PushAction<ExpandCityAction>(gameState, playerId, city.coordinates);
}

void CityRewardAction::Execute(GameState& gameState)
{
    using enum ScoutMoveAction::ScoutBehaviourType;
    using Give = void (*)(GameState&, uint8_t, TileData&);
    // Built once, at the first call, and shared by all later ones.
    static const SmallMap<CityReward, Give> REWARDS{
        {CityReward::Park, AddPark},
        {CityReward::Explorer, SendExplorer<Default>},
        {CityReward::TutorialExplorer, SendExplorer<GoToNearestVillage>},
        {CityReward::BorderGrowth, GrowBorder},
        {CityReward::SuperUnit, TrainGiant},
        {CityReward::Resources, PayResources},
        {CityReward::PopulationGrowth, AddPeople},
    };

    TileData* city = MapDataExtensions::GetTile(gameState.Map, Coordinates);
    if (!city || !city->improvement || !gameState.TryGetPlayer(PlayerId)) return;
    ImprovementDataExtensions::AddReward(city->improvement.TryGet(), Reward);
    // Pushed before the reward's own actions, so it runs after them. A modifier of zero or less
    // pushes nothing.
    if (const int32_t bonus = CityRewardData::GetRewardProductionModifier(Reward, gameState); bonus > 0)
        PushAction<ModifyProductionAction>(gameState, PlayerId, static_cast<int16_t>(bonus), Coordinates);
    // Find gives null for a reward without an entry, which then brings no more than its record and
    // its production bonus.
    if (const Give* give = REWARDS.Find(Reward)) (*give)(gameState, PlayerId, *city);
}

std::string CityRewardAction::ToString() const
{
    return Text("{0} (PlayerId: {1}, Coordinates: {2}, Reward: {3})", Coordinates, Reward);
}
