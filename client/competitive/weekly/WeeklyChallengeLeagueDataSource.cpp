/*
 * Keeps one row for each league and finds it by id, by its place in the selector or as the
 * friends' league. The constructor lays down the rows, and SetHighscoreData later fills in their
 * lists and works out both ranks. The look-ups all go through Find and give references into the
 * rows, or to one shared empty row, so callers need no test for null.
 */
#include "client/competitive/weekly/WeeklyChallengeLeagueDataSource.h"

#include "client/ui/kit/ColorUtil.h"
#include "client/ui/text/Localization.h"
#include "client/ui/text/RichTextExtension.h"

WeeklyChallengeLeagueDataSource::WeeklyChallengeLeagueDataSource(const std::vector<LeagueViewModel>& leagues, const Guid& userId)
    : myId(userId)
{
    // The friends' league takes no number from the others: a league, the friends' and another
    // league get 0, −1 and 1.
    for (int32_t shown = 0; const LeagueViewModel& league : leagues)
        data.push_back({.league = league, .index = league.IsFriendsLeague ? -1 : shown++});
}

void WeeklyChallengeLeagueDataSource::SetMyLeagueId(int32_t id)
{
    selectedLeagueId = id;
    // −1 stands for "not named yet". After calls with 4 and then 7, 7 is selected and
    // ResetSelection goes back to 4.
    if (defaultSelectedLeagueId == -1) defaultSelectedLeagueId = id;
}

void WeeklyChallengeLeagueDataSource::SetHighscoreData(const WeeklyChallengeViewModel& week)
{
    // Both ranks are set before the early return, so those of an earlier week do not outlive it.
    myRank = week.HasPersonalData ? week.Rank : -1;
    myFriendLeagueRank = -1;
    if (!week.LeagueHighscoreViewModels) return;
    for (const LeagueHighscoreViewModel& list : *week.LeagueHighscoreViewModels) {
        const auto known = std::ranges::find_if(data, [&](const LeagueData& one) { return one.league.Id == list.LeagueId; });
        if (known == data.end()) continue;
        // A league that is mentioned without a list loses its old one.
        known->highscore = list.Highscores.value_or(std::vector<WeeklyChallengeHighscoreViewModel>());
        known->participantCount = list.ParticipantCount;
        const auto own = std::ranges::find(known->highscore, myId, &WeeklyChallengeHighscoreViewModel::QuennoriaUserId);
        // The rank is the place in the list, so it relies on the order in which the entries come:
        // offset 2 gives rank 3.
        if (known->league.IsFriendsLeague && own != known->highscore.end())
            myFriendLeagueRank = static_cast<int32_t>(own - known->highscore.begin()) + 1;
    }
}

const WeeklyChallengeLeagueDataSource::LeagueData& WeeklyChallengeLeagueDataSource::Find(auto isWanted) const
{
    // Static, because it is returned by reference. Its id and index are both −1.
    static const LeagueData EMPTY_DATA;
    const auto found = std::ranges::find_if(data, isWanted);
    return found == data.end() ? EMPTY_DATA : *found;
}

const WeeklyChallengeLeagueDataSource::LeagueData& WeeklyChallengeLeagueDataSource::GetLeagueDataFromLeagueId(int32_t id) const
{
    return Find([id](const LeagueData& one) { return one.league.Id == id; });
}

const WeeklyChallengeLeagueDataSource::LeagueData& WeeklyChallengeLeagueDataSource::GetLeagueDataFromIndex(int32_t index) const
{
    return Find([index](const LeagueData& one) { return one.index == index; });
}

const WeeklyChallengeLeagueDataSource::LeagueData& WeeklyChallengeLeagueDataSource::GetFriendsLeagueData() const
{
    return Find([](const LeagueData& one) { return one.league.IsFriendsLeague; });
}

const WeeklyChallengeLeagueDataSource::LeagueData& WeeklyChallengeLeagueDataSource::Selected() const
{
    return isViewingFriendsLeague ? GetFriendsLeagueData() : GetLeagueDataFromLeagueId(selectedLeagueId);
}

std::vector<std::string> WeeklyChallengeLeagueDataSource::GetLeagueNames() const
{
    std::vector<std::string> names;
    // Rows are numbered in this same order, so a name's place in the result equals its row's
    // index.
    for (const LeagueData& one : data)
        if (one.index >= 0) names.push_back(GetLeagueName(one.league));
    return names;
}

std::string WeeklyChallengeLeagueDataSource::GetLeagueName(const LeagueViewModel& league)
{
    const std::string key = league.LocalizationKey.value_or("");
    // The league's own name goes through Plain; the translated text does not.
    return Localization::HaveKey(key) ? Localization::Get(key) : RichTextExtension::Plain(league.Name.value_or(""));
}

WeeklyChallengeLeagueDataSource::Colors WeeklyChallengeLeagueDataSource::GetLeagueColors(const LeagueViewModel& league)
{
    using ColorUtil::ColorFromInt;
    return {ColorFromInt(league.PrimaryColor), ColorFromInt(league.SecondaryColor), ColorFromInt(league.TertiaryColor)};
}
