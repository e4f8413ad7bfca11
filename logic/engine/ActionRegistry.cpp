/*
 * Turns an action's code into its class, so that actions can be made, named, described, written
 * and read by code that knows only ActionBase. A constant table holds one set of function pointers
 * per code, and EntryFor is the way into it for ActionBase and GameState. Writing puts the code
 * first and the fields behind it; reading takes the code, makes an object of that class and then
 * lets it read its fields. The table is built at compile time, so no set-up has to come before the
 * first lookup.
 */
#include "logic/diplomacy/BreakPeaceAction.h"
#include "logic/diplomacy/DestroyEmbassyAction.h"
#include "logic/diplomacy/EstablishEmbassyAction.h"
#include "logic/diplomacy/MeetAction.h"
#include "logic/diplomacy/PeaceRequestResponseAction.h"
#include "logic/diplomacy/PeaceTreatyAction.h"
#include "logic/diplomacy/ReceiveDiplomacyMessageAction.h"
#include "logic/diplomacy/RevealCapitalAction.h"
#include "logic/engine/ClassRegistry.h"
#include "logic/match/EndMatchAction.h"
#include "logic/match/GameOverAction.h"
#include "logic/match/ResignAction.h"
#include "logic/match/StartMatchAction.h"
#include "logic/match/WipePlayerAction.h"
#include "logic/match/WipePlayerEndAction.h"
#include "logic/model/GameState.h"
#include "logic/rules/city/CaptureCityAction.h"
#include "logic/rules/city/ChangeCityConnectionAction.h"
#include "logic/rules/city/CityLevelUpAction.h"
#include "logic/rules/city/CityRewardAction.h"
#include "logic/rules/city/ConnectCityAction.h"
#include "logic/rules/city/DecreasePopulationAction.h"
#include "logic/rules/city/DisconnectCityAction.h"
#include "logic/rules/city/ExpandCityAction.h"
#include "logic/rules/city/IncreasePopulationAction.h"
#include "logic/rules/city/InfiltrateAction.h"
#include "logic/rules/city/InfiltrationRewardAction.h"
#include "logic/rules/city/ModifyProductionAction.h"
#include "logic/rules/city/UpdateCityConnectionsAction.h"
#include "logic/rules/city/UpdateRoutesAction.h"
#include "logic/rules/player/EnableTaskAction.h"
#include "logic/rules/player/ExploreAction.h"
#include "logic/rules/player/IncreaseCurrencyAction.h"
#include "logic/rules/player/ResearchAction.h"
#include "logic/rules/player/TaskCompletedAction.h"
#include "logic/rules/tile/BreakIceAction.h"
#include "logic/rules/tile/BreakIceAreaAction.h"
#include "logic/rules/tile/BuildAction.h"
#include "logic/rules/tile/BuildRoadAction.h"
#include "logic/rules/tile/ClimateChangeAction.h"
#include "logic/rules/tile/CreateResourceAction.h"
#include "logic/rules/tile/DecomposeAction.h"
#include "logic/rules/tile/DestroyImprovementAction.h"
#include "logic/rules/tile/DestroyResourceAction.h"
#include "logic/rules/tile/ExamineRuinsAction.h"
#include "logic/rules/tile/FloodTileAction.h"
#include "logic/rules/tile/FreezeAreaAction.h"
#include "logic/rules/tile/FreezeTileAction.h"
#include "logic/rules/tile/ImprovementLevelDownAction.h"
#include "logic/rules/tile/ImprovementLevelUpAction.h"
#include "logic/rules/tile/RuleAreaAction.h"
#include "logic/rules/unit/AttackAction.h"
#include "logic/rules/unit/BoostAction.h"
#include "logic/rules/unit/BoostOthersAction.h"
#include "logic/rules/unit/BubbleAction.h"
#include "logic/rules/unit/ConvertAction.h"
#include "logic/rules/unit/DisbandUnitAction.h"
#include "logic/rules/unit/DisembarkAction.h"
#include "logic/rules/unit/EatAction.h"
#include "logic/rules/unit/EmbarkAction.h"
#include "logic/rules/unit/ExplodeUnitAction.h"
#include "logic/rules/unit/FreezeUnitAction.h"
#include "logic/rules/unit/HealAction.h"
#include "logic/rules/unit/HealOthersAction.h"
#include "logic/rules/unit/HideAction.h"
#include "logic/rules/unit/KillUnitAction.h"
#include "logic/rules/unit/MoveAction.h"
#include "logic/rules/unit/PoisonUnitAction.h"
#include "logic/rules/unit/PromoteAction.h"
#include "logic/rules/unit/RecoverAction.h"
#include "logic/rules/unit/ReselectAction.h"
#include "logic/rules/unit/RevealAction.h"
#include "logic/rules/unit/ScoutMoveAction.h"
#include "logic/rules/unit/TrainAction.h"
#include "logic/rules/unit/UpgradeAction.h"
#include "logic/score/DecreaseScoreAction.h"
#include "logic/score/IncreaseScoreAction.h"
#include "logic/score/ModifyScoreAction.h"
#include "logic/turns/EndCommandAction.h"
#include "logic/turns/EndTurnAction.h"
#include "logic/turns/PassPlayerAction.h"
#include "logic/turns/RunDeferredAction.h"
#include "logic/turns/StartTurnAction.h"

