/*
 * Runs every case of a table twice, in the version just before a rule changed and in the version
 * that brought the change, and compares a short text about the outcome. The function of a case
 * prepares the match, runs an action and puts into words what matters, such as a terrain, the
 * names of waiting actions or the places of rebels. Small helpers read these texts from the action
 * stack. Most actions are executed directly, so what they push stays on the stack to be read and
 * does not run.
 */
#include "logic/diplomacy/PlayerDiplomacyExtensions.h"
#include "logic/rules/city/CaptureCityAction.h"
#include "logic/rules/city/ConnectCityAction.h"
#include "logic/rules/city/DisconnectCityAction.h"
#include "logic/rules/city/InfiltrateAction.h"
#include "logic/rules/city/InfiltrationRewardAction.h"
#include "logic/rules/tile/BreakIceAction.h"
#include "logic/rules/tile/BuildAction.h"
#include "logic/rules/tile/ImprovementLevelDownAction.h"
#include "logic/rules/tile/ImprovementLevelUpAction.h"
#include "logic/rules/unit/TrainAction.h"
#include "logic/score/DecreaseScoreAction.h"
#include "tests/support/ActionTexts.h"
#include "tests/support/FloodingTribe.h"
#include "tests/support/TestMatch.h"

// Old matches keep their rules. Each case does the same in a match of the last old version and in one of the first new version.

