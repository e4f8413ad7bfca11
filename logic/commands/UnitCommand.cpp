/*
 * Runs the commands that a unit carries out on its own tile, all from the one table ROWS. A row
 * holds a command's checks, its refusal and the function that pushes its actions, and Validate,
 * Execute and ToString find it by the command type. Validate asks about the player first, then
 * about the unit's owner, its ability and last the row's own condition. Execute marks the unit and
 * pushes the actions, which run in reverse order, so a row pushes last what has to happen first.
 */
#include "logic/commands/UnitCommand.h"

#include "logic/commands/ExamineRuinsCommand.h"
#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/queries/UnitDataExtensions.h"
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

/// Pushes actions for the unit on its tile.
struct Order {
    GameState& state;
    uint8_t player;
    WorldCoordinates place;
    // Refers to the unit on the tile, so an Order is meant for the length of one push call and
    // must not be kept.
    const UnitState& unit;

    // Fits actions whose arguments begin with the player and the place. Those with another order,
    // such as UpgradeAction, are pushed with PushAction directly.
    template<class A, class... P> void Push(P... more) const { PushAction<A>(state, player, place, more...); }
    /// A unit under cover that works on the land is seen.
    void RevealIfHidden() const
    {
        if (unit.HasEffect(UnitEffect::Invisible)) Push<RevealAction>(false);
    }
};
// Makes a plain function of the member, so that a row can name it when the action needs nothing
// beyond player and place.
template<class A> void Push(const Order& order) { order.Push<A>(); }

constexpr std::string_view WITH_PLACE = "{0} (PlayerId: {1}, Coordinates: {2})";
constexpr uint16_t AREA = 1; // how far ice grows and breaks

struct Row {
    CommandType type;
    /// Looks at the player, before anybody looks at the unit.
    CommandError (*mayGive)(const GameState&, uint8_t playerId) = nullptr;
    UnitAbility::Type ability = UnitAbility::Type::None; // that the unit needs
    // Null when the unit needs to meet no further condition.
    bool (*can)(const UnitState&, const GameState&) = nullptr;
    // Read only when can is set and says no, so rows without can leave it out.
    std::string_view refusal = "";        // when it can't
    bool hasEnd = true;                   // pushes what ends most commands
    bool exhaustsAtOnce = false;          // the unit has done enough for this turn, even before its actions run
    void (*push)(const Order&) = nullptr; // what is pushed last runs first
    std::string_view text = "{0}";
};

// Fixes the area so that the call has the shape Row wants, and so that the check looks as far as
// the freezing later reaches.
bool CanFreezeArea(const UnitState& unit, const GameState& state) { return UnitDataExtensions::CanFreezeArea(unit, state, AREA); }
bool CanExamineRuins(const UnitState& unit, const GameState& state)
{
    const TileData* tile = MapDataExtensions::GetTile(state.Map, unit.coordinates);
    return tile && UnitDataExtensions::CanExamineRuins(unit, state, *tile);
}
// Without anybody to boost the command is refused, which keeps the unit from spending its turn on
// nothing.
bool CanBoost(const UnitState& unit, const GameState& state) { return !UnitDataExtensions::GetBoostOptions(unit, state).empty(); }

CommandError MustExist(const GameState& state, uint8_t playerId)
{
    return state.TryGetPlayer(playerId) ? CommandError() : UnitCommand::VALIDATION_ERROR_MISSING_PLAYER;
}
CommandError MustNotBeNature(const GameState&, uint8_t playerId)
{
    return playerId != PlayerState::NATURE_PLAYER_ID ? CommandError() : "";
}

// The healing is pushed last and so comes before the recovery.
void Rest(const Order& order)
{
    order.Push<RecoverAction>();
    order.Push<HealAction>(0);
}
void Promote(const Order& order)
{
    // If the unit's data names a higher type, promotion turns the unit into that type; otherwise
    // it stays what it is and gets a PromoteAction.
    if (const UnitData* higher = order.unit.GetUnitData().promotesTo)
        PushAction<UpgradeAction>(order.state, order.player, higher->type(), order.place, 0);
    else
        order.Push<PromoteAction>();
}
void ExamineRuins(const Order& order)
{
    // Execute has already found this tile and its unit, so the pointer is not null here.
    const TileData& tile = *MapDataExtensions::GetTile(order.state.Map, order.place);
    // The reward is settled before any action runs, since it depends on the state, for example on
    // which tiles are explored.
    const RuinsReward reward = ExamineRuinsCommand::GetRuinsReward(order.state, order.player, tile);
    PushAction<ExamineRuinsAction>(order.state, order.player, reward, order.place);
    // Pushed last, so the unit is seen before it searches the ruin.
    order.RevealIfHidden();
}
// The reveal is pushed first here, so it follows the breaking of the ice, the other way round from
// ExamineRuins.
void BreakIce(const Order& order)
{
    // Since then breaking ice gives a hidden unit away.
    if (order.state.Version >= VersionManager::NAVAL_4) order.RevealIfHidden();
    order.Push<BreakIceAreaAction>(AREA);
}

