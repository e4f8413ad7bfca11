/*
 * Executes one command per case on a fresh map and compares the actions that it leaves on the
 * stack with a written plan. Give, Order and Answer make the functions that build the command once
 * the match exists. PlanOf then turns the stack into text, and TextOf prints single fields for it.
 * The command's unit stands on the second tile, which Order and PlanOf both rely on. The actions
 * are read here and not run by the test, so the unit is still in its place when the plan is made.
 */
#include "logic/commands/AttackCommand.h"
#include "logic/commands/BuildCommand.h"
#include "logic/commands/CaptureCommand.h"
#include "logic/commands/CityRewardCommand.h"
#include "logic/commands/DecomposeCommand.h"
#include "logic/commands/DestroyCommand.h"
#include "logic/commands/ExamineRuinsCommand.h"
#include "logic/commands/MoveCommand.h"
#include "logic/commands/ResearchCommand.h"
#include "logic/commands/TrainCommand.h"
#include "logic/commands/UnitCommand.h"
#include "logic/commands/UpgradeCommand.h"
#include "logic/diplomacy/BreakPeaceCommand.h"
#include "logic/diplomacy/EstablishEmbassyCommand.h"
#include "logic/diplomacy/PeaceRequestResponseCommand.h"
#include "logic/diplomacy/PeaceTreatyCommand.h"
#include "tests/support/ActionTexts.h"
#include "tests/support/TestMatch.h"

#include <regex>

// What each command sets going.

