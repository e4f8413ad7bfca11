/*
 * Picks the one command that a computer player gives next. GetMove has the situation studied, then
 * asks the units in turn and returns the first command that one of them yields. If none does,
 * GetTileCommands weighs research, training, buildings, diplomacy and roads together, and if that
 * yields nothing either, the turn ends. Both ways collect scored options and leave the choice to
 * PickBestPossibleCommand, which shifts the scores by StupidFactor before it sorts. The steps
 * share the AIState of the player, so AnalyzeSituation has to come before them.
 */
#include "logic/ai/AI.h"

#include "logic/ai/AIState.h"
#include "logic/ai/EmpireOptions.h"
#include "logic/ai/Ratings.h"
#include "logic/ai/Situation.h"
#include "logic/ai/UnitOptions.h"
#include "logic/match/EndMatchCommand.h"
#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/queries/UnitDataExtensions.h"
#include "logic/turns/EndTurnCommand.h"

namespace AI {

static std::shared_ptr<CommandBase> GetUnitMove(const GameState& gameState, const PlayerState& player, const UnitState& unit)
{
    if (unit.GetUnitData().type() == UnitData::Type::None) return nullptr;
    const TileData& tile = *MapDataExtensions::GetTile(gameState.Map, unit.coordinates);
    const float current = RatePosition(gameState, player, unit, tile, false);
    Log::Verbose("Get the best move for {0} at {1}", unit.type, tile.terrain);
    Options options;
    // Attacks, moves, actions: this order is part of the result, for PickBestPossibleCommand draws
    // the error of an option by its place in the list.
    if (unit.CanAttack()) {
        Log::Verbose("   check attack options:");
        AddAttackOptions(gameState, player, unit, current, options);
    }
    if (unit.CanMove()) {
        Log::Verbose("   check move options:");
        AddUnitMoveOptions(gameState, player, unit, current, options);
    }
    AddUnitActionOptions(gameState, player, unit, current, options);
    return PickBestPossibleCommand(gameState, options, player);
}

/// What is done with cities, land, money and other players.
static std::shared_ptr<CommandBase> GetTileCommands(const GameState& gameState, const PlayerState& player,
                                                    CommandType specificCommand)
{
    AIState& notes = AIState::Of(player);
    const auto count = [](const auto& list) { return static_cast<float>(list.size()); };
    // With 2 cities the goal is 65 tiles; 40 explored ones leave 25.
    const float land =
        std::max(static_cast<float>(player.cities * 20 + 25) - count(notes.exploredTiles), 0.0f); // still to be explored
    const auto targets = static_cast<float>(CountTargets(gameState, player));
    // Land 25, 3 targets, 4 missions and 5 units give (2.5 + 3 + 4 - 5) / 3 = 1.5. With 11 units
    // it is -0.5, and the next line doubles such a surplus to -1.
    float need = (land / 10 + targets + count(notes.missions) - count(notes.PlayerMapData.units)) / 3;
    if (need < 0) need *= 2;

    Options options;
    AddPossibleResearchCommands(gameState, player, options);
    notes.unitNeed = need;
    if (enableLog) Log::Verbose("Number of new units needed {0}", need);
    // RateConstruction reads this count and RateLevelUp the cities found by StudyEmpire, so both
    // steps must come before the buildings are weighed.
    notes.frozenTileCount = MapDataExtensions::GetNumberOfFrozenTilesOwnedByPlayer(gameState, player.Id);
    StudyEmpire(gameState, player);
    AddPossibleTrainUnitCommands(gameState, player, options);
    AddPossibleImprovementCommands(gameState, player, options);
    AddPossibleDiplomacyCommands(gameState, player, options);
    AddPossibleRoadBuildingCommands(gameState, player, options);
    // Filtered before the pick, so the errors are numbered over what is left and the best of the
    // wanted type can win.
    if (specificCommand != CommandType::None)
        std::erase_if(options, [&](const ScoredCommand& option) { return option.command->GetCommandType() != specificCommand; });
    return PickBestPossibleCommand(gameState, options, player);
}

std::shared_ptr<CommandBase> GetMove(const GameState& gameState, const PlayerState& player, CommandType specificCommand)
{
    if (enableLog) {
        Log::Verbose("");
        Log::Verbose("");
        Log::Verbose("Getting move for {0}", player.Id);
    }
    if (!isEnabled || gameState.CurrentState == GameState::State::FinalTurn ||
        player.handicap == GameSettings::HandicapFromDifficulty(BotDifficulty::Frozen))
        return EndCommand(gameState, player);

    AnalyzeSituation(gameState, player);
    const PlayerMapData& own = AIState::Of(player).PlayerMapData;
    if (enableLog)
        Log::Verbose("{0} has {1} units, {2} cities, {3} tiles empire", player.Id, own.units.size(), own.cityTiles.size(),
                     own.empireTiles.size());

    // Whoever hits from afar goes first, before the others stand in the way.
    const auto isFirst = [](const UnitState* unit) {
        return unit->GetUnitData().range > 1 || UnitDataExtensions::HasAbility(*unit, UnitAbility::Type::Surprise);
    };
    // Two passes over one list keep the order of the map within either group. A unit without a
    // usable command yields null, and the next one is asked.
    for (const bool first : {true, false})
        for (const UnitState* unit : own.units)
            if (isFirst(unit) == first && UnitDataExtensions::CanPerformAnyAction(*unit, gameState))
                if (std::shared_ptr<CommandBase> command = GetUnitMove(gameState, player, *unit)) return command;
    if (std::shared_ptr<CommandBase> command = GetTileCommands(gameState, player, specificCommand)) return command;
    return EndCommand(gameState, player);
}

// Never null, and GetMove falls back on it, so its caller gets a command in any case.
std::shared_ptr<CommandBase> EndCommand(const GameState& gameState, const PlayerState& player)
{
    if (gameState.CurrentState == GameState::State::FinalTurn) return std::make_shared<EndMatchCommand>(player.Id);
    return std::make_shared<EndTurnCommand>(player.Id);
}

std::shared_ptr<CommandBase> PickBestPossibleCommand(const GameState& gameState, Options& options, const PlayerState& player)
{
    if (options.empty()) return nullptr;
    // The first option draws its error with 101, the second with 102 and so on. An option added or
    // left out further up therefore changes the errors of those behind it.
    int32_t counter = 101;
    for (ScoredCommand& option : options) option.score += StupidFactor(gameState, player, counter++, 0);
    SortByScore(options);
    const bool isLogged = enableLog && Log::IsWritten(Logger::LoggingLevel::Verbose);
    if (isLogged) {
        for (const ScoredCommand& option : options) Log::Verbose("PossibleCommand {0} score {1}", *option.command, option.score);
        Log::Verbose("#########");
    }
    const ScoredCommand& best = options.front();
    // Only the winner is tested. A valid runner-up isn't tried, for spending on it would put off
    // the better one.
    if (!best.command->IsValid(gameState)) {
        if (isLogged)
            Log::Verbose("BEST COMMAND IS not possible {0} (probably too expensive, wait til next turn)", *best.command);
        return nullptr;
    }
    if (isLogged) Log::Verbose("BEST COMMAND IS {0} score {1}", *best.command, best.score);
    return best.command;
}

float StupidFactor(const GameState& gameState, const PlayerState& player, int32_t rngCounter1, int32_t rngCounter2)
{
    const int32_t stupidity = player.GetStupidity();
    if (stupidity == 0) return 0;
    const float value = gameState.RandomHash().Value(gameState.CurrentCommand * 1000, rngCounter1, rngCounter2);
    // A value of 0.8 and a stupidity of 2 give 0.3 * 2 * 50 = 30; a value of 0.2 gives -30.
    return (value - 0.5f) * static_cast<float>(stupidity) * 50;
}

float getPriceFactor(int32_t price, const PlayerState& player)
{
    const auto cost = static_cast<float>(price);
    // The price counts squared: with a currency of 10, a price of 5 gives 0.25, which is raised to
    // 1 and takes nothing away, while a price of 20 gives 4 and leaves a quarter. A currency below
    // 1 counts as 1, so there is no division by zero.
    return 1 / std::max(cost / std::max(static_cast<float>(player.currency), 1.0f) * 0.1f * cost, 1.0f);
}

} // namespace AI
