/*
 * Pins down the exact text that Format makes of places, widths, number patterns and enumerations,
 * and the rules of the small text helpers. The number cases are pairs of a made and an expected
 * text, compared in one loop.
 */
#include "base/Format.h"

#include "base/Text.h"

#include <limits>

namespace {

ENUMERATION(Mood, uint8_t, Calm = 0, Merry = 1, Furious = 0x10, Beyond);

TEST(Format, FillsPlaces)
{
    // Doubled braces stand for one brace, so {{{1}}} is a brace, a place and a brace.
    EXPECT_EQ(Format("{1} of {0:000}, {{{1}}}", 7, "Warrior"), "Warrior of 007, {Warrior}");
    // Widths count letters and not bytes: née has four bytes in UTF-8 but gets three spaces to
    // reach six.
    EXPECT_EQ(Format("[{0,6}|{0,-6}|{1,3}]", "née", -12), "[   née|née   |-12]");
    EXPECT_EQ(Format("{0} {1} {2}", true, Mood::Furious, Mood(77)), "True Furious 77");
    EXPECT_EQ(Format("{0}", [] { return Format("{0}", 3); }), "3");
    EXPECT_EQ(Format("[{0}]", static_cast<const char*>(nullptr)), "[]");
    // Decimals end at 99, here the 5 and 98 zeros, however long the pattern is. D100 below is an
    // error instead.
    EXPECT_EQ(Format("{0:0." + std::string(600, '0') + "}", 0.5), "0.5" + std::string(98, '0'));
    // There is one argument, so {1} already asks for too much. The width -2147483648 has no
    // positive counterpart in 32 bits.
    for (const char* broken :
         {"{1}", "{", "}", "{0", "{x}", "{-1}", "{0,}", "{0:Q}", "{0;2}", "{0,-2147483648}", "{0:F-1}", "{0:D100}"})
        EXPECT_THROW(Format(broken, 1), FormatError) << broken;
}

TEST(Format, WritesNumbersTheSameInEveryLanguage)
{
    // Halves are rounded away from zero, 0.25 to 0.3, and a result of zero loses its minus sign.
    // The float nearest to 1234567.891 is 1234567.875, hence .88.
    const std::pair<std::string, std::string> cases[] = {
        {Format("{0} {0:D4} {0:X} {0:N0}", -1234567), "-1234567 -1234567 FFED2979 -1,234,567"},
        {Format("{0:X4} {0:x}", uint8_t{171}), "00AB ab"},
        {Format("{0}", std::numeric_limits<int64_t>::min()), "-9223372036854775808"},
        {Format("{0:F1} {1:F1} {2:F1} {3:F0}", 0.25, 0.35, -0.04, 2.5), "0.3 0.3 0.0 3"}, // 0.35 lies a little below its half
        {Format("{0:F2}", 1234567.891f), "1234567.88"},
        {Format("{0:###.##} {1:###.##} {2:0.00} {3:#,##0.0}", 12.5, 0.126, 3, 9876543.21), "12.5 .13 3.00 9,876,543.2"},
        {Format("{0} {1} {2} {3}", 0.1f, 0.1, 1e15, 123456789012345680.0), "0.1 0.1 1E+15 1.2345678901234568E+17"},
        {Format("{0} {1} {2} {3} {4}", 0.0001, 0.00001, 16777216.0f, 1e8f, 100000.0), "0.0001 1E-05 16777216 1E+08 100000"},
        {Format("{0} {1}", -std::numeric_limits<double>::infinity(), std::numeric_limits<float>::quiet_NaN()), "-Infinity NaN"},
    };
    for (const auto& [text, expected] : cases) EXPECT_EQ(text, expected);
}

TEST(Text, KnowsUtf8)
{
    for (const char* good : {"", "abc", "Žižkov 人 🦊", "\xF4\x8F\xBF\xBF"}) EXPECT_TRUE(IsUtf8(good)) << good;
    // In turn: a lone continuation byte, an overlong zero, a letter cut short, a surrogate, a
    // value above U+10FFFF, an overlong slash, and a byte that UTF-8 does not use.
    for (const char* bad : {"\x80", "\xC0\x80", "\xC3", "\xED\xA0\x80", "\xF4\x90\x80\x80", "\xE0\x80\xAF", "a\xFFz"})
        EXPECT_FALSE(IsUtf8(bad));
}

TEST(Text, SplitsAndTrims)
{
    // Empty pieces are kept, also the one after the last comma: three commas give four pieces.
    EXPECT_EQ(Split("a,,b,", ','), (std::vector<std::string>{"a", "", "b", ""}));
    EXPECT_EQ(Trim(" \t a b\r\n"), "a b");
    EXPECT_EQ(Trim(" \n"), "");
    EXPECT_TRUE(EqualIgnoringAsciiCase("GameId", "gAMEiD"));
    EXPECT_FALSE(EqualIgnoringAsciiCase("Ä", "ä"));
}

} // namespace
