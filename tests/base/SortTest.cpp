/*
 * Checks Sort and SortByKeys for order, for staying in their range, for a bounded number of
 * comparisons and for the exact place of equal entries. It also checks that SubtractiveRandom
 * repeats its sequence for a given seed. The sort tests draw their data from fixed seeds, so a
 * failure comes back in the same way.
 */
#include "base/Sort.h"

#include "base/SubtractiveRandom.h"

#include <algorithm>
#include <numeric>

namespace {

TEST(Sort, LeavesEqualEntriesWhereItsStepsPutThem)
{
    std::vector<int> items(20);
    std::iota(items.begin(), items.end(), 0);
    Sort(std::span(items), [](int a, int b) { return 7 * a % 5 > 7 * b % 5; });
    // The order sorts by 7 * a % 5, greatest first: 17, 2, 12 and 7 all give 4, the next four give
    // 3. Within a group the places follow from the sort's own steps, so another algorithm fails
    // here even if it sorts correctly.
    EXPECT_EQ(items, (std::vector{17, 2, 12, 7, 9, 14, 19, 4, 11, 16, 1, 6, 8, 18, 13, 3, 5, 10, 15, 0}));
}

TEST(Sort, SortsEverySizeAndArrangement)
{
    SubtractiveRandom random(7);
    for (int size = 0; size < 400; ++size) {
        // Few kinds make many equal entries, 100000 kinds hardly any.
        for (const int kinds : {1, 2, 10, 100000}) {
            std::vector<int> items(size);
            for (int& item : items) item = random.Next(kinds);
            std::vector<int> expected = items;
            std::sort(expected.begin(), expected.end());
            Sort(std::span(items));
            ASSERT_EQ(items, expected);
        }
    }
}

TEST(Sort, StaysInItsRangeWhateverTheOrderSays)
{
    // Neither answer is a valid order, as each entry would come before itself or none before
    // another. The result may be in any order, but nothing may be lost, doubled or moved across
    // the edges.
    for (const bool answer : {true, false}) {
        std::vector<int> items(300);
        std::iota(items.begin(), items.end(), 0);
        Sort(std::span(items).subspan(100, 100), [&](int, int) { return answer; });
        for (int i = 0; i < 100; ++i) ASSERT_TRUE(items[i] == i && items[200 + i] == 200 + i);
        std::sort(items.begin(), items.end());
        for (int i = 0; i < 300; ++i) ASSERT_EQ(items[i], i);
    }
}

TEST(Sort, CarriesTheItemsWithTheirKeys)
{
    std::vector<float> keys;
    std::vector<int> items;
    SubtractiveRandom random(11);
    for (int i = 0; i < 1000; ++i) {
        items.push_back(random.Next());
        // The key can be worked out again from its item, which shows after the sort whether the
        // two are still together.
        keys.push_back(static_cast<float>(items.back() % 97));
    }
    SortByKeys(std::span(keys), std::span(items));
    EXPECT_TRUE(std::is_sorted(keys.begin(), keys.end()));
    for (size_t i = 0; i < items.size(); ++i) ASSERT_EQ(keys[i], static_cast<float>(items[i] % 97));
}

/// Answers that are made up while the sort asks drive it into its worst case: the partition it has just made is always lopsided.
TEST(Sort, FallsBackToTheHeapWhenPartitionsStayLopsided)
{
    constexpr int COUNT = 5000;
    // A rank of COUNT means undecided and is greater than all ranks given out.
    std::vector<int> rank(COUNT, COUNT), items(COUNT);
    std::iota(items.begin(), items.end(), 0);
    int solid = 0, candidate = 0;
    long comparisons = 0;
    const auto before = [&](int a, int b) {
        ++comparisons;
        // Of two undecided entries one now gets the lowest rank still free. The candidate is
        // preferred, being probably the pivot, so that almost everything else turns out greater
        // than it.
        if (rank[a] == COUNT && rank[b] == COUNT) rank[a == candidate ? a : b] = solid++;
        if (rank[a] == COUNT)
            candidate = a;
        else if (rank[b] == COUNT)
            candidate = b;
        // A rank once given does not change, so the answers agree with each other to the end.
        return rank[a] < rank[b];
    };
    Sort(std::span(items), before);
    EXPECT_LT(comparisons, 60L * COUNT); // the square of the count would be 80 times that
    // Sorting compares neighbours, so at most one rank is still undecided by now. No two are equal
    // then, and just one order is right.
    std::vector<int> again(items);
    std::sort(again.begin(), again.end(), [&](int a, int b) { return rank[a] < rank[b]; });
    EXPECT_EQ(items, again);
}

TEST(SubtractiveRandom, GivesTheSameNumbersForEver)
{
    struct Case {
        int32_t seed;
        std::vector<int32_t> numbers;
    };
    for (const Case& c : {Case{42, {1434747710, 302596119, 269548474}}, Case{2147483647, {1559595546, 1755192844, 1649316172}}}) {
        SubtractiveRandom random(c.seed);
        for (const int32_t number : c.numbers) EXPECT_EQ(random.Next(), number);
    }
}

TEST(SubtractiveRandom, StaysInItsRange)
{
    // The smallest int32_t, written as a difference because 2147483648 is no int literal. It has
    // no positive counterpart.
    SubtractiveRandom random(-2147483647 - 1);
    for (int i = 0; i < 10000; ++i) {
        const int32_t number = random.Next(-3, 4);
        ASSERT_TRUE(number >= -3 && number < 4);
        // The distance between these bounds, 4294967294, does not fit into int32_t.
        const int32_t wide = random.Next(-2147483647, 2147483647);
        ASSERT_LT(wide, 2147483647);
    }
}

} // namespace
