#pragma once

#include "logic/data/PlayerAbility.h"
#include "logic/data/TechData.h"
#include "logic/data/TribeData.h"
#include "logic/model/GameRules.h"
#include "logic/model/map/WorldCoordinates.h"
#include "logic/score/ScoreDetails.h"

#include <string>

struct GameState;
struct PlayerState;
struct TileData;
struct UnitState;

/// What the rules ask about a player: alive or not, whom it knows, what it owns and can do, whom it dislikes, how well it did.
namespace PlayerExtensions {

/// By what the rules of the match call the end of a player. Nature is always alive.
bool IsAlive(const PlayerState& player, const GameState& gameState);
bool IsAlive(const PlayerState& player, const GameState& gameState, GameRules::DeathCondition condition);
/// Its turn lies behind it in this round.
bool HasMadeCurrentTurn(const PlayerState& player, const GameState& gameState);
bool KnowsPlayer(const PlayerState& player, uint8_t playerId);

// ---- Its tribe

/// The tribe that it looks like.
TribeData::Type GetVisualTribeType(const PlayerState& player);
int32_t GetTribeStyle(const PlayerState& player, const GameState& gameState);
int32_t GetTribeClimate(const PlayerState& player, const GameState& gameState);

// ---- What it owns

/// A player's capital is the city that it began with.
bool OwnsTheirCapital(const PlayerState& player, const GameState& gameState);
/// Its capital; when that is lost, its first city; NULL_COORDINATES when it has none.
WorldCoordinates GetCurrentCapitalCoordinates(const PlayerState& player, const GameState& gameState);
std::vector<const TileData*> GetCityTiles(const PlayerState& player, const GameState& gameState);
int32_t CountCities(const PlayerState& player, const GameState& gameState);
/// Of all players, its own included.
int32_t CountCapitals(const PlayerState& player, const GameState& gameState);
int32_t CountPopulation(const PlayerState& player, const GameState& gameState);
int32_t CountUnits(const PlayerState& player, const GameState& gameState);
int32_t CountUnits(const PlayerState& player, const GameState& gameState, std::vector<const UnitState*>& units);
bool AnyUnitCanPerformAction(const PlayerState& player, const GameState& gameState);

// ---- What it can do

int32_t GetDefenceBonus(const PlayerState& player, TerrainData::Type terrain, const GameState& gameState);
bool HasAbility(const PlayerState& player, PlayerAbility::Type ability, const GameState& gameState);
bool HasTech(const PlayerState& player, TechData::Type tech);
/// False for nobody.
bool HasTribeAbility(const PlayerState* player, TribeAbility::Type ability, const GameState& gameState);

// ---- Whom it dislikes. 1000 is open hostility; since DIPLOMACY_VERSION the opinions of the player decide.

int32_t GetAggression(const PlayerState& player, uint8_t otherPlayerId, const GameState& gameState);
int32_t GetOrCreateAggression(const PlayerState& player, uint8_t otherPlayerId);
void SetAgression(PlayerState& player, uint8_t otherPlayerId, int32_t aggression);
void ModifyAggression(PlayerState& player, uint8_t otherPlayerId, int32_t aggressionModifier);
/// Raises it to open hostility.
void RemoveNonagression(PlayerState& player, uint8_t otherPlayerId);
/// Brings it a step nearer to open hostility, from either side.
void NormalizeAggression(PlayerState& player, uint8_t otherPlayerId);
/// Everybody who can see the tile has an opinion about the attack.
void ModifyAggressionsFromAttack(PlayerState& attacker, PlayerState& defender, const TileData& tile, GameState& state);
std::string GetAggressionsDebugString(const PlayerState& player);

// ---- How well it does

uint32_t GetScore(const PlayerState& player);
/// Counts the whole map.
ScoreDetails GetScore(const PlayerState& player, const GameState& state);
PlayerRating GetRating(const PlayerState& player, const GameState& state, bool playerIsWinner);

} // namespace PlayerExtensions
