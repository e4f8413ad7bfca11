/*
 * Lists the commands that a player could give for a unit, a tile or towards opponents. Each of the
 * public functions makes an Offer, applies its own tests and lets Add create the commands, which
 * drops those that are not valid unless unavailable ones are wanted too. The tests at the start of
 * a function hold in either case, so a wrong tile or owner still gives an empty list. Nothing is
 * executed, and the state is only read.
 */
#include "logic/commands/CommandUtils.h"

#include "logic/commands/CaptureCommand.h"
#include "logic/commands/CommandValidation.h"
#include "logic/commands/DecomposeCommand.h"
#include "logic/commands/DestroyCommand.h"
#include "logic/commands/ExamineRuinsCommand.h"
#include "logic/commands/UnitCommand.h"
#include "logic/commands/UpgradeCommand.h"
#include "logic/data/GameLogicData.h"
#include "logic/diplomacy/BreakPeaceCommand.h"
#include "logic/diplomacy/EstablishEmbassyCommand.h"
#include "logic/diplomacy/PeaceTreatyCommand.h"
#include "logic/diplomacy/PlayerDiplomacyExtensions.h"
#include "logic/model/GameState.h"
#include "logic/model/map/ImprovementDataExtensions.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/queries/PlayerExtensions.h"
#include "logic/queries/TileDataExtensions.h"
#include "logic/queries/UnitDataExtensions.h"

