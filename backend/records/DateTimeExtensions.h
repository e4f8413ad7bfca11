#pragma once

#include "base/DateTime.h"

namespace DateTimeExtensions {
/// The midnight that begins the week of a moment, for weeks that begin on the given day; 0 is Sunday.
DateTime StartOfWeek(DateTime now, int startOfWeek);
} // namespace DateTimeExtensions