/// Every class of actions with the code that it has in the bytes. The codes None, SelectTribe and HarvestImprovement have none.
static constexpr ClassRegistry<ActionBase, ActionType, 88> ACTIONS({
    {ActionType::Build, EntryOf<ActionBase, BuildAction>()},
    {ActionType::Attack, EntryOf<ActionBase, AttackAction>()},
    {ActionType::Recover, EntryOf<ActionBase, RecoverAction>()},
    {ActionType::HealOthers, EntryOf<ActionBase, HealOthersAction>()},
    {ActionType::Train, EntryOf<ActionBase, TrainAction>()},
    {ActionType::Move, EntryOf<ActionBase, MoveAction>()},
    {ActionType::RuleArea, EntryOf<ActionBase, RuleAreaAction>()},
    {ActionType::Research, EntryOf<ActionBase, ResearchAction>()},
    {ActionType::DestroyImprovement, EntryOf<ActionBase, DestroyImprovementAction>()},
    {ActionType::DisbandUnit, EntryOf<ActionBase, DisbandUnitAction>()},
    {ActionType::CityReward, EntryOf<ActionBase, CityRewardAction>()},
    {ActionType::Meet, EntryOf<ActionBase, MeetAction>()},
    {ActionType::Promote, EntryOf<ActionBase, PromoteAction>()},
    {ActionType::ExamineRuins, EntryOf<ActionBase, ExamineRuinsAction>()},
    {ActionType::EndTurn, EntryOf<ActionBase, EndTurnAction>()},
    {ActionType::Upgrade, EntryOf<ActionBase, UpgradeAction>()},
    {ActionType::FreezeArea, EntryOf<ActionBase, FreezeAreaAction>()},
    {ActionType::BreakIce, EntryOf<ActionBase, BreakIceAction>()},
    {ActionType::BuildRoad, EntryOf<ActionBase, BuildRoadAction>()},
    {ActionType::CaptureCity, EntryOf<ActionBase, CaptureCityAction>()},
    {ActionType::CityLevelUp, EntryOf<ActionBase, CityLevelUpAction>()},
    {ActionType::UpdateRoutes, EntryOf<ActionBase, UpdateRoutesAction>()},
    {ActionType::KillUnit, EntryOf<ActionBase, KillUnitAction>()},
    {ActionType::ModifyProduction, EntryOf<ActionBase, ModifyProductionAction>()},
    {ActionType::Explore, EntryOf<ActionBase, ExploreAction>()},
    {ActionType::IncreasePopulation, EntryOf<ActionBase, IncreasePopulationAction>()},
    {ActionType::IncreaseScore, EntryOf<ActionBase, IncreaseScoreAction>()},
    {ActionType::IncreaseCurrency, EntryOf<ActionBase, IncreaseCurrencyAction>()},
    {ActionType::StartTurn, EntryOf<ActionBase, StartTurnAction>()},
    {ActionType::ScoutMove, EntryOf<ActionBase, ScoutMoveAction>()},
    {ActionType::UpdateCityConnections, EntryOf<ActionBase, UpdateCityConnectionsAction>()},
    {ActionType::DecreasePopulation, EntryOf<ActionBase, DecreasePopulationAction>()},
    {ActionType::Embark, EntryOf<ActionBase, EmbarkAction>()},
    {ActionType::Disembark, EntryOf<ActionBase, DisembarkAction>()},
    {ActionType::GameOver, EntryOf<ActionBase, GameOverAction>()},
    {ActionType::Heal, EntryOf<ActionBase, HealAction>()},
    {ActionType::StartMatch, EntryOf<ActionBase, StartMatchAction>()},
    {ActionType::ImprovementLevelUp, EntryOf<ActionBase, ImprovementLevelUpAction>()},
    {ActionType::ImprovementLevelDown, EntryOf<ActionBase, ImprovementLevelDownAction>()},
    {ActionType::Convert, EntryOf<ActionBase, ConvertAction>()},
    {ActionType::FreezeUnit, EntryOf<ActionBase, FreezeUnitAction>()},
    {ActionType::EnableTask, EntryOf<ActionBase, EnableTaskAction>()},
    {ActionType::TaskCompleted, EntryOf<ActionBase, TaskCompletedAction>()},
    {ActionType::FreezeTile, EntryOf<ActionBase, FreezeTileAction>()},
    {ActionType::ClimateChange, EntryOf<ActionBase, ClimateChangeAction>()},
    {ActionType::Reselect, EntryOf<ActionBase, ReselectAction>()},
    {ActionType::WipePlayer, EntryOf<ActionBase, WipePlayerAction>()},
    {ActionType::CreateResource, EntryOf<ActionBase, CreateResourceAction>()},
    {ActionType::DestroyResource, EntryOf<ActionBase, DestroyResourceAction>()},
    {ActionType::ModifyScore, EntryOf<ActionBase, ModifyScoreAction>()},
    {ActionType::PassPlayer, EntryOf<ActionBase, PassPlayerAction>()},
    {ActionType::ConnectCity, EntryOf<ActionBase, ConnectCityAction>()},
    {ActionType::DisconnectCity, EntryOf<ActionBase, DisconnectCityAction>()},
    {ActionType::ChangeCityConnection, EntryOf<ActionBase, ChangeCityConnectionAction>()},
    {ActionType::BreakIceArea, EntryOf<ActionBase, BreakIceAreaAction>()},
    {ActionType::ExpandCity, EntryOf<ActionBase, ExpandCityAction>()},
    {ActionType::DecreaseScore, EntryOf<ActionBase, DecreaseScoreAction>()},
    {ActionType::EndMatch, EntryOf<ActionBase, EndMatchAction>()},
    {ActionType::WipePlayerEnd, EntryOf<ActionBase, WipePlayerEndAction>()},
    {ActionType::EndCommand, EntryOf<ActionBase, EndCommandAction>()},
    {ActionType::Poison, EntryOf<ActionBase, PoisonUnitAction>()},
    {ActionType::Eat, EntryOf<ActionBase, EatAction>()},
    {ActionType::Boost, EntryOf<ActionBase, BoostAction>()},
    {ActionType::BoostOthers, EntryOf<ActionBase, BoostOthersAction>()},
    {ActionType::Explode, EntryOf<ActionBase, ExplodeUnitAction>()},
    {ActionType::Decompose, EntryOf<ActionBase, DecomposeAction>()},
    {ActionType::ReceiveDiplomacyMessage, EntryOf<ActionBase, ReceiveDiplomacyMessageAction>()},
    {ActionType::PeaceRequestResponse, EntryOf<ActionBase, PeaceRequestResponseAction>()},
    {ActionType::PeaceTreaty, EntryOf<ActionBase, PeaceTreatyAction>()},
    {ActionType::BreakPeace, EntryOf<ActionBase, BreakPeaceAction>()},
    {ActionType::EstablishEmbassy, EntryOf<ActionBase, EstablishEmbassyAction>()},
    {ActionType::RevealCapital, EntryOf<ActionBase, RevealCapitalAction>()},
    {ActionType::DestroyEmbassy, EntryOf<ActionBase, DestroyEmbassyAction>()},
    {ActionType::Hide, EntryOf<ActionBase, HideAction>()},
    {ActionType::Reveal, EntryOf<ActionBase, RevealAction>()},
    {ActionType::Infiltrate, EntryOf<ActionBase, InfiltrateAction>()},
    {ActionType::InfiltrationReward, EntryOf<ActionBase, InfiltrationRewardAction>()},
    {ActionType::Resign, EntryOf<ActionBase, ResignAction>()},
    {ActionType::RunDeferred, EntryOf<ActionBase, RunDeferredAction>()},
    {ActionType::Bubble, EntryOf<ActionBase, BubbleAction>()},
    {ActionType::FloodTile, EntryOf<ActionBase, FloodTileAction>()},
});

