/*
 * Works out the dates and the random settings of the weekly challenge. The calendar part rests on
 * GetMonday, from which the week id and the question of unseen results follow. The random part
 * takes its numbers from the generator it is given, so the same generator state and version give
 * the same settings, provided that the number and order of draws stay as they are.
 */
#include "logic/weekly/WeeklyChallengeUtils.h"

#include "backend/records/DateTimeExtensions.h"
#include "backend/records/MapSize.h"
#include "backend/records/WeeklyChallenge.h"
#include "logic/data/GameLogicData.h"
#include "logic/mapgen/RandomGeneratorUtils.h"
#include "logic/match/GameStateUtils.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/weekly/WeightedList.h"

#include <chrono>

namespace WeeklyChallengeUtils {

// Takes the date's own weekday as the first day of the week, so the week's start is the start of
// that day.
DateTime GetMidnight(DateTime date) { return DateTimeExtensions::StartOfWeek(date, date.DayOfWeek()); }
DateTime GetMonday(DateTime date) { return DateTimeExtensions::StartOfWeek(date, 1); }

int32_t GetWeeklyChallengeWeekId(DateTime now)
{
    const DateTime::Calendar monday = GetMonday(now).ToCalendar();
    // Wednesday 17 January 2024 belongs to Monday the 15th and gives 20240115.
    return monday.year * 10000 + monday.month * 100 + monday.day;
}

DateTime GetDateFromWeekId(int32_t weekId)
{
    const DateTime::Calendar date{weekId / 10000, weekId % 10000 / 100, weekId % 100, 0, 0, 0};
    // Checked before the date is built: 20240230 splits into 2024, 2 and 30 and throws. Whether
    // the day is a Monday is not asked.
    if (date.year < 1 || date.year > 9999 || !(std::chrono::year(date.year) / date.month / date.day).ok())
        throw std::out_of_range(Format("The week {0} has no date", weekId));
    return DateTime(date, DateTime::Zone::Unknown);
}

// DayOfWeek counts from Sunday as 0, which becomes 6 here. Adding DAYS keeps the sum from going
// below zero.
int32_t GetWeekDayAsIndex(DateTime date) { return (date.DayOfWeek() + DAYS - 1) % DAYS; }

bool HasUnseenWeeklyChallengeResult(std::optional<DateTime> lastSeen, std::optional<DateTime> lastParticipated, DateTime now)
{
    const DateTime monday = GetMonday(now);
    // Both moments must be known. On 17 January 2024 the last look must lie before the 15th and
    // the last attempt after the beginning of the 8th.
    return lastSeen && lastParticipated && monday > *lastSeen && monday - WEEK < *lastParticipated;
}

static MapPreset DrawPreset(SubtractiveRandom& random)
{
    using enum MapPreset;
    WeightedList<MapPreset> presets;
    // The order matters as well as the weights, since the drawn number picks by position: moving
    // an entry would change the world for the same draw.
    for (const auto& [preset, weight] :
         {std::pair(Dryland, 1), {Lakes, 3}, {Continents, 3}, {Archipelago, 2}, {Pangea, 3}, {WaterWorld, 1}})
        presets.Add(preset, weight);
    return presets.Get(RandomGeneratorUtils::Range(random, 0, presets.Count()));
}

GameSettings GetWeeklyChallengeSettings(int32_t gameVersion, SubtractiveRandom& random)
{
    const int32_t tribes = GameStateUtils::GetMaxPlayers(gameVersion);
    GameSettings settings;
    settings.gameType = GameType::WeeklyChallenge;
    settings.SetBaseGameMode(GameMode::Perfection);
    settings.rules.TurnLimit = 20;
    settings.difficulty = BotDifficulty::Crazy;
    // Must be drawn before the opponents, because the room on the map depends on the preset.
    settings.mapPreset = DrawPreset(random);
    settings.mapSize = MapSizeExtensions::ToMapWidth(MapSize::Small);
    const int32_t room = MapDataExtensions::GetMaximumOpponentCountForMapSize(settings.mapSize, settings.mapPreset);
    // The upper bound is never drawn itself: if the smaller of the two is 9, there are 1 to 8
    // opponents.
    settings.opponentCount = RandomGeneratorUtils::Range(random, 1, std::min(room, tribes));
    return settings;
}

SkinType GetRandomSkinForTribe(TribeData::Type tribe, int32_t gameVersion, SubtractiveRandom& random)
{
    const std::vector<SkinType>& skins = GameState::FindGameLogicData(gameVersion).GetTribeData(tribe).skins;
    // One number more than there are skins: with two skins 0 and 1 pick a skin, and 2 means the
    // default.
    const auto drawn = static_cast<size_t>(RandomGeneratorUtils::Range(random, 0, static_cast<int32_t>(skins.size()) + 1));
    return drawn < skins.size() ? skins[drawn] : SkinType::Default;
}

int32_t GetHighestEntryScore(const WeeklyChallengeViewModel* viewModel)
{
    int32_t highest = 0;
    // Without a view model, personal data or a list of entries the result stays 0. Unfinished
    // attempts are skipped, however high their score.
    if (viewModel && viewModel->HasPersonalData && viewModel->WeeklyChallengeEntryViewModels)
        for (const WeeklyChallengeEntryViewModel& entry : *viewModel->WeeklyChallengeEntryViewModels)
            if (entry.HasFinished) highest = std::max(highest, entry.Score);
    return highest;
}

} // namespace WeeklyChallengeUtils
