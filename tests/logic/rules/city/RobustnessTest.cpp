/*
 * Puts a list of action types through contents nobody would choose, and checks that they neither
 * throw nor get stuck. The actions are written and read back in every supported version, run in a
 * match without tiles, and filled from random bytes and run on a small crowded map. The last test
 * gives sizes far beyond the map to two actions directly.
 */
#include "base/SubtractiveRandom.h"
#include "logic/engine/ActionType.h"
#include "logic/model/bytes/StateDigest.h"
#include "logic/rules/city/ExpandCityAction.h"
#include "logic/rules/tile/FreezeAreaAction.h"
#include "tests/support/ActionTexts.h"
#include "tests/support/TestMatch.h"

// Matches and actions come from files and from other players: whatever they say, nobody falls over it.

namespace robustness_test {

using enum ActionType;
// Three of the tests loop over this list, so a type added here is covered by all of them.
constexpr ActionType TYPES[] = {
    CaptureCity,
    CityLevelUp,
    IncreasePopulation,
    DecreasePopulation,
    ModifyProduction,
    ActionType::CityReward,
    ExpandCity,
    ConnectCity,
    DisconnectCity,
    ChangeCityConnection,
    UpdateCityConnections,
    UpdateRoutes,
    Infiltrate,
    InfiltrationReward,
    Build,
    BuildRoad,
    DestroyImprovement,
    ImprovementLevelUp,
    ImprovementLevelDown,
    CreateResource,
    DestroyResource,
    Decompose,
    ClimateChange,
    FloodTile,
    FreezeTile,
    FreezeArea,
    BreakIce,
    BreakIceArea,
    RuleArea,
};

TEST(CityActions, AreReadAsTheyWereWritten)
{
    TestMatch match({"f"});
    // The version of the match is itself the counter, and the newest version is included.
    for (match.Version = VersionManager::MIN_SUPPORTED_GAME_VERSION; match.Version <= VersionManager::GAME_VERSION;
         ++match.Version)
        for (const ActionType type : TYPES) {
            const std::shared_ptr<ActionBase> action = GameState::GetAction(type);
            EXPECT_EQ(action->GetActionType(), type);
            ByteWriter writer;
            GameState::SerializeAction(*action, writer, match.Version);
            ByteReader reader(writer.Bytes());
            // Reading needs the same version as writing, because the layout of an action may
            // differ between versions.
            EXPECT_EQ(GameState::DeserializeAction(reader, match.Version)->ToString(), action->ToString());
            // Bytes left over mean that reading and writing disagree about the length, and
            // whatever followed in a file would then be read from the wrong place.
            EXPECT_EQ(reader.Left(), 0u) << EnumText(type) << match.Version;
        }
}

TEST(CityActions, DoNothingWhereNothingIs)
{
    // Several of these are the last version before a rule changes: 79 comes before the change at
    // 80, and 108 before the one at 109. The old branches are run as well as the newest.
    for (const int32_t version : {51, 79, 82, 94, 97, 98, 103, 105, 108, VersionManager::GAME_VERSION})
        for (const ActionType type : TYPES) {
            SCOPED_TRACE(EnumText(type) + std::to_string(version));
            TestMatch match({""}, version); // not a single tile
            match.AddPlayer(1);
            const uint64_t before = StateDigest(match);
            // Only player 1 has been added, so 0 and 9 are players whom the match does not have.
            // All three run in the same match, and the digest is compared after the last.
            for (const uint8_t player : {0, 1, 9}) {
                const std::shared_ptr<ActionBase> action = GameState::GetAction(type);
                action->PlayerId = player;
                PushAction(match, action);
                EXPECT_TRUE(ActionManagerUtils::PerformAllQueuedActions(match));
            }
            EXPECT_EQ(StateDigest(match), before);
        }
}

TEST(CityActions, BearAnything)
{
    // The seed is fixed, so a failure comes back with the same bytes on the next run.
    SubtractiveRandom dice(1);
    int32_t executed = 0;
    for (const int32_t version : {51, 60, 79, 82, 94, 97, 98, 103, 105, 108, VersionManager::GAME_VERSION})
        for (const ActionType type : TYPES)
            for (int32_t i = 0; i < 40; ++i) {
                TestMatch match({"f1/city+warrior f1/clathrus f/city    ", //
                                 "w1/port         w9+jelly2   f2/city   ", //
                                 "i/icebank       t2/game     f9+cloak1 "},
                                version);
                match.Player(1).AutoPlay = false;
                std::vector<uint8_t> bytes(60);
                // Mostly zero and otherwise small, so that many of the players and places read
                // from them exist on this map of 3 by 3. Evenly spread bytes would nearly always
                // point outside.
                for (uint8_t& byte : bytes) byte = static_cast<uint8_t>(dice.Next(4) == 0 ? dice.Next(4) : 0);
                const std::shared_ptr<ActionBase> action = GameState::GetAction(type);
                try {
                    ByteReader reader(bytes);
                    action->Deserialize(reader, version);
                } catch (const ReadError&) {
                    // Bytes that can't be read as an action are refused by the reader, which is a
                    // proper answer. They are not counted as executed.
                    continue;
                }
                SCOPED_TRACE(std::to_string(version) + " " + action->ToString());
                PushAction(match, action);
                EXPECT_NO_THROW(EXPECT_TRUE(ActionManagerUtils::PerformAllQueuedActions(match)));
                ++executed;
            }
    // There are 11 versions, 29 types and 40 tries, 12760 in all. This keeps the test from passing
    // when nearly everything was refused by the reader.
    EXPECT_GT(executed, 10000);
}

TEST(CityActions, ReachNoFurtherThanTheMap)
{
    TestMatch match({"f1/city f"});
    match.Player(1).AutoPlay = false;
    // The map has two tiles, and 65535 is the most that 16 bits hold. The city still has to take
    // the free tile beside it, and both actions have to come to an end.
    match.Tile(0, 0).improvement->borderSize = 65535;
    ExpandCityAction(1, {0, 0}).Execute(match);
    FreezeAreaAction(1, {0, 0}, 65535, true, true).Execute(match);
    EXPECT_EQ(match.Tile(1, 0).owner, 1);
}

} // namespace robustness_test
