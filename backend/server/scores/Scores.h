#pragma once

#include "backend/server/Call.h"

/// What players achieve alone, and what the start screen shows.
namespace Server::Scores {

/// Counts the score that the match's commands give, not the one that was sent.
void UploadHighscore(Call& call, const UploadHighscoresBindingModel& request);
std::vector<HighscoreViewModel> GetHighscores(Call& call, const TribeHighscoresBindingModel& request);

// Of these the higher value is kept, field by field.
void UploadTribeRatings(Call& call, const UploadTribeRatingBindingModel& request);
void UploadGameCount(Call& call, const UploadNumSingleplayerGamesBindingModel& request);
TribeRatingsViewModel GetTribeRatings(Call& call);
void ClearTribeRatings(Call& call);

NewsObject GetNews(Call& call, const GetNewsBindingModel& request);
VersioningViewModel GetVersioning(Call& call, const VersioningBindingModel& request);
StartViewModel GetStartScreen(Call& call, const StartBindingModel& request);

} // namespace Server::Scores
