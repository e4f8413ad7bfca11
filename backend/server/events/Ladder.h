#pragma once

#include "backend/server/Call.h"

/// The ladder counts wins for a season. Seasons follow each other without a gap, and each is known by the moment it begins.
namespace Server::Ladder {

RecurringLadderViewModel GetSeasons(Call& call);
LadderViewModel GetDetails(Call& call, const Guid& id);
LadderPlacementsViewModel GetPlacements(Call& call, const Guid& id);
LadderMatchesViewModel GetMatches(Call& call, const GetLadderMatchesBindingModel& request);
void Join(Call& call, const JoinLadderBindingModel& request);

/// The first three of the season before the running one, as far as anybody played. It has left the game's own lists.
std::vector<Climber> FindLastWinners(Store& store, DateTime now);

// ---- For the matchmaking

/// Whether it is the ladder's own wish. Only who has joined the running season may have it.
bool IsAskedFor(Call& call, const SubmitMatchmakingBindingModel& request);
/// The match counts for the season that runs now, if there is one.
void Enter(Call& call, Match& match);
void Count(Call& call, const Match& match, const Guid& winner);

} // namespace Server::Ladder
