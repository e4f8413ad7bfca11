#pragma once

#include "base/DateTime.h"

/// Which look the time of the year brings. Asked for every unit and every text, so the date is read only once a minute.
namespace SeasonManager {

/// In UTC, and up to a minute old.
DateTime Now();
/// From 22 December to 5 January.
bool IsChristmas();
/// In November.
bool IsHalloween();

} // namespace SeasonManager
