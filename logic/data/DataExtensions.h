#pragma once

#include "logic/data/GameLogicData.h"

#include <algorithm>

/// Small questions about lists of the rules data. What is null, or names nothing, never matches.
namespace DataExtensions {

template<class T> bool IsType(const T* definition, typename T::Type type) { return definition && definition->type() == type; }

template<class T> bool Contains(const std::vector<const T*>& list, typename T::Type type)
{
    return std::any_of(list.begin(), list.end(), [type](const T* entry) { return IsType(entry, type); });
}
bool Contains(const std::vector<TerrainRequirements>& list, TerrainData::Type type);
bool Contains(const std::vector<TerrainRequirements>& list, ResourceData::Type type);
bool Contains(const std::vector<AdjacencyRequirements>& list, TerrainData::Type type);
bool Contains(const std::vector<AdjacencyRequirements>& list, ImprovementData::Type type);
bool Contains(const std::vector<AdjacencyImprovements>& list, ImprovementData::Type type);

/// The first of its kind that building brings, or null.
const UnitData* GetUnit(const std::vector<Creates>& creates);
const ResourceData* GetResource(const std::vector<Creates>& creates);
const TerrainData* GetTerrain(const std::vector<Creates>& creates); // None is a terrain here

// The sums over a list.
int32_t GetPopulation(const std::vector<Rewards>& rewards);
int32_t GetPopulation(const std::vector<GrowthRewards>& rewards);
int32_t GetCurrency(const std::vector<Rewards>& rewards);
int32_t GetScore(const std::vector<Rewards>& rewards);
int32_t GetScore(const std::vector<GrowthRewards>& rewards);
/// What a building with these rewards counts in the score.
int32_t CalculateRewardScore(const std::vector<Rewards>& rewards);

} // namespace DataExtensions