namespace CommandUtils {

namespace {

/// The commands that a player is offered.
template<class C> struct Offer {
    // State and player are held by reference, so an Offer must not outlive them.
    const GameState& gameState;
    const PlayerState& player;
    bool includeUnavailable; // also those that may not run now
    // Keeps the order of the calls to Add, which is the order that the caller gets.
    std::vector<std::shared_ptr<C>> commands{};

    // T is the command to create, C the type that the list holds; they are the same unless T is
    // named. The player's id is put in front, so callers pass only the remaining arguments of the
    // constructor.
    template<class T = C, class... A> void Add(const A&... arguments)
    {
        auto command = std::make_shared<T>(player.Id, arguments...);
        if (includeUnavailable || command->IsValid(gameState)) commands.push_back(std::move(command));
    }
    bool IsOnTurn() const { return gameState.CurrentPlayer() == player.Id; }
};

/// What cities let build, or what units build where they stand.
template<class C> void AddBuildings(Offer<C>& offer, const TileData& tile, bool byUnits)
{
    const GameLogicData& data = offer.gameState.GetGameLogicData();
    // The ability Manual parts the two kinds: improvements that have it are built by units, the
    // others by cities, so none is in both lists. CanBuild has to agree even when unavailable
    // commands are wanted.
    for (const ImprovementData* improvement : data.GetUnlockedImprovements(&offer.player))
        if (ImprovementDataExtensions::HasAbility(improvement, ImprovementAbility::Type::Manual) == byUnits &&
            data.CanBuild(offer.gameState, tile, &offer.player, improvement))
            offer.template Add<BuildCommand>(improvement->type(), tile.coordinates);
}

/// It only creates the terrain that is there: who may build in trees as on a field could grow a forest on a forest.
bool ChangesNothing(const ImprovementData& improvement, const TileData& tile)
{
    // An empty list would satisfy all_of, so improvements that create nothing are ruled out first.
    // A single resource, unit or different terrain among the created things makes the answer
    // false.
    return !improvement.creates.empty() && std::ranges::all_of(improvement.creates, [&](const Creates& created) {
        return created.terrain && created.terrain->type() == tile.terrain && !created.resource && !created.unit;
    });
}

void AddDiplomacyCommands(Offer<CommandBase>& offer, const PlayerState& opponent, WorldCoordinates city)
{
    const PlayerState& player = offer.player;
    const GameLogicData& data = offer.gameState.GetGameLogicData();
    // Breaking peace and offering it exclude each other, so an opponent gets at most one of the
    // two. The embassy below is decided separately.
    if (PlayerDiplomacyExtensions::HasPeaceWith(player, opponent.Id))
        offer.Add<BreakPeaceCommand>(opponent.Id, city);
    else if (offer.includeUnavailable || data.IsUnlocked(PlayerAbility::Type::PeaceTreaty, &player))
        offer.Add<PeaceTreatyCommand>(opponent.Id, city);

    // When unavailable commands are wanted, the embassy is offered without a look at the capital,
    // the ability or an embassy that is already there.
    if (offer.includeUnavailable || (PlayerExtensions::OwnsTheirCapital(opponent, offer.gameState) &&
                                     data.IsUnlocked(PlayerAbility::Type::Embassy, &player) &&
                                     PlayerDiplomacyExtensions::GetEmbassyLevel(player, opponent) == 0))
        offer.Add<EstablishEmbassyCommand>(opponent.Id, city);
}

} // namespace

CommandList GetUnitActions(const GameState& gameState, const PlayerState& player, const TileData& tile, bool includeUnavailable)
{
    using namespace UnitDataExtensions;
    Offer<CommandBase> offer{gameState, player, includeUnavailable};
    // A unit of somebody else gives an empty list, just like a tile without a unit.
    if (!tile.unit || tile.unit->owner != player.Id) return {};
    const UnitState& unit = *tile.unit;
    const WorldCoordinates place = unit.coordinates;

    // The queries from here on are asked even when unavailable commands are wanted; that flag only
    // spares a command the final check in Add.
    if (CanCapture(unit, gameState, tile, false, true)) offer.Add<CaptureCommand>(unit.id, place);
    if (CanExamineRuins(unit, gameState, tile)) offer.Add<ExamineRuinsCommand>(place);
    if (CanRecover(unit, gameState)) offer.Add<RecoverCommand>(place);
    // Being able to heal is not enough: without anybody to heal nearby the command is left out.
    if (CanHealOthers(unit, gameState) && !TileDataExtensions::GetHealOptions(tile, unit.owner, gameState, false).empty())
        offer.Add<HealOthersCommand>(place);
    // Since then one can land on the spot.
    if (gameState.Version >= VersionManager::ZOVODAZU_REWORK && CanDisembark(unit, gameState)) offer.Add<DisembarkCommand>(place);
    if (CanBePromoted(unit, gameState)) offer.Add<PromoteCommand>(place);
    if (CanFreezeArea(unit, gameState, 1)) offer.Add<FreezeAreaCommand>(place);
    if (CanBreakIce(unit, gameState)) offer.Add<BreakIceCommand>(place);
    // Units that grow are offered no upgrades.
    if (!HasAbility(unit, UnitAbility::Type::Grow))
        for (const UnitData* upgrade :
             gameState.GetGameLogicData().GetUnlockedUpgradesForUnit(&player, gameState, &unit.GetUnitData()))
            offer.Add<UpgradeCommand>(upgrade->type(), place);
    // These three are tied to the attack: a unit that can no longer attack this turn is not
    // offered them, nor is any unit while another player is on turn.
    if (unit.CanAttack() && offer.IsOnTurn()) {
        if (CanDisband(unit, gameState, player)) offer.Add<DisbandCommand>(place);
        if (HasAbility(unit, UnitAbility::Type::Boost)) offer.Add<BoostCommand>(place);
        if (HasAbility(unit, UnitAbility::Type::Explode)) offer.Add<ExplodeCommand>(place);
    }
    // This is the list with Manual improvements, for the tile on which the unit stands.
    if (CanBuild(unit)) AddBuildings(offer, tile, true);
    return offer.commands;
}

std::vector<std::shared_ptr<TrainCommand>> GetTrainableUnits(const GameState& gameState, const PlayerState& player,
                                                             const TileData& tile, bool includeUnavailable)
{
    Offer<TrainCommand> offer{gameState, player, includeUnavailable};
    // New units appear on the city's own tile, so a unit standing there blocks the training.
    if (!offer.IsOnTurn() || tile.owner != player.Id || tile.unit || !tile.HasImprovement(ImprovementData::Type::City)) return {};
    // This lock holds for all cities of the player and empties the list even when unavailable
    // commands are wanted.
    if (player.blockTrainUnits) return {};
    // Agents are left out here and are the only ones in GetTrainableAgents, so no unit is in both
    // lists.
    for (const UnitData* unit : gameState.GetGameLogicData().GetUnlockedUnits(&player, gameState))
        if (!UnitDataExtensions::HasAbility(*unit, UnitAbility::Type::Agent) &&
            CommandValidation::HasUnitTerrain(gameState, tile.coordinates, *unit))
            offer.Add(unit->type(), tile.coordinates);
    return offer.commands;
}

std::vector<std::shared_ptr<TrainCommand>> GetTrainableAgents(const GameState& gameState, const PlayerState& player,
                                                              const TileData& tile, bool includeUnavailable)
{
    Offer<TrainCommand> offer{gameState, player, includeUnavailable};
    // Unlike other units, agents are not trained in a city: the tile must be without one, and
    // free.
    if (!offer.IsOnTurn() || tile.unit || tile.HasImprovement(ImprovementData::Type::City)) return {};
    // The tile's owner has to count as different from the player, who must also have access to the
    // tile.
    if (!PlayerState::AreDifferentPlayers(tile.owner, player.Id) || !tile.CanBeAccessedByPlayer(gameState, player)) return {};
    for (const UnitData* unit : gameState.GetGameLogicData().GetUnlockedUnits(&player, gameState))
        if (UnitDataExtensions::HasAbility(*unit, UnitAbility::Type::Agent) &&
            CommandValidation::HasUnitTerrain(gameState, tile.coordinates, *unit))
            offer.Add(unit->type(), tile.coordinates);
    return offer.commands;
}

std::vector<std::shared_ptr<BuildCommand>> GetBuildableImprovements(const GameState& gameState, const PlayerState& player,
                                                                    const TileData& tile, bool includeUnavailable)
{
    Offer<BuildCommand> offer{gameState, player, includeUnavailable};
    // Off turn the list stays empty, whatever includeUnavailable says.
    if (offer.IsOnTurn()) AddBuildings(offer, tile, false);
    if (includeUnavailable) // the other list says what may be ordered, and so keeps it
        std::erase_if(offer.commands, [&](const auto& command) {
            // An improvement that creates nothing but forest is taken off the list for a forest
            // tile and stays for a field.
            return ChangesNothing(gameState.GetGameLogicData().GetImprovementData(command->Type), tile);
        });
    return offer.commands;
}

CommandList GetImprovementAbilities(const GameState& gameState, const PlayerState& player, const TileData& tile, bool)
{
    // With true, Add does not ask IsValid, so the tests in this function are the only filter.
    Offer<CommandBase> offer{gameState, player, true};
    const GameLogicData& data = gameState.GetGameLogicData();
    if (!offer.IsOnTurn() || !tile.CanDestroy(gameState, player) || !data.TryGetData(tile.improvement->type)) return {};
    if (data.HasAbility(&player, PlayerAbility::Type::Destroy)) offer.Add<DestroyCommand>(tile.coordinates);
    // What is already decomposing cannot be told to do so again, but it may still be destroyed.
    if (!tile.improvement->HasEffect(ImprovementEffect::decomposing) && data.HasAbility(&player, PlayerAbility::Type::Decompose))
        offer.Add<DecomposeCommand>(tile.coordinates);
    return offer.commands;
}

CommandList GetDiplomacyCommandsForOpponents(const GameState& gameState, const PlayerState& player,
                                             const std::vector<uint8_t>& opponentIds, bool includeUnavailable)
{
    Offer<CommandBase> offer{gameState, player, includeUnavailable};
    // There was no diplomacy before.
    if (gameState.Version < VersionManager::DIPLOMACY_VERSION) return {};
    // With four opponents that pass all tests, the first and the third get commands. One that
    // fails a test is skipped without costing the next one its turn.
    for (size_t i = 0; i < opponentIds.size(); ++i) {
        const PlayerState* opponent = gameState.TryGetPlayer(opponentIds[i]);
        if (!opponent || !PlayerExtensions::KnowsPlayer(player, opponent->Id) || !PlayerExtensions::IsAlive(*opponent, gameState))
            continue;
        const std::vector<const TileData*> cities = PlayerExtensions::GetCityTiles(*opponent, gameState);
        // Each command names a city of the opponent as its place, here the first in the list, so
        // an opponent without cities gets none.
        if (cities.empty()) continue;
        AddDiplomacyCommands(offer, *opponent, cities.front()->coordinates);
        ++i; // The next one is passed over. What computer players choose depends on it, and so do all matches that were played.
    }
    return offer.commands;
}

} // namespace CommandUtils