namespace actions_test {

// HERE is the same tile that PlanOf reads as tiles[1], which is why the maps begin with a field
// that plays no part.
constexpr WorldCoordinates HERE{1, 0}, THERE{2, 0};

struct Case {
    std::vector<std::string> map;
    // Gets the match before the command is executed and may still change it: one case hides a
    // unit, and Answer adds the question that is to be answered.
    std::function<std::shared_ptr<CommandBase>(TestMatch&)> give;
    std::string_view plan;
};

// Bytes are printed as a list of player ids, so {1, 2} becomes "[1 2]". The cast holds as long as
// a field of that form is a vector of uint8_t; bytes with another meaning would need a branch of
// their own.
std::string TextOf(const FieldDescription& field, const void* record)
{
    const void* value = field.In(record);
    if (field.type().form != Description::Form::Bytes) return Print(field.type(), value);
    std::string players; // the only bytes in actions
    for (const uint8_t id : *static_cast<const std::vector<uint8_t>*>(value))
        players += (players.empty() ? "" : " ") + std::to_string(id);
    return "[" + players + "]";
}

/// What the command's unit may not do any more, then the actions in the order in which they will run, with those of their fields that
/// are not empty. END stands for the two that end most commands.
///
///     moved: Move{UnitId=1 Path=[(2,0) (1,0)]} Reselect{UnitId=1} END
std::string PlanOf(const TestMatch& match, const CommandBase& command)
{
    std::string plan;
    // Moves are only planned at this point, so the unit is still on its starting tile. Without a
    // unit there, or with one that may still do both, the plan has no such prefix.
    if (const UnitState* unit = match.Map.tiles[1].unit.TryGet(); unit && (unit->moved || unit->attacked))
        plan += Format("{0}{1}: ", unit->moved ? "moved" : "", unit->attacked ? " attacked" : "");
    // Goes through the stack from its end, because the action pushed last runs first.
    for (auto action = match.ActionStack.rbegin(); action != match.ActionStack.rend(); ++action) {
        // A new action of the same type shows what its fields hold when nobody has filled them.
        // Fields equal to that are left out, which keeps the plans short.
        const std::shared_ptr<ActionBase> fresh = GameState::GetAction((*action)->GetActionType());
        // Makes player 1 the normal case, so that the id is printed just where an action belongs
        // to somebody else, as in "UpdateRoutes{PlayerId=2}".
        fresh->PlayerId = 1;
        std::string fields;
        for (const FieldDescription& field : (*action)->GetDescription().fields())
            if (!AreEqual(field.type(), field.In(action->get()), field.In(fresh.get())))
                fields += Format("{0}{1}={2}", fields.empty() ? "" : " ", field.name, TextOf(field, action->get()));
        plan += Format("{0}{{{1}}} ", ShortName(**action), fields);
    }
    // Includes the type of the command that was given, so an EndCommand with another type is not
    // shortened and shows up in the comparison.
    const std::string end = Format("RunDeferred{{}} EndCommand{{commandType={0}}} ", command.GetCommandType());
    if (plan.ends_with(end)) plan.replace(plan.size() - end.size(), end.size(), "END ");
    // Drops the space after the last action. The plan can be empty, as for the sawmill on another
    // player's land, and then there is nothing to drop.
    if (!plan.empty()) plan.pop_back();
    // Shortens printed coordinates, so "{x=2 y=0}" becomes "(2,0)".
    return std::regex_replace(plan, std::regex(R"(\{x=(-?\d+) y=(-?\d+)\})"), "($1,$2)");
}

template<class C, class... A> auto Give(A... arguments)
{
    // The arguments are copied into the function, because it runs long after the table has been
    // built. The match is ignored.
    return [=](TestMatch&) { return std::make_shared<C>(uint8_t(1), arguments...); };
}
/// For commands that begin with a unit: the one HERE.
template<class C> auto Order(int32_t x)
{
    // Looks the unit up when the function is called, as the table is built before there is a
    // match.
    return [=](TestMatch& match) { return std::make_shared<C>(uint8_t(1), *match.Tile(1, 0).unit, WorldCoordinates(x, 0)); };
}
/// The answer to a question.
template<class C, class... A> auto Answer(CommandTriggerType type, A... arguments)
{
    return [=](TestMatch& match) {
        // Player 2 asks at HERE. The command has to take this question away again, since the test
        // expects no pending one after the execution.
        match.AddPendingCommandTrigger({.playerId = 1, .opponentId = 2, .type = type, .coordinates = HERE});
        return std::make_shared<C>(uint8_t(1), arguments...);
    };
}

// Paths are listed from the goal back to the start, as in [(3,0) (2,0) (1,0)] for the rider. Some
// commands are given to units that would hardly get them in play, such as a warrior that explodes;
// the test calls Execute directly, and what counts is the plan. The same command can lead to
// different actions: promoting a defender queues an upgrade to a giant, promoting a warrior a
// Promote.
const Case CASES[] = {
    {{"f f1+rider f f"},
     Order<MoveCommand>(3),
     "moved: Move{UnitId=1 Path=[(3,0) (2,0) (1,0)] ShouldAnimate=true} Reselect{UnitId=1} END"},
    {{"f f1+cloak f"},
     Order<MoveCommand>(2),
     "moved: Hide{Coordinates=(1,0)} Move{UnitId=1 Path=[(2,0) (1,0)] ShouldAnimate=true} Reselect{UnitId=1} END"},
    {{"f f1+rider f+cloak2"}, // somebody was there whom the rider did not see
     [](TestMatch& match) {
         // The cloak has to be hidden before the move is executed, so that the rider runs into it.
         // The plan then reveals it and has no Move.
         match.Tile(2, 0).unit->AddEffect(UnitEffect::Invisible);
         // Order returns a function, which is called at once with the same match.
         return Order<MoveCommand>(2)(match);
     },
     "Reveal{Coordinates=(2,0) Origin=(1,0) showRevealPopup=true} Reselect{UnitId=1} END"},
    {{"f f1+warrior"}, Give<StayCommand>(HERE), "moved attacked: END"},
    {{"f w1+transportship"}, Give<DisembarkCommand>(HERE), "Disembark{Coordinates=(1,0)}"},

    {{"f f1 f1"},
     Give<BuildCommand>(ImprovementData::Type::Farm, THERE),
     "Build{Type=Farm Coordinates=(2,0) DeductCost=true} END"},
    {{"f f1/city"}, Give<TrainCommand>(UnitData::Type::Warrior, HERE), "Train{Type=Warrior Coordinates=(1,0) Cost=2} END"},
    {{"f f1+dragonegg"},
     Give<UpgradeCommand>(UnitData::Type::BabyDragon, HERE),
     "Upgrade{Type=BabyDragon Coordinates=(1,0) Cost=15} END"},
    {{"f f1"}, Give<ResearchCommand>(TechData::Type::Archery), "Research{Type=Archery Cost=4} END"},
    {{"f f1+warrior f2/city"},
     Give<CaptureCommand>(1u, THERE),
     "moved attacked: CaptureCity{Coordinates=(2,0) OldOwnerId=2} UpdateRoutes{} UpdateCityConnections{playersToUpdate=[1 2]} "
     "END"},
    {{"f f1/city"},
     Answer<CityRewardCommand>(CommandTriggerType::CityLevelUp, CityReward::Workshop, HERE),
     "CityReward{Coordinates=(1,0) Reward=Workshop} END"},
    {{"f f1/sawmill"}, Give<DestroyCommand>(HERE), "DestroyImprovement{Coordinates=(1,0)} END"},
    {{"f f1/sawmill"}, Give<DecomposeCommand>(HERE), "Decompose{Coordinates=(1,0)}"},
    {{"f f2/sawmill f1"}, Give<DecomposeCommand>(HERE), ""},

    {{"f f1+warrior"}, Give<RecoverCommand>(HERE), "Heal{Coordinates=(1,0)} Recover{Coordinates=(1,0)} END"},
    {{"f f1+warrior"}, Give<HealOthersCommand>(HERE), "moved attacked: HealOthers{Coordinates=(1,0)} END"},
    {{"f f1+warrior"}, Give<DisbandCommand>(HERE), "DisbandUnit{Coordinates=(1,0) GetPaid=true} END"},
    {{"f f1+warrior"}, Give<PromoteCommand>(HERE), "Promote{Coordinates=(1,0)} END"},
    {{"f f1+defender"}, Give<PromoteCommand>(HERE), "Upgrade{Type=Giant Coordinates=(1,0)} END"},
    {{"f f1+warrior"},
     Give<FreezeAreaCommand>(HERE),
     "moved attacked: FreezeArea{Coordinates=(1,0) Radius=1 FreezeUnits=true} END"},
    {{"f f1+warrior"}, Give<BreakIceCommand>(HERE), "moved attacked: BreakIceArea{Coordinates=(1,0) Radius=1} END"},
    {{"f f1+warrior"}, Give<ExplodeCommand>(HERE), "ExplodeUnit{Coordinates=(1,0)}"},
    {{"f f1+warrior"}, Give<BoostCommand>(HERE), "moved attacked: BoostOthers{Coordinates=(1,0)}"},
    {{"f f1+warrior"}, Give<HideCommand>(HERE), "Hide{Coordinates=(1,0)}"},
    {{"f f1+warrior"}, Give<FloodCommand>(HERE), "moved attacked: FloodTile{Coordinates=(1,0)} END"},
    {{"f f1+warrior"}, Give<ExamineRuinsCommand>(HERE), "ExamineRuins{Coordinates=(1,0) Reward=Resources} END"},

    {{"f f1 f2"}, Give<PeaceTreatyCommand>(uint8_t(2), THERE), "PeaceTreaty{OpponentId=2}"},
    {{"f f1 f2"},
     Give<BreakPeaceCommand>(uint8_t(2), THERE),
     "BreakPeace{OpponentId=2} UpdateRoutes{PlayerId=2} UpdateRoutes{} UpdateCityConnections{playersToUpdate=[1 2]}"},
    {{"f f1 f2/city"},
     Give<EstablishEmbassyCommand>(uint8_t(2), THERE),
     "Meet{PlayerId=2 OtherPlayerId=1 Coordinates=(2,0)} EstablishEmbassy{OpponentId=2}"},
    {{"f f1 f2"},
     Answer<PeaceRequestResponseCommand>(CommandTriggerType::PeaceRequest, uint8_t(2), true),
     "PeaceRequestResponse{SenderId=2 Accepted=true} UpdateRoutes{PlayerId=2} UpdateRoutes{} "
     "UpdateCityConnections{playersToUpdate=[1 2]}"},
    {{"f f1 f2"},
     Answer<PeaceRequestResponseCommand>(CommandTriggerType::PeaceRequest, uint8_t(2), false),
     "PeaceRequestResponse{SenderId=2}"},
};

TEST(Actions, FollowFromCommands)
{
    // Each case has its own match, so unit ids start afresh and the plans can name unit 1.
    for (const Case& c : CASES) {
        TestMatch match(c.map);
        const std::shared_ptr<CommandBase> command = c.give(match);
        command->Execute(match);
        EXPECT_EQ(PlanOf(match, *command), c.plan) << command->ToString();
        // Holds for the answers, whose question must be used up, and for the other commands, which
        // must not leave a new one behind.
        EXPECT_TRUE(match.pendingCommandTriggers.empty());
    }
}

} // namespace actions_test
