/*
 * Answers questions about one player by reading its own record together with the map, the game
 * data and the settings. Ownership, units and the detailed score are found by scanning the tiles
 * on demand, so they follow the map at once but cost a pass over it. Aggression has two sources: a
 * stored number per opponent in older matches, and the player's opinions from DIPLOMACY_VERSION
 * on. The functions that change aggression write the stored numbers.
 */
#include "logic/queries/PlayerExtensions.h"

#include "logic/ai/OpinionManager.h"
#include "logic/data/GameLogicData.h"
#include "logic/model/GameState.h"
#include "logic/model/map/ImprovementDataExtensions.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/model/support/ArrayExtensions.h"
#include "logic/model/support/MathUtils.h"
#include "logic/queries/TribeDataExtensions.h"
#include "logic/queries/UnitDataExtensions.h"
#include "logic/score/ScoreExtensions.h"
#include "logic/score/ScoreSheet.h"

namespace PlayerExtensions {

static bool IsCityOf(const TileData& tile, const PlayerState& player)
{
    return tile.owner == player.Id && tile.HasImprovement(ImprovementData::Type::City);
}
static bool HasUnitOf(const TileData& tile, const PlayerState& player) { return tile.unit && tile.unit->owner == player.Id; }

bool IsAlive(const PlayerState& player, const GameState& gameState)
{
    return IsAlive(player, gameState, gameState.Settings.rules.PlayerDeathCondition);
}

bool IsAlive(const PlayerState& player, const GameState& gameState, GameRules::DeathCondition condition)
{
    // Looks for one tile that passes the given test and stops at the first hit.
    const auto owns = [&](auto isIt) {
        const auto& tiles = gameState.Map.tiles;
        return std::any_of(tiles.begin(), tiles.end(), [&](const TileData& tile) { return isIt(tile, player); });
    };
    // Nature is let through before the conditions, since it need not own a city or a unit.
    if (player.Id == PlayerState::NATURE_PLAYER_ID) return true;
    switch (condition) {
    case GameRules::DeathCondition::Cities:
        return owns(IsCityOf);
    case GameRules::DeathCondition::Units:
        // Here a city and a unit are needed at once, so losing the last of either ends the player.
        return owns(IsCityOf) && owns(HasUnitOf);
    }
    return true;
}

bool HasMadeCurrentTurn(const PlayerState& player, const GameState& gameState)
{
    // Players act in list order. With a current index of 2, the players at 0 and 1 have had their
    // turn, while the one at 2 is still in it.
    return gameState.IndexOfPlayer(player) < gameState.CurrentPlayerIndex;
}

bool KnowsPlayer(const PlayerState& player, uint8_t playerId)
{
    // Nature and the player itself count as known without being in the list.
    return playerId == PlayerState::NATURE_PLAYER_ID || playerId == player.Id ||
           ArrayExtensions::Contains(player.knownPlayers, playerId);
}

// ---- Its tribe

TribeData::Type GetVisualTribeType(const PlayerState& player)
{
    return player.tribeMix == TribeData::Type::None ? player.tribe : player.tribeMix;
}

int32_t GetTribeStyle(const PlayerState& player, const GameState& gameState)
{
    // Style follows the tribe the player looks like, whereas GetTribeClimate goes by the tribe it
    // really has. An unknown tribe gives 0 in both.
    const TribeData* tribe = gameState.GetGameLogicData().TryGetData(GetVisualTribeType(player));
    return tribe ? tribe->style : 0;
}

int32_t GetTribeClimate(const PlayerState& player, const GameState& gameState)
{
    const TribeData* tribe = gameState.GetGameLogicData().TryGetData(player.tribe);
    return tribe ? tribe->climate : 0;
}

// ---- What it owns

/// The player holds the city that the owner began with.
static bool HoldsCapitalOf(const PlayerState& player, const PlayerState& owner, const GameState& gameState)
{
    // Only the owner of the start tile is compared, not whether a city stands there. A start tile
    // outside the map counts as not held.
    const TileData* capital = MapDataExtensions::GetTile(gameState.Map, owner.startTile);
    return capital && capital->owner == player.Id;
}

bool OwnsTheirCapital(const PlayerState& player, const GameState& gameState) { return HoldsCapitalOf(player, player, gameState); }

WorldCoordinates GetCurrentCapitalCoordinates(const PlayerState& player, const GameState& gameState)
{
    if (OwnsTheirCapital(player, gameState)) return player.startTile;
    // The first city is the first in the order of the map's tiles, not the oldest or the largest.
    for (const TileData& tile : gameState.Map.tiles)
        if (IsCityOf(tile, player)) return tile.coordinates;
    return WorldCoordinates::NULL_COORDINATES;
}

std::vector<const TileData*> GetCityTiles(const PlayerState& player, const GameState& gameState)
{
    std::vector<const TileData*> cities;
    MapDataExtensions::GetPlayerCityTiles(gameState.Map, player.Id, cities);
    return cities;
}

int32_t CountCities(const PlayerState& player, const GameState& gameState)
{
    return static_cast<int32_t>(GetCityTiles(player, gameState).size());
}

int32_t CountCapitals(const PlayerState& player, const GameState& gameState)
{
    const PlayerList& players = gameState.PlayerStates;
    return static_cast<int32_t>(std::count_if(players.begin(), players.end(), [&](const PlayerState& other) {
        // Goes by the start tiles of the players, so a captured city counts only if somebody began
        // there. Nature's is left out.
        return other.Id != PlayerState::NATURE_PLAYER_ID && HoldsCapitalOf(player, other, gameState);
    }));
}

int32_t CountPopulation(const PlayerState& player, const GameState& gameState)
{
    // The sum is narrowed to 16 bits after each addition, so it wraps above 32767. The improvement
    // is read without a check, which relies on GetPlayerCityTiles returning only tiles that have
    // one.
    int16_t population = 0;
    for (const TileData* city : GetCityTiles(player, gameState))
        population = static_cast<int16_t>(population + city->improvement->population);
    return population;
}

int32_t CountUnits(const PlayerState& player, const GameState& gameState)
{
    std::vector<const UnitState*> units;
    return CountUnits(player, gameState, units);
}

int32_t CountUnits(const PlayerState& player, const GameState& gameState, std::vector<const UnitState*>& units)
{
    // The result is the size of the list after filling, so callers should hand in an empty one.
    MapDataExtensions::GetPlayerUnits(gameState.Map, player.Id, units);
    return static_cast<int32_t>(units.size());
}

bool AnyUnitCanPerformAction(const PlayerState& player, const GameState& gameState)
{
    const auto& tiles = gameState.Map.tiles;
    return std::any_of(tiles.begin(), tiles.end(), [&](const TileData& tile) {
        // The ownership test also makes sure there is a unit before it is dereferenced.
        return HasUnitOf(tile, player) && UnitDataExtensions::CanPerformAnyAction(*tile.unit, gameState);
    });
}

// ---- What it can do

int32_t GetDefenceBonus(const PlayerState& player, TerrainData::Type terrain, const GameState& gameState)
{
    return gameState.GetGameLogicData().GetUnlockedDefenceBonus(&player, terrain);
}

bool HasAbility(const PlayerState& player, PlayerAbility::Type ability, const GameState& gameState)
{
    return gameState.GetGameLogicData().HasAbility(&player, ability);
}

bool HasTech(const PlayerState& player, TechData::Type tech) { return ArrayExtensions::Contains(player.availableTech, tech); }

bool HasTribeAbility(const PlayerState* player, TribeAbility::Type ability, const GameState& gameState)
{
    if (!player || player->Id == PlayerState::NO_PLAYER_ID) return false;
    const TribeData* tribe = gameState.GetGameLogicData().TryGetData(player->tribe);
    return tribe && TribeDataExtensions::HasAbility(*tribe, ability);
}

// ---- Whom it dislikes

static constexpr int32_t HOSTILITY = 1000;

int32_t GetAggression(const PlayerState& player, uint8_t otherPlayerId, const GameState& gameState)
{
    // Before there were opinions, aggression was a stored number.
    if (gameState.Version < VersionManager::DIPLOMACY_VERSION)
        return PlayerState::AreDifferentPlayers(player.Id, otherPlayerId) ? GetOrCreateAggression(player, otherPlayerId)
                                                                          : HOSTILITY;
    // Opinions are computed on first use, so even this query can fill them in for a const player.
    if (!player.opinions->IsInitiated) player.opinions->UpdateOpinions(gameState, player);
    return static_cast<int32_t>(player.opinions->GetOpinion(otherPlayerId) * -HOSTILITY);
}

int32_t GetOrCreateAggression(const PlayerState& player, uint8_t otherPlayerId) { return player.aggressions[otherPlayerId]; }

void SetAgression(PlayerState& player, uint8_t otherPlayerId, int32_t aggression)
{
    // Nobody and the player itself are silently ignored, so callers need not check for them.
    if (otherPlayerId != PlayerState::NO_PLAYER_ID && otherPlayerId != player.Id) player.aggressions[otherPlayerId] = aggression;
}

void ModifyAggression(PlayerState& player, uint8_t otherPlayerId, int32_t aggressionModifier)
{
    // The test for itself matters to ModifyAggressionsFromAttack, whose last loop also reaches the
    // attacker.
    if (otherPlayerId != player.Id) player.aggressions[otherPlayerId] += aggressionModifier;
}

void RemoveNonagression(PlayerState& player, uint8_t otherPlayerId)
{
    // Only ever raises: a value already above 1000 stays as it is.
    if (GetOrCreateAggression(player, otherPlayerId) < HOSTILITY) SetAgression(player, otherPlayerId, HOSTILITY);
}

void NormalizeAggression(PlayerState& player, uint8_t otherPlayerId)
{
    const int32_t aggression = GetOrCreateAggression(player, otherPlayerId);
    // Closes a seventh of the gap: 300 becomes 400, and 1700 becomes 1600. The integer division
    // drops the rest, so within 6 points of 1000 nothing moves any more.
    SetAgression(player, otherPlayerId, aggression + (HOSTILITY - aggression) / 7);
}

void ModifyAggressionsFromAttack(PlayerState& attacker, PlayerState& defender, const TileData& tile, GameState& state)
{
    // The order counts: an aggression of 300 is first lifted to 1000 and then raised to 2000. The
    // other way round it would end at 1300.
    RemoveNonagression(defender, attacker.Id);
    ModifyAggression(defender, attacker.Id, HOSTILITY);
    // An attacker that was more than hostile calms down a little by striking: in older matches
    // 1500 becomes 1300.
    if (GetAggression(attacker, defender.Id, state) > HOSTILITY) ModifyAggression(attacker, defender.Id, -200);

    // Whoever likes the defender dislikes the attacker for it.
    for (PlayerState& player : state.PlayerStates)
        if (player.Id != attacker.Id && tile.GetExplored(player.Id))
            ModifyAggression(player, attacker.Id, (HOSTILITY - GetAggression(player, defender.Id, state)) / 5);
    // Comes on top of the first loop. A witness with an aggression of 400 towards the defender
    // adds 600 / 5 = 120 there and 1000 - 200 = 800 here. Both loops read the feeling towards the
    // defender and write the one towards the attacker, so the first does not disturb the second.
    for (PlayerState& player : state.PlayerStates)
        if (tile.GetExplored(player.Id))
            ModifyAggression(player, attacker.Id, HOSTILITY - GetAggression(player, defender.Id, state) / 2);
}

std::string GetAggressionsDebugString(const PlayerState& player)
{
    std::string text = "Aggressions: ";
    for (const auto& [id, aggression] : player.aggressions) text += Format("{0}: {1}, ", id, aggression);
    return text;
}

// ---- How well it does

uint32_t GetScore(const PlayerState& player) { return player.score; }

// Computes the score afresh from the map and the technologies; the overload above only returns the
// stored number, and this one does not update it.
ScoreDetails GetScore(const PlayerState& player, const GameState& state)
{
    ScoreDetails details;
    int32_t units = 0, unitScore = 0, ownedTiles = 0, exploredTiles = 0, monuments = 0, temples = 0, cities = 0;
    for (const TileData& tile : state.Map.tiles) {
        // Explored tiles and units are counted before the ownership test, because both may lie on
        // land of others.
        if (tile.GetExplored(player.Id)) ++exploredTiles;
        if (HasUnitOf(tile, player)) {
            ++units;
            unitScore += ScoreSheet::GetUnitScore(*tile.unit, state);
        }
        if (tile.owner != player.Id) continue;
        ++ownedTiles;
        if (!tile.improvement) continue;
        const int32_t score = ScoreExtensions::CalculateImprovementScore(state, tile);
        // A city's score goes to cityScore alone; the continue keeps it out of culture, where the
        // other improvements are added.
        if (IsCityOf(tile, player)) {
            ++cities;
            details.cityScore += score;
            continue;
        }
        details.cultureScore += score;
        if (ImprovementExtensions::IsTemple(*tile.improvement)) ++temples;
        if (ImprovementExtensions::IsMonument(*tile.improvement)) ++monuments;
    }
    const GameLogicData& data = state.GetGameLogicData();
    const std::vector<const TechData*>& unlockedTech = data.GetUnlockedTech(&player);
    for (const TechData* tech : unlockedTech) details.techScore += static_cast<int32_t>(ScoreSheet::GetTechScore(tech));
    details.territoryScore = unitScore + ownedTiles * ScoreSheet::tileValue + exploredTiles * ScoreSheet::exploreValue;
    // Needs the four parts to be complete. The difficulty bonus below is derived from this total
    // and is reported beside it, not added to it.
    details.totalScore = details.cultureScore + details.cityScore + details.techScore + details.territoryScore;

    details.territoryInfoParams = {units, ownedTiles};
    details.cultureInfoParams = {monuments, temples};
    details.cityInfoParams = {cities};
    details.techInfoParams = {static_cast<int32_t>(unlockedTech.size()),
                              static_cast<int32_t>(data.GetAllTechForTribe(player.tribe).size())};
    if (!state.IsWeeklyChallenge()) {
        // The player itself is taken off the count, which leaves its opponents. In a weekly
        // challenge both bonus fields keep their defaults.
        details.difficultyBonusMultiplier =
            ScoreSheet::GetDifficultyBonusMultiplier(state.Settings.difficulty, state.PlayerCount() - 1, state.Version);
        details.difficultyBonus =
            MathUtils::RoundHalfEven(details.difficultyBonusMultiplier * static_cast<float>(details.totalScore));
    }
    return details;
}

PlayerRating GetRating(const PlayerState& player, const GameState& state, bool playerIsWinner)
{
    // The parameters are doubles, so whole numbers passed in are not divided as integers.
    const auto percent = [](double part, double whole) { return MathUtils::RoundHalfEven(part / whole * 100); };
    const int32_t opponents = state.Settings.opponentCount;
    PlayerRating rating;
    // The extra 1 on both sides avoids a division by zero and gives 100 to a player without any
    // fights. With 3 kills and 1 loss it is 4 / 5 = 80.
    rating.battleScore = percent(player.kills + 1.0, double(player.kills) + player.casualities + 1);
    // Without opponents there is nothing to divide by, so a single wipe-out already gives 100.
    rating.wipeScore = opponents == 0 ? (player.wipeOuts > 0 ? 100 : 0) : percent(player.wipeOuts, opponents);
    rating.timeGoal = opponents * 10;
    // Three opponents set a goal of 30 turns: a win on turn 40 gives 75, and one on turn 20 would
    // give 150 and is capped at 100. Turn 0 is treated as 1 to avoid dividing by zero. Those who
    // did not win keep the default.
    if (playerIsWinner) rating.timeScore = std::min(100, percent(rating.timeGoal, std::max(state.CurrentTurn, 1u)));
    rating.difficultyScore = MathUtils::RoundHalfEven(ScoreExtensions::GetDifficultyScore(state));
    // Each part weighs a quarter, so the four must be set before this. Scores of 80, 60, 100 and
    // 75 add up to 315 and give 78.75, rounded to 79.
    rating.averageRating =
        MathUtils::RoundHalfEven((rating.battleScore + rating.difficultyScore + rating.wipeScore + rating.timeScore) * 0.25);
    return rating;
}

} // namespace PlayerExtensions
