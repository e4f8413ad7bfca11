#include "base/LZ4Pickler.h"

#include "base/Bytes.h"
#include "tests/support/Hex.h"

#include <random>

namespace {

using LZ4Pickler::Pickle;
using LZ4Pickler::Unpickle;
using Bytes = std::vector<uint8_t>;

TEST(LZ4Pickler, ReadsWhatOthersPacked)
{
    EXPECT_EQ(Unpickle(FromHex("40 59 1f 61 01 00 4b 50 61 61 61 61 61")), Bytes(100, 'a'));
    EXPECT_EQ(Unpickle(FromHex("00 01 02")), (Bytes{1, 2}));
    EXPECT_EQ(Unpickle({}), Bytes());
    EXPECT_EQ(Unpickle(FromHex("00")), Bytes());
}

TEST(LZ4Pickler, RefusesWhatCannotBe)
{
    for (const char* const pickle : {
             "40 58 1f 61 01 00 4b 50 61 61 61 61 61", // one letter too few
             "40 5a 1f 61 01 00 4b 50 61 61 61 61 61", // and one too many
             "41 59 1f 61 01 00 4b 50 61 61 61 61 61", // another version
             "80 59",                                  // ends in its header
             "c0 ff ff ff ff 00",                      // 4 GB out of nothing
         })
        EXPECT_THROW(Unpickle(FromHex(pickle)), ReadError) << pickle;
    // A block that says it is full of the same letter, and is not far from what LZ4 can reach: still more than anybody has.
    Bytes large = FromHex("c0 00 00 00 04 1f 61 01 00");
    large.resize(300'000, 0xff);
    EXPECT_THROW(Unpickle(large), ReadError);
}

/// The difference of the lengths takes one, two or four bytes; what does not get smaller is kept as it is.
TEST(LZ4Pickler, BringsBackWhatItPacked)
{
    std::mt19937 random(1);
    Bytes noise(1000);
    for (uint8_t& byte : noise) byte = static_cast<uint8_t>(random());
    Bytes mixed = noise;
    mixed.resize(2000);
    const struct {
        Bytes data;
        int flags;
    } cases[] = {{noise, 0}, {{7}, 0}, {Bytes(100), 0x40}, {mixed, 0x80}, {Bytes(60'000), 0x80}, {Bytes(70'000), 0xc0}};
    for (const LZ4Pickler::Level level : {LZ4Pickler::Level::Fast, LZ4Pickler::Level::Max})
        for (const auto& [data, flags] : cases) {
            const Bytes pickle = Pickle(data, level);
            EXPECT_EQ(pickle[0], flags) << data.size();
            EXPECT_LE(pickle.size(), data.size() + 1);
            EXPECT_EQ(Unpickle(pickle), data) << data.size();
        }
    EXPECT_EQ(Pickle({}), Bytes());
}

} // namespace
