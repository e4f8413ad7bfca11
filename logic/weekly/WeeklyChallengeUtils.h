#pragma once

#include "base/DateTime.h"
#include "logic/data/SkinData.h"
#include "logic/data/TribeData.h"

class SubtractiveRandom;
struct GameSettings;
struct WeeklyChallengeViewModel;

/// The calendar and the dice of the weekly challenge. A week runs from Monday to Sunday, and its id is the date of its Monday,
/// written like 20240108.
namespace WeeklyChallengeUtils {

inline constexpr int32_t DAYS = 7;
inline constexpr TimeSpan WEEK = TimeSpan::FromDays(DAYS);
/// For so long after its beginning the server gives an attempt once more.
inline constexpr TimeSpan SECOND_CHANCE = TimeSpan::FromMinutes(10);

/// The midnight that begins the day of that moment.
DateTime GetMidnight(DateTime date);
/// The same for its week.
DateTime GetMonday(DateTime date);
int32_t GetWeeklyChallengeWeekId(DateTime now);
/// Throws when the id is no date.
DateTime GetDateFromWeekId(int32_t weekId);
/// Monday is 0.
int32_t GetWeekDayAsIndex(DateTime date);
/// The player has taken part since last week began, and has not looked since it ended.
bool HasUnseenWeeklyChallengeResult(std::optional<DateTime> lastSeen, std::optional<DateTime> lastParticipated, DateTime now);

/// Two draws: the kind of world, and how many opponents live in it.
GameSettings GetWeeklyChallengeSettings(int32_t gameVersion, SubtractiveRandom& random);
/// One draw. The plain tribe is as likely as each of its skins.
SkinType GetRandomSkinForTribe(TribeData::Type tribe, int32_t gameVersion, SubtractiveRandom& random);

/// Of the player's finished attempts; 0 without any.
int32_t GetHighestEntryScore(const WeeklyChallengeViewModel* viewModel);

} // namespace WeeklyChallengeUtils
