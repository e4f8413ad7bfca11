/*
 * Guards the reading of saved maps and matches, by counting allocations and by feeding in damaged
 * bytes.
 */
#include "tests/support/DamagedMatches.h"
#include "tests/support/FullMatch.h"

namespace match_memory_test {

TEST(MatchMemory, TilesNeedNoneOfTheirOwn)
{
    SmallWorld::Install();
    const auto allocationsToRead = [](uint16_t size) {
        ByteWriter writer;
        MapData(size, size).Serialize(writer, VersionManager::GAME_VERSION);
        ByteReader reader(writer.Bytes());
        // Taken after writer and reader are set up, so only building and reading the map is
        // counted.
        const size_t before = CountedMemory::allocations;
        MapData map;
        map.Deserialize(reader, VersionManager::GAME_VERSION);
        return CountedMemory::allocations - before;
    };
    // 900 tiles must cost as many allocations as 121, which rules out one per tile.
    EXPECT_EQ(allocationsToRead(30), allocationsToRead(11));
}

TEST(MatchMemory, DamagedMatchesHurtNobody)
{
    const GameState match = MakeFullMatch();
    const std::vector<uint8_t> sound = SerializationHelpers::ToByteArray(match, match.Version);
    const double matches = ReadDamagedMatches(7, sound, 100 * sound.size() + 100'000, [](const std::vector<uint8_t>& bytes) {
        return SerializationHelpers::FromByteArray<GameState>(bytes);
    });
    // Both bounds matter: the damage must neither spoil nearly every match nor leave nearly every
    // one readable.
    EXPECT_GT(matches, 0.1);
    EXPECT_LT(matches, 0.9);
}

} // namespace match_memory_test
