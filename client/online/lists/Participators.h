#pragma once

#include "backend/records/Games.h"

#include <algorithm>

/// In a lobby, the summary of a match or a search for one. Null for who is not there.
template<class T> const ParticipatorViewModel* FindParticipatorIn(const T& gathering, const Guid& userId)
{
    if (!gathering.Participators) return nullptr;
    const auto found = std::ranges::find(*gathering.Participators, userId, &ParticipatorViewModel::UserId);
    return found == gathering.Participators->end() ? nullptr : &*found;
}