// Finds the row for a code or throws, so callers need no null check. The table has 88 places, 0 to
// 87, and FloodTile takes the last. An action with code 88 needs a larger size as well as a row,
// or the constant table does not compile. Two rows with the same code do compile, and the later
// one wins. The reference points into the static table and stays good for the whole run.
static const ClassEntry<ActionBase>& EntryFor(ActionType type)
{
    // Find gives null when the number is 88 or more, or when its place has no make function.
    // Numbers that ActionType skips, such as 33 and 78, fall in the second case like None, because
    // places without a row stay zeroed.
    if (const ClassEntry<ActionBase>* entry = ACTIONS.Find(type)) return *entry;
    // Reached by an unknown code in the bytes and also by a class whose row was forgotten, which
    // therefore shows at its first use and not when compiling.
    throw DerevuvoException(Format("Action type {0} is not implemented", type));
}

// The name follows from the type code, not from the object itself: two classes that returned the
// same code would show the same name.
std::string_view ActionBase::ClassName() const { return EntryFor(GetActionType()).name; }
const Description& ActionBase::GetDescription() const { return EntryFor(GetActionType()).describe(); }

// Writes the fields only; SerializeAction puts the code in front. The row's function uses
// static_cast, which checks nothing at run time, so GetActionType must return the code whose row
// names the object's real class. Otherwise the behaviour is undefined.
void ActionBase::Serialize(ByteWriter& writer, int32_t version) const { EntryFor(GetActionType()).write(writer, *this, version); }

