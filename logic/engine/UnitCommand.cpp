/*
 * Checks and runs the commands that a unit carries out on its own tile, driven by a table with one
 * row for each CommandType handled. Validate uses a row's mayGive and mayRun, Execute its hasEnd,
 * exhaustsAtOnce and push, and ToString its text; all find the row through RowOf. The effects come
 * from actions that push puts on the GameState. As the last one pushed runs first, the push calls
 * read in reverse of what happens.
 */
#include "logic/engine/UnitCommand.h"

#include "logic/engine/ExamineRuinsCommand.h"
#include "logic/engine/UnitDataExtensions.h"
#include "logic/model/GameState.h"
#include "logic/model/MapDataExtensions.h"
#include "logic/rules/tile/BreakIceAreaAction.h"
#include "logic/rules/tile/ExamineRuinsAction.h"
#include "logic/rules/tile/FloodTileAction.h"
#include "logic/rules/tile/FreezeAreaAction.h"
#include "logic/rules/unit/BoostOthersAction.h"
#include "logic/rules/unit/DisbandUnitAction.h"
#include "logic/rules/unit/DisembarkAction.h"
#include "logic/rules/unit/ExplodeUnitAction.h"
#include "logic/rules/unit/HealAction.h"
#include "logic/rules/unit/HealOthersAction.h"
#include "logic/rules/unit/HideAction.h"
#include "logic/rules/unit/PromoteAction.h"
#include "logic/rules/unit/RecoverAction.h"
#include "logic/rules/unit/RevealAction.h"
#include "logic/rules/unit/UpgradeAction.h"

