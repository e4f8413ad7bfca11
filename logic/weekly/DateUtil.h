#pragma once

#include "base/DateTime.h"

namespace DateUtil {

/// 1 to 53. A week begins on Monday and belongs to the year in which its Thursday lies.
int32_t GetIso8601WeekOfYear(DateTime date);

} // namespace DateUtil