namespace versions_test {

constexpr WorldCoordinates HERE(0, 0);

/// How many bytes the action takes behind its type.
std::string SizeOf(const ActionBase& action, const GameState& match)
{
    ByteWriter writer;
    action.Serialize(writer, match.Version);
    return std::to_string(writer.Size());
}

/// What the actions on the stack would take from the player.
std::string LossOf(uint8_t playerId, const GameState& match)
{
    // Nothing is taken yet: this adds up what waits on the stack, and gives "0" when no such
    // action is there.
    int32_t loss = 0;
    for (const auto& action : match.ActionStack)
        if (const auto* decrease = dynamic_cast<const DecreaseScoreAction*>(action.get());
            decrease && action->PlayerId == playerId)
            loss += decrease->Amount;
    return std::to_string(loss);
}

/// The units that will be trained, the first one first: "Dagger(1,0) Dagger(0,0)".
std::string Rebels(const GameState& match)
{
    std::string text;
    // The top of the stack is its end and runs first, hence the walk backwards. The test comes
    // before the decrement, so an empty stack ends the loop at once and the unsigned place never
    // wraps.
    for (size_t place = match.ActionStack.size(); place-- > 0;)
        if (const auto* train = dynamic_cast<const TrainAction*>(match.ActionStack[place].get()))
            text += Format("{0}{1}{2}", text.empty() ? "" : " ", train->Type, train->Coordinates);
    return text;
}

/// A city in the middle, of such a level, is robbed by somebody who knows land and water.
std::string Rebel(TestMatch& match, uint16_t level, CityReward reward = CityReward::Rebellion)
{
    for (const TechData::Type tech : {TechData::Type::Hunting, TechData::Type::Archery, TechData::Type::Fishing})
        match.Player(1).availableTech.push_back(tech);
    // The level says how many rebels come, as far as there is room: one at level 1, two at level
    // 2, four at level 4.
    match.Tile(1, 1).improvement->level = level;
    InfiltrationRewardAction(1, reward, {1, 1}, UnitData::Type::Cloak).Execute(match);
    return Rebels(match);
}

/// No two tiles of this city are worth the same to rebels.
const std::vector<std::string> RICH_LAND = {"f2        t2       f1     ", //
                                            "f2/temple f2/city  f1     ", //
                                            "w2        f2/fruit t2/game"};
// The last string is y 0, so (1,2) in the top row is the only land beside the city that belongs to
// it. While the defender lives, a second rebel finds no place.
const std::vector<std::string> DEFENDED_CITY = {"f1 f2              f1", //
                                                "f1 f2/city+warrior f1", //
                                                "f1 f1              f1"};

// A case without a map of its own gets two cities side by side, one for each player. The function
// can't capture anything, so all it needs has to come from the match.
struct Case {
    std::string_view rule;
    int32_t version; // the first with the new rule
    // Gets a fresh match on each run and may change it freely.
    std::string (*run)(TestMatch& match);
    std::string_view before, after;
    std::vector<std::string> map = {"f1/city f2/city"};
};

// Where a rule changed more than once, the cases follow on from each other. The four rebels that
// version 83 brings at level 4 are the same text that the case for version 99 expects before its
// change.
const Case CASES[] = {
    {"a capture levels the ground and is an attack",
     60,
     [](TestMatch& match) {
         match.CurrentTurn = 7;
         CaptureCityAction(1, HERE, 2).Execute(match);
         return Format("{0} {1}", match.Tile(0, 0).terrain,
                       PlayerDiplomacyExtensions::GetRelation(match.Player(1), 2).LastAttackTurn);
     },
     "Forest -100",
     "Field 7",
     {"t2/city f1/city"}},
    {"a capture notes itself who is out", 60,
     [](TestMatch& match) {
         // Nine commands with the sixth being carried out tell the current command from the end of
         // the list. The old rule notes 4, one before the current 5, and the new one leaves -1 for
         // the capture.
         match.CommandStack.resize(9); // they were sent all at once
         match.CurrentCommand = 5;
         CaptureCityAction(1, {1, 0}, 2).Execute(match);
         return std::to_string(match.Player(2).wipedAtCommandIndex);
     },
     "4", "-1"},
    {"the old owner loses what the city is worth",
     109,
     [](TestMatch& match) {
         // Player 2 has another city on this map and stays in the match. The old loss is 20 for
         // the tile, the new one adds 100 for the city.
         CaptureCityAction(1, HERE, 2).Execute(match);
         return LossOf(2, match);
     },
     "20",
     "120",
     {"f2/city f2/city"}},
    {"a city is connected once", 98,
     [](TestMatch& match) {
         // The city is already connected before the action comes. In the old version its people
         // are counted a second time.
         match.Tile(0, 0).improvement->connectedToCapitalOfPlayer = 1;
         PushAction<ConnectCityAction>(match, 1, HERE);
         ActionManagerUtils::SimulateAction(match);
         return ActionNames(match);
     },
     "IncreasePopulation1 IncreasePopulation1", ""},
    {"the first connection begins a task", 99,
     [](TestMatch& match) {
         ConnectCityAction(1, HERE).Execute(match);
         return ActionNames(match);
     },
     "IncreasePopulation1 IncreasePopulation1", "EnableTask1 IncreasePopulation1 IncreasePopulation1"},
    {"only a connected city is cut off", 98,
     [](TestMatch& match) {
         // The city was never connected, and yet the old rule takes somebody from it.
         PushAction<DisconnectCityAction>(match, 1, HERE);
         ActionManagerUtils::SimulateAction(match);
         return ActionNames(match);
     },
     "DecreasePopulation1", ""},
    {"who builds by hand is seen",
     102,
     [](TestMatch& match) {
         UnitState& builder = *match.Tile(0, 0).unit;
         builder.AddEffect(UnitEffect::Invisible);
         BuildAction(1, ImprovementData::Type::Outpost, HERE, false).Execute(match);
         // The space after the second "True" belongs to the expected text even when no action
         // follows, since the texts are compared exactly.
         return Format("{0} {1} {2}", builder.moved, builder.attacked, ActionNames(match));
     },
     "True True ",
     "True True Reveal1",
     {"f1+cloak"}},
    {"filled land is no swamp",
     106,
     [](TestMatch& match) {
         // Of the two effects given here, the old version leaves one on the filled land and the
         // new version none.
         match.Tile(0, 0).skin = SkinType::Swamp;
         match.Tile(0, 0).effects = {TileData::EffectType::Flooded, TileData::EffectType::Swamped};
         BuildAction(1, ImprovementData::Type::LandFill, HERE, false).Execute(match);
         return std::to_string(match.Tile(0, 0).effects.size());
     },
     "1",
     "0",
     {"f1"}},
    {"a unit is created where somebody stands",
     106,
     [](TestMatch& match) {
         // Rebels lists any training on the stack, so it serves for the rider as well. The warrior
         // on the tile belongs to the other player.
         BuildAction(1, ImprovementData::Type::EnchantAnimal, HERE, false).Execute(match);
         return Rebels(match);
     },
     "",
     "Rider(0,0)",
     {"f1+warrior2"}},
    {"a building that grows lifts its neighbours",
     104,
     [](TestMatch& match) {
         ImprovementLevelUpAction(1, HERE).Execute(match);
         return ActionNames(match);
     },
     "",
     "ImprovementLevelUp1",
     {"t1/lumberhut f1/sawmill"}},
    {"a building that shrinks lets its neighbours down",
     104,
     [](TestMatch& match) {
         // Both buildings need a level to lose. One that is already at nothing stays there and
         // pushes nothing, and neither version would show a difference.
         match.Tile(0, 0).improvement->level = 1;
         match.Tile(1, 0).improvement->level = 2;
         ImprovementLevelDownAction(1, HERE, 1).Execute(match);
         return ActionNames(match);
     },
     "",
     "ImprovementLevelDown1",
     {"t1/lumberhut f1/sawmill"}},
    {"ice carries who can't swim",
     99,
     [](TestMatch& match) {
         // The altitude decides what is under the ice: -1 gives water, and -2 in the next case
         // gives ocean.
         match.Tile(0, 0).altitude = -1;
         BreakIceAction(1, HERE).Execute(match);
         return EnumText(match.Tile(0, 0).terrain);
     },
     "Water",
     "Ice",
     {"i+warrior1"}},
    {"ice shows who hides on it",
     106,
     [](TestMatch& match) {
         match.Tile(0, 0).altitude = -2;
         match.Tile(0, 0).unit->AddEffect(UnitEffect::Invisible);
         BreakIceAction(1, HERE).Execute(match);
         return EnumText(match.Tile(0, 0).terrain) + " " + ActionNames(match);
     },
     "Ocean ",
     "Ice Reveal1",
     {"i+jelly2 f1"}},
    {"the bytes of a spy", 95, [](TestMatch& match) { return SizeOf(InfiltrateAction(1, {}, HERE), match); }, "10", "9"},
    {"the bytes of a rebellion", 80, [](TestMatch& match) { return SizeOf(InfiltrationRewardAction(), match); }, "11", "13"},
    {"rebels take the land of the city, and rob it", 80,
     [](TestMatch& match) {
         // The raid has to be over before the city is asked whether it was robbed. In a single
         // expression the order of the two sides of + would not be fixed, so the rebels are kept
         // first. The new rule finds five places, all the land of the city around it; its sixth
         // tile, (0,0), is water.
         const std::string rebels = Rebel(match, 7);
         return rebels + (match.Tile(1, 1).improvement->HasEffect(ImprovementEffect::robbed) ? " robbed" : "");
     },
     "Dagger(1,2) Dagger(1,0) Dagger(0,2) Dagger(0,1)", // land before water, whoever owns it
     "Dagger(0,1) Dagger(0,2) Dagger(1,0) Dagger(1,2) Dagger(2,0) robbed", RICH_LAND},
    {"rebels take stars and the city", 83,
     [](TestMatch& match) {
         const std::string rebels = Rebel(match, 4);
         // ActionNames begins with what was pushed first and so runs last. The stars therefore
         // come after the rebels.
         return rebels + (ActionNames(match).starts_with("IncreaseCurrency1") ? " stars" : "");
     },
     "Dagger(0,2) Dagger(1,0) Dagger(1,2) Dagger(2,0)", "Dagger(1,0) Dagger(1,2) Dagger(2,0) Dagger(1,1) stars", RICH_LAND},
    {"rebels come for whatever reward", 83, [](TestMatch& match) { return Rebel(match, 1, CityReward::Park); }, "", "Dagger(1,1)",
     RICH_LAND},
    {"rebels look like their tribe, and the best place is taken first", 99,
     [](TestMatch& match) {
         // Kept in a variable until Rebel has returned. The four places are the same as before, in
         // the opposite order.
         const FloodingTribe change(match);
         return Rebel(match, 4);
     },
     "Dagger(1,0) Dagger(1,2) Dagger(2,0) Dagger(1,1)",
     "MermaidDagger(1,1) MermaidDagger(2,0) MermaidDagger(1,2) MermaidDagger(1,0)", RICH_LAND},
    {"rebels have learnt to swim",
     99,
     [](TestMatch& match) { return Rebel(match, 2); },
     "Dagger(2,1) Dagger(1,1)",
     "Dagger(1,1) Dagger(0,1)",
     {"f1      f1      f1", //
      "w2/fish f2/city f2", //
      "f1      f1      f1"}},
    {"a robbed defender turns round", 95,
     [](TestMatch& match) {
         match.Tile(1, 1).unit->direction = GridDirection::E;
         Rebel(match, 1);
         return EnumText(match.Tile(1, 1).unit->direction);
     },
     "E", "SW", DEFENDED_CITY},
    {"a robbed defender is hurt, and may stay where he is", 99,
     [](TestMatch& match) {
         // Asked for before the health is read, since the arguments of a call have no fixed order.
         // The raid costs the defender 40 of his 100. Two rebels are due at level 2, but only
         // (1,2) is free for them.
         const std::string rebels = Rebel(match, 2);
         return Format("{0} of 100, {1}", match.Tile(1, 1).unit->health, rebels);
     },
     "100 of 100, Dagger(1,2)", "60 of 100, Dagger(1,2)", DEFENDED_CITY},
    {"a defender who falls makes room", 99,
     [](TestMatch& match) {
         // Less than the 40 that the raid takes, so in the new version he falls and the tile of
         // the city is free for the second rebel.
         match.Tile(1, 1).unit->health = 10;
         const std::string rebels = Rebel(match, 2);
         // The end of the names is the top of the stack. The defender has to go before the rebels
         // are trained, because one of them appears on his tile.
         return rebels + (ActionNames(match).ends_with("KillUnit1") ? ", after he is gone" : "");
     },
     "Dagger(1,2)", "Dagger(1,1) Dagger(1,2), after he is gone", DEFENDED_CITY},
};

TEST(CityVersions, KeepTheirRules)
{
    for (const Case& expected : CASES) {
        SCOPED_TRACE(expected.rule);
        for (const bool isNew : {false, true}) {
            // A rule that starts with version 60 is run in 59 and in 60. Each run has its own
            // match, so nothing carries over from the old one.
            TestMatch match(expected.map, expected.version - (isNew ? 0 : 1));
            EXPECT_EQ(expected.run(match), isNew ? expected.after : expected.before) << match.Version;
        }
    }
}

} // namespace versions_test
