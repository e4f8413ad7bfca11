/*
 * Answers each call about a player's state, cities, units, aggression and score by throwing
 * NotBuilt. The text passed along is the qualified function name, which is the only thing that
 * tells one failure from another. The functions do not call each other, and none reads or changes
 * its arguments.
 */
#include "logic/engine/PlayerExtensions.h"

#include "logic/NotBuilt.h"

namespace PlayerExtensions {

bool IsAlive(const PlayerState&, const GameState&) { throw NotBuilt("PlayerExtensions::IsAlive"); }

// Shares its text with the overload above, so an exception naming IsAlive can come from a call
// with or without a DeathCondition.
bool IsAlive(const PlayerState&, const GameState&, GameRules::DeathCondition) { throw NotBuilt("PlayerExtensions::IsAlive"); }

bool HasMadeCurrentTurn(const PlayerState&, const GameState&) { throw NotBuilt("PlayerExtensions::HasMadeCurrentTurn"); }

bool KnowsPlayer(const PlayerState&, uint8_t) { throw NotBuilt("PlayerExtensions::KnowsPlayer"); }

TribeData::Type GetVisualTribeType(const PlayerState&) { throw NotBuilt("PlayerExtensions::GetVisualTribeType"); }

int32_t GetTribeStyle(const PlayerState&, const GameState&) { throw NotBuilt("PlayerExtensions::GetTribeStyle"); }

int32_t GetTribeClimate(const PlayerState&, const GameState&) { throw NotBuilt("PlayerExtensions::GetTribeClimate"); }

bool OwnsTheirCapital(const PlayerState&, const GameState&) { throw NotBuilt("PlayerExtensions::OwnsTheirCapital"); }

WorldCoordinates GetCurrentCapitalCoordinates(const PlayerState&, const GameState&)
{
    throw NotBuilt("PlayerExtensions::GetCurrentCapitalCoordinates");
}

std::vector<const TileData*> GetCityTiles(const PlayerState&, const GameState&)
{
    throw NotBuilt("PlayerExtensions::GetCityTiles");
}

int32_t CountCities(const PlayerState&, const GameState&) { throw NotBuilt("PlayerExtensions::CountCities"); }

int32_t CountCapitals(const PlayerState&, const GameState&) { throw NotBuilt("PlayerExtensions::CountCapitals"); }

int32_t CountPopulation(const PlayerState&, const GameState&) { throw NotBuilt("PlayerExtensions::CountPopulation"); }

int32_t CountUnits(const PlayerState&, const GameState&) { throw NotBuilt("PlayerExtensions::CountUnits"); }

// The vector is the caller's own and stays as it was passed in, because the throw happens before
// anything could be added.
int32_t CountUnits(const PlayerState&, const GameState&, std::vector<const UnitState*>&)
{
    throw NotBuilt("PlayerExtensions::CountUnits");
}

bool AnyUnitCanPerformAction(const PlayerState&, const GameState&)
{
    throw NotBuilt("PlayerExtensions::AnyUnitCanPerformAction");
}

int32_t GetDefenceBonus(const PlayerState&, TerrainData::Type, const GameState&)
{
    throw NotBuilt("PlayerExtensions::GetDefenceBonus");
}

bool HasAbility(const PlayerState&, PlayerAbility::Type, const GameState&) { throw NotBuilt("PlayerExtensions::HasAbility"); }

bool HasTech(const PlayerState&, TechData::Type) { throw NotBuilt("PlayerExtensions::HasTech"); }

// Takes the player by pointer, unlike the other functions here. The pointer is not read, so a null
// player ends in the same exception as a real one.
bool HasTribeAbility(const PlayerState*, TribeAbility::Type, const GameState&)
{
    throw NotBuilt("PlayerExtensions::HasTribeAbility");
}

int32_t GetAggression(const PlayerState&, uint8_t, const GameState&) { throw NotBuilt("PlayerExtensions::GetAggression"); }

int32_t GetOrCreateAggression(const PlayerState&, uint8_t) { throw NotBuilt("PlayerExtensions::GetOrCreateAggression"); }

// The setter and the functions that modify, remove or normalize throw before any write, so a
// caller that catches the exception still holds an unchanged player.
void SetAgression(PlayerState&, uint8_t, int32_t) { throw NotBuilt("PlayerExtensions::SetAgression"); }

void ModifyAggression(PlayerState&, uint8_t, int32_t) { throw NotBuilt("PlayerExtensions::ModifyAggression"); }

void RemoveNonagression(PlayerState&, uint8_t) { throw NotBuilt("PlayerExtensions::RemoveNonagression"); }

void NormalizeAggression(PlayerState&, uint8_t) { throw NotBuilt("PlayerExtensions::NormalizeAggression"); }

void ModifyAggressionsFromAttack(PlayerState&, PlayerState&, const TileData&, GameState&)
{
    throw NotBuilt("PlayerExtensions::ModifyAggressionsFromAttack");
}

std::string GetAggressionsDebugString(const PlayerState&) { throw NotBuilt("PlayerExtensions::GetAggressionsDebugString"); }

// The number of arguments picks the overload: the player alone selects the uint32_t form, while
// the player with a game state selects the one declared to return ScoreDetails. Both report the
// same name.
uint32_t GetScore(const PlayerState&) { throw NotBuilt("PlayerExtensions::GetScore"); }

ScoreDetails GetScore(const PlayerState&, const GameState&) { throw NotBuilt("PlayerExtensions::GetScore"); }

PlayerRating GetRating(const PlayerState&, const GameState&, bool) { throw NotBuilt("PlayerExtensions::GetRating"); }

} // namespace PlayerExtensions
