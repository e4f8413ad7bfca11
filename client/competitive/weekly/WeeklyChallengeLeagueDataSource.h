#pragma once

#include "backend/records/WeeklyChallenge.h"
#include "stage/core/Color.h"

#include <array>

/// The leagues as one view sees them: their lists of one week, and which of them is chosen. The friends' league has no place in the
/// selector; a switch shows it. Whoever asks for a league that is not there gets an empty one.
class WeeklyChallengeLeagueDataSource {
public:
    struct LeagueData {
        LeagueViewModel league{.Id = -1};
        std::vector<WeeklyChallengeHighscoreViewModel> highscore;
        int32_t index = -1; // in the selector
        int32_t participantCount = 0;
    };
    using Colors = std::array<Color, 3>;

    WeeklyChallengeLeagueDataSource() = default;
    WeeklyChallengeLeagueDataSource(const std::vector<LeagueViewModel>& leagues, const Guid& userId);

    int32_t selectedLeagueId = 0;
    bool isViewingFriendsLeague = false; // then that one counts as the selected one

    bool HasValidSetup() const { return !data.empty(); }
    /// The first one that is named stays the player's own.
    void SetMyLeagueId(int32_t id);
    int32_t GetMyLeagueId() const { return defaultSelectedLeagueId; }
    /// Leagues that the week does not mention keep their lists.
    void SetHighscoreData(const WeeklyChallengeViewModel& week);
    /// −1 without a score.
    int32_t GetMyRank(bool friendsLeague) const { return friendsLeague ? myFriendLeagueRank : myRank; }

    const LeagueData& GetLeagueDataFromLeagueId(int32_t id) const;
    const LeagueData& GetLeagueDataFromIndex(int32_t index) const;
    const LeagueData& GetFriendsLeagueData() const;
    bool HasFriendsLeagueData() const { return GetFriendsLeagueData().league.IsFriendsLeague; }
    bool IsEntryLeague(int32_t id) const { return GetLeagueDataFromLeagueId(id).league.IsEntry; }

    // ---- The selector

    std::vector<std::string> GetLeagueNames() const;
    int32_t GetIndexForLeague(int32_t id) const { return GetLeagueDataFromLeagueId(id).index; }
    int32_t GetLeagueIdAtIndex(int32_t index) const { return GetLeagueDataFromIndex(index).league.Id; }
    int32_t GetSelectedIndex() const { return GetIndexForLeague(selectedLeagueId); }
    void SetSelectedIndex(int32_t index) { selectedLeagueId = GetLeagueIdAtIndex(index); }
    void ResetSelection() { selectedLeagueId = defaultSelectedLeagueId; }
    bool IsMyLeague() const { return selectedLeagueId == defaultSelectedLeagueId; }

    const LeagueViewModel& GetSelectedLeague() const { return Selected().league; }
    const std::vector<WeeklyChallengeHighscoreViewModel>& GetHighscoreFromSelectedLeague() const { return Selected().highscore; }
    int32_t GetParticipantCountFromSelectedLeague() const { return Selected().participantCount; }
    Colors GetSelectedLeagueColors() const { return GetLeagueColors(GetSelectedLeague()); }

    /// Translated where the game knows its key.
    static std::string GetLeagueName(const LeagueViewModel& league);
    static Colors GetLeagueColors(const LeagueViewModel& league);

private:
    const LeagueData& Find(auto isWanted) const;
    const LeagueData& Selected() const;

    std::vector<LeagueData> data;
    Guid myId;
    int32_t defaultSelectedLeagueId = -1, myRank = -1, myFriendLeagueRank = -1;
};
