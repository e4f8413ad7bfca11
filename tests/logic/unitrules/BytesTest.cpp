/*
 * Pins the serialized size of the unit actions in every supported version and checks that they can
 * be read back. For each entry of CASES the test walks up through the versions, writes a fresh
 * action, compares the size and reads the bytes into a second action.
 */
#include "logic/engine/ActionType.h"
#include "tests/support/TestMatch.h"

namespace {

/// All that units do, with the bytes from the player on: of old matches, and what came when.
struct Case {
    ActionType type;
    size_t size;
    // Pairs of a version and the size from then on: Reveal takes 9 bytes up to 94, 17 from 95 and
    // 18 from 106.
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
            // The size carries over from one version to the next and changes on an exact match, so
            // a change dated before MIN_SUPPORTED_GAME_VERSION would be passed over.
            for (const auto& [since, newSize] : c.changes)
                if (since == version) size = newSize;
            const auto action = GameState::GetAction(c.type);
            // Differs from a fresh action's default, so that a lost player can show in the text.
            action->PlayerId = 7;
            ByteWriter writer;
            action->Serialize(writer, version);
            EXPECT_EQ(writer.Size(), size) << action->ToString() << " " << version;
            ByteReader reader(writer.Bytes());
            const auto copy = GameState::GetAction(c.type);
            copy->Deserialize(reader, version);
            // Reading has to use up exactly what was written.
            EXPECT_EQ(reader.Left(), 0u);
            EXPECT_EQ(copy->ToString(), action->ToString()) << version;
        }
    }
}

} // namespace
