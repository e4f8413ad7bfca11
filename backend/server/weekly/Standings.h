#pragma once

#include "backend/server/Call.h"

/// Who stands where in a week. Each player's best counted score has a row of its own, so no list reads an attempt or a match.
namespace Server::Standings {

/// The running week or the one before, whichever is nearer to the date. Who is signed in has looked at it by this.
WeeklyChallengeViewModel Get(Call& call, const WeeklyChallengeBindingModel& request);
WeeklyChallengeViewModel Of(Call& call, int32_t week, int32_t rows);

/// The caller's, unless there is one as high.
void Count(Call& call, int32_t week, int32_t league, int32_t score, const Guid& game);
/// The leagues, and the caller's part in them.
void AddTo(Call& call, StartViewModel& start);

} // namespace Server::Standings
