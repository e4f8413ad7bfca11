/*
 * Makes up the data for a weekly challenge: the leagues, a player with an avatar, and a week with
 * its attempts and highscore lists. Week builds on the other functions, as it takes one list per
 * league from Leagues and an avatar for each row from Face. Nothing is kept between calls, so each
 * caller gets a week of its own, with new ids for the entries.
 */
#pragma once

#include "backend/records/Users.h"
#include "backend/records/WeeklyChallenge.h"
#include "logic/data/TribeData.h"
#include "logic/model/bytes/Serialization.h"
#include "logic/model/players/AvatarExtensions.h"

/// Weeks as a server might tell them to somebody who is not signed in, and so has the empty id.
namespace SampleWeeks {

inline constexpr int32_t ENTRY = 1, SILVER = 3, FRIENDS = 9;

inline std::vector<LeagueViewModel> Leagues()
{
    // Filled by position, so the order of the fields in LeagueViewModel matters; what a row leaves
    // out keeps its default.
    return {{{}, ENTRY, {}, "league.name.entry", 0x0099FF, 0xFFF3DC, 0x00CC33, 0.5f, 0, false, true},
            {{}, 2, {}, "league.name.bronze", 0x8E1B4B, 0xFF9A80, 0xFF9900, 0.3f, 0.2f},
            {{}, SILVER, {}, "league.name.silver", 0x8388C8, 0xFFFFFF, 0xD4D7F2, 0.2f, 0.2f},
            {{}, 4, {}, "league.name.gold", 0xFF9900, 0xFFF3DC, 0xFFCC00, 0, 0.3f},
            {{}, FRIENDS, {}, "league.name.friends", 0xEE2E64, 0xFFF3DC, 0xF668AA, 0, 0, true}};
}

inline std::vector<uint8_t> Face(int32_t seed)
{
    return SerializationHelpers::ToByteArray(AvatarExtensions::CreateRandomState(VersionManager::AVATAR_DATA_VERSION, seed),
                                             VersionManager::GAME_VERSION);
}

inline QuennoriaUserViewModel Player() { return {.Alias = "Ada", .AvatarStateData = Face(7)}; }

/// On that day, from Monday on, with a score for each day so far: −1 is no attempt, 0 one that has not ended.
inline WeeklyChallengeViewModel Week(int32_t today, const std::vector<int32_t>& scores, int32_t league = SILVER,
                                     PromotionState fate = PromotionState::Promote)
{
    // Has to hold as many names as the longest list below has rows, which is 10.
    constexpr const char* NAMES[] = {"Marisol", "Bo",   "Ingeborg of the Long Winter", "Tarek", "Yuki", "Cy", "Noor", "Piet",
                                     "Lumi",    "Oskar"};
    const DateTime monday({2026, 12, 21, 9, 30, 0});
    // max needs at least one element, so a week without scores counts as 0; both 0 and −1 lead to
    // rank −1 below.
    const int32_t best = scores.empty() ? 0 : std::ranges::max(scores);
    WeeklyChallengeViewModel week{.CurrentServerTime = monday + TimeSpan::FromDays(today),
                                  .Week = 52,
                                  .HasPersonalData = true,
                                  .LeagueId = league,
                                  .Rank = best <= 0                         ? -1
                                          : fate == PromotionState::Promote ? 4
                                                                            : 2314,
                                  .PromotionState = fate};
    week.WeeklyChallengeTemplateMetadataViewModel = {
        {{}, "Zevarumo", static_cast<uint8_t>(TribeData::Type::Zevaru), 0, VersionManager::GAME_VERSION}};
    auto& entries = week.WeeklyChallengeEntryViewModels.emplace();
    // {9200, 12480, -1, 0} gives entries for Monday, Tuesday and Thursday, as day counts on over
    // the gap.
    for (size_t day = 0; day < scores.size(); ++day)
        if (scores[day] >= 0)
            entries.push_back(
                {{}, {}, Guid::New(), monday + TimeSpan::FromDays(double(day)), scores[day], scores[day] > 0, true});

    auto& lists = week.LeagueHighscoreViewModels.emplace();
    for (const LeagueViewModel& one : Leagues()) {
        const int32_t count = one.IsFriendsLeague ? 5 : 10;
        auto& rows =
            lists.emplace_back(LeagueHighscoreViewModel{{}, one.Id, one.IsFriendsLeague ? count : 2531}).Highscores.emplace();
        for (int32_t place = 0; place < count; ++place)
            rows.push_back(
                {{}, Guid::New(), NAMES[place], Guid::New(), uint32_t(13725 - 415 * place), Face(one.Id * 20 + place)});
        // Rank 4 is rows[3], and 13725 - 415 * 3 = 12480, so a best of 12480 fits in exactly
        // there. One outside 12065 to 12895 would break the falling order of the list.
        if (week.Rank == 4 && (one.Id == league || one.IsFriendsLeague))
            rows[3] = {{}, Guid(), "Ada", {}, uint32_t(best), Face(7)};
    }
    return week;
}

} // namespace SampleWeeks
