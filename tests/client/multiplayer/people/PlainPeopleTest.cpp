/*
 * Checks helpers for names, friend lists and codes that work on plain values, so these tests need
 * no booted game and share no state. Most of them run a table of awkward inputs, such as
 * overflowing sums, blank names and letters of several bytes, against the exact result.
 */
#include "backend/records/Users.h"
#include "client/multiplayer/people/friends/FriendSort.h"
#include "client/multiplayer/people/friends/SearchPopups.h"
#include "client/multiplayer/people/friends/SharePopup.h"
#include "client/multiplayer/people/friends/WinRatioSlider.h"
#include "client/ui/text/StringUtils.h"
#include "logic/model/players/PlayerDataUtils.h"

namespace plain_people_test {

TEST(WinRatio, StopsBeforeANumberLosesItsRoom)
{
    constexpr int32_t MOST = std::numeric_limits<int32_t>::max();
    const struct {
        // The left share of the sum, held between 0.2 and 0.8: 3 to 1 gives 0.75, while 10 to 0
        // would be 1 and stops at 0.8. A sum of zero, as in 3 and -3, gives half instead of a
        // division by zero. The last case overflows if the two are added as 32-bit numbers.
        int32_t left, right;
        float ratio;
    } CASES[] = {{0, 0, 0.5f}, {3, 1, 0.75f}, {10, 0, 0.8f}, {1, 9, 0.2f}, {-2, 6, 0.2f}, {3, -3, 0.5f}, {MOST, MOST, 0.5f}};
    for (const auto& [left, right, ratio] : CASES)
        EXPECT_FLOAT_EQ(WinRatioSlider::Ratio(left, right), ratio) << left << ':' << right;
}

TEST(FriendSort, GoesByTheAlphabetKeepsNamesakesAndEndsWithTheNameless)
{
    std::vector<PlayerData> people;
    // Each person's numGames is the place in this list, so that the order can still be read after
    // sorting, even for the two called "bo".
    for (const char* const name : {"", "Zoë", "bo", "Émile", "Ada", "", "bo", "Fay"})
        people.push_back({.type = PlayerData::Type::Local, .profile{.name = name, .numGames = int32_t(people.size())}});
    FriendSort(people);
    std::vector<int32_t> order;
    for (const PlayerData& person : people) order.push_back(person.profile.numGames);
    // Capitals and accents do not separate names: "bo" comes after "Ada", and "Émile" before
    // "Fay". Equal names keep their order, 2 before 6, and so do the nameless at the end, 0 before
    // 5.
    EXPECT_THAT(order, testing::ElementsAre(4, 2, 6, 3, 7, 1, 0, 5));
}

TEST(FriendCode, KeepsTenLettersAroundADash)
{
    // Anything but letters is dropped first, the typed dash included. The dash is then set after
    // the fifth letter, but only if a sixth follows, so "abcde-" loses it. Letters are counted,
    // not bytes, as the umlauts show.
    const std::pair<const char*, const char*> CASES[] = {{"", ""},
                                                         {"0123456789", ""},
                                                         {"abcde", "abcde"},
                                                         {"abcde-", "abcde"},
                                                         {"ab cD-ef12ghijklm", "abcDe-fghij"},
                                                         {"äöüßéñ", "äöüßé-ñ"}};
    for (const auto& [typed, shaped] : CASES) EXPECT_EQ(SearchFriendCodePopup::FilteredInputString(typed), shaped);
}

TEST(Names, CountLettersAsPeopleSeeThem)
{
    EXPECT_EQ(StringUtils::CountLetters("ë"), 1);
    // An e followed by a combining mark is two code points but one letter to the reader.
    EXPECT_EQ(StringUtils::CountLetters("e\u0308"), 1);
    EXPECT_EQ(StringUtils::CountLetters("李\U0001F600"), 2);
    // The wide ideographic space and the no-break space count as blanks too.
    EXPECT_EQ(StringUtils::TrimBlanks(" \u3000\u00A0"), "");
    EXPECT_EQ(StringUtils::TrimBlanks("\u3000Zoë B \t"), "Zoë B");
}

TEST(ShareLink, IsAPageOrOpensTheGame)
{
    // Given with capital digits, the id must appear in small ones in the link.
    const Guid id = *Guid::Parse("0123ABCD-0000-4000-8000-00000000000F");
    EXPECT_EQ(SharePopup::LinkTo(id, "https://share.example/"), "https://share.example/g/0123abcd-0000-4000-8000-00000000000f");
    EXPECT_EQ(SharePopup::LinkTo(id, ""), "quennoria://opengame?id=0123abcd-0000-4000-8000-00000000000f");
}

TEST(FriendRecords, ThatNameNobodyInTheirResultsLoseOnlyThose)
{
    const Guid other = Guid::New();
    QuennoriaFriendViewModel odd{.User = QuennoriaUserViewModel{.Alias = "Odd"}}, sound = odd;
    // The second key is no id. That costs this friend the whole table, the readable entry
    // included, but neither the friend nor the next record in the list.
    odd.User->Victories = {{other.ToString(), 2}, {"nobody", 1}};
    sound.User->Victories = {{other.ToString(), 2}};
    const std::vector<PlayerData> friends = PlayerDataUtils::PlayerDataFromFriendViewModels({odd, sound});
    EXPECT_EQ(friends.at(0).profile.name, "Odd");
    EXPECT_FALSE(friends.at(0).profile.victories->Contains(other));
    EXPECT_EQ(friends.at(1).profile.victories->At(other), 2);
}

} // namespace plain_people_test
