#pragma once

#include "base/Clock.h"
#include "base/Guid.h"

#include <vector>

/// Lobbies and matches by the day on which they were made. One without a date is as new as now.
namespace Newest {

/// Below 0 when a is the newer one.
template<class T> int32_t Compare(const T& a, const T& b, DateTime now)
{
    const DateTime first = a.DateCreated.value_or(now), second = b.DateCreated.value_or(now);
    return (first < second) - (first > second);
}

template<class T> const T* OfTournament(const std::vector<T>& all, const Guid& tournamentId)
{
    const DateTime now = Clock::ServerNow();
    const T* newest = nullptr;
    for (const T& one : all)
        if (one.GameContext && one.GameContext->ExternalTournamentId == tournamentId &&
            (!newest || Compare(one, *newest, now) < 0))
            newest = &one;
    return newest;
}

} // namespace Newest
