#pragma once

#include "logic/data/TaskData.h"
#include "logic/data/TechData.h"
#include "logic/data/UnitData.h"
#include "logic/model/map/WorldCoordinates.h"
#include "logic/model/support/Held.h"

#include <span>

struct GameState;
struct ImprovementData;
struct PlayerState;
struct TileData;
struct UnitState;

/// What follows from an action: scores, kills, growing cities, land that changes hands. Nothing here runs an action; most of it
/// pushes further ones. Where shouldUseActions is false, the same happens at once instead: that is how a match is set up.
namespace ActionUtils {

// ---- Score and research

/// Reaching the score limit ends the match.
void AddScore(GameState& gameState, PlayerState& player, int32_t score);
void RemoveScore(PlayerState& player, int32_t score);
void LearnTech(GameState& gameState, PlayerState& player, TechData::Type type, int32_t cost, bool shouldUseActions);
/// Nothing when the player has the task already.
void EnableTask(GameState& gameState, const PlayerState& player, TaskData::Type type);

// ---- Training units and moving them out of the way

/// Puts a new unit on the tile, in the place of whoever stood there.
Held<UnitState> TrainUnit(GameState& gameState, const PlayerState& player, TileData& tile, const UnitData& unitData);
Held<UnitState> TrainUnitScored(GameState& gameState, PlayerState& player, TileData& tile, const UnitData& unitData);
WorldCoordinates GetHomeCoordinateForTrainedUnit(const GameState& gameState, const TileData& tile);
/// Pushes the one who stands there aside, or else kills it.
void TrainUnitOnOccupiedSpace(GameState& gameState, uint8_t playerId, UnitData::Type unitType, const TileData& tile);
/// Whether the one who stands there has somewhere to go when the player pushes.
bool CanPushUnitDefault(const GameState& gameState, uint8_t playerId, const TileData& tile);
/// False when there is nowhere to go.
bool TryPushUnitDefault(GameState& gameState, uint8_t playerId, const TileData& tile);

// ---- Fighting

/// The body of one hit. The origin may be empty.
void PerformAttack(GameState& gameState, uint8_t playerId, WorldCoordinates origin, WorldCoordinates target, int32_t damage);
/// Hits everybody around the target.
void AreaDamage(GameState& gameState, const UnitState& attacker, WorldCoordinates target);
void KillUnit(GameState& gameState, TileData& tile);
void SpawnSporeResource(GameState& gameState, const TileData& tile);
/// What the unit on the tile regains by a rest.
uint16_t GetHealAmount(const GameState& gameState, const TileData& tile);

// ---- What clings to units

void CheckStepOnPoison(const TileData& tile, const UnitState& unit, GameState& gameState);
/// Marks anew which tiles are held by tentacles.
void UpdateTentacles(GameState& gameState);
/// The tile of the unit whose tentacles hold this tile against the player, or null.
const TileData* getTentacleOwner(const GameState& gameState, const TileData& tile, const PlayerState& player);
void CheckBubbleStep(const TileData& tile, const UnitState& unit, GameState& gameState);
void AddBubble(const UnitState& unit, GameState& gameState);
void RemoveBubble(const UnitState& unit, GameState& gameState);
/// Somebody stands there whom the player does not see. If asked to, shows the unit.
bool ActionIsBlockedByInvisibleUnit(GameState& gameState, const TileData* tile, uint8_t playerId, bool injectRevealAction,
                                    bool revealWithPopup);

// ---- Going to sea

enum class EmbarkStatus : int32_t { None = 0, Embark = 1, Disembark = 2 };
bool CanPlayerEmbark(const GameState& gameState, const PlayerState& player);
/// What a step onto the tile means for the unit.
EmbarkStatus WillUnitEmbark(const UnitState* unit, const TileData& target, const GameState& gameState);

// ---- Exploring

void ExploreFromTile(GameState& gameState, PlayerState& player, const TileData& tile, int32_t sightRange, bool shouldUseActions);
void ExploreTile(GameState& gameState, PlayerState& player, TileData& tile, bool shouldUseActions);
/// Before NAVAL_1, one of the tasks counted them one by one.
void CountExploredTile(GameState& gameState, const PlayerState& player);
/// Meets whoever is seen on these tiles for the first time.
void CheckTribeConnection(GameState& gameState, const PlayerState& player, std::span<const TileData* const> tiles);
void TryRevealCapital(GameState& gameState, const PlayerState& player, const PlayerState& otherPlayer);
void TryRevealAllCapitals(GameState& gameState, const PlayerState& player);
void OnRevealLighthouseTile(GameState& gameState, const PlayerState& player, WorldCoordinates tile);

// ---- The land of a city

/// The tiles within the city's border that no other city rules.
std::vector<TileData*> GetCityArea(GameState& gameState, const TileData& cityTile);
/// The nearest first.
std::vector<TileData*> GetCityAreaSorted(GameState& gameState, const TileData& cityTile);
/// The player takes the city's land.
void RuleArea(GameState& gameState, PlayerState& player, TileData& cityTile, bool shouldUseActions);
/// What stands on the tiles feeds the city.
void AddPopulationForTiles(GameState& gameState, std::span<const TileData* const> tiles, uint8_t playerId,
                           WorldCoordinates rulingCityCoordinates);
void FreezeTile(GameState& gameState, const PlayerState& player, TileData& tile);

// ---- Improvements that grow with what is around them

/// Looks at the levels of all that stands on or beside the tile.
void CheckSurroundingArea(GameState& gameState, uint8_t playerId, const TileData& tile);
/// Pushes a level up or down for each step that is missing, and gives the level that the improvement should have. Who asks for many
/// tiles may count the ice once and say the level of ice banks.
int32_t UpdateImprovementLevel(GameState& gameState, uint8_t playerId, const TileData& tile,
                               std::optional<int32_t> iceBankLevel = std::nullopt);
int32_t CalculateImprovementLevel(const GameState& gameState, const TileData& tile,
                                  std::optional<int32_t> iceBankLevel = std::nullopt);
/// The level that the improvement would have on the tile by its neighbours.
int32_t GetAdjacencyBonusAt(const GameState& gameState, const TileData& tile, const ImprovementData& improvementData);
/// The people that the improvement would bring on the tile.
int32_t GetPopulationAt(const GameState& gameState, const TileData& tile, const ImprovementData& improvementData);
int32_t GetIcebankTilesPerLevel(const GameState& gameState);
int32_t GetIceBankLevel(const GameState& gameState);
void CheckIceBankLevels(GameState& gameState);

// ---- Cities, their roads, and embassies

void LevelUpCity(GameState& gameState, const PlayerState& player, TileData& cityTile);
/// Connects the player's cities to the capital, or cuts them off, as the roads lie now.
void UpdateCityConnections(GameState& gameState, const PlayerState& player);
void CalculateEmbassyLevel(GameState& gameState, const PlayerState& player, PlayerState& otherPlayer);

// ---- What several rules do alike

/// Star by star, for each may complete a task.
void PayOut(GameState& gameState, uint8_t playerId, WorldCoordinates source, int32_t stars);
/// The player has fought: their peaceful turns count from nothing again.
void ResetPacifistTask(const PlayerState& player);

} // namespace ActionUtils
