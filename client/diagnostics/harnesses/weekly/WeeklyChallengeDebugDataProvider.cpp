/*
 * Builds weekly challenge data in the shape a server would send it, out of the fields read from
 * the debug data asset plus some random filler. WeekData and HighscroreDataLastWeek each assemble
 * a complete week: a number and time, the player's own entry, one highscore list per league and
 * the match to play. Both go through MakeHighscores, which hands each row to
 * ProcessHighscoreEntry, and through MakeTemplate for the match. The methods are const and keep
 * nothing between calls, so random parts such as user ids differ each time.
 */
#include "client/diagnostics/harnesses/weekly/WeeklyChallengeDebugDataProvider.h"

#include "client/diagnostics/harnesses/Samples.h"
#include "client/ui/kit/ColorUtil.h"
#include "logic/mapgen/QuenLanguage.h"
#include "logic/match/GameStateUtils.h"
#include "logic/model/bytes/Serialization.h"
#include "logic/weekly/WeeklyChallengeUtils.h"

namespace {

// Drawn anew on each call, so with a negative week the current and the last week get numbers that
// have nothing to do with each other.
int32_t AnyWeek() { return 2 + Chance::Below(51); }

/// The match of the week in which that moment lies.
WeeklyChallengeTemplateMetadataViewModel MakeTemplate(DateTime moment)
{
    constexpr int32_t VERSION = VersionManager::GAME_VERSION;
    // The second generator is seeded with the week's id, so moments in the same week get the same
    // settings, tribe and skin. The name comes from a generator of its own and takes no draws from
    // that sequence.
    SubtractiveRandom names = Samples::Random(), random(WeeklyChallengeUtils::GetWeeklyChallengeWeekId(moment));
    // Settings, tribe and skin draw from the same generator one after the other. Another order, or
    // an extra draw in between, would give the week a different match.
    const GameSettings settings = WeeklyChallengeUtils::GetWeeklyChallengeSettings(VERSION, random);
    const TribeData::Type tribe = GameStateUtils::GetRandomPickableTribe(VERSION, settings, nullptr, &random);
    const SkinType skin = WeeklyChallengeUtils::GetRandomSkinForTribe(tribe, VERSION, random);
    WeeklyChallengeTemplateMetadataViewModel match;
    match.Name = QuenLanguage::MakeGameName(false, &names);
    match.TribeType = static_cast<uint8_t>(tribe);
    match.TribeSkin = static_cast<int16_t>(skin);
    match.GameVersion = VERSION;
    return match;
}

DateTime MondayOf(int32_t week)
{
    const DateTime inFirstWeek({Clock::UtcNow().ToCalendar().year, 1, 4, 0, 0, 0}); // in every year
    // Week 1 adds nothing and week 3 adds 14 days. The Monday of week 1 can lie in the last days
    // of December, and a week of 0, which WeekData lets through, gives the Monday before it.
    return WeeklyChallengeUtils::GetMonday(inFirstWeek) + TimeSpan::FromDays(7 * (week - 1));
}

} // namespace

std::vector<LeagueViewModel> WeeklyChallengeDebugDataProvider::GetFakeLeagues() const
{
    std::vector<LeagueViewModel> made;
    for (const DebugLeague& league : leagues) {
        LeagueViewModel& model = made.emplace_back();
        model.Id = league.id;
        model.Name = league.name;
        // The new element is already counted here, so a size of 1 means the first league in the
        // data. The others get no key.
        model.LocalizationKey = made.size() == 1 ? "league.name.entry" : "";
        model.PrimaryColor = ColorUtil::ColorToInt(league.color1);
        model.SecondaryColor = ColorUtil::ColorToInt(league.color2);
        model.TertiaryColor = ColorUtil::ColorToInt(league.color3);
        model.PromotionRate = league.promotionRate;
        model.DemotionRate = league.demotionRate;
        model.IsEntry = league.entryLeague;
        model.IsFriendsLeague = league.friendsLeague;
    }
    return made;
}

WeeklyChallengeModel::StartupData WeeklyChallengeDebugDataProvider::GetDebugStartupData() const
{
    WeeklyChallengeModel::StartupData data;
    data.leagues = GetFakeLeagues();
    data.leagueId = yourLeagueId;
    return data;
}

