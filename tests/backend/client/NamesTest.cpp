/*
 * Pins the generated names and seeds to fixed values, so that a change in the generator that would
 * rename players fails here.
 */
#include "backend/client/names/QuenUsernameGenerator.h"

TEST(GeneratedNames, AreTheSameOnEveryDevice)
{
    const std::pair<std::string, std::string> names[] = {
        {"abc", "Wicked Bomber212"},       {"", "Revolting Spear768"},  {"Player2", "Kind Square746"},
        {"Charlie", "Kindly Villager588"}, {"Ünïcode", "New Flute910"}, {"A😀", "Endless Icicle73"},
    };
    for (const auto& [real, shown] : names) EXPECT_EQ(QuenUsernameGenerator::GetGeneratedUsername(real), shown) << real;
    // The seed folds in each character as seed * 17 + code: (97 * 17 + 98) * 17 + 99 = 29798. The
    // longer name shows the same sum wrapping in 32 bits to a negative number.
    EXPECT_EQ(QuenUsernameGenerator::GetRandomSeedFromUsername("abc"), 29798);
    EXPECT_EQ(QuenUsernameGenerator::GetRandomSeedFromUsername("Wraps around twice"), -280142622);
    // Bytes that are not UTF-8 must still give a name.
    EXPECT_THAT(QuenUsernameGenerator::GetGeneratedUsername("\xFF\xFE broken \xF0"), testing::MatchesRegex(".+ .+[0-9]+"));
}

TEST(GeneratedNames, AreShownOnlyAcrossTheBorderOfTheArcade)
{
    using QuenUsernameGenerator::ScrambleIfNeeded;
    // A name is replaced when exactly one of the two platforms is AppleArcade, whichever side it
    // is on.
    EXPECT_EQ(ScrambleIfNeeded("abc", Platform::AppleArcade, Platform::AppleArcade), "abc");
    EXPECT_EQ(ScrambleIfNeeded("abc", Platform::Android, Platform::Steam), "abc");
    EXPECT_EQ(ScrambleIfNeeded("abc", Platform::AppleArcade, Platform::Steam), "Wicked Bomber212");
    EXPECT_EQ(ScrambleIfNeeded("abc", Platform::Android, Platform::AppleArcade), "Wicked Bomber212");
}
