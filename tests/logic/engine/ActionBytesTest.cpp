/*
 * Pins down how actions look as bytes and as text. Each row of the table holds an action, the
 * bytes expected for a game version and the expected text. The single test writes the action with
 * GameState::SerializeAction, compares the bytes, reads them back with DeserializeAction and
 * compares the result with the action it began with. Checking both directions against fixed bytes
 * matters, because a writer and a reader that are wrong in the same way would still agree with
 * each other. A new field or a changed order shows up here as a failed row.
 */
#include "logic/diplomacy/BreakPeaceAction.h"
#include "logic/diplomacy/DestroyEmbassyAction.h"
#include "logic/diplomacy/EstablishEmbassyAction.h"
#include "logic/diplomacy/MeetAction.h"
#include "logic/diplomacy/PeaceRequestResponseAction.h"
#include "logic/diplomacy/PeaceTreatyAction.h"
#include "logic/diplomacy/ReceiveDiplomacyMessageAction.h"
#include "logic/diplomacy/RevealCapitalAction.h"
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
#include "tests/support/Hex.h"

#include <gtest/gtest.h>

namespace action_bytes_test {

// Four different numbers, so that a swapped x and y, or a swapped origin and target, shows in the
// bytes. HERE becomes 02000000 03000000 and THERE becomes 04000000 05000000.
constexpr WorldCoordinates HERE{2, 3}, THERE{4, 5};
// The two differ so that the bytes tell who is who. The first row of ResignAction ends in 02 01
// 01: the player who resigned, the one who kicked them, and the flag that they were kicked.
constexpr uint8_t ME = 1, YOU = 2;

// An action whose format changed has a row for more than one version. TrainAction shows it best:
// at 59 its bytes end with the cost, at 105 the coordinates THERE follow, and at the current
// version one more byte comes after them. Whoever changes a format should keep the older rows as
// they are and add one for the version before the change.
struct Case {
    // The pointer to the base class lets one table hold actions of different classes. The test
    // needs nothing beyond ActionBase, as it goes through ToString, GetDescription and GameState.
    std::shared_ptr<ActionBase> action;
    // Numbers stand with their lowest byte first: the amount 300 is 0x012C and becomes 2C010000,
    // and -2 becomes FEFFFFFF. The code takes two bytes and a player one. Widths belong to the
    // field and not to its type: Killer takes four bytes in EnableTaskAction but two in
    // TaskCompletedAction. A list begins with its count, in four bytes for the path of MoveAction
    // and in two for the triggers of ResignAction. Blanks are there for the reader and do not
    // count.
    std::string_view bytes; // the code, the player, the fields
    // The text is compared letter for letter, with its spacing and spelling. It need not show each
    // field: GameOverAction names player 1 and leaves out YOU, which appears in the bytes alone.
    // It also tells how a path is stored. MoveAction gets THERE and then HERE, and its text says
    // from (2,3) to (4,5), so a path begins with the target and ends with the start.
    std::string_view text;
    // This is the version of the game, not the one of the rules data. A row for an older version
    // has to be made with values that reading can restore without bytes for them. ResignAction at
    // 92 writes neither the players nor the flag, so its row uses 0, 0 and false; with YOU in it,
    // the action read back would differ from the one written.
    int32_t version = VersionManager::GAME_VERSION;
};
// ME goes in front as the player of each action, so the rows give the remaining arguments alone.
// The types of these are deduced, which is why lists are spelled out as std::vector: bare braces
// have no type to deduce. The types can also decide what is meant. For MoveAction, a MoveReason in
// the last place ends the bytes in 00 01, and true ends them in 01 00. The values are passed on as
// copies and not moved.
template<class A, class... V> std::shared_ptr<ActionBase> Make(V&&... values) { return std::make_shared<A>(ME, values...); }

// The order in the bytes is not that of the constructor. IncreaseScoreAction takes amount, source
// and delay but writes amount, delay and source, and AttackAction writes its damage before the two
// places. The number of arguments matters too: IncreaseCurrencyAction with HERE and 40 has a delay
// of 40 and an amount of 1, while HERE, 6 and 40 give the amount 6. Some arguments are not
// written: InfiltrateAction leaves out its first place, and ExpandCityAction and BreakIceAction
// their only one, so these are given as WorldCoordinates(), which an action read back holds as
// well.
const Case CASES[] = {
    {Make<StartMatchAction>(), "2700 01", "StartMatchAction (PlayerId: 1)"},
    {Make<EndTurnAction>(), "0F00 01", "EndTurnAction (PlayerId: 1)"},
    {Make<StartTurnAction>(), "1D00 01", "StartTurnAction (PlayerId: 1)"},
    {Make<PassPlayerAction>(), "3500 01", "PassPlayerAction (PlayerId: 1)"},
    {Make<EndCommandAction>(CommandType::Build), "3E00 01 0100", "EndCommandAction (PlayerId: 1, CommandType: Build)"},
    {Make<RunDeferredAction>(), "5500 01", "RunDeferredAction - has Executed:false, (PlayerId: 1)"},
    {Make<GameOverAction>(YOU), "2500 01 02", "GameOverAction (PlayerId: 1)"},
    {Make<EndMatchAction>(), "3C00 01", "EndMatchAction (PlayerId: 1)"},
    {Make<ResignAction>(YOU, ME, true, std::vector<CommandTrigger>{{ME, 0, CommandTriggerType::CityLevelUp, HERE}}),
     "5400 01 0100 01 0100 02000000 03000000 00 02 01 01",
     "ResignAction (PlayerId: 1, ResignedPlayerId 2, KickerPlayerId 1, WasKicked True)"},
    {Make<ResignAction>(uint8_t{0}, uint8_t{0}, false, std::vector<CommandTrigger>()), "5400 01 0000",
     "ResignAction (PlayerId: 1, ResignedPlayerId 0, KickerPlayerId 0, WasKicked False)", 92},
    {Make<WipePlayerAction>(YOU), "3100 01 02", "WipePlayerAction (PlayerId: 1, TargetPlayerId: 2)"},
    {Make<WipePlayerEndAction>(YOU), "3D00 01 02", "WipePlayerEndAction (PlayerId: 1, TargetPlayerId: 2)"},
    {Make<IncreaseScoreAction>(-2, HERE, 20), "1B00 01 FEFFFFFF 14000000 02000000 03000000",
     "IncreaseScoreAction (PlayerId: 1, Amount: -2, Source: (2,3), Delay: 20)"},
    {Make<ModifyScoreAction>(HERE, int16_t{250}), "3400 01 FA00 02000000 03000000",
     "ModifyScoreAction (PlayerId: 1, Amount: 250, Source: (2,3))"},
    {Make<DecreaseScoreAction>(300), "3B00 01 2C010000", "DecreaseScoreAction (PlayerId: 1, Amount: 300)"},
    {Make<EnableTaskAction>(TaskData::Type::Killer), "2C00 01 05000000", "EnableTaskAction (PlayerId: 1)"},
    {Make<TaskCompletedAction>(TaskData::Type::Killer), "2D00 01 0500", "TaskCompletedAction Type: Killer"},
    {Make<TaskCompletedAction>(TaskData::Type::Killer), "2D00 01 0500", "TaskCompletedAction Type: Killer", 43},
    {Make<TaskCompletedAction>(TaskData::Type::None), "2D00 01", "TaskCompletedAction Type: None", 42},
    {Make<ResearchAction>(TechData::Type::Trade, 9), "0800 01 0500 09000000", "ResearchAction(PlayerId: 1, Type: Trade)"},
    {Make<IncreaseCurrencyAction>(HERE, 40), "1C00 01 28000000 02000000 03000000 01000000",
     "IncreaseCurrencyAction (PlayerId: 1, Source: (2,3), Amount: 1, Delay: 40)"},
    {Make<IncreaseCurrencyAction>(HERE, 6, 40), "1C00 01 28000000 02000000 03000000 06000000",
     "IncreaseCurrencyAction (PlayerId: 1, Source: (2,3), Amount: 6, Delay: 40)"},
    {Make<MeetAction>(YOU, HERE), "0C00 01 02 02000000 03000000",
     "MeetAction (PlayerId: 1, OtherPlayerId: 2, Coordinates: (2,3))"},
    {Make<ReceiveDiplomacyMessageAction>(YOU, DiplomacyMessageType::EstablishEmbassy), "4800 01 02 0500",
     "ReceiveDiplomacyMessageAction (PlayerId: 1, SenderId: 2, MessageType EstablishEmbassy)"},
    {Make<PeaceRequestResponseAction>(YOU, true), "4900 01 02 01",
     "PeaceRequestResponseAction (PlayerId: 1, SenderId: 2 Accepted True)"},
    {Make<PeaceTreatyAction>(YOU), "4A00 01 02", "PeaceTreatyAction (PlayerId: 1, OpponentId: 2)"},
    {Make<BreakPeaceAction>(YOU), "4B00 01 02", "BreakPeaceAction (PlayerId: 1, OpponentId: 2)"},
    {Make<EstablishEmbassyAction>(YOU), "4C00 01 02", "EstablishEmbassyAction (PlayerId: 1, OpponentId: 2)"},
    {Make<DestroyEmbassyAction>(YOU), "4F00 01 02", "DestroyEmbassyAction (PlayerId: 1, OpponentId: 2)"},
    {Make<MoveAction>(7u, std::vector{THERE, HERE}, MoveAction::MoveReason::Attack),
     "0600 01 07000000 02000000 04000000 05000000 02000000 03000000 00 01",
     "MoveAction (PlayerId: 1, UnitId: 7, From: (2,3), To (4,5))"},
    {Make<MoveAction>(7u, std::vector{THERE, HERE}, true), "0600 01 07000000 02000000 04000000 05000000 02000000 03000000 01 00",
     "MoveAction (PlayerId: 1, UnitId: 7, From: (2,3), To (4,5))"},
    {Make<AttackAction>(HERE, THERE, 50, true, AttackAction::AnimationType::Splash, uint16_t{250}),
     "0200 01 32000000 02000000 03000000 04000000 05000000 0200 01 FA00",
     "AttackAction (PlayerId: 1, Origin: (2,3), Target: (4,5), Damage: 50, Delay 250)"},
    {Make<ExplodeUnitAction>(HERE), "4600 01 02000000 03000000 00000000 00000000", "ExplodeUnitAction (PlayerId: 1)"},
    {Make<RevealAction>(HERE, THERE, true), "5100 01 02000000 03000000 04000000 05000000 01", "RevealAction (PlayerId: 1)"},
    {Make<RevealAction>(HERE, THERE, false), "5100 01 02000000 03000000 04000000 05000000", "RevealAction (PlayerId: 1)", 105},
    {Make<RevealAction>(HERE, false), "5100 01 02000000 03000000", "RevealAction (PlayerId: 1)", 94},
    {Make<ReselectAction>(7u), "3000 01 07000000", "ReselectAction (PlayerId: 1, UnitId: 7)"},
    {Make<BubbleAction>(7u, true), "5600 01 07000000 01", "BubbleAction (PlayerId: 1)"},
    {Make<BubbleAction>(7u, false), "5600 01 07000000", "BubbleAction (PlayerId: 1)", 107},
    {Make<ScoutMoveAction>(7u, 15u, 99u, HERE, std::vector{THERE}),
     "1E00 01 07000000 0F000000 63000000 02000000 03000000 01000000 04000000 05000000", "ScoutMoveAction (PlayerId: 1)"},
    {Make<ConvertAction>(HERE, THERE), "2A00 01 02000000 03000000 04000000 05000000",
     "ConvertAction (PlayerId: 1, Origin: (2,3), Target: (4,5))"},
    {Make<PoisonUnitAction>(HERE, THERE), "3F00 01 02000000 03000000 04000000 05000000",
     "PoisonUnitAction (PlayerId: 1, Origin: (2,3), Target: (4,5))"},
    {Make<FreezeUnitAction>(HERE, THERE, 50), "2B00 01 32000000 02000000 03000000 04000000 05000000",
     "FreezeUnitAction (PlayerId: 1, Origin: (2,3), Target: (4,5), Damage: 50)"},
    {Make<TrainAction>(UnitData::Type::Rider, HERE, 3, THERE), "0500 01 0300 02000000 03000000 03000000 04000000 05000000 00",
     "TrainAction (PlayerId: 1, Type: Rider, Coordinates: (2,3), Cost: 3)"},
    {Make<TrainAction>(UnitData::Type::Rider, HERE, 3, THERE), "0500 01 0300 02000000 03000000 03000000 04000000 05000000",
     "TrainAction (PlayerId: 1, Type: Rider, Coordinates: (2,3), Cost: 3)", 105},
    {Make<TrainAction>(UnitData::Type::Rider, HERE, 3), "0500 01 0300 02000000 03000000 03000000",
     "TrainAction (PlayerId: 1, Type: Rider, Coordinates: (2,3), Cost: 3)", 59},
    {Make<UpgradeAction>(UnitData::Type::Knight, HERE, 3), "1000 01 0400 02000000 03000000 03000000",
     "UpgradeAction (PlayerId: 1, Type: Knight, Coordinates: (2,3), Cost: 3)"},
    {Make<DisbandUnitAction>(HERE, true), "0A00 01 02000000 03000000 00000000 00000000 01", "DisbandUnitAction (PlayerId: 1)"},
    {Make<DisbandUnitAction>(HERE, false), "0A00 01 02000000 03000000 00000000 00000000", "DisbandUnitAction (PlayerId: 1)", 110},
    {Make<HealAction>(HERE, uint16_t{40}), "2600 01 02000000 03000000 2800",
     "HealAction (PlayerId: 1, Target: (2,3), MinHealAmount 40)"},
    {Make<EatAction>(7u), "4000 01 0700 00000000 00000000", "EatAction (PlayerId: 1, Type: 7, Coordinates: (0,0))"},
    {Make<InfiltrateAction>(WorldCoordinates(), THERE), "5200 01 04000000 05000000",
     "InfiltrateAction (PlayerId: 1, Coordinates: (4,5))"},
    {Make<InfiltrateAction>(WorldCoordinates(), THERE), "5200 01 04000000 05000000 00",
     "InfiltrateAction (PlayerId: 1, Coordinates: (4,5))", 94},
    {Make<CaptureCityAction>(HERE, YOU), "1400 01 02000000 03000000 02",
     "CaptureCityAction (PlayerId: 1, Coordinates: (2,3), PreviousHome: (0,0))"},
    {Make<IncreasePopulationAction>(HERE, THERE), "1A00 01 3C000000 02000000 03000000 04000000 05000000",
     "IncreasePopulationAction (PlayerId: 1, Source: (2,3), Target: (4,5), Delay: 60)"},
    {Make<DecreasePopulationAction>(HERE), "2000 01 C8000000 02000000 03000000",
     "DecreasePopulationAction (PlayerId: 1, Target: (2,3), Delay: 200)"},
    {Make<ModifyProductionAction>(int16_t{-1}, HERE), "1800 01 FFFF 02000000 03000000",
     "ModifyProductionAction (PlayerId: 1, Amount: -1, Source: (2,3))"},
    {Make<CityRewardAction>(CityReward::Park, HERE), "0B00 01 02000000 03000000 0200",
     "CityRewardAction (PlayerId: 1, Coordinates: (2,3), Reward: Park)"},
    {Make<ExpandCityAction>(WorldCoordinates()), "3A00 01", "ExpandCityAction (PlayerId: 1)"},
    {Make<UpdateCityConnectionsAction>(std::vector<uint8_t>{ME, YOU}), "1F00 01 02000000 01 02",
     "UpdateCityConnectionsAction (PlayerId: 1, OtherPlayers: List)"},
    {Make<UpdateRoutesAction>(), "1600 01", "UpdateRoutesAction (PlayerId: 1)"},
    {Make<InfiltrationRewardAction>(CityReward::Rebellion, HERE, UnitData::Type::Cloak), "5300 01 02000000 03000000 0B00 2600",
     "InfiltrationRewardAction (PlayerId: 1, Coordinates: (2,3), Reward: Rebellion)"},
    {Make<InfiltrationRewardAction>(CityReward::Rebellion, HERE, UnitData::Type::None), "5300 01 02000000 03000000 0B00",
     "InfiltrationRewardAction (PlayerId: 1, Coordinates: (2,3), Reward: Rebellion)", 79},
    {Make<BuildAction>(ImprovementData::Type::Farm, HERE, true), "0100 01 0500 02000000 03000000 01",
     "BuildAction (PlayerId: 1, Type: Farm, Coordinates: (2,3))"},
    {Make<ImprovementLevelDownAction>(HERE, uint16_t{1}), "2900 01 02000000 03000000 0100",
     "ImprovementLevelDownAction (PlayerId: 1, Coordinates: (2,3))"},
    {Make<CreateResourceAction>(ResourceData::Type::Fish, HERE, CreateResourceAction::CreateReason::Attract),
     "3200 01 0300 02000000 03000000 0100", "CreateResourceAction (PlayerId: 1, Type: Fish, Coordinates: (2,3))"},
    {Make<ClimateChangeAction>(HERE, 5), "2F00 01 02000000 03000000 05000000",
     "ClimateChangeAction (PlayerId: 1, Coordinates: (2,3))"},
    {Make<FreezeAreaAction>(HERE, uint16_t{1}, true, false), "1100 01 02000000 03000000 0100 01 00",
     "FreezeAreaAction (PlayerId: 1, Coordinates: (2,3), Radius: 1, FreezeUnits: True, OnlyOwnedTiles: False)"},
    {Make<BreakIceAction>(WorldCoordinates()), "1200 01", "BreakIceAction (PlayerId: 1)"},
    {Make<BreakIceAreaAction>(HERE, uint16_t{1}), "3900 01 02000000 03000000 0100",
     "BreakIceAreaAction (PlayerId: 1, Coordinates: (2,3), Radius: 1)"},
    {Make<ExamineRuinsAction>(RuinsReward::FreeTech, HERE), "0E00 01 02000000 03000000 0400",
     "ExamineRuinsAction (PlayerId: 1, Coordinates: (2,3), Reward: FreeTech)"},
    {Make<ExploreAction>(HERE), "1900 01 02000000 03000000", "ExploreAction (PlayerId: 1, Coordinates: (2,3))"},
    {Make<RevealCapitalAction>(HERE), "4D00 01 02000000 03000000", "RevealCapitalAction (PlayerId: 1)"},
    {Make<KillUnitAction>(HERE), "1700 01 02000000 03000000", "KillUnitAction (PlayerId: 1, Coordinates: (2,3))"},
    {Make<EmbarkAction>(HERE), "2200 01 02000000 03000000", "EmbarkAction (PlayerId: 1, Coordiantes: (2,3))"},
    {Make<DisembarkAction>(HERE), "2300 01 02000000 03000000", "DisembarkAction (PlayerId: 1, Coordiantes: (2,3))"},
    {Make<HideAction>(HERE), "5000 01 02000000 03000000", "HideAction (PlayerId: 1)"},
    {Make<PromoteAction>(HERE), "0D00 01 02000000 03000000", "PromoteAction (PlayerId: 1)"},
    {Make<HealOthersAction>(HERE), "0400 01 02000000 03000000", "HealOthersAction (PlayerId: 1)"},
    {Make<RecoverAction>(HERE), "0300 01 02000000 03000000", "RecoverAction (PlayerId: 1)"},
    {Make<BoostAction>(HERE), "4400 01 02000000 03000000", "BoostAction (PlayerId: 1)"},
    {Make<BoostOthersAction>(HERE), "4500 01 02000000 03000000", "BoostOthersAction (PlayerId: 1)"},
    {Make<CityLevelUpAction>(HERE), "1500 01 02000000 03000000", "CityLevelUpAction (PlayerId: 1, Coordinates: (2,3))"},
    {Make<ConnectCityAction>(HERE), "3600 01 02000000 03000000", "ConnectCityAction (PlayerId: 1, Coordinates: (2,3))"},
    {Make<DisconnectCityAction>(HERE), "3700 01 02000000 03000000", "DisconnectCityAction (PlayerId: 1, Coordinates: (2,3))"},
    {Make<ChangeCityConnectionAction>(HERE), "3800 01 02000000 03000000",
     "ChangeCityConnectionAction (PlayerId: 1, Coordinates: (2,3))"},
    {Make<BuildRoadAction>(HERE), "1300 01 02000000 03000000", "BuildRoadAction (PlayerId: 1, Coordinates: (2,3))"},
    {Make<DestroyImprovementAction>(HERE), "0900 01 02000000 03000000",
     "DestroyImprovementAction (PlayerId: 1, Coordinates: (2,3))"},
    {Make<ImprovementLevelUpAction>(HERE), "2800 01 02000000 03000000",
     "ImprovementLevelUpAction (PlayerId: 1, Coordinates: (2,3))"},
    {Make<DestroyResourceAction>(HERE), "3300 01 02000000 03000000", "DestroyResourceAction (PlayerId: 1)"},
    {Make<DecomposeAction>(HERE), "4700 01 02000000 03000000", "DecomposeAction (PlayerId: 1, Coordinates: (2,3))"},
    {Make<FloodTileAction>(HERE), "5700 01 02000000 03000000", "FloodTileAction (PlayerId: 1, Coordinates: (2,3))"},
    {Make<FreezeTileAction>(HERE), "2E00 01 02000000 03000000", "FreezeTileAction (PlayerId: 1, Coordinates: (2,3))"},
    {Make<RuleAreaAction>(HERE), "0700 01 02000000 03000000", "RuleAreaAction (PlayerId: 1, Coordinates: (2,3))"},
};

// The steps use EXPECT, so a row that fails does not stop those after it, and one run lists the
// rows that a change has touched.
TEST(ActionBytes, HoldEveryAction)
{
    for (const Case& expected : CASES) {
        // The text is checked on the action as it was made, before bytes come into play. A
        // mismatch here lies in ToString or in the constructor and not in the reading.
        EXPECT_EQ(expected.action->ToString(), expected.text);
        // A new writer for each row, so that the bytes compared below belong to one action alone.
        ByteWriter writer;
        // The code is written here too, in front of the player, which is why the expected bytes
        // begin with it. The version decides which fields follow: InfiltrateAction has a further
        // 00 at 94 that the current version no longer writes.
        GameState::SerializeAction(*expected.action, writer, expected.version);
        // The expected bytes go through FromHex and back through ToHex, so both sides have the
        // same spacing however the row groups its digits. Comparing hex text also makes a failure
        // readable, with the row named by its text.
        EXPECT_EQ(ToHex(writer.Bytes()), ToHex(FromHex(expected.bytes))) << expected.text;

        // Reading starts from what was written and not from the expected column. If the bytes
        // above differ, the steps below still tell whether writer and reader agree with each
        // other.
        ByteReader reader(writer.Bytes());
        // The bytes carry a code but no version, so the reader has to be told the same version as
        // the writer. With another one, it would look for fields that are not there or leave some
        // behind.
        const std::shared_ptr<ActionBase> read = GameState::DeserializeAction(reader, expected.version);
        // A field that is written but not read would leave bytes over. This matters most for bytes
        // that no field keeps, such as the 00 of InfiltrateAction at 94, as the comparison below
        // could not notice them. In a longer stream, what follows would then be read from the
        // wrong place.
        EXPECT_EQ(reader.Left(), 0u) << expected.text;
        // Two pointers to different objects are never equal, so the fields are compared through
        // the description that the action gives of itself. This finds a value that was read into
        // the wrong field even where the text does not show it, such as the second place of
        // RevealAction.
        EXPECT_TRUE(AreEqual(read->GetDescription(), read.get(), expected.action.get())) << expected.text;
        // The text of the action read back must match as well, including parts that have no bytes.
        // CaptureCityAction shows a PreviousHome of (0,0) that is not written, so reading has to
        // leave it at that value.
        EXPECT_EQ(read->ToString(), expected.text);
    }
}

} // namespace action_bytes_test
