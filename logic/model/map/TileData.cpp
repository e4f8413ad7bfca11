/*
 * Makes small changes to a tile and answers questions that need little more than the tile itself.
 * Flooding is an effect laid over the terrain, which stays as it was, so IsLand and IsWetland can
 * both be true. Effects and explorers are added through AddOnce, so repeating a change adds no
 * second entry.
 */
#include "logic/model/map/TileData.h"

#include "logic/data/GameLogicData.h"
#include "logic/model/GameState.h"
#include "logic/model/map/ImprovementDataExtensions.h"
#include "logic/model/support/ArrayExtensions.h"

// The header writes the number out for GetExplored; this stops the build if the id of nature ever
// differs from it.
static_assert(TileData::SEES_ALL == PlayerState::NATURE_PLAYER_ID);

namespace {
constexpr int32_t ICE_CLIMATE = 15; // its land is frozen wherever it lies
}

void TileData::SetExplored(uint8_t playerId, bool explored)
{
    if (explored)
        ArrayExtensions::AddOnce(explorers, playerId);
    else
        ArrayExtensions::Remove(explorers, playerId);
}

void TileData::AddEffect(EffectType effect) { ArrayExtensions::AddOnce(effects, effect); }

void TileData::RemoveEffect(EffectType effect) { ArrayExtensions::Remove(effects, effect); }

void TileData::Flood(const PlayerState& player)
{
    AddEffect(EffectType::Flooded);
    // The skin of the player who floods decides here, not the skin of the tile.
    if (player.skinType != SkinType::Swamp) return;
    Log::Verbose("{0} turns {1} into a swamp", player, coordinates);
    AddEffect(EffectType::Swamped);
}

void TileData::Drain()
{
    RemoveEffect(EffectType::Flooded);
    if (skin == SkinType::Swamp) RemoveEffect(EffectType::Swamped);
}

bool TileData::IsLand() const
{
    using enum TerrainData::Type;
    return terrain == Field || terrain == Mountain || terrain == Forest || terrain == Ice;
}

bool TileData::HasEffect(EffectType effect) const { return ArrayExtensions::Contains(effects, effect); }

bool TileData::isFloodable() const
{
    // Land that is already flooded gives false too, so it is not offered for flooding twice.
    return !IsWater() && !IsWetland() && terrain != TerrainData::Type::Mountain && terrain != TerrainData::Type::Ice;
}

// Climate alone freezes only what is not water; Ice terrain is frozen in any climate.
bool TileData::IsFrozen() const { return terrain == TerrainData::Type::Ice || (climate == ICE_CLIMATE && !IsWater()); }

bool TileData::IsSpreadingClimate(const GameState& state) const { return state.GetGameLogicData().IsSpreadingClimate(climate); }

bool TileData::matchesAnyTerrain(const std::vector<const TerrainData*>& terrains) const
{
    return std::any_of(terrains.begin(), terrains.end(), [&](const TerrainData* other) {
        // A flooded field matches both Field and Wetland, because its terrain is still Field. Null
        // entries are passed over, and an empty list matches nothing.
        return other && (other->type() == terrain || (other->type() == TerrainData::Type::Wetland && IsWetland()));
    });
}

bool TileData::HasRoad() const
{
    return hasRoad || HasImprovement(ImprovementData::Type::City) || HasImprovement(ImprovementData::Type::Bridge);
}

bool TileData::HasOpponentCity(uint8_t playerId) const
{
    // Owner 0 is ruled out first, or a city that belongs to nobody would count as an opponent's.
    return HasImprovement(ImprovementData::Type::City) && owner != 0 && owner != playerId;
}

bool TileData::HasOpponentUnit(uint8_t playerId) const
{
    return unit && unit->owner != playerId && unit->owner != PlayerState::NATURE_PLAYER_ID;
}

bool TileData::IsOwnedByDifferentPlayers(const TileData& otherTile) const
{
    return PlayerState::AreDifferentPlayers(owner, otherTile.owner);
}

bool TileData::IsRouteOpener(const GameState& state) const
{
    // A type without data gives null, which the helper answers with false.
    return improvement && ImprovementDataExtensions::IsRouteOpener(state.GetGameLogicData().TryGetData(improvement->type));
}

bool TileData::IsConnected() const
{
    if (!HasImprovement(ImprovementData::Type::City)) {
        Log::Warning("Is connected is only intended to be used on city tiles");
        return false;
    }
    // Without the check for 0, a city of nobody would pass, since capitalOf and
    // connectedToCapitalOfPlayer are 0 by default. A capital of player 1 that player 2 now owns
    // counts only if it is connected to the capital of player 2.
    return owner != 0 && (capitalOf == owner || improvement->connectedToCapitalOfPlayer == owner);
}
