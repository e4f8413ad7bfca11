/*
 * Runs a table of scenarios against the rule engine on both sides of the version in which a rule
 * changed, and compares the outcomes as text. Each entry prepares a small board, executes a
 * command, an action or a helper on it, and boils the result down to one string, often the names
 * of the actions that came out of it. Every run gets a fresh match, so entries can't disturb one
 * another; only the unit kinds made along the way outlive them. A separate test covers a change
 * from an exception to a value, which a string can't express.
 */
#include "logic/diplomacy/PlayerDiplomacyExtensions.h"
#include "logic/match/ResignCommand.h"
#include "logic/match/StartMatchAction.h"
#include "logic/match/StartMatchCommand.h"
#include "logic/match/WipePlayerAction.h"
#include "logic/queries/CityRewardData.h"
#include "logic/rules/consequences/ActionUtils.h"
#include "logic/rules/player/ExploreAction.h"
#include "logic/score/ScoreSheet.h"
#include "logic/turns/StartTurnAction.h"
#include "tests/support/ActionTexts.h"
#include "tests/support/TestMatch.h"

// Old matches keep their rules. Each case does the same in a match of the last old version and in one of the first new version.

namespace versions_test {

/// A kind of unit like the warrior, but with this ability.
const UnitData& KindWith(UnitAbility::Type ability)
{
    // A deque keeps references to its elements valid when more are added at the end, where a
    // vector might move them. As the deque is static too, a returned kind can be used by any match
    // until the program ends. Each call adds a new kind, even for an ability asked for before.
    static std::deque<UnitData> kinds;
    UnitData& kind = kinds.emplace_back(SmallWorld::Install().GetUnitData(UnitData::Type::Warrior));
    // This replaces the abilities of the copied warrior, so the kind has the given one and no
    // other.
    kind.unitAbilities = {ability};
    return kind;
}

/// Two players side by side who know each other, on a map that only the first one has seen.
std::vector<std::string> Neighbours() { return {"f1/city+warrior f1 f2 f2/city+warrior"}; }

// Overwrites who has seen the map, tile by tile, rather than adding to it. With {2}, the whole map
// becomes unknown to player 1, which the cases about exploring need: they want player 1 to come
// upon the tile for the first time.
void SeenBy(TestMatch& match, std::initializer_list<uint8_t> players)
{
    for (TileData& tile : match.Map.tiles) tile.explorers.assign(players);
}

// One scenario with its two expected results. As `run` is a plain function pointer, the lambdas in
// the table can't capture anything and have to take all they need from the match. The map comes
// last because it has a default, so an entry names one only if the usual neighbours don't suit it.
struct Case {
    std::string_view operation;
    int32_t version; // the first with the new rule
    std::string (*run)(TestMatch& match);
    std::string_view before, after;
    std::vector<std::string> map = Neighbours();
};

// On the default map, the tiles run from (0,0) to (3,0): city and warrior of player 1 stand at
// (0,0), those of player 2 at (3,0), and the two tiles between are empty. The coordinates in the
// entries rely on this. Where one rule changed more than once, the `after` of the earlier entry
// can be the `before` of the later one, as with the lighthouses at 99 and 100.
const Case CASES[] = {
    {"a command ends", 98,
     [](TestMatch& match) {
         StartMatchCommand(1).Execute(match);
         return ActionNames(match);
     },
     "EndCommand1 StartMatch1", "EndCommand1 RunDeferred1 StartMatch1"},
    {"lighthouses at the start", 99,
     [](TestMatch& match) {
         SeenBy(match, {1});
         StartMatchAction(1).Execute(match);
         return ActionNames(match);
     },
     "", "EnableTask1 ImprovementLevelUp1 EnableTask1 ImprovementLevelUp1"},
    {"lighthouses at the start feed the capital", 100,
     [](TestMatch& match) {
         SeenBy(match, {1});
         StartMatchAction(1).Execute(match);
         return ActionNames(match);
     },
     "EnableTask1 ImprovementLevelUp1 EnableTask1 ImprovementLevelUp1", "EnableTask1 IncreasePopulation1 ImprovementLevelUp1"},
    {"the start of a turn", 60,
     [](TestMatch& match) {
         match.CurrentTurn = 1;
         match.Player(1).knownPlayers = {2};
         match.Player(1).messages = {{DiplomacyMessageType::PeaceRequest, 2}};
         // The embassy is entered with player 2 and points to player 1. Only the new rule makes
         // something of it and of the waiting message: a second IncreaseCurrency1 and a
         // ReceiveDiplomacyMessage1.
         PlayerDiplomacyExtensions::GetRelation(match.Player(2), 1).EmbassyLevel = 1;
         StartTurnAction(1).Execute(match);
         return ActionNames(match);
     },
     "IncreaseCurrency1", "IncreaseCurrency1 IncreaseCurrency1 ReceiveDiplomacyMessage1"},
    {"a message of the dead",
     82,
     [](TestMatch& match) {
         // The sender is player 2, who has a tile on this map but neither a city nor a unit.
         match.Player(1).messages = {{DiplomacyMessageType::PeaceRequest, 2}};
         match.Player(1).knownPlayers = {2};
         StartTurnAction(1).Execute(match);
         // The number of messages left is glued to the names. So "ReceiveDiplomacyMessage11" is
         // ReceiveDiplomacyMessage1 with 1 message left, and "0" is no action at all and an empty
         // list: the new rule drops the message without delivering it.
         return ActionNames(match) + std::to_string(match.Player(1).messages.size());
     },
     "ReceiveDiplomacyMessage11",
     "0",
     {"f1/city f2"}},
    {"a resignation decides", 92,
     [](TestMatch& match) {
         // The second argument is the one who gives up, as the next case shows by looking at
         // player 2. That leaves one of two players, hence the GameOver1 of the new rule.
         ResignCommand(1, 2).Execute(match);
         return ActionNames(match);
     },
     "EndCommand1 Resign1", "EndCommand1 Resign1 GameOver1"},
    {"the turn of a resignation", 93,
     [](TestMatch& match) {
         match.CurrentTurn = 7;
         ResignCommand(1, 2).Execute(match);
         return std::to_string(match.Player(2).resignedTurn);
     },
     "-1", "7"},
    {"units and embassies of the defeated", 60,
     [](TestMatch& match) {
         match.Player(1).knownPlayers = {2};
         match.PlayerStates.pop_back(); // without nature
         WipePlayerAction(1, 2).Execute(match);
         return ActionNames(match);
     },
     "WipePlayerEnd1 DisbandUnit1",
     "WipePlayerEnd1 DisbandUnit2 DestroyEmbassy2 DestroyEmbassy1 DestroyEmbassy2 DestroyEmbassy2"},
    {"embassies with strangers",
     82,
     [](TestMatch& match) {
         // Unlike in the case before, nobody is told to know anybody, and player 2 has no unit
         // here, so no DisbandUnit turns up. The new rule adds two more DestroyEmbassy entries
         // even so.
         match.PlayerStates.pop_back();
         WipePlayerAction(1, 2).Execute(match);
         return ActionNames(match);
     },
     "WipePlayerEnd1 DestroyEmbassy2 DestroyEmbassy2",
     "WipePlayerEnd1 DestroyEmbassy2 DestroyEmbassy1 DestroyEmbassy2 DestroyEmbassy2",
     {"f1/city f2"}},
    {"the command of a defeat", 98,
     [](TestMatch& match) {
         // The two numbers are chosen to be told apart: the expected 4 is one less than
         // CurrentCommand, while the last index of a stack of nine would be 8.
         match.CommandStack.resize(9);
         match.CurrentCommand = 5;
         WipePlayerAction(1, 2).Execute(match);
         return std::to_string(match.Player(2).wipedAtCommandIndex);
     },
     "-1", "4"},
    {"a park pays", 99,
     [](TestMatch& match) { return std::to_string(CityRewardData::GetRewardProductionModifier(CityReward::Park, match)); }, "0",
     "1"},
    {"the home of a unit", 111,
     [](TestMatch& match) {
         const UnitData& warrior = match.GetGameLogicData().GetUnitData(UnitData::Type::Warrior);
         // The unit is trained at (1,0), beside the city. The old rule makes that city at (0,0)
         // its home; the new one leaves it with (-1,-1), which is no tile of the map.
         return ActionUtils::TrainUnit(match, match.Player(1), match.Tile(1, 0), warrior)->home.ToString();
     },
     "(0,0)", "(-1,-1)"},
    {"a hidden unit in the way", 106,
     [](TestMatch& match) {
         // Player 2's warrior has to be hidden before player 1 trains on its tile, as the training
         // is what drives it away.
         match.Tile(3, 0).unit->AddEffect(UnitEffect::Invisible);
         ActionUtils::TrainUnitOnOccupiedSpace(match, 1, UnitData::Type::Warrior, match.Tile(3, 0));
         return ActionNames(match);
     },
     "Train1 Move2", "Train1 Move2 Reveal1"},
    {"rest on allied land", 83,
     [](TestMatch& match) {
         UnitState& unit = match.AddUnit(1, UnitData::Type::Warrior, 2, 0);
         // From 10, neither a gain of 20 nor one of 40 comes near the 100 of an unhurt warrior.
         unit.health = 10;
         // Tile (2,0) belongs to player 2. Peace is entered only on the side of the unit's owner,
         // and that is enough to double the healing from 20 to 40.
         PlayerDiplomacyExtensions::GetRelation(match.Player(1), 2).State = DiplomacyRelationState::Peace;
         return std::to_string(ActionUtils::GetHealAmount(match, match.Tile(2, 0)));
     },
     "20", "40"},
    {"a hit out of nowhere", 95,
     [](TestMatch& match) {
         // Nobody stands at (1,0), where the attack is said to come from. The old rule then does
         // nothing, and the new one still takes the 30 from the target's 100.
         ActionUtils::PerformAttack(match, 1, {1, 0}, {3, 0}, 30);
         return std::to_string(match.Tile(3, 0).unit->health);
     },
     "100", "70"},
    {"a hit bursts bubbles", 105,
     [](TestMatch& match) {
         match.Tile(3, 0).unit->AddEffect(UnitEffect::Bubble);
         ActionUtils::PerformAttack(match, 1, {0, 0}, {3, 0}, 30);
         return ActionNames(match);
     },
     "", "Bubble1"},
    {"what stands still learns nothing", 105,
     [](TestMatch& match) {
         match.Tile(0, 0).unit->SetUnitData(KindWith(UnitAbility::Type::Static));
         // A hit of 100 takes all the health of an unhurt warrior, so this is a kill and not just
         // a wound.
         ActionUtils::PerformAttack(match, 1, {0, 0}, {3, 0}, 100);
         return std::to_string(match.Tile(0, 0).unit->xp);
     },
     "1", "0"},
    {"a hit in passing is remembered", 105,
     [](TestMatch& match) {
         // The centre (2,0) is empty; the victim stands beside it at (3,0).
         ActionUtils::AreaDamage(match, *match.Tile(0, 0).unit, {2, 0});
         return ActionNames(match);
     },
     "Attack1", "DestroyEmbassy1 DestroyEmbassy2 Attack1"},
    {"a hidden victim tells nobody", 106,
     [](TestMatch& match) {
         match.Tile(3, 0).unit->AddEffect(UnitEffect::Invisible);
         ActionUtils::AreaDamage(match, *match.Tile(0, 0).unit, {2, 0});
         return ActionNames(match);
     },
     "DestroyEmbassy1 DestroyEmbassy2 Attack1", "Attack1"},
    {"no harm done", 107,
     [](TestMatch& match) {
         // Apart from the version, the weak attacker is all that differs from the case at 105, and
         // it is what lets the embassies stand under the new rule. Attack1 is listed either way.
         match.Tile(0, 0).unit->health = 1;
         ActionUtils::AreaDamage(match, *match.Tile(0, 0).unit, {2, 0});
         return ActionNames(match);
     },
     "DestroyEmbassy1 DestroyEmbassy2 Attack1", "Attack1"},
    {"a hit floods the land", 105,
     [](TestMatch& match) {
         match.Tile(0, 0).unit->SetUnitData(KindWith(UnitAbility::Type::Drench));
         ActionUtils::PerformAttack(match, 1, {0, 0}, {3, 0}, 30);
         return ActionNames(match);
     },
     "", "FloodTile1"},
    {"poison burns", 83,
     [](TestMatch& match) {
         match.Tile(1, 0).improvement.emplace().type = ImprovementData::Type::Mycelium;
         // The warrior stays at (0,0); tile and unit are handed over separately, so no real step
         // is needed.
         ActionUtils::CheckStepOnPoison(match.Tile(1, 0), *match.Tile(0, 0).unit, match);
         return ActionNames(match);
     },
     "PoisonUnit1 Attack1", "PoisonUnit1"},
    {"tentacles hold the land around", 105,
     [](TestMatch& match) {
         match.Tile(0, 0).unit->SetUnitData(KindWith(UnitAbility::Type::Tentacles));
         ActionUtils::UpdateTentacles(match);
         std::string held;
         // One character for each tile, in the order of the map: ".x.." means that (1,0) is held,
         // but not the tile of the unit itself.
         for (const TileData& tile : match.Map.tiles) held += tile.HasEffect(TileData::EffectType::Tentacle) ? "x" : ".";
         return held;
     },
     "....", ".x.."},
    {"whose tentacles", 107,
     [](TestMatch& match) {
         for (const int32_t x : {0, 2})
             match.AddUnit(2, UnitData::Type::Warrior, x, 0).SetUnitData(KindWith(UnitAbility::Type::Tentacles));
         // Both units of player 2 are next to (1,0). Halving the health of the first one makes the
         // choice visible: the old rule still names it, the new one names the healthier unit at
         // (2,0).
         match.Tile(0, 0).unit->health = 50;
         return ActionUtils::getTentacleOwner(match, match.Tile(1, 0), match.Player(1))->coordinates.ToString();
     },
     "(0,0)", "(2,0)"},
    {"the score of a passenger", 101,
     [](TestMatch& match) {
         UnitState& ship = match.AddUnit(1, UnitData::Type::Transportship, 1, 0);
         ship.passengerUnit = match.Tile(0, 0).unit;
         // The old result is 0 although a ship is there, so the ship itself is worth nothing and
         // the 10 come from its passenger.
         return std::to_string(ScoreSheet::GetUnitScore(ship, match));
     },
     "0", "10"},
    {"the bonus for strong opponents", 104,
     [](TestMatch& match) {
         // Two decimals keep rounding noise of the floating-point value out of the comparison of
         // strings.
         return Format("{0:0.00}", ScoreSheet::GetDifficultyBonusMultiplier(BotDifficulty::Normal, 3, match.Version));
     },
     "0.65", "0.50"},
    {"roads on new land", 95,
     [](TestMatch& match) {
         SeenBy(match, {2});
         ExploreAction(1, {1, 0}).Execute(match);
         return ActionNames(match);
     },
     "IncreaseScore1", "UpdateCityConnections1 UpdateRoutes1 IncreaseScore1"},
    {"roads on new land, once for each command", 98,
     [](TestMatch& match) {
         SeenBy(match, {2});
         ExploreAction(1, {1, 0}).Execute(match);
         // The flag is part of the result because under the new rule the two updates vanish from
         // the actions: the need for them is only noted, so several tiles explored by one command
         // needn't ask for them again and again.
         return ActionNames(match) + (match.HasFlaggedNeedForUpdateRoutes ? " later" : "");
     },
     "UpdateCityConnections1 UpdateRoutes1 IncreaseScore1", "IncreaseScore1 later"},
    {"a lighthouse is found", 99,
     [](TestMatch& match) {
         SeenBy(match, {2});
         ExploreAction(1, {0, 0}).Execute(match);
         return ActionNames(match);
     },
     "IncreaseScore1", "IncreaseScore1 EnableTask1 ImprovementLevelUp1"},
    {"a lighthouse feeds the capital", 100,
     [](TestMatch& match) {
         SeenBy(match, {2});
         ExploreAction(1, {0, 0}).Execute(match);
         return ActionNames(match);
     },
     "IncreaseScore1 EnableTask1 ImprovementLevelUp1", "IncreaseScore1 EnableTask1 IncreasePopulation1 ImprovementLevelUp1"},
    {"the sight of a capital that is lost", 81,
     [](TestMatch& match) {
         SeenBy(match, {2});
         match.Player(1).availableTech.push_back(TechData::Type::Oceanology);
         // The tile of player 2's capital now belongs to player 1. The old rule shows nothing
         // then, the new one reveals it all the same.
         match.Tile(3, 0).owner = 1;
         ActionUtils::TryRevealCapital(match, match.Player(1), match.Player(2));
         return ActionNames(match);
     },
     "", "Explore1 RevealCapital1"},
    {"the sight of a capital", 95,
     [](TestMatch& match) {
         SeenBy(match, {2});
         match.Player(1).availableTech.push_back(TechData::Type::Oceanology);
         ActionUtils::TryRevealCapital(match, match.Player(1), match.Player(2));
         return ActionNames(match);
     },
     "Explore1 RevealCapital1", "Explore1"},
    {"neighbours of an improvement",
     104,
     [](TestMatch& match) {
         // The sawmill at (0,0) takes its level from the hut beside it: a 9 there counts in full
         // under the old rule, but gives only 8 under the new one.
         match.Tile(1, 0).improvement->level = 9;
         return std::to_string(ActionUtils::CalculateImprovementLevel(match, match.Tile(0, 0)));
     },
     "9",
     "8",
     {"f1/sawmill f1/lumberhut"}},
};

TEST(EngineVersions, KeepTheirRules)
{
    for (const Case& expected : CASES) {
        SCOPED_TRACE(expected.operation);
        for (const bool isNew : {false, true}) {
            // For a rule of version 98, this makes a match of 97 and then one of 98. The match
            // can't be shared between the two, as `run` changes it.
            TestMatch match(expected.map, expected.version - (isNew ? 0 : 1));
            EXPECT_EQ(expected.run(match), isNew ? expected.after : expected.before) << match.Version;
        }
    }
}

TEST(EngineVersions, KeepTheirWordAboutUnknownImprovements)
{
    for (const int32_t version : {103, 104}) {
        TestMatch match({"f1/city"}, version);
        // 99 is no improvement that the rules know. Up to version 103 asking for its level throws,
        // and that very type of exception is part of what old matches rely on; from 104 on the
        // level is 1.
        match.Tile(0, 0).improvement->type = ImprovementData::Type(99);
        if (version < 104)
            EXPECT_THROW(ActionUtils::CalculateImprovementLevel(match, match.Tile(0, 0)), DerevuvoWTFException);
        else
            EXPECT_EQ(ActionUtils::CalculateImprovementLevel(match, match.Tile(0, 0)), 1);
    }
}

} // namespace versions_test
