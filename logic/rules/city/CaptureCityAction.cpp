/*
 * Hands a city and its land to a new owner. Execute names the city, moves the homes of units, and
 * lets ClaimLand rewrite the tiles while it collects score actions that go on the stack later as
 * one block. Some effects change the state at once, others are pushed onto ActionStack, where the
 * last one pushed runs first, so the order of the pushes decides the order of play. Checks of
 * gameState.Version keep older matches on their former rules.
 */
#include "logic/rules/city/CaptureCityAction.h"

#include "logic/data/GameLogicData.h"
#include "logic/diplomacy/DestroyEmbassyAction.h"
#include "logic/diplomacy/PlayerDiplomacyExtensions.h"
#include "logic/match/GameOverAction.h"
#include "logic/match/WipePlayerAction.h"
#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/queries/PlayerExtensions.h"
#include "logic/queries/UnitDataExtensions.h"
#include "logic/rules/city/CityLand.h"
#include "logic/rules/consequences/ActionUtils.h"
#include "logic/rules/player/ExploreAction.h"
#include "logic/score/DecreaseScoreAction.h"
#include "logic/score/IncreaseScoreAction.h"
#include "logic/score/ScoreExtensions.h"
#include "logic/score/ScoreSheet.h"

// A name once given stays through later captures. A new one follows the taker's tribe and skin,
// and without data for the tribe the city stays nameless.
static void NameCity(const GameState& gameState, const PlayerState& player, TileData& city)
{
    if (!city.improvement->name.empty()) return;
    if (const TribeData* tribe = gameState.GetGameLogicData().TryGetData(player.tribe))
        city.improvement->name = MapDataExtensions::GenerateCityName(gameState, city.coordinates, *tribe, player.skinType);
}

/// Whoever called the city home has none now, save the one who takes it. Gives the home that this one had before.
static WorldCoordinates MoveHomes(GameState& gameState, uint8_t playerId, TileData& city)
{
    WorldCoordinates previousHome;
    // A unit with the Independent ability keeps its home, and previousHome then stays as it was
    // constructed. Otherwise exchange stores the new home and hands back the old one in one step.
    if (city.unit && !UnitDataExtensions::HasAbility(*city.unit, UnitAbility::Type::Independent))
        previousHome = std::exchange(city.unit->home, city.coordinates);
    for (TileData& tile : gameState.Map.tiles)
        if (tile.unit && tile.unit->owner != playerId && tile.unit->home == city.coordinates)
            tile.unit->home = WorldCoordinates::NULL_COORDINATES;
    return previousHome;
}

/// The land changes hands, and what it is worth with it. Gives the tiles that were nobody's; the scores are still to be pushed.
static std::vector<const TileData*> ClaimLand(GameState& gameState, const PlayerState& player, const TileData& city,
                                              ActionList& scores)
{
    std::vector<const TileData*> newTiles;
    const std::vector<TileData*> area = ActionUtils::GetCityAreaSorted(gameState, city);
    // Goes backwards through the sorted area, because the collected scores will run from the back
    // of the stack.
    for (size_t place = area.size(); place-- > 0;) {
        TileData& tile = *area[place];
        if (tile.owner != player.Id) {
            int32_t score = ScoreSheet::tileValue;
            // The city tile brings just its tile value here. Execute adds its improvement score
            // separately as Score, so counting it here too would pay it twice.
            if (&tile != &city) score += ScoreExtensions::CalculateImprovementScore(gameState, tile);
            scores.push_back(std::make_shared<IncreaseScoreAction>(player.Id, score, tile.coordinates, 50));
            if (tile.owner != PlayerState::NO_PLAYER_ID)
                scores.push_back(std::make_shared<DecreaseScoreAction>(tile.owner, score));
            else
                newTiles.push_back(&tile);
        }
        // Written after the scores, since the old owner decides who loses them and whether the
        // tile counts as new.
        tile.owner = player.Id;
        tile.rulingCityCoordinates = city.coordinates;
    }
    return newTiles;
}

