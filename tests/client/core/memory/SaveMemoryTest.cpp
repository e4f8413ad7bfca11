/*
 * Damages the packed bytes of a full match in many ways and reads each result back.
 */
#include "client/core/storage/DiskSerializationHelpers.h"
#include "tests/support/DamagedMatches.h"
#include "tests/support/FullMatch.h"

namespace {

/// Whatever lies on the disk or comes from another player.
TEST(SaveMemory, DamagedPackedMatchesHurtNobody)
{
    const GameState match = MakeFullMatch();
    const std::vector<uint8_t> sound = DiskSerializationHelpers::ToLZ4CompressedByteArray(match, match.Version);
    const double matches = ReadDamagedMatches(11, sound, 255 * sound.size() + 100'000, [](const std::vector<uint8_t>& bytes) {
        return DiskSerializationHelpers::FromLZ4CompressedByteArray<GameState>(bytes);
    });
    // Between 0.01 and 0.5 of the tries must still give a match, so that both outcomes are well
    // tried.
    EXPECT_GT(matches, 0.01);
    EXPECT_LT(matches, 0.5);
}

} // namespace
