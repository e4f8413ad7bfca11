#pragma once

#include <cstdint>

struct GameState;
struct ImprovementData;
struct ImprovementState;
struct TileData;

namespace ScoreExtensions {

/// What the improvement or city on the tile is worth to its owner.
int32_t CalculateImprovementScore(const GameState& gameState, const TileData& tile);
/// What it gained by growing old.
int32_t GetPatinaScore(const ImprovementData& improvementData, const ImprovementState& improvement);
/// What the city's last step was worth.
int32_t CalculateLevelUpScore(const TileData& tile);
/// How strong the computer players are, in percent.
float GetDifficultyScore(const GameState& gameState);

} // namespace ScoreExtensions
