/*
 * Checks two things for the listed unit actions: that their serialized size is what the table says
 * in each game version, and that an action read from random bytes neither throws nor makes the
 * queue fail. Both tests walk the same CASES table and build their actions through
 * GameState::GetAction. The second takes the table's size as the base for its input, pushes the
 * resulting action onto a crowded little match and performs the queue.
 */
#include "base/SubtractiveRandom.h"
#include "tests/support/ActionTexts.h"
#include "tests/support/TestMatch.h"

// What holds for all that units do.

namespace any_action_test {

/// All that units do, with the bytes from the player on: of old matches, and what came when.
struct Case {
    ActionType type;
    size_t size;
    // Pairs of a game version and the size from that version on. Reveal, for example, takes 9
    // bytes at first, 17 from version 95 and 18 from version 106.
    std::vector<std::pair<int32_t, size_t>> changes;
};
using enum ActionType;
const Case CASES[] = {{Move, 11, {}},
                      {Attack, 26, {}},
                      {KillUnit, 9, {}},
                      {Explode, 17, {}},
                      {Embark, 9, {}},
                      {Disembark, 9, {}},
                      {Hide, 9, {}},
                      {Reveal, 9, {{95, 17}, {106, 18}}},
                      {Reselect, 5, {}},
                      {Bubble, 5, {{108, 6}}},
                      {ScoutMove, 25, {}},
                      {Convert, 17, {}},
                      {Poison, 17, {}},
                      {FreezeUnit, 21, {}},
                      {Train, 15, {{60, 23}, {106, 24}}},
                      {Upgrade, 15, {}},
                      {Promote, 9, {}},
                      {DisbandUnit, 17, {{111, 18}}},
                      {Heal, 11, {}},
                      {HealOthers, 9, {}},
                      {Recover, 9, {}},
                      {Boost, 9, {}},
                      {BoostOthers, 9, {}},
                      {Eat, 11, {}}};

TEST(UnitActions, KeepTheirBytesInEveryVersion)
{
    for (const Case& c : CASES) {
        size_t size = c.size;
        for (int32_t version = VersionManager::MIN_SUPPORTED_GAME_VERSION; version <= VersionManager::GAME_VERSION; ++version) {
            // The size carries over from one version to the next, so a change takes effect only if
            // its version lies within the loop.
            for (const auto& [since, newSize] : c.changes)
                if (since == version) size = newSize;
            const auto action = GameState::GetAction(c.type);
            action->PlayerId = 7;
            ByteWriter writer;
            action->Serialize(writer, version);
            EXPECT_EQ(writer.Size(), size) << action->ToString() << " " << version;
            ByteReader reader(writer.Bytes());
            const auto copy = GameState::GetAction(c.type);
            copy->Deserialize(reader, version);
            EXPECT_EQ(reader.Left(), 0u);
            EXPECT_EQ(copy->ToString(), action->ToString()) << version;
        }
    }
}

/// A waiting action may come from a file or from another player, and say anything.
TEST(UnitActions, BearAnything)
{
    // The fixed seed gives the same bytes on each run, so a failure can be repeated.
    SubtractiveRandom dice(1);
    int32_t executed = 0;
    for (const int32_t version : {51, 60, 82, 98, 101, 105, 108, VersionManager::GAME_VERSION})
        for (const Case& c : CASES)
            for (int32_t i = 0; i < 40; ++i) {
                TestMatch match({"f1/city+centipede f1+segment       f2+warrior",
                                 "w1/port+pirate    f1/mycelium+cloak f2/city+siren",
                                 "i+battlesled9     w2+battleship    t2+mermaidwarrior"},
                                version);
                UnitState &head = *match.Tile(0, 2).unit, &tail = *match.Tile(1, 2).unit;
                head.follower = tail.id, tail.leader = head.id;
                match.Tile(0, 1).unit->passengerUnit = match.Tile(1, 1).unit;

                // The 60 spare bytes leave room for sizes that grow with the version, as Train
                // does from 15 to 24.
                std::vector<uint8_t> bytes(c.size + 60);
                // The bytes are mostly zero and otherwise small, so the ids and coordinates read
                // from them often hit something on this small map.
                for (uint8_t& byte : bytes) byte = static_cast<uint8_t>(dice.Next(4) == 0 ? dice.Next(4) : 0);
                const auto action = GameState::GetAction(c.type);
                try {
                    ByteReader reader(bytes);
                    action->Deserialize(reader, version);
                } catch (const ReadError&) {
                    // Bytes that can't be read as this action are no failure, but they don't count
                    // as executed either.
                    continue;
                }
                SCOPED_TRACE(std::to_string(version) + " " + action->ToString());
                PushAction(match, action);
                EXPECT_NO_THROW(EXPECT_TRUE(ActionManagerUtils::PerformAllQueuedActions(match)));
                ++executed;
            }
    // 8 versions times 24 actions times 40 tries make 7680 attempts. This fails if unreadable
    // bytes leave 5000 or fewer of them to run.
    EXPECT_GT(executed, 5000);
}

} // namespace any_action_test
