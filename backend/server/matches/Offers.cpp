/*
 * Decides whether a command is among what the logic would list for its player in the given state.
 * IsOffered picks the check by the command's type: some types pass at once, an attack is compared
 * with the unit's attack options, diplomacy with the list for one opponent, and the rest with the
 * lists for the tile they name. The state is only read here, and a yes does not mean that the
 * command will succeed.
 */
#include "backend/server/matches/Offers.h"

#include "logic/commands/AttackCommand.h"
#include "logic/commands/BuildCommand.h"
#include "logic/commands/CaptureCommand.h"
#include "logic/commands/CommandUtils.h"
#include "logic/commands/TrainCommand.h"
#include "logic/commands/UpgradeCommand.h"
#include "logic/diplomacy/BreakPeaceCommand.h"
#include "logic/diplomacy/EstablishEmbassyCommand.h"
#include "logic/diplomacy/PeaceTreatyCommand.h"
#include "logic/engine/TileCommand.h"
#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/model/support/ArrayExtensions.h"
#include "logic/queries/UnitDataExtensions.h"

namespace Server {

// The classes are tried one after the other, and a cast that fails leaves the tile as it was. Null
// when the command is of none of them, which the caller takes as not offered.
template<class... Classes> static const TileData* TileOfCommand(const GameState& state, const CommandBase& command)
{
    const TileData* tile = nullptr;
    const auto take = [&](const auto* as) {
        if (as) tile = MapDataExtensions::GetTile(state.Map, as->Coordinates);
    };
    (take(dynamic_cast<const Classes*>(&command)), ...);
    return tile;
}

static bool IsOfferedOnTile(const GameState& state, const PlayerState& player, const CommandBase& command)
{
    const TileData* const tile =
        TileOfCommand<TileCommand, BuildCommand, CaptureCommand, TrainCommand, UpgradeCommand>(state, command);
    if (!tile) return false;
    // Stay is not looked up in the lists: it needs a unit of the player's own on the tile that can
    // still do something.
    if (command.GetCommandType() == CommandType::Stay)
        return tile->unit && tile->unit->owner == player.Id && UnitDataExtensions::CanPerformAnyAction(*tile->unit, state);

    // Two commands are the same when their bytes at the state's version are equal, so a difference
    // in any field that is written makes it another command.
    const std::vector<uint8_t> bytes = CommandBase::ToByteArray(command, state.Version);
    const auto isIn = [&](auto list) {
        return std::ranges::any_of(list(state, player, *tile, false), [&](const auto& offered) {
            return CommandBase::ToByteArray(*offered, state.Version) == bytes;
        });
    };
    // A list is made only when the ones before it did not hold the command.
    return isIn(CommandUtils::GetUnitActions) || isIn(CommandUtils::GetTrainableUnits) ||
           isIn(CommandUtils::GetTrainableAgents) || isIn(CommandUtils::GetBuildableImprovements) ||
           isIn(CommandUtils::GetImprovementAbilities);
}

/// It may name any city or unit of the opponent, so its place is not compared.
template<class Class>
static bool IsOfferedToOpponent(const GameState& state, const PlayerState& player, const CommandBase& command)
{
    // The cast throws for another class, so the case in IsOffered has to name the class that
    // belongs to the type.
    const uint8_t opponent = dynamic_cast<const Class&>(command).OpponentId;
    return std::ranges::any_of(CommandUtils::GetDiplomacyCommandsForOpponents(state, player, {opponent}, false),
                               [&](const auto& offered) { return offered->GetCommandType() == command.GetCommandType(); });
}

/// What the command checks itself, but it writes an error for each that is refused.
static bool IsOfferedTarget(const GameState& state, const PlayerState& player, const AttackCommand& command)
{
    const TileData* const tile = MapDataExtensions::GetTile(state.Map, command.Origin);
    const UnitState* const unit = tile ? tile->unit.TryGet() : nullptr;
    // The unit must still stand where the command says, under the same id and owner. A command
    // made before the unit moved away fails here.
    if (!unit || unit->id != command.UnitId || unit->owner != player.Id || !unit->CanAttack()) return false;
    return ArrayExtensions::Contains(UnitDataExtensions::GetAttackOptions(*unit, state, unit->GetUnitData().range),
                                     command.Target);
}

bool IsOffered(const GameState& state, const CommandBase& command)
{
    const PlayerState* const player = state.TryGetPlayer(command.PlayerId);
    if (!player) return false;
    if (state.CurrentState == GameState::State::FinalTurn && command.GetCommandType() == CommandType::EndTurn)
        return false; // the match would go on behind its end
    switch (command.GetCommandType()) {
    case CommandType::Move:
    case CommandType::Research:
    case CommandType::CityReward:
    case CommandType::PeaceRequestResponse:
    case CommandType::EndTurn:
    case CommandType::EndMatch:
        return true;
    case CommandType::Attack:
        return IsOfferedTarget(state, *player, dynamic_cast<const AttackCommand&>(command));
    case CommandType::PeaceTreaty:
        return IsOfferedToOpponent<PeaceTreatyCommand>(state, *player, command);
    case CommandType::BreakPeace:
        return IsOfferedToOpponent<BreakPeaceCommand>(state, *player, command);
    case CommandType::EstablishEmbassy:
        return IsOfferedToOpponent<EstablishEmbassyCommand>(state, *player, command);
    // A type without a case above that is none of the tile classes finds no tile and is refused,
    // so a new command has to be entered here or there first.
    default:
        return IsOfferedOnTile(state, *player, command);
    }
}

} // namespace Server
