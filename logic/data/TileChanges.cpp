/*
 * Treats all states of a single tile as a graph and looks for ways round it that cost nothing or
 * pay. The constructor lists each combination of terrain, resource and flooding, then asks Change
 * what each improvement makes of it and keeps the result as a step with its price. FindCircles
 * only reads those two lists, so tiles must be complete before the steps are made.
 */
#include "logic/data/TileChanges.h"

#include "logic/data/DataExtensions.h"

namespace {

bool HasAbility(const ImprovementData& improvement, ImprovementAbility::Type ability)
{
    const auto& abilities = improvement.improvementAbilities;
    return std::find(abilities.begin(), abilities.end(), ability) != abilities.end();
}

} // namespace

bool LeavesNothing(const ImprovementData& improvement)
{
    return HasAbility(improvement, ImprovementAbility::Type::Consumed) ||
           HasAbility(improvement, ImprovementAbility::Type::Discrete);
}

TileChanges::TileChanges(const GameLogicData& data)
{
    // None stands for bare ground. With 2 terrains and 3 resources there are 2 * (3 + 1) * 2 = 16
    // tiles.
    std::vector<ResourceData::Type> resources{ResourceData::Type::None};
    for (const auto& [type, _] : data.resources) resources.push_back(type);
    for (const auto& [terrain, _] : data.terrains)
        for (const ResourceData::Type resource : resources)
            for (const bool isFlooded : {false, true}) tiles.push_back({terrain, resource, isFlooded});

    for (size_t from = 0; from < tiles.size(); ++from)
        for (const auto& [type, improvement] : data.improvements)
            if (const std::optional<Tile> changed = Change(tiles[from], improvement)) {
                const auto to = static_cast<size_t>(std::find(tiles.begin(), tiles.end(), *changed) - tiles.begin());
                // A result that is not among the tiles is dropped. Cost 2 with a reward of 5 makes
                // a step of -3.
                if (to < tiles.size())
                    steps.push_back(
                        {from, to, improvement.cost - DataExtensions::GetCurrency(improvement.rewards), &improvement});
            }
}

std::vector<const ImprovementData*> TileChanges::FindCircles() const
{
    // Far above real prices, yet small enough that adding a price to it stays within int32_t.
    constexpr int32_t NO_WAY = 1 << 28;
    using Costs = std::vector<std::vector<int32_t>>;
    std::vector<const ImprovementData*> found;
    Costs costs(tiles.size(), std::vector<int32_t>(tiles.size(), NO_WAY)); // from tile to tile in exactly so many steps
    for (size_t i = 0; i < tiles.size(); ++i) costs[i][i] = 0;
    // A circle that visits no tile twice has at most as many steps as there are tiles, so longer
    // ones need no look. The first length that finds something ends the search.
    for (size_t length = 1; length <= tiles.size() && found.empty(); ++length) {
        Costs longer(tiles.size(), std::vector<int32_t>(tiles.size(), NO_WAY));
        for (const Step& step : steps) {
            for (size_t end = 0; end < tiles.size(); ++end)
                longer[step.from][end] = std::min(longer[step.from][end], step.cost + costs[step.to][end]);
            // Here costs still holds the ways that are one step shorter, so this step closes a
            // circle of exactly `length` steps. Paying 3 on the way out and gaining 3 on the way
            // back gives 0, which is reported. An improvement appears once for each step that
            // matches.
            if (step.from == step.to || step.cost + costs[step.to][step.from] < 1) found.push_back(step.improvement);
        }
        // Only after all steps, because they read the shorter ways from costs.
        costs = std::move(longer);
    }
    return found;
}

/// The tile afterwards; none when the building is not allowed there, or stays.
std::optional<TileChanges::Tile> TileChanges::Change(Tile tile, const ImprovementData& improvement)
{
    const bool floods = HasAbility(improvement, ImprovementAbility::Type::Flood),
               drains = HasAbility(improvement, ImprovementAbility::Type::Fill);
    const ResourceData* laid = DataExtensions::GetResource(improvement.creates);
    if (improvement.hidden || !LeavesNothing(improvement) || !IsAllowed(improvement, tile) ||
        (tile.isFlooded ? floods : drains) || DataExtensions::IsType(laid, tile.resource))
        return std::nullopt;

    // Must come before the new resource is laid, or that would be cleared too. A canal leaves the
    // resource in place.
    if (HasAbility(improvement, ImprovementAbility::Type::Consumed) && improvement.type() != ImprovementData::Type::Canal)
        tile.resource = ResourceData::Type::None;
    if (laid) tile.resource = laid->type();
    if (const TerrainData* land = DataExtensions::GetTerrain(improvement.creates)) tile.terrain = land->type();
    tile.isFlooded = (tile.isFlooded || floods) && !drains;
    return tile;
}

bool TileChanges::IsAllowed(const ImprovementData& improvement, const Tile& tile)
{
    // Flooded ground answers to two names: a flooded forest meets a demand for Forest as well as
    // one for Mangrove.
    const auto flooded = tile.terrain == TerrainData::Type::Forest ? TerrainData::Type::Mangrove : TerrainData::Type::Wetland;
    bool asksLand = false, hasLand = false, asksResource = false, hasResource = false;
    for (const TerrainRequirements& requirement : improvement.terrainRequirements) {
        asksLand |= requirement.terrain != nullptr;
        asksResource |= requirement.resource != nullptr;
        hasLand |= DataExtensions::IsType(requirement.terrain, tile.terrain) ||
                   (tile.isFlooded && DataExtensions::IsType(requirement.terrain, flooded));
        hasResource |= DataExtensions::IsType(requirement.resource, tile.resource);
    }
    // What is not asked for does not matter, as both flags are then false. Land and resource may
    // be met by different requirements.
    return hasLand == asksLand && hasResource == asksResource;
}
