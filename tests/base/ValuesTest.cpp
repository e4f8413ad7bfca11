/*
 * Checks the text and byte forms of the basic values: Guid, DateTime, TimeSpan, and what
 * ByteWriter writes and ByteReader reads. Most tests go both ways, from a value to its form and
 * back, and then show which inputs are refused. Parse returns nothing for bad text, whereas the
 * reader throws ReadError.
 */
#include "base/Bytes.h"
#include "base/DateTime.h"
#include "base/Guid.h"

namespace {

TEST(Guid, IsReadInOneFormOnly)
{
    const std::string text = "0123abcd-4567-89ef-0123-456789abcdef";
    EXPECT_EQ(Guid::Parse(text)->ToString(), text);
    // Capitals are read, but ToString writes small letters.
    EXPECT_EQ(Guid::Parse("0123ABCD-4567-89EF-0123-456789ABCDEF"), Guid::Parse(text));
    EXPECT_EQ(Guid().ToString(), "00000000-0000-0000-0000-000000000000");
    // The third text has the right length, but its first hyphen stands one place too late. The
    // last ends in a letter that is no hexadecimal digit.
    for (const char* bad : {"", "{0123abcd-4567-89ef-0123-456789abcdef}", "0123abcd4-567-89ef-0123-456789abcdef",
                            "0123abcd-4567-89ef-0123-456789abcdeg"})
        EXPECT_FALSE(Guid::Parse(bad)) << bad;
    EXPECT_NE(Guid::New(), Guid::New());
}

TEST(DateTime, TravelsAsText)
{
    struct Case {
        const char* text;
        const char* written;
        bool isUtc;
    };
    // A time with an offset is turned into UTC and the offset is forgotten: 00:30 at +02:00 is
    // 22:30 of the day before, here even of the year before. Without Z or an offset the date does
    // not count as UTC. Zeros at the end of the fraction are dropped.
    for (const Case& c :
         {Case{"0001-01-01T00:00:00", "0001-01-01T00:00:00", false},
          Case{"2024-02-29T23:59:59.1234567Z", "2024-02-29T23:59:59.1234567Z", true},
          Case{"2024-02-29T23:59:59.5000", "2024-02-29T23:59:59.5", false},
          Case{"2024-01-01T00:30:00+02:00", "2023-12-31T22:30:00Z", true},
          Case{"1969-12-31T18:00:00-0530", "1969-12-31T23:30:00Z", true}, Case{"2024-07-01", "2024-07-01T00:00:00", false},
          Case{"9999-12-31T23:59:59.9999999", "9999-12-31T23:59:59.9999999", false}}) {
        const auto date = DateTime::Parse(c.text);
        ASSERT_TRUE(date) << c.text;
        EXPECT_EQ(date->ToString(), c.written);
        EXPECT_EQ(date->IsUtc(), c.isUtc);
    }
    // The last text is well formed, but one hour earlier in UTC would lie before the year 1.
    for (const char* bad : {"", "2023-02-29T00:00:00", "2024-13-01", "2024-1-1", "2024-01-01T24:00:00", "2024-01-01T00:00:00.",
                            "0000-01-01", "2024-01-01T00:00:00Zx", "0001-01-01T00:00:00+01:00"})
        EXPECT_FALSE(DateTime::Parse(bad)) << bad;
}

TEST(DateTime, KnowsTheCalendar)
{
    const DateTime christmas({2026, 12, 25, 20, 15, 0});
    // A Friday.
    EXPECT_EQ(christmas.DayOfWeek(), 5);
    EXPECT_EQ(christmas.UnixSeconds(), 1798229700);
    EXPECT_EQ(DateTime::FromUnixSeconds(1798229700), christmas);
    EXPECT_EQ((christmas + TimeSpan::FromDays(7)).ToCalendar().year, 2027);
    EXPECT_EQ(DateTime().ToCalendar().year, 1);
    EXPECT_GT(DateTime::UtcNow(), DateTime({2024, 1, 1, 0, 0, 0}));
}

TEST(TimeSpan, TravelsAsText)
{
    // A tick is a ten-millionth of a second, so 15'000'000 are 1.5 seconds. The fraction has seven
    // digits or is left out. INT64_MIN has no positive counterpart, so its text cannot be made or
    // read by simply changing the sign.
    for (const auto& [ticks, text] :
         std::initializer_list<std::pair<int64_t, const char*>>{{0, "00:00:00"},
                                                                {864'000'000'000, "1.00:00:00"},
                                                                {15'000'000, "00:00:01.5000000"},
                                                                {-(864'000'000'000 + 1), "-1.00:00:00.0000001"},
                                                                {INT64_MAX, "10675199.02:48:05.4775807"},
                                                                {INT64_MIN, "-10675199.02:48:05.4775808"}}) {
        EXPECT_EQ(TimeSpan(ticks).ToString(), text);
        EXPECT_EQ(TimeSpan::Parse(text), TimeSpan(ticks));
    }
    // Hours end at 23, since days have a place of their own before the dot. The last but one is a
    // single tick above INT64_MAX, which only a negative span can have.
    for (const char* bad :
         {"", "1", "24:00:00", "00:60:00", "1.2.3", "00:00:00x", "10675199.02:48:05.4775808", "99999999.00:00:00"})
        EXPECT_FALSE(TimeSpan::Parse(bad)) << bad;
}

TEST(Bytes, ReadWhatWasWritten)
{
    ByteWriter writer;
    writer.Write<int16_t>(-2);
    writer.WriteBool(true);
    writer.WriteText("abc");
    writer.WriteText(std::string(200, 'x'));
    writer.WriteBlock([&] { writer.Write<float>(1.5f); });
    writer.WriteCount<uint16_t>(65535);
    // Numbers have their lowest byte first, so -2 is FE FF. A text's length comes in groups of
    // seven bits, lowest first, with the top bit set if another follows: 200 is 72 + 1 * 128, so
    // C8 01.
    EXPECT_EQ(std::vector(writer.Bytes().begin(), writer.Bytes().begin() + 9),
              (std::vector<uint8_t>{0xFE, 0xFF, 1, 3, 'a', 'b', 'c', 0xC8, 0x01}));

    // The bytes do not say what they are, so the reads must repeat the types and the order of the
    // writes.
    ByteReader reader(writer.Bytes());
    EXPECT_EQ(reader.Read<int16_t>(), -2);
    EXPECT_TRUE(reader.ReadBool());
    EXPECT_EQ(reader.ReadText(), "abc");
    EXPECT_EQ(reader.ReadText().size(), 200u);
    ByteReader block = reader.ReadBlock();
    EXPECT_EQ(block.Read<float>(), 1.5f);
    // The block ends after its four bytes, although the outer reader still has more.
    EXPECT_THROW(block.Read<uint8_t>(), ReadError);
    EXPECT_THROW(reader.ReadCount<uint16_t>(), ReadError); // nothing follows that it could count
    // The refused count has been used up nevertheless, otherwise its first byte could be read
    // here.
    EXPECT_THROW(reader.Read<uint8_t>(), ReadError);

    // One more than uint16_t can hold. 65535 was still accepted above.
    EXPECT_THROW(writer.WriteCount<uint16_t>(65536), std::length_error);
    EXPECT_THROW(writer.WriteText("\xFF"), std::invalid_argument);
}

TEST(Bytes, RefuseLengthsThatCannotBe)
{
    // The third length promises two letters where one follows. In the fourth, C3 begins a letter
    // of two bytes, but 28 cannot continue it.
    const std::vector<uint8_t> lengths[] = {
        {0x80, 0x80, 0x80, 0x80, 0x80, 0x01}, // six groups
        {0xFF, 0xFF, 0xFF, 0xFF, 0x0F},       // four thousand million letters
        {0x02, 'a'},
        {0x02, 0xC3, 0x28}, // not UTF-8
    };
    for (const auto& bytes : lengths) EXPECT_THROW(ByteReader(bytes).ReadText(), ReadError);
    const std::vector<uint8_t> negative{0xFF, 0xFF, 0xFF, 0xFF};
    // Read as a signed length, these four bytes are -1.
    EXPECT_THROW(ByteReader(negative).ReadBlock(), ReadError);
    // The count itself takes all four bytes, so nothing is left for the 4294967295 entries it
    // announces.
    EXPECT_THROW(ByteReader(negative).ReadCount<uint32_t>(1u << 31), ReadError);
}

} // namespace