namespace {

namespace Can = UnitDataExtensions;

// A null mayGive or mayRun counts as passed, and a null push adds no action. The rows use
// designated initializers, which C++ accepts only in the order of these fields, so moving a field
// means reordering the rows.
struct Row {
    CommandType type;
    /// Before the unit is looked at.
    CommandError (*mayGive)(const GameState&, uint8_t playerId) = nullptr;
    // Called after Validate has found the unit on the tile and matched its owner, so a row need
    // not test either.
    CommandError (*mayRun)(const GameState&, const UnitState&) = nullptr;
    bool hasEnd = true;          // pushes what ends most commands
    bool exhaustsAtOnce = false; // the unit has done enough for this turn, even before its actions run
    /// What is pushed last runs first.
    void (*push)(GameState&, const UnitCommand&, const UnitState&) = nullptr;
    std::string_view text = "{0}";
};

// Text fills {0} and {1}; {2} is the Coordinates passed by ToString.
constexpr std::string_view WITH_PLACE = "{0} (PlayerId: {1}, Coordinates: {2})";
// Freezing uses this value for both the check and the action, so the two agree on the reach.
constexpr uint16_t AREA = 1; // how far cold and heat reach

// A default CommandError stands for success: it tests false in Validate, which then goes on to the
// next check.
CommandError Unless(bool isAllowed, std::string_view error) { return isAllowed ? CommandError() : error; }

/// A unit under cover that does something to the land is seen.
void RevealIfInvisible(GameState& state, const UnitCommand& command, const UnitState& unit)
{
    // The effect is read while the command executes, not when the pushed action gets its turn.
    if (unit.HasEffect(UnitEffect::Invisible)) PushAction<RevealAction>(state, command.PlayerId, command.Coordinates, false);
}

// Fits actions built from just a player and a place; an action with further arguments needs a
// lambda in its row.
template<class A> void Push(GameState& state, const UnitCommand& command, const UnitState&)
{
    PushAction<A>(state, command.PlayerId, command.Coordinates);
}

// Disband, Stay, Explode, Hide and Flood have no mayRun, so after the earlier checks it is enough
// that the player owns the unit. Stay also has no push: it only marks the unit as done and runs
// the common end.
const Row ROWS[] = {
    {.type = CommandType::Recover,
     .mayRun =
         [](const GameState& state, const UnitState& unit) {
             return Unless(Can::CanRecover(unit, state), UnitCommand::VALIDATION_ERROR_CANT_RECOVER);
         },
     .push =
         [](GameState& state, const UnitCommand& command, const UnitState&) {
             // HealAction is pushed second, so it runs before RecoverAction.
             PushAction<RecoverAction>(state, command.PlayerId, command.Coordinates);
             PushAction<HealAction>(state, command.PlayerId, command.Coordinates, 0);
         }},
    {.type = CommandType::HealOthers,
     .mayRun =
         [](const GameState& state, const UnitState& unit) {
             return Unless(Can::CanHealOthers(unit, state), UnitCommand::VALIDATION_ERROR_CANT_HEAL_OTHERS);
         },
     .exhaustsAtOnce = true,
     .push = Push<HealOthersAction>},
    {.type = CommandType::Disband,
     .push = [](GameState& state, const UnitCommand& command,
                const UnitState&) { PushAction<DisbandUnitAction>(state, command.PlayerId, command.Coordinates, true); }},
    {.type = CommandType::Promote,
     .mayRun =
         [](const GameState& state, const UnitState& unit) {
             return Unless(Can::CanBePromoted(unit, state), UnitCommand::VALIDATION_ERROR_CANT_PROMOTE);
         },
     .push =
         [](GameState& state, const UnitCommand& command, const UnitState& unit) {
             // A unit whose data has a promotesTo becomes that type through UpgradeAction; with a
             // null promotesTo it gets PromoteAction. One of the two is pushed, not both.
             if (const UnitData* higher = unit.GetUnitData().promotesTo)
                 PushAction<UpgradeAction>(state, command.PlayerId, higher->type(), command.Coordinates, 0);
             else
                 PushAction<PromoteAction>(state, command.PlayerId, command.Coordinates);
         }},
    {.type = CommandType::ExamineRuins,
     .mayGive = [](const GameState&, uint8_t playerId) { return Unless(playerId != PlayerState::NATURE_PLAYER_ID, ""); },
     .mayRun =
         [](const GameState& state, const UnitState& unit) {
             const TileData* tile = MapDataExtensions::GetTile(state.Map, unit.coordinates);
             return Unless(tile && Can::CanExamineRuins(unit, state, *tile), UnitCommand::VALIDATION_ERROR_CANT_EXAMINE);
         },
     .push =
         [](GameState& state, const UnitCommand& command, const UnitState& unit) {
             // Can be dereferenced untested, because Execute has just found a unit at the same
             // Coordinates.
             const TileData& tile = *MapDataExtensions::GetTile(state.Map, command.Coordinates);
             // The reward is settled now, before the pushed actions run, and travels inside
             // ExamineRuinsAction.
             const RuinsReward reward = ExamineRuinsCommand::GetRuinsReward(state, command.PlayerId, tile);
             PushAction<ExamineRuinsAction>(state, command.PlayerId, reward, command.Coordinates);
             // Pushed last, so an invisible unit is revealed before the ruins are examined.
             RevealIfInvisible(state, command, unit);
         },
     .text = WITH_PLACE},
    {.type = CommandType::FreezeArea,
     .mayRun =
         [](const GameState& state, const UnitState& unit) {
             return Unless(Can::CanFreezeArea(unit, state, AREA), UnitCommand::VALIDATION_ERROR_CANT_FREEZE);
         },
     .exhaustsAtOnce = true,
     .push =
         [](GameState& state, const UnitCommand& command, const UnitState&) {
             PushAction<FreezeAreaAction>(state, command.PlayerId, command.Coordinates, AREA, true, false);
         },
     .text = WITH_PLACE},
    {.type = CommandType::BreakIce,
     .mayRun =
         [](const GameState& state, const UnitState& unit) {
             return Unless(Can::CanBreakIce(unit, state), UnitCommand::VALIDATION_ERROR_CANT_BREAK_ICE);
         },
     .exhaustsAtOnce = true,
     .push =
         [](GameState& state, const UnitCommand& command, const UnitState& unit) {
             // Pushed before the ice action, so the reveal runs after it, the other way round from
             // ExamineRuins. A game whose Version is below NAVAL_4 gets no reveal.
             if (state.Version >= VersionManager::NAVAL_4) RevealIfInvisible(state, command, unit);
             PushAction<BreakIceAreaAction>(state, command.PlayerId, command.Coordinates, AREA);
         }},
    {.type = CommandType::Stay, .exhaustsAtOnce = true},
    {.type = CommandType::Explode, .hasEnd = false, .push = Push<ExplodeUnitAction>, .text = WITH_PLACE},
    {.type = CommandType::Boost,
     .mayRun =
         [](const GameState& state, const UnitState& unit) {
             // The explicit CommandError keeps both returns of one type, which a lambda without a
             // declared return type requires.
             if (!Can::HasAbility(unit, UnitAbility::Type::Boost))
                 return CommandError(UnitCommand::VALIDATION_ERROR_MISSING_ABILITY);
             return Unless(!Can::GetBoostOptions(unit, state).empty(), UnitCommand::VALIDATION_ERROR_MISSING_TARGET);
         },
     .hasEnd = false,
     .exhaustsAtOnce = true,
     .push = Push<BoostOthersAction>,
     .text = WITH_PLACE},
    {.type = CommandType::Hide,
     .mayGive =
         [](const GameState& state, uint8_t playerId) {
             return Unless(state.TryGetPlayer(playerId), UnitCommand::VALIDATION_ERROR_MISSING_PLAYER);
         },
     .hasEnd = false,
     .push = Push<HideAction>,
     .text = "{0} (PlayerId: {1}, Coordinates {2})"},
    {.type = CommandType::Disembark,
     .mayRun = [](const GameState& state,
                  const UnitState& unit) { return Unless(Can::CanDisembark(unit, state), "cant disembark here"); },
     .hasEnd = false,
     .push = Push<DisembarkAction>},
    {.type = CommandType::Flood, .exhaustsAtOnce = true, .push = Push<FloodTileAction>, .text = WITH_PLACE},
};

const Row& RowOf(const UnitCommand& command)
{
    // Takes the first match, so a second row with the same type would have no effect.
    const auto row =
        std::find_if(std::begin(ROWS), std::end(ROWS), [&](const Row& r) { return r.type == command.GetCommandType(); });
    if (row == std::end(ROWS)) throw DerevuvoWTFException(Format("No unit knows the command {0}", command.GetCommandType()));
    return *row;
}

} // namespace

