/*
 * Checks small helpers for cutting, queueing and joining lists, and for looking up a key with a
 * fallback.
 */
#include "base/SmallMap.h"
#include "logic/model/support/ArrayExtensions.h"

#include <deque>

namespace lists_test {

using ::testing::ElementsAre;
using ::testing::IsEmpty;

TEST(Lists, AreCutOnlyWithinTheirBounds)
{
    const std::vector list = {1, 2, 3};
    // The end is left out: 1 to 3 takes the second and third item, and 3 to 3 takes nothing.
    EXPECT_THAT(ArrayExtensions::Splice(list, 1, 3), ElementsAre(2, 3));
    EXPECT_THAT(ArrayExtensions::Splice(list, 3, 3), IsEmpty());
    EXPECT_THROW(ArrayExtensions::Splice(list, 1, 4), std::out_of_range);
    EXPECT_THROW(ArrayExtensions::Splice(list, 2, 1), std::out_of_range);
}

TEST(Lists, KeepTheirOrderInAQueueAndInAText)
{
    std::deque queue = {1};
    ArrayExtensions::EnqueueRange(queue, std::vector{3, 2});
    EXPECT_EQ(ArrayExtensions::CombineToString(queue), "132");
    // The separator follows the last item too.
    EXPECT_EQ(ArrayExtensions::CombineToString(queue, ", "), "1, 3, 2, ");
}

TEST(Lists, AMissingKeyGivesTheDefault)
{
    SmallMap<int32_t, int32_t> map;
    map[1] = 0;
    // A stored 0 is a value like others; only a missing key gives the fallback.
    EXPECT_EQ(DictionaryExtensions::GetValueOrDefault(map, 1, 7), 0);
    EXPECT_EQ(DictionaryExtensions::GetValueOrDefault(map, 2, 7), 7);
}

} // namespace lists_test
