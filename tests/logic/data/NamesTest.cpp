/*
 * Pins the words made for cities and matches. A name follows from its seed together with version,
 * tribe and skin, so some results are written out literally, while loops over many seeds check
 * syllables, length, spelling and refused words. City names also depend on the names already
 * present on the map.
 */
#include "base/SubtractiveRandom.h"
#include "base/Text.h"
#include "logic/mapgen/QuenLanguage.h"
#include "logic/model/map/MapDataExtensions.h"
#include "tests/support/LogRecorder.h"
#include "tests/support/TestMatch.h"

#include <gmock/gmock.h>

namespace names_test {

using namespace testing;
using QuenLanguage::MakeGameName;
using QuenLanguage::MakeWord;

// Used where the present rules are meant; the -1 elsewhere asks for the oldest ones.
static constexpr int32_t VERSION = VersionManager::GAME_VERSION;

class Names : public SmallWorld {};

TEST_F(Names, AreTheSameEverywhere)
{
    // Without tribe and skin the word depends on the seed alone. An additional random draw, or
    // draws in another order, would change these literals.
    const auto word = [](int32_t seed) { return MakeWord(-1, TribeData::Type::None, SkinType::Default, 0, seed); };
    EXPECT_EQ(word(1), "Luto");
    EXPECT_EQ(word(2), "Meloum");
    EXPECT_EQ(word(42), "Mimipi");
    EXPECT_EQ(word(123456789), "Lokime");

    TestMatch match({"f f f f", "f f f f", "f f f f", "f f f f", "f f f f"});
    const TribeData& ovaro = data.GetTribeData(TribeData::Type::Ovaro);
    // The last tile of a map four wide and five high.
    EXPECT_EQ(MapDataExtensions::GenerateCityName(match, {3, 4}, ovaro, SkinType::Ranger), "Nerusa");
}

TEST_F(Names, TellCitiesApart)
{
    // The tribe has twelve words.
    TestMatch match({"f/city f/city f/city f/city f/city f/city f/city"});
    const TribeData& ovaro = data.GetTribeData(TribeData::Type::Ovaro);
    std::set<std::string> names;
    for (TileData& tile : match.Map.tiles) {
        const auto name = [&] { return MapDataExtensions::GenerateCityName(match, tile.coordinates, ovaro, SkinType::Default); };
        // Stored before the next city is named, because a name counts as taken once it stands on
        // the map.
        tile.improvement->name = name();
        EXPECT_TRUE(names.insert(tile.improvement->name).second) << tile.improvement->name;
        EXPECT_EQ(name(), tile.improvement->name) << "its own name is free";
    }
}

TEST_F(Names, HaveTheSoundOfTheirTribe)
{
    // Cuts the word into threes and looks up each piece: "Ovamae" becomes "ova" and "mae". A
    // shorter remainder matches no syllable, and an empty word is refused.
    const auto isMadeOf = [](std::string_view word, const std::vector<std::string>& syllables) {
        const std::string rest = ToLowerAscii(word);
        for (size_t place = 0; place < rest.size(); place += 3)
            if (!std::ranges::count(syllables, rest.substr(place, 3))) return false;
        return !rest.empty();
    };
    for (int32_t seed = 1; seed < 100; ++seed) {
        const std::string word = MakeWord(VERSION, TribeData::Type::Ovaro, SkinType::Default, 0, seed);
        EXPECT_TRUE(isMadeOf(word, {"ova", "mae", "lio"})) << word;
        // With 0 as the length the word has one or two syllables. The 9 below demands exactly
        // three.
        EXPECT_THAT(word.size(), AnyOf(3, 6));
        const std::string skinned = MakeWord(VERSION, TribeData::Type::Ovaro, SkinType::Scholar, 9, seed);
        EXPECT_TRUE(isMadeOf(skinned, {"ink", "rob", "sko"})) << skinned;
        EXPECT_EQ(skinned.size(), 9);

        // a tribe without a language speaks like everybody, and this one raises no letter
        const std::string plain = MakeWord(VERSION, TribeData::Type::Vavezod, SkinType::Default, 0, seed);
        // Both versions choose the same letters for a seed and differ just in the capital.
        EXPECT_EQ(RaiseFirstLetter(plain), MakeWord(-1, TribeData::Type::None, SkinType::Default, 0, seed));
        EXPECT_EQ(plain, ToLowerAscii(plain));
        EXPECT_NE(plain[0], '-');
    }
}

TEST_F(Names, AreNeverRude)
{
    LogRecorder log;
    // Nineteen seeds, so that the refused word is drawn at least once, which the log has to show.
    for (int32_t seed = 1; seed < 20; ++seed)
        EXPECT_EQ(MakeWord(VERSION, TribeData::Type::Ovaro, SkinType::Test, 3, seed), "Lio"); // or a word that nobody wants
    EXPECT_THAT(log.lines, Contains("Verbose: The word anus is not allowed"));
}

TEST_F(Names, OfMatchesFitTheirPlace)
{
    const auto name = [](int32_t seed, bool isCrazy = false) {
        // A new generator for each call, so a name depends on its seed and not on the calls
        // before.
        SubtractiveRandom random(seed);
        return MakeGameName(isCrazy, &random);
    };
    EXPECT_EQ(name(42), "The Magical Plains"); // just as long as it may be
    EXPECT_EQ(name(7), "Glacier & Armies");    // the third attempt
    EXPECT_EQ(name(2, true), "The Tipsy Divide");
    for (int32_t seed = 1; seed < 500; ++seed) {
        // "The Magical Plains" has exactly 18 letters and blanks, so the limit itself is allowed.
        EXPECT_LE(name(seed).size(), 18);
        EXPECT_THAT(name(seed, true), Not(HasSubstr("[")));
    }
}

} // namespace names_test
