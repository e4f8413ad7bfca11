/*
 * Pins rules that depend on the version of a match. Each entry of the table builds a small match
 * in the version it is handed, does one thing and returns the outcome as text. The test runs it in
 * the last version with the old rule and in the first with the new one, so a limit that is off by
 * one in either direction is noticed.
 */
#include "logic/commands/UnitCommand.h"
#include "logic/commands/UpgradeCommand.h"
#include "logic/diplomacy/EstablishEmbassyCommand.h"
#include "logic/diplomacy/PlayerDiplomacyExtensions.h"
#include "logic/match/GameStateUtils.h"
#include "tests/logic/commands/Refusal.h"
#include "tests/support/ActionTexts.h"

// Old matches keep their rules: each case gives the first text below its version and the second one from there on. Fights have a table
// of their own.

namespace versions_test {

struct Case {
    std::string_view what;
    int32_t version;
    // Runs twice with different numbers, so it must build its match from the argument. Text lets
    // refusals, counts, actions and times share one table.
    std::function<std::string(int32_t version)> run;
    std::string_view before, after;
};

/// An egg of player 1 on somebody's land is to become a dragon.
std::string UpgradeAbroad(int32_t version, bool isFriendly, bool isEgg)
{
    TestMatch match({"f1/city f2+dragonegg1"}, version);
    // Money and technology are provided, so that neither is the reason for a refusal.
    match.Player(1).currency = 99;
    match.Player(1).availableTech.push_back(TechData::Type::Spiritualism);
    // The egg is exchanged where it stands, so owner and place remain the same and just the kind
    // of unit differs.
    if (!isEgg) match.Tile(1, 0).unit->SetUnitData(match.GetGameLogicData().GetUnitData(UnitData::Type::Warrior));
    if (isFriendly) match.Player(1).relations[uint8_t(2)].State = DiplomacyRelationState::Peace;
    return RefusalOf(UpgradeCommand(1, UnitData::Type::BabyDragon, {1, 0}), match);
}

// The first three share one scene. On foreign land the egg is accepted in 98 and refused in 99,
// with peace it is refused in 100 and accepted in 101, and with peace a warrior passes in 105 but
// not in 106.
const Case CASES[] = {
    {"upgrades abroad", 99, [](int32_t version) { return UpgradeAbroad(version, false, true); }, "valid", "Outside of territory"},
    {"upgrades among friends", 101, [](int32_t version) { return UpgradeAbroad(version, true, true); }, "Outside of territory",
     "valid"},
    {"upgrades of others", 106, [](int32_t version) { return UpgradeAbroad(version, true, false); }, "valid",
     "Invalid upgrade for this unit"},
    {"hidden icebreakers", 102,
     [](int32_t version) {
         TestMatch match({"f1+warrior i"}, version);
         match.Tile(0, 0).unit->AddEffect(UnitEffect::Invisible);
         // Executed without asking whether it is valid, since the number of actions left on the
         // stack is what counts here.
         BreakIceCommand(1, {0, 0}).Execute(match);
         return std::to_string(match.ActionStack.size());
     },
     "3", "4"},
    {"embassies of enemies", 80,
     [](int32_t version) {
         TestMatch match({"f1/city f2/city"}, version);
         match.Player(1).currency = 99;
         match.Player(1).availableTech.push_back(TechData::Type::Diplomacy);
         // Recorded on the side of player 2, the one who is to receive the embassy.
         PlayerDiplomacyExtensions::GetRelation(match.Player(2), 1).LastAttackTurn = 0;
         return RefusalOf(EstablishEmbassyCommand(1, 2, {1, 0}), match);
     },
     "Invalid diplomacy state", "valid"},
    {"hosts who don't know their guests", 106,
     [](int32_t version) {
         TestMatch match({"f1/city f2/city"}, version);
         EstablishEmbassyCommand(1, 2, {1, 0}).Execute(match);
         // Just the last action is compared: from 106 on, a meeting of the host with the guest
         // follows the embassy.
         return ActionTexts(match).back();
     },
     "EstablishEmbassyAction (PlayerId: 1, OpponentId: 2)", "MeetAction (PlayerId: 2, OtherPlayerId: 1, Coordinates: (1,0))"},
    {"time for units without a home", 94,
     [](int32_t version) {
         TestMatch match({"f1/city+warrior f1+warrior"}, version);
         match.Tile(1, 0).unit->home = WorldCoordinates::NULL_COORDINATES;
         match.Settings.BaseTimeSeconds = 30;
         match.Settings.TimeBonusPerCity = 5;
         // One city gives 30 + 5 = 35 seconds. A single half second makes 35.5, and the second
         // one, for the warrior without a home, makes 36.
         match.Settings.TimeBonusPerPopulation = 0.5f;
         return GameStateUtils::GetTotalTimeIncrement(match, match.Player(1)).ToString();
     },
     "00:00:35.5000000", "00:00:36"},
};

TEST(Versions, KeepTheirRules)
{
    for (const Case& c : CASES) {
        EXPECT_EQ(c.run(c.version - 1), c.before) << c.what << " in version " << c.version - 1;
        EXPECT_EQ(c.run(c.version), c.after) << c.what << " in version " << c.version;
    }
}

} // namespace versions_test
