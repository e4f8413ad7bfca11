#pragma once

#include "logic/ai/AI.h"
#include "logic/ai/AIState.h"

struct ImprovementData;
struct UnitData;

/// What the player can do besides moving units, each with its score. All of it is weighed against each other: a technology
/// against a farm, a farm against a warrior.
namespace AI {

// ---- Units (Training.cpp)

void AddPossibleTrainUnitCommands(const GameState& gameState, const PlayerState& player, Options& options);
/// What the army lacks, and what would pay off around the tile, if there is one.
UnitStats GetDesiredUnitStats(const GameState& gameState, const PlayerState& player, const TileData* tile);
/// How well a unit of that kind meets the wishes, and how well it would stand on the tile, if there is one.
float GetBuildUnitScore(const GameState& gameState, const PlayerState& player, const UnitData& unitData, const UnitStats& wishes,
                        const TileData* tile);

// ---- Buildings and roads (Improvements.cpp)

void AddPossibleImprovementCommands(const GameState& gameState, const PlayerState& player, Options& options);
/// A way from the capital to each city that has none.
void AddPossibleRoadBuildingCommands(const GameState& gameState, const PlayerState& player, Options& options);
/// What the building would be worth there; 0 where it can't stand.
float GetImprovementScore(const GameState& gameState, const PlayerState& player, const ImprovementData* improvement,
                          const TileData& tile);

// ---- Technologies (Research.cpp)

/// Also those that cost more than the player has.
void AddPossibleResearchCommands(const GameState& gameState, const PlayerState& player, Options& options);

// ---- Embassies, peace and its end (Diplomacy.cpp)

void AddPossibleDiplomacyCommands(const GameState& gameState, const PlayerState& player, Options& options);

} // namespace AI
