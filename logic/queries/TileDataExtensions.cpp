/*
 * Computes what a tile earns and finds neighbours that can serve or be healed. Every question
 * about an improvement goes through its definition in the match's game logic data, and a tile
 * without one earns nothing. Owned cities take their own path, with sieges, robbery and embassies;
 * everything else earns by level and may be doubled by a port. Several rules depend on
 * gameState.Version, so that a match keeps the rules of its version.
 */
#include "logic/queries/TileDataExtensions.h"

#include "logic/data/GameLogicData.h"
#include "logic/diplomacy/PlayerDiplomacyExtensions.h"
#include "logic/model/GameState.h"
#include "logic/model/map/ImprovementDataExtensions.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/queries/UnitDataExtensions.h"

namespace TileDataExtensions {

namespace {

// Null when the tile has no improvement or the data of this match does not know its type. Callers
// that read the definition have to check for it.
const ImprovementData* DefinitionOn(const TileData& tile, const GameState& gameState)
{
    return tile.improvement ? gameState.GetGameLogicData().TryGetData(tile.improvement->type) : nullptr;
}

// Needs a tile with an improvement, which it dereferences at once. Level 3 with production 1 earns
// 3 + 1 - 1 = 3; with xp at -2 that drops to 1, and it never falls below 0. Positive xp adds
// nothing.
int32_t CalculateCityWork(const TileData& tile, const GameState& gameState, int32_t level)
{
    const ImprovementState& city = *tile.improvement;
    const bool isRobbed = gameState.Version >= VersionManager::LOBBY_VERSION_5 && city.HasEffect(ImprovementEffect::robbed);
    const PlayerState* owner = gameState.TryGetPlayer(tile.owner);
    // A missing owner, a robbery or an opponent's unit on the tile stops the whole income,
    // embassies included.
    if (!owner || isRobbed || tile.HasOpponentUnit(tile.owner)) return 0;
    int32_t work = level + city.production - 1;
    // Only the city on the owner's start tile collects the handicap and the embassy income.
    if (owner->startTile == tile.coordinates) {
        work += owner->handicap;
        for (const PlayerState& guest : gameState.PlayerStates)
            work += PlayerDiplomacyExtensions::GetIncomeFromEmbassy(*owner, guest, gameState);
    }
    return std::max(work + std::min<int32_t>(city.xp, 0), 0);
}

// Without the Exponential ability the level multiplies the work: work 2 at level 3 gives 6. Zero
// or negative work is returned as it is, whatever the level.
int32_t CalculateImprovementWork(const ImprovementData& data, int32_t level)
{
    if (!ImprovementDataExtensions::HasAbility(&data, ImprovementAbility::Type::Exponential))
        return data.work > 0 ? std::max(level * data.work, 0) : data.work;
    // Doubles once for each level above the first: work 1 at level 4 goes 1, 2, 4, 8. Level 1 and
    // below leave the work unchanged.
    int32_t work = data.work;
    for (int32_t i = 1; i < level && work != 0; ++i) work *= 2;
    return work;
}

} // namespace

int32_t CalculateWork(const TileData& tile, const GameState& gameState)
{
    return tile.improvement ? CalculateWork(tile, gameState, tile.improvement->level) : 0;
}

int32_t CalculateWork(const TileData& tile, const GameState& gameState, int32_t improvementLevel)
{
    const ImprovementData* data = DefinitionOn(tile, gameState);
    if (!data) return 0;
    // A city without an owner is not handled here but falls through to the general rule below.
    if (tile.HasImprovement(ImprovementData::Type::City) && tile.owner != PlayerState::NO_PLAYER_ID)
        return CalculateCityWork(tile, gameState, improvementLevel);
    const int32_t work = CalculateImprovementWork(*data, improvementLevel);
    return work != 0 && IsImprovementDoubled(gameState, tile) ? 2 * work : work;
}

// The level matters only on the player's own tile; an embassy's income does not depend on it.
int32_t CalculateWork(const TileData& tile, const GameState& gameState, const PlayerState& player, int32_t improvementLevel)
{
    if (tile.owner == player.Id) return CalculateWork(tile, gameState, improvementLevel);
    const PlayerState* host = tile.owner == tile.capitalOf ? gameState.TryGetPlayer(tile.owner) : nullptr;
    // NO_PLAYER_ID has to be refused separately, because a tile with neither owner nor capital
    // would pass the comparison above. An opponent's unit in the capital cuts off the guest as it
    // does the host.
    if (!host || tile.owner == PlayerState::NO_PLAYER_ID || tile.HasOpponentUnit(tile.owner)) return 0;
    return PlayerDiplomacyExtensions::GetIncomeFromEmbassy(*host, player, gameState);
}

bool IsImprovementDoubled(const GameState& gameState, const TileData& tile)
{
    if (!HasImprovementAbility(tile, ImprovementAbility::Type::Doubled, gameState)) return false;
    // Before NAVAL_4 a port of any owner doubles. Since then the first port found must belong to
    // the tile's owner, and the search does not go on to a second one.
    for (const TileData* neighbor : MapDataExtensions::GetTileNeighbors(gameState.Map, tile.coordinates))
        if (neighbor->HasImprovement(ImprovementData::Type::Port))
            return gameState.Version < VersionManager::NAVAL_4 || neighbor->owner == tile.owner; // only the first one counts
    return false;
}

int32_t CalculateRawProduction(const TileData& tile, const GameState& gameState)
{
    const ImprovementData* data = DefinitionOn(tile, gameState);
    if (!data) return 0;
    const ImprovementState& improvement = *tile.improvement;
    // Improvements that live off their surroundings count with work times level, without the
    // doubling by a port.
    if (data->work > 0 && !data->adjacencyImprovements.empty()) return std::max(data->work * improvement.level, 0);
    const PlayerState* owner = tile.owner == PlayerState::NO_PLAYER_ID ? nullptr : gameState.TryGetPlayer(tile.owner);
    if (!owner || improvement.type != ImprovementData::Type::City) return 0;
    // Ignores robbery, sieges, xp, handicap and embassies. Level 3 with production 1 gives 4 on
    // the start tile and 3 in another city.
    return improvement.level + improvement.production - (owner->startTile == tile.coordinates ? 0 : 1);
}

std::vector<const TileData*> GetNeighboringTilesWithImprovements(const TileData& tile, ImprovementAbility::Type ability,
                                                                 const GameState& gameState)
{
    std::vector<const TileData*> list;
    for (const TileData* neighbor : MapDataExtensions::GetTileNeighbors(gameState.Map, tile.coordinates))
        if (HasImprovementAbility(*neighbor, ability, gameState)) list.push_back(neighbor);
    return list;
}

// A poisoned unit is listed even at full health. The player's units qualify by owner alone, so
// those of allies are left out.
std::vector<const TileData*> GetHealOptions(const TileData& tile, uint8_t playerId, const GameState& gameState,
                                            bool includeCenter)
{
    std::vector<const TileData*> list;
    for (const TileData* patient : MapDataExtensions::GetArea(gameState.Map, tile.coordinates, 1, true, includeCenter))
        if (patient->unit && patient->unit->owner == playerId &&
            (patient->unit->HasEffect(UnitEffect::Poisoned) || UnitDataExtensions::IsDamaged(*patient->unit, gameState)))
            list.push_back(patient);
    return list;
}

bool HasImprovementAbility(const TileData& tile, ImprovementAbility::Type ability, const GameState& gameState)
{
    return ImprovementDataExtensions::HasAbility(DefinitionOn(tile, gameState), ability);
}

bool HasEmbarkImprovement(const TileData& tile, const GameState& gameState)
{
    // Only ports served, before it became an ability.
    return gameState.Version < VersionManager::REFACTOR_VERSION
               ? tile.HasImprovement(ImprovementData::Type::Port)
               : HasImprovementAbility(tile, ImprovementAbility::Type::Embark, gameState);
}

} // namespace TileDataExtensions
