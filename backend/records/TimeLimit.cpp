/*
 * Translates between a TimeLimit and its seconds through one table, in which the enumerator's
 * value is the index.
 */
#include "backend/records/TimeLimit.h"

#include <algorithm>
#include <array>

namespace TimeLimitExtensions {

static constexpr std::array SECONDS = {0, 300, 900, 3600, 86400, 604800}; // by TimeLimit

int32_t ToSeconds(TimeLimit limit)
{
    // As unsigned, a negative value becomes huge, so one comparison catches both ends; Live, 6,
    // lies just past the table and gives 0.
    const auto place = static_cast<uint32_t>(limit);
    return place < SECONDS.size() ? SECONDS[place] : 0;
}

TimeSpan ToTimeSpan(TimeLimit limit) { return TimeSpan::FromSeconds(ToSeconds(limit)); }

TimeLimit TimeLimitFromSeconds(int32_t seconds)
{
    const auto found = std::find(SECONDS.begin(), SECONDS.end(), seconds);
    return found == SECONDS.end() ? TimeLimit::Live : TimeLimit(found - SECONDS.begin());
}

// For 7 the place is 7 % 5 + 1 = 3, Medium, so 3600 seconds.
int32_t GetRandomInSeconds(int32_t number) { return ToSeconds(TimeLimit(number % COUNT + 1)); }

} // namespace TimeLimitExtensions
