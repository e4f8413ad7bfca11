#include "client/core/DiskSerializationHelpers.h"
#include "logic/model/StateDigest.h"
#include "tests/support/CountedMemory.h"
#include "tests/support/Damage.h"
#include "tests/support/FullMatch.h"

namespace {

/// Whatever lies on the disk or comes from another player, it ends as a match or as a refusal, and takes no more memory than a
/// file of that size can ask for.
TEST(SaveMemory, DamagedPackedMatchesHurtNobody)
{
    const GameState match = MakeFullMatch();
    const std::vector<uint8_t> sound = DiskSerializationHelpers::ToLZ4CompressedByteArray(match, match.Version);
    Damage damage(11);
    int32_t matches = 0;
    constexpr int32_t COPIES = 100'000;
    for (int32_t i = 0; i < COPIES; ++i) {
        const std::vector<uint8_t> bytes = damage.Copy(sound);
        const size_t before = CountedMemory::mostUsed = CountedMemory::used.load();
        if (const auto read = DiskSerializationHelpers::FromLZ4CompressedByteArray<GameState>(bytes)) {
            ++matches;
            StateDigest(*read);
        }
        ASSERT_LT(CountedMemory::mostUsed - before, 255 * sound.size() + 100'000) << "copy " << i;
    }
    EXPECT_GT(matches, COPIES / 100); // some damage changes only a number
    EXPECT_LT(matches, COPIES / 2);
}

} // namespace