// Makes one row and copies it into the list of its league, or into every list when no list has
// that league's id. The copies share the same random user id.
void WeeklyChallengeDebugDataProvider::ProcessHighscoreEntry(std::vector<LeagueHighscoreViewModel>& lists,
                                                             const DebugHighscoreEntry& entry) const
{
    WeeklyChallengeHighscoreViewModel row;
    row.QuennoriaUserId = Guid::New();
    row.Username = entry.name;
    row.Score = entry.score;
    row.AvatarStateData = SerializationHelpers::ToByteArray(Samples::Avatar(), VersionManager::GAME_VERSION);
    row.ReplayGameId = FallbackReplayGuid();
    // Has to be settled over all lists before the first row is added, since a single list cannot
    // tell whether another one matches.
    const bool isKnown = std::ranges::count(lists, entry.league, &LeagueHighscoreViewModel::LeagueId) > 0;
    for (LeagueHighscoreViewModel& list : lists)
        if (!isKnown || list.LeagueId == entry.league) list.Highscores->push_back(row);
}

std::vector<LeagueHighscoreViewModel>
WeeklyChallengeDebugDataProvider::MakeHighscores(const std::vector<DebugHighscoreEntry>& entries) const
{
    std::vector<LeagueHighscoreViewModel> lists;
    for (const DebugLeague& league : leagues) {
        LeagueHighscoreViewModel& list = lists.emplace_back();
        list.LeagueId = league.id;
        list.ParticipantCount = participantCount;
        // ProcessHighscoreEntry appends through this value, so it must exist first. A league
        // without entries thus has an empty list rather than none.
        list.Highscores.emplace();
    }
    // Runs once all lists are there, because an entry's league counts as unknown if its list is
    // missing. Rows keep the order of the data; nothing sorts them by score.
    for (const DebugHighscoreEntry& entry : entries) ProcessHighscoreEntry(lists, entry);
    return lists;
}

WeeklyChallengeViewModel WeeklyChallengeDebugDataProvider::WeekData() const
{
    WeeklyChallengeViewModel data;
    // A fixed week also moves the server time to that week's Monday, while a negative one keeps
    // the present time and gets a random number.
    data.CurrentServerTime = week >= 0 ? MondayOf(week) : Clock::UtcNow();
    data.Week = week >= 0 ? week : AnyWeek();
    data.HasPersonalData = hasPersonalData;
    data.PromotionState = myPromotionState;
    data.Rank = myRank;
    // The limit is the number of leagues, not their ids: with three leagues, 5 becomes 3 and -1
    // becomes 0.
    data.LeagueId = std::clamp(yourLeagueId, 0, static_cast<int32_t>(leagues.size()));
    WeeklyChallengeEntryViewModel own;
    own.QuennoriaUserId = Guid::New();
    own.QuennoriaGameDataId = FallbackReplayGuid();
    own.DateCreated = data.CurrentServerTime;
    own.Score = myScore;
    own.HasFinished = true;
    own.IsValid = isValidScore;
    data.WeeklyChallengeEntryViewModels = {{own}};
    data.LeagueHighscoreViewModels = MakeHighscores(highscoresCurrent);
    data.WeeklyChallengeTemplateMetadataViewModel = MakeTemplate(Clock::UtcNow());
    return data;
}

WeeklyChallengeViewModel WeeklyChallengeDebugDataProvider::HighscroreDataLastWeek() const
{
    WeeklyChallengeViewModel data;
    data.CurrentServerTime = Clock::UtcNow();
    // Week 5 gives 4. Week 1 has no predecessor within the year, so it gets a random number, as do
    // 0 and negative weeks.
    data.Week = week > 1 ? week - 1 : AnyWeek();
    data.HasPersonalData = true;
    // Rank and score of last week are fixed here; myRank and myScore apply to the current week
    // only.
    data.Rank = 3;
    data.LeagueId = yourLeagueId;
    WeeklyChallengeEntryViewModel own;
    own.QuennoriaGameDataId = FallbackReplayGuid();
    own.DateCreated = data.CurrentServerTime;
    own.Score = 23;
    own.HasFinished = own.HasReplay = true;
    own.IsValid = true;
    data.WeeklyChallengeEntryViewModels = {{own}};
    data.LeagueHighscoreViewModels = MakeHighscores(highscoresLastWeek);
    // Going back by WEEK changes the week id that seeds the template, so last week's match is
    // drawn from its own sequence.
    data.WeeklyChallengeTemplateMetadataViewModel = MakeTemplate(Clock::UtcNow() - WeeklyChallengeUtils::WEEK);
    return data;
}
