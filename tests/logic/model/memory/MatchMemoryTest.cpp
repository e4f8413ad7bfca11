#include "logic/model/StateDigest.h"
#include "tests/support/CountedMemory.h"
#include "tests/support/Damage.h"
#include "tests/support/FullMatch.h"

namespace {

TEST(MatchMemory, TilesNeedNoneOfTheirOwn)
{
    SmallWorld::Install();
    const auto allocationsToRead = [](uint16_t size) {
        ByteWriter writer;
        MapData(size, size).Serialize(writer, 111);
        ByteReader reader(writer.Bytes());
        const size_t before = CountedMemory::allocations;
        MapData map;
        map.Deserialize(reader, 111);
        return CountedMemory::allocations - before;
    };
    EXPECT_EQ(allocationsToRead(30), allocationsToRead(11));
}

/// Whatever arrives, it ends as a match or as a refusal, and takes no more memory than so many bytes can ask for.
TEST(MatchMemory, DamagedMatchesHurtNobody)
{
    const GameState match = MakeFullMatch();
    const std::vector<uint8_t> sound = SerializationHelpers::ToByteArray(match, match.Version);
    Damage damage(7);
    int32_t matches = 0;
    constexpr int32_t COPIES = 100'000;
    for (int32_t i = 0; i < COPIES; ++i) {
        const std::vector<uint8_t> bytes = damage.Copy(sound);
        const size_t before = CountedMemory::mostUsed = CountedMemory::used.load();
        if (const auto read = SerializationHelpers::FromByteArray<GameState>(bytes)) {
            ++matches;
            StateDigest(*read);
        }
        ASSERT_LT(CountedMemory::mostUsed - before, 100 * sound.size() + 100'000) << "copy " << i;
    }
    EXPECT_GT(matches, COPIES / 10); // some damage changes only a number
    EXPECT_LT(matches, COPIES * 9 / 10);
}

} // namespace
