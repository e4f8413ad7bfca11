#pragma once

#include "backend/server/Call.h"

/// One attempt a day at the week's world. It is played on the player's device, and comes back as its commands. It is none of the
/// store's matches, so it is in no list and changes no rating; but once it has ended it can be watched like one.
namespace Server::Attempts {

struct Attempt {
    Guid game, account;
    int32_t week, league;
    DateTime created;
    std::string alias; // under which it was begun
    bool hasFinished, hasReplay;
};

std::optional<Attempt> Find(Call& call, const Guid& game);
std::vector<WeeklyChallengeEntryViewModel> OfCaller(Call& call, int32_t week);

/// For a while asking again gives the same one, so an answer that was lost costs no day.
WeeklyChallengeStartViewModel Start(Call& call);
/// Answers with the running week.
WeeklyChallengeViewModel Upload(Call& call, const UploadWeeklyChallengeGameBindingModel& request);

// Of a match, or of an attempt that has its replay.
GameViewModel GetGame(Call& call, const Guid& game);
GameSummaryViewModel GetSummary(Call& call, const Guid& game);

/// All that the caller has played.
void Forget(Call& call);

} // namespace Server::Attempts
