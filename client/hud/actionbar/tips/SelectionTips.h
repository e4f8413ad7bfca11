#pragma once

#include "logic/commands/CommandUtils.h"

class Building;
class Tile;
class Unit;

/// What the action bar says about the things on the map of the open match: their titles, and a line of advice.
namespace SelectionTips {

/// Tribe, name, passenger, effects and victories.
std::string GetUnitTitle(const Unit& unit);
/// The commands are all that the player is offered for it.
std::string GetUnitTip(const Unit* unit, uint8_t playerId, const CommandUtils::CommandList& allAvailableCommands);

/// With level and owner.
std::string GetBuildingName(const Building& building, const PlayerState& viewer);
/// And with what has happened to it.
std::string GetBuildingTitle(const Building& building, const PlayerState& viewer);
/// The long text, for its popup.
std::string GetBuildingInfo(const Building& building, const PlayerState& viewer);

/// A unit that the player cannot see counts as none.
std::string GetTileTip(const Tile* tile, const PlayerState& playerState);

/// The first one of that type, or null.
const CommandBase* TryGetCommandIfTypeExists(CommandType commandType, const CommandUtils::CommandList& commands);
bool CannotUpgradeShipOutsideOfTerritory(const CommandBase* command);

} // namespace SelectionTips