void CaptureCityAction::Execute(GameState& gameState)
{
    TileData* city = MapDataExtensions::GetTile(gameState.Map, Coordinates);
    PlayerState* player = gameState.TryGetPlayer(PlayerId);
    if (!city || !city->improvement || !player) return;
    // Read before ClaimLand overwrites it on the tile, as the wipe, the score loss and the
    // relations further down still need it.
    const uint8_t oldOwnerId = city->owner;
    PlayerState* oldOwner = gameState.TryGetPlayer(oldOwnerId);
    const bool hasDiplomacy = gameState.Version >= VersionManager::DIPLOMACY_VERSION;

    NameCity(gameState, *player, *city);
    PreviousHomeTown = MoveHomes(gameState, PlayerId, *city);
    ++player->cities;
    if (oldOwner) --oldOwner->cities;

    ActionList scores;
    const std::vector<const TileData*> newTiles = ClaimLand(gameState, *player, *city, scores);
    if (city->improvement->level > 1) {
        ActionUtils::EnableTask(gameState, *player, TaskData::Type::Metropolis);
        gameState.CheckTask(*player, TaskData::Type::Metropolis);
    }
    // The land scores lie beneath everything pushed from here on, so they run after it.
    gameState.ActionStack.insert(gameState.ActionStack.end(), scores.begin(), scores.end());
    ActionUtils::AddPopulationForTiles(gameState, newTiles, PlayerId, Coordinates);

    GameOverAction::PushIfDecided(gameState, PlayerId);
    // Pushed after the game over, so that the wipe of a loser runs before it.
    if (oldOwner && !PlayerExtensions::IsAlive(*oldOwner, gameState)) {
        if (!hasDiplomacy) oldOwner->wipedAtCommandIndex = gameState.CurrentCommand - 1;
        PushAction<WipePlayerAction>(gameState, PlayerId, oldOwnerId);
    }

    Score = ScoreExtensions::CalculateImprovementScore(gameState, *city);
    ActionUtils::AddScore(gameState, *player, Score);
    // Before, the loser kept the city's score.
    if (gameState.Version >= VersionManager::SCORE_FIXES && oldOwnerId != PlayerState::NO_PLAYER_ID)
        PushAction<DecreaseScoreAction>(gameState, oldOwnerId, Score);

    // With AlienClimate, an owner who has that ability and is not Vazorav changes no climate in
    // Settle, because spreading there asks for Spread.
    CityLand::Settle(gameState, *player, *city, hasDiplomacy ? TribeAbility::Type::Spread : TribeAbility::Type::AlienClimate);
    if (!hasDiplomacy) return;

    // Finds a player just when the city is somebody's capital; the embassies of the guests there
    // then go.
    if (const PlayerState* host = gameState.TryGetPlayer(city->capitalOf))
        for (const uint8_t guest : PlayerDiplomacyExtensions::GetEmbassiesInCapitalOf(*host, gameState))
            PushAction<DestroyEmbassyAction>(gameState, guest, host->Id);
    if (oldOwnerId != PlayerState::NO_PLAYER_ID)
        PlayerDiplomacyExtensions::ModifyDiplomacyRelationsFromAttack(*player, oldOwnerId, gameState);
    for (const PlayerState& other : gameState.PlayerStates) // a good embassy in the owner's capital sees what it wins
        if (PlayerDiplomacyExtensions::GetEmbassyLevel(other, *player) >= 2 && !city->GetExplored(other.Id))
            PushAction<ExploreAction>(gameState, other.Id, Coordinates);

    // The ground becomes a field first, and then the owner's Flooded ability decides between Flood
    // and Drain.
    city->terrain = TerrainData::Type::Field;
    if (PlayerExtensions::HasTribeAbility(player, TribeAbility::Type::Flooded, gameState))
        city->Flood(*player);
    else
        city->Drain();
}

std::string CaptureCityAction::ToString() const
{
    return Text("{0} (PlayerId: {1}, Coordinates: {2}, PreviousHome: {3})", Coordinates, PreviousHomeTown);
}
