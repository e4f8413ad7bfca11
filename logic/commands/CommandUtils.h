#pragma once

#include "logic/commands/BuildCommand.h"
#include "logic/commands/TrainCommand.h"

struct PlayerState;
struct TileData;

/// The commands that a player can give for a tile or to an opponent. The client shows them as buttons, and the computer player
/// chooses among them, both in this order. What may not run now is listed only if asked for.
namespace CommandUtils {

using CommandList = std::vector<std::shared_ptr<CommandBase>>;

CommandList GetUnitActions(const GameState& gameState, const PlayerState& player, const TileData& tile, bool includeUnavailable);
std::vector<std::shared_ptr<TrainCommand>> GetTrainableUnits(const GameState& gameState, const PlayerState& player,
                                                             const TileData& tile, bool includeUnavailable);
/// Spies, who are trained on the land of others.
std::vector<std::shared_ptr<TrainCommand>> GetTrainableAgents(const GameState& gameState, const PlayerState& player,
                                                              const TileData& tile, bool includeUnavailable);
/// With what may not run now it is the list for the screen, which leaves out what would change nothing.
std::vector<std::shared_ptr<BuildCommand>> GetBuildableImprovements(const GameState& gameState, const PlayerState& player,
                                                                    const TileData& tile, bool includeUnavailable);
/// What can be done with the improvement on the tile.
CommandList GetImprovementAbilities(const GameState& gameState, const PlayerState& player, const TileData& tile,
                                    bool includeUnavailable);
CommandList GetDiplomacyCommandsForOpponents(const GameState& gameState, const PlayerState& player,
                                             const std::vector<uint8_t>& opponentIds, bool includeUnavailable);

} // namespace CommandUtils