// Each command type has one row, and the order of the rows does not matter. Fields left out keep
// the defaults of Row, and those given must follow its order. Disband, for example, names no
// condition, so any unit of the player may do it, and hasEnd stays true. Stay pushes nothing of
// its own: it only uses up the unit and pushes the common end.
const Row ROWS[] = {
    {.type = CommandType::Recover,
     .can = UnitDataExtensions::CanRecover,
     .refusal = UnitCommand::VALIDATION_ERROR_CANT_RECOVER,
     .push = Rest},
    {.type = CommandType::HealOthers,
     .can = UnitDataExtensions::CanHealOthers,
     .refusal = UnitCommand::VALIDATION_ERROR_CANT_HEAL_OTHERS,
     .exhaustsAtOnce = true,
     .push = Push<HealOthersAction>},
    {.type = CommandType::Disband, .push = [](const Order& order) { order.Push<DisbandUnitAction>(true); }},
    {.type = CommandType::Promote,
     .can = UnitDataExtensions::CanBePromoted,
     .refusal = UnitCommand::VALIDATION_ERROR_CANT_PROMOTE,
     .push = Promote},
    {.type = CommandType::ExamineRuins,
     .mayGive = MustNotBeNature,
     .can = CanExamineRuins,
     .refusal = UnitCommand::VALIDATION_ERROR_CANT_EXAMINE,
     .push = ExamineRuins,
     .text = WITH_PLACE},
    {.type = CommandType::FreezeArea,
     .can = CanFreezeArea,
     .refusal = UnitCommand::VALIDATION_ERROR_CANT_FREEZE,
     .exhaustsAtOnce = true,
     .push = [](const Order& order) { order.Push<FreezeAreaAction>(AREA, true, false); },
     .text = WITH_PLACE},
    {.type = CommandType::BreakIce,
     .can = UnitDataExtensions::CanBreakIce,
     .refusal = UnitCommand::VALIDATION_ERROR_CANT_BREAK_ICE,
     .exhaustsAtOnce = true,
     .push = BreakIce},
    {.type = CommandType::Stay, .exhaustsAtOnce = true},
    {.type = CommandType::Explode, .hasEnd = false, .push = Push<ExplodeUnitAction>, .text = WITH_PLACE},
    {.type = CommandType::Boost,
     .ability = UnitAbility::Type::Boost,
     .can = CanBoost,
     .refusal = UnitCommand::VALIDATION_ERROR_MISSING_TARGET,
     .hasEnd = false,
     .exhaustsAtOnce = true,
     .push = Push<BoostOthersAction>,
     .text = WITH_PLACE},
    {.type = CommandType::Hide,
     .mayGive = MustExist,
     .hasEnd = false,
     .push = Push<HideAction>,
     .text = "{0} (PlayerId: {1}, Coordinates {2})"},
    {.type = CommandType::Disembark,
     .can = UnitDataExtensions::CanDisembark,
     .refusal = "cant disembark here",
     .hasEnd = false,
     .push = Push<DisembarkAction>},
    {.type = CommandType::Flood, .exhaustsAtOnce = true, .push = Push<FloodTileAction>, .text = WITH_PLACE},
};

const Row& RowOf(const UnitCommand& command)
{
    const auto row =
        std::find_if(std::begin(ROWS), std::end(ROWS), [&](const Row& r) { return r.type == command.GetCommandType(); });
    // A new command type of this class needs a row first; without one Validate, Execute and
    // ToString all throw.
    if (row == std::end(ROWS)) throw DerevuvoWTFException(Format("No unit knows the command {0}", command.GetCommandType()));
    return *row;
}

} // namespace

CommandError UnitCommand::Validate(const GameState& gameState) const
{
    const Row& row = RowOf(*this);
    if (const CommandError error = CommandBase::Validate(gameState)) return error;
    if (row.mayGive)
        if (const CommandError error = row.mayGive(gameState, PlayerId)) return error;
    const TileData* tile = MapDataExtensions::GetTile(gameState.Map, Coordinates);
    if (!tile || !tile->unit) return VALIDATION_ERROR_UNIT_MISSING;
    const UnitState& unit = *tile->unit;
    if (unit.owner != PlayerId) return VALIDATION_ERROR_PLAYER_MISMATCH;
    // Rows that name no ability skip this check. Boost is the one that uses it, so a unit without
    // that ability is told so before anybody looks for targets.
    if (row.ability != UnitAbility::Type::None && !UnitDataExtensions::HasAbility(unit, row.ability))
        return VALIDATION_ERROR_MISSING_ABILITY;
    if (row.can && !row.can(unit, gameState)) return row.refusal;
    return {};
}

void UnitCommand::Execute(GameState& gameState) const
{
    const Row& row = RowOf(*this);
    // Has to come before the row's push, so that the common end runs after the row's own actions.
    // Explode, Boost, Hide and Disembark go without it.
    if (row.hasEnd) CommandBase::Execute(gameState);
    TileData* tile = MapDataExtensions::GetTile(gameState.Map, Coordinates);
    if (!tile || !tile->unit) return;
    // Set directly and not by an action, so the unit counts as used up as soon as the command is
    // executed. The push function below already sees it that way.
    if (row.exhaustsAtOnce) tile->unit->moved = tile->unit->attacked = true;
    if (row.push) row.push({gameState, PlayerId, Coordinates, *tile->unit});
}

// The coordinates are always passed, but a row with the default text shows only the command.
std::string UnitCommand::ToString() const { return Text(RowOf(*this).text, Coordinates); }
