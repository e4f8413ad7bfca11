#pragma once

#include "backend/records/WeeklyChallenge.h"
#include "client/competitive/weekly/WeeklyChallengeModel.h"
#include "stage/core/Color.h"

/// What a server could tell of a week, made of assets/data/WeeklyChallengeDebugData.stage:
///
///     auto data = ReadData<WeeklyChallengeDebugDataProvider>("WeeklyChallengeDebugData");
///     const WeeklyChallengeViewModel week = data.WeekData();
struct WeeklyChallengeDebugDataProvider {
    struct DebugLeague {
        std::string name;
        int32_t id = 0;
        Color color1, color2, color3;
        float promotionRate = 0, demotionRate = 0;
        bool friendsLeague = false, entryLeague = false;
        FIELDS_OF(DebugLeague, name, id, color1, color2, color3, promotionRate, demotionRate, friendsLeague, entryLeague)
    };
    struct DebugHighscoreEntry {
        std::string name;
        uint32_t score = 0;
        int32_t league = 0; // where there is no such league, it is in all of them
        FIELDS_OF(DebugHighscoreEntry, name, score, league)
    };

    std::vector<DebugLeague> leagues;
    int32_t week = -1; // of this year; below 0 it is this one, under any number
    std::string fallbackReplayId = "7b1f5b0c-6a0e-4c55-9d3c-2f7d0c7c9a11";
    PromotionState myPromotionState{};
    int32_t yourLeagueId = 1, participantCount = 200, myScore = 123, myRank = 7;
    bool isValidScore = true, hasPersonalData = true;
    std::vector<DebugHighscoreEntry> highscoresCurrent, highscoresLastWeek;
    FIELDS_OF(WeeklyChallengeDebugDataProvider, leagues, week, fallbackReplayId, myPromotionState, yourLeagueId, participantCount,
              myScore, myRank, isValidScore, hasPersonalData, highscoresCurrent, highscoresLastWeek)

    Guid FallbackReplayGuid() const { return Guid::Parse(fallbackReplayId).value(); }
    std::vector<LeagueViewModel> GetFakeLeagues() const;
    WeeklyChallengeModel::StartupData GetDebugStartupData() const;
    WeeklyChallengeViewModel WeekData() const;
    WeeklyChallengeViewModel HighscroreDataLastWeek() const;

private:
    void ProcessHighscoreEntry(std::vector<LeagueHighscoreViewModel>& lists, const DebugHighscoreEntry& entry) const;
    std::vector<LeagueHighscoreViewModel> MakeHighscores(const std::vector<DebugHighscoreEntry>& entries) const;
};
