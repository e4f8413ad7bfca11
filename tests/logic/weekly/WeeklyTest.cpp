/*
 * Checks the weekly challenge from its calendar to the world it generates. The first tests cover
 * week ids, unseen results, the best score and the weighted list with plain values. Those built on
 * Weeks need the rules loaded first, which its constructor does. They follow the random draws one
 * by one with a second generator, and compare whole worlds by digest to show what the week id
 * decides and what the difficulty does.
 */
#include "backend/records/WeeklyChallenge.h"
#include "base/AssetFolder.h"
#include "base/SubtractiveRandom.h"
#include "logic/data/GameLogicData.h"
#include "logic/data/RulesFolder.h"
#include "logic/model/bytes/StateDigest.h"
#include "logic/weekly/DateUtil.h"
#include "logic/weekly/WeeklyChallengeUtils.h"
#include "logic/weekly/WeightedList.h"
#include "tests/support/PlayedAttempt.h"

#include <set>

namespace weekly_test {

namespace Utils = WeeklyChallengeUtils;
constexpr int32_t VERSION = VersionManager::GAME_VERSION;

// Takes a time without seconds or zone: "2024-01-10T12:00" is parsed as "2024-01-10T12:00:00Z".
DateTime At(const std::string& text) { return DateTime::Parse(text + ":00Z").value(); }

TEST(WeeklyCalendar, AWeekRunsFromMondayToSunday)
{
    const struct {
        std::string date;
        // The id is the week's Monday written as yyyymmdd, the number is the ISO week, and the day
        // counts from Monday as 0. Wednesday 2025-01-01 belongs to the Monday 2024-12-30, so it
        // has id 20241230, week 1 and day 2.
        int32_t id, number, day;
    } rows[] = {
        {"2024-01-10T12:00", 20240108, 2, 2},  {"2024-01-14T23:59", 20240108, 2, 6}, {"2024-01-15T00:00", 20240115, 3, 0},
        {"2024-12-30T00:00", 20241230, 1, 0},  {"2025-01-01T08:00", 20241230, 1, 2}, {"2020-12-31T08:00", 20201228, 53, 3},
        {"2021-01-03T08:00", 20201228, 53, 6}, {"2026-01-01T08:00", 20251229, 1, 3}, {"2027-01-01T08:00", 20261228, 53, 4}};
    for (const auto& row : rows) {
        SCOPED_TRACE(row.date);
        EXPECT_EQ(Utils::GetWeeklyChallengeWeekId(At(row.date)), row.id);
        EXPECT_EQ(DateUtil::GetIso8601WeekOfYear(At(row.date)), row.number);
        EXPECT_EQ(Utils::GetWeekDayAsIndex(At(row.date)), row.day);
    }
    EXPECT_EQ(Utils::GetDateFromWeekId(20241230).ToString(), "2024-12-30T00:00:00");
    // Zero, a negative number, 29 February in a year without one, and a thirteenth month: an id
    // that is no date throws.
    for (const int32_t id : {0, -20240108, 20230229, 20241301})
        EXPECT_THROW(Utils::GetDateFromWeekId(id), std::out_of_range) << id;
}

TEST(WeeklyCalendar, AResultIsUnseenForWhoPlayedLastWeekAndHasNotLookedSince)
{
    // Now is a Wednesday whose week began on Monday the 15th; the week before began on the 8th.
    // The first date has to lie before the 15th and the second after the start of the 8th.
    // Midnight on either Monday already gives false, and so does a missing date.
    const DateTime now = At("2024-01-17T09:00"), friday = At("2024-01-12T09:00"), tuesday = At("2024-01-09T09:00");
    EXPECT_TRUE(Utils::HasUnseenWeeklyChallengeResult(friday, tuesday, now));
    EXPECT_FALSE(Utils::HasUnseenWeeklyChallengeResult(At("2024-01-15T00:00"), tuesday, now));
    EXPECT_FALSE(Utils::HasUnseenWeeklyChallengeResult(friday, At("2024-01-08T00:00"), now));
    EXPECT_FALSE(Utils::HasUnseenWeeklyChallengeResult(std::nullopt, tuesday, now));
    EXPECT_FALSE(Utils::HasUnseenWeeklyChallengeResult(friday, std::nullopt, now));
}

TEST(WeeklyScore, OnlyTheOwnFinishedAttemptsCount)
{
    WeeklyChallengeViewModel week{.HasPersonalData = true};
    EXPECT_EQ(Utils::GetHighestEntryScore(&week), 0);
    // The 80 is the highest but not finished, so 60 wins.
    week.WeeklyChallengeEntryViewModels = {
        {{.Score = 50, .HasFinished = true}, {.Score = 80}, {.Score = 60, .HasFinished = true}}};
    EXPECT_EQ(Utils::GetHighestEntryScore(&week), 60);
    week.HasPersonalData = false;
    EXPECT_EQ(Utils::GetHighestEntryScore(&week), 0);
    EXPECT_EQ(Utils::GetHighestEntryScore(nullptr), 0);
}

TEST(WeightedList, AnItemAnswersToAsManyIndicesAsItIsHeavy)
{
    WeightedList<char> list;
    const auto all = [&] {
        std::string text;
        for (int32_t index = 0; index < list.Count(); ++index) text += list.Get(index);
        return text;
    };
    for (const auto& [item, weight] : {std::pair('a', 1), {'x', 0}, {'b', 3}, {'c', 2}}) list.Add(item, weight);
    // Neither call changes the list: x weighs nothing and answers to no index, and 6 is one past
    // the last index, as the weights 1 + 3 + 2 give the indices 0 to 5.
    list.Remove('x');
    list.RemoveAt(6);
    EXPECT_EQ(all(), "abbbcc");
    EXPECT_THAT([&] { list.Get(6); }, testing::ThrowsMessage<std::out_of_range>(testing::StrEq("Index out of range: 6")));
    // Index 3 is the last of the three b, and removing it takes the whole item with all its
    // weight.
    list.RemoveAt(3);
    EXPECT_EQ(all(), "acc");
    list.Remove('a');
    EXPECT_EQ(all(), "cc");
    list.Clear();
    EXPECT_THROW(list.Get(0), std::out_of_range);
}

struct Weeks : testing::Test {
    Weeks()
    {
        // Static, so the rules are set up once and outlive the single tests; the provider keeps a
        // pointer to them.
        static RulesFolder rules(AssetFolder() / "rules");
        QuennoriaDataManager::provider = &rules;
    }
};

TEST_F(Weeks, TheSettingsTakeTwoDrawsAndTheSkinOne)
{
    using enum MapPreset;
    // The presets spread over 13 equal draws by weight: a draw of 5 gives Continents, which holds
    // 4 to 6.
    constexpr MapPreset BY_DRAW[] = {Dryland,     Lakes,       Lakes,  Lakes,  Continents, Continents, Continents,
                                     Archipelago, Archipelago, Pangea, Pangea, Pangea,     WaterWorld};
    std::set<SkinType> worn;
    const TribeData& tribe = GameState::FindGameLogicData(VERSION).GetTribeData(TribeData::Type::Ovaro);
    for (int32_t seed = 1; seed <= 300; ++seed) {
        // Both generators start from the same seed. The twin repeats by hand the draws the code
        // should make, so one draw too many or too few sets them apart.
        SubtractiveRandom random(seed * 7919), twin(seed * 7919);
        const GameSettings settings = Utils::GetWeeklyChallengeSettings(VERSION, random);
        ASSERT_EQ(settings.mapPreset, BY_DRAW[twin.Next(13)]);
        // The preset has to be drawn first, because the bound of this second draw depends on it.
        ASSERT_EQ(settings.opponentCount,
                  twin.Next(1, settings.mapPreset == Pangea || settings.mapPreset == Continents ? 6 : 15));
        ASSERT_EQ(std::tuple(settings.MapSize(), settings.rules.TurnLimit, settings.difficulty),
                  std::tuple(14, 20, BotDifficulty::Crazy));
        worn.insert(Utils::GetRandomSkinForTribe(tribe.type(), VERSION, random));
        // Skips the one draw spent on the skin; after that both generators must go on alike.
        twin.Next();
        ASSERT_EQ(random.Next(), twin.Next());
    }
    EXPECT_EQ(worn.size(), tribe.skins.size() + 1);
}

TEST_F(Weeks, TheIdDecidesTheWorldAndTheLeagueOnlyItsOpponentsStrength)
{
    using enum TribeData::Type;
    const std::tuple<int32_t, MapPreset, int32_t, TribeData::Type, bool> rows[] = {
        {20240108, MapPreset::Continents, 2, Rodevan, false},
        {20240115, MapPreset::Lakes, 6, Ovaro, true},
        {20241230, MapPreset::Archipelago, 8, Zumedi, true}};
    for (const auto& row : rows) {
        const int32_t week = std::get<0>(row);
        GameState world = WeeklyWorld::Make(week, VERSION, BotDifficulty::Easy);
        const PlayerState& person = world.GetPlayer(WeeklyWorld::SEAT);
        // Opponents are all players but the person, hence the count less one.
        EXPECT_EQ(std::tuple(week, world.Settings.mapPreset, world.PlayerCount() - 1, person.tribe,
                             person.skinType != SkinType::Default),
                  row);

        const GameState harder = WeeklyWorld::Make(week, VERSION, BotDifficulty::Crazy);
        EXPECT_GT(harder.GetPlayer(2).handicap, world.GetPlayer(2).handicap);
        // Once the difficulty and the handicaps are carried over, the digests must agree, so
        // nothing else in the world may depend on the difficulty.
        world.Settings.difficulty = harder.Settings.difficulty;
        for (PlayerState& player : world.PlayerStates) player.handicap = harder.GetPlayer(player.Id).handicap;
        EXPECT_EQ(StateDigest(world), StateDigest(harder));
    }
}

} // namespace weekly_test