// The order decides which error is reported: the base check, then mayGive, then the missing unit,
// then the wrong owner, then mayRun. With a foreign unit on the tile, for instance, a failed
// mayGive still wins over the owner mismatch.
CommandError UnitCommand::Validate(const GameState& gameState) const
{
    const Row& row = RowOf(*this);
    if (const CommandError error = CommandBase::Validate(gameState)) return error;
    if (row.mayGive)
        if (const CommandError error = row.mayGive(gameState, PlayerId)) return error;
    const TileData* tile = MapDataExtensions::GetTile(gameState.Map, Coordinates);
    if (!tile || !tile->unit) return VALIDATION_ERROR_UNIT_MISSING;
    if (tile->unit->owner != PlayerId) return VALIDATION_ERROR_PLAYER_MISMATCH;
    return row.mayRun ? row.mayRun(gameState, *tile->unit) : CommandError();
}

void UnitCommand::Execute(GameState& gameState) const
{
    const Row& row = RowOf(*this);
    // Pushed before the row's own actions, so the end runs after them. It also happens when no
    // unit is found below.
    if (row.hasEnd) CommandBase::Execute(gameState);
    TileData* tile = MapDataExtensions::GetTile(gameState.Map, Coordinates);
    if (!tile || !tile->unit) return;
    // Set directly rather than by an action, so push already sees the unit with both flags true.
    // The checks in mayRun belong to Validate and are not repeated here.
    if (row.exhaustsAtOnce) tile->unit->moved = tile->unit->attacked = true;
    if (row.push) row.push(gameState, *this, *tile->unit);
}

std::string UnitCommand::ToString() const { return Text(RowOf(*this).text, Coordinates); }
