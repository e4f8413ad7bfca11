/*
 * Searches and sums the small lists inside definitions. The public functions only choose a list
 * and a member; three templates do the work, taking a pointer to the member so that one loop
 * serves several record types. Nothing here changes a list or keeps state.
 */
#include "logic/data/DataExtensions.h"

namespace {

// IsType does the comparison, so an entry whose member is null is passed over, and an empty list
// gives false.
template<class Entry, class T> bool Names(const std::vector<Entry>& list, const T* Entry::*member, typename T::Type type)
{
    return std::any_of(list.begin(), list.end(), [&](const Entry& e) { return DataExtensions::IsType(e.*member, type); });
}

// The first entry in list order wins. With canBeNone false, a list of None and then fish gives
// fish; with true, None itself is returned, which a caller must tell apart from null.
template<class T> const T* First(const std::vector<Creates>& creates, const T* Creates::*member, bool canBeNone)
{
    const auto entry = std::find_if(creates.begin(), creates.end(), [&](const Creates& e) {
        return e.*member && (canBeNone || (e.*member)->type() != T::Type::None);
    });
    return entry == creates.end() ? nullptr : *entry.*member;
}

// An empty list sums to 0.
template<class Entry> int32_t Sum(const std::vector<Entry>& list, int32_t Entry::*member)
{
    int32_t sum = 0;
    for (const Entry& entry : list) sum += entry.*member;
    return sum;
}

} // namespace

namespace DataExtensions {

bool Contains(const std::vector<TerrainRequirements>& list, TerrainData::Type type)
{
    return Names(list, &TerrainRequirements::terrain, type);
}
bool Contains(const std::vector<TerrainRequirements>& list, ResourceData::Type type)
{
    return Names(list, &TerrainRequirements::resource, type);
}
bool Contains(const std::vector<AdjacencyRequirements>& list, TerrainData::Type type)
{
    return Names(list, &AdjacencyRequirements::terrain, type);
}
bool Contains(const std::vector<AdjacencyRequirements>& list, ImprovementData::Type type)
{
    return Names(list, &AdjacencyRequirements::improvement, type);
}
bool Contains(const std::vector<AdjacencyImprovements>& list, ImprovementData::Type type)
{
    return Names(list, &AdjacencyImprovements::improvement, type);
}

const UnitData* GetUnit(const std::vector<Creates>& creates) { return First(creates, &Creates::unit, false); }
const ResourceData* GetResource(const std::vector<Creates>& creates) { return First(creates, &Creates::resource, false); }
const TerrainData* GetTerrain(const std::vector<Creates>& creates) { return First(creates, &Creates::terrain, true); }

int32_t GetPopulation(const std::vector<Rewards>& rewards) { return Sum(rewards, &Rewards::population); }
int32_t GetPopulation(const std::vector<GrowthRewards>& rewards) { return Sum(rewards, &GrowthRewards::population); }
int32_t GetCurrency(const std::vector<Rewards>& rewards) { return Sum(rewards, &Rewards::currency); }
int32_t GetScore(const std::vector<Rewards>& rewards) { return Sum(rewards, &Rewards::score); }
int32_t GetScore(const std::vector<GrowthRewards>& rewards) { return Sum(rewards, &GrowthRewards::score); }

// Population and currency weigh ten times as much as plain score: population 2, currency 3 and
// score 5 give 10 * (2 + 3) + 5 = 55.
int32_t CalculateRewardScore(const std::vector<Rewards>& rewards)
{
    return 10 * (GetPopulation(rewards) + GetCurrency(rewards)) + GetScore(rewards);
}

} // namespace DataExtensions