// Fills an object that already exists, so the code must have been taken from the reader before.
// The version has to be the one the bytes were written with, since the fields are read by it.
void ActionBase::Deserialize(ByteReader& reader, int32_t version) { EntryFor(GetActionType()).read(reader, *this, version); }

// Makes a new object at each call through the default constructor, so every class in the table
// needs one. Throws for a code without a class, such as SelectTribe (36).
std::shared_ptr<ActionBase> GameState::GetAction(ActionType type) { return EntryFor(type).make(); }

// The version is not written here, so whoever reads the action back must know it from elsewhere.
void GameState::SerializeAction(const ActionBase& action, ByteWriter& writer, int32_t version)
{
    // Move goes out as 6 and FloodTile as 87, both as 16 bits. The width must match the read in
    // DeserializeAction, or the fields behind it would be read from the wrong place.
    writer.Write<uint16_t>(static_cast<uint16_t>(action.GetActionType()));
    action.Serialize(writer, version);
}

// Takes the parts in the order in which SerializeAction wrote them. It returns an action or
// throws, and does not answer with null.
std::shared_ptr<ActionBase> GameState::DeserializeAction(ByteReader& reader, int32_t version)
{
    // The enumeration is 16 bits wide, so the cast lets any number through and the lookup does the
    // checking. A code of 300 is not below 88, so Find gives null and the exception leaves before
    // a field is read.
    std::shared_ptr<ActionBase> action = GetAction(static_cast<ActionType>(reader.Read<uint16_t>()));
    // The object has the right class by now, which the row's cast relies on. If a read throws, the
    // half-filled action goes away with its pointer and no caller sees it.
    action->Deserialize(reader, version);
    return action;
}

// Logs the count, then one line for each action in the container's own order. An empty stack gives
// the count alone.
void GameState::DebugPrintActions() const
{
    Log::Verbose("actions in stack {0}", ActionStack.size());
    // Each entry is dereferenced, so the stack must not hold a null pointer.
    for (const std::shared_ptr<ActionBase>& action : ActionStack) Log::Verbose("action {0}", *action);
}
