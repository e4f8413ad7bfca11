/*
 * Lets a player upgrade the unit on a tile for a price. Validate only reads the state and returns
 * the first rule that is broken, going from the player over the money to the tile and its unit.
 * Execute then hands the type, the place and the price to an UpgradeAction.
 */
#include "logic/commands/UpgradeCommand.h"

#include "logic/commands/CommandValidation.h"
#include "logic/data/DataExtensions.h"
#include "logic/diplomacy/PlayerDiplomacyExtensions.h"
#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/rules/unit/UpgradeAction.h"

/// Where units of the player are supplied.
static bool IsHomeLand(const GameState& gameState, const PlayerState& player, const TileData& tile)
{
    // Anywhere at first, then on one's own land, then on that of allies as well.
    if (gameState.Version < VersionManager::NAVAL_1 || tile.owner == player.Id) return true;
    // Reached only when the player does not own the tile, so from NAVAL_1 until just before
    // NAVAL_3 the answer here is no.
    return gameState.Version >= VersionManager::NAVAL_3 && PlayerDiplomacyExtensions::HasPeaceWith(player, tile.owner);
}

CommandError UpgradeCommand::Validate(const GameState& gameState) const
{
    // An error counts as true, so a failed general check ends the method before the state is
    // searched.
    if (const CommandError error = CommandBase::Validate(gameState)) return error;
    const PlayerState* player = gameState.TryGetPlayer(PlayerId);
    if (!player) return VALIDATION_ERROR_MISSING_PLAYER;
    const GameLogicData& data = gameState.GetGameLogicData();
    const UnitData* upgrade = data.TryGetData(Type);
    if (!upgrade) return VALIDATION_ERROR_MISSING_UNIT_DATA;
    if (!CommandValidation::CanAfford(*player, *upgrade)) return VALIDATION_ERROR_CANT_AFFORD;
    const TileData* tile = MapDataExtensions::GetTile(gameState.Map, Coordinates);
    // This has to precede the checks below, which read the tile and its unit without testing them
    // again.
    if (!tile || !tile->unit) return VALIDATION_ERROR_UNIT_MISSING;
    if (tile->unit->owner != PlayerId) return VALIDATION_ERROR_PLAYER_MISMATCH;
    if (!IsHomeLand(gameState, *player, *tile)) return VALIDATION_ERROR_OUTSIDE_TERRITORY;
    // Since then it has to be an upgrade of this very unit.
    if (gameState.Version >= VersionManager::SUMMER24_BUG_CLEANUP &&
        !DataExtensions::Contains(data.GetUnlockedUpgradesForUnit(player, gameState, &tile->unit->GetUnitData()), Type))
        return VALIDATION_ERROR_INVALID_UPGRADE;
    return {};
}

void UpgradeCommand::Execute(GameState& gameState) const
{
    CommandBase::Execute(gameState);
    // Without a definition no action is pushed, though the base has already run. The price is read
    // now and travels inside the action.
    if (const UnitData* upgrade = gameState.GetGameLogicData().TryGetData(Type))
        PushAction<UpgradeAction>(gameState, PlayerId, Type, Coordinates, upgrade->cost);
}

std::string UpgradeCommand::ToString() const
{
    return Text("{0} (PlayerId: {1}, Type: {2}, Coordinates {3})", Type, Coordinates);
}
