/*
 * Adds up unit values by player, tile by tile, and condenses such a sum into a total, a weighted
 * total, its largest value or shares of that; each tile must be passed only once, or its unit
 * counts twice.
 */
#include "logic/ai/MilitaryStats.h"

#include "logic/model/GameState.h"
#include "logic/queries/UnitDataExtensions.h"

#include <algorithm>

float MilitaryStats::GetTotal() const { return Defense + Attack + Movement + Range; }

float MilitaryStats::GetMax() const { return std::max({0.0f, Defense, Attack, Movement, Range}); }

float MilitaryStats::GetWeightedTotal() const { return Defense * 9 + Attack * 10 + Movement * 7 + Range * 7; }

MilitaryStats MilitaryStats::GetNormal() const
{
    // When no value is above 0 the largest is 0, and the shares become 0 instead of a division by
    // zero.
    const float max = GetMax();
    const auto share = [&](float value) { return max > 0 ? std::max(0.0f, value) / max : 0; };
    return {share(Defense), share(Attack), share(Movement), share(Range)};
}

std::string MilitaryStats::ToString() const
{
    return Format("Unit stats defence {0:F2} attack {1:F2} movement {2:F2} range {3:F2}", Defense, Attack, Movement, Range);
}

void AI::CollectMilitaryStatsFromTile(const GameState& gameState, MilitaryStatsMap& stats, const TileData& tile)
{
    if (!tile.unit) return;
    const UnitState& unit = *tile.unit;
    MilitaryStats& army = stats[unit.owner];
    army.Defense += static_cast<float>(UnitDataExtensions::GetDefence(unit, gameState)) * 0.01f;
    army.Attack += static_cast<float>(UnitDataExtensions::GetAttack(unit, gameState)) * 0.01f;
    // Movement 1 is the base and adds nothing: 3 adds 4, while 0 takes 2 away. Range below works
    // the same way.
    army.Movement += static_cast<float>(UnitDataExtensions::GetMovement(unit, gameState) - 1) * 2;
    army.Range += static_cast<float>(unit.GetUnitData().range - 1) * 2;
}
