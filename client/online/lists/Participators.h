#pragma once

#include "backend/records/Games.h"
#include "backend/records/Users.h"

#include <algorithm>

/// In a lobby, the summary of a match or a search for one. Null for who is not there.
template<class T> const ParticipatorViewModel* FindParticipatorIn(const T& gathering, const Guid& userId)
{
    if (!gathering.Participators) return nullptr;
    const auto found = std::ranges::find(*gathering.Participators, userId, &ParticipatorViewModel::UserId);
    return found == gathering.Participators->end() ? nullptr : &*found;
}

/// Gives their seat the name and face that they have now. True when it had others.
template<class T> bool FollowUserIn(T& gathering, const QuennoriaUserViewModel& user)
{
    if (!gathering.Participators) return false;
    for (ParticipatorViewModel& seat : *gathering.Participators) {
        if (seat.UserId != user.QuennoriaId || (seat.Name == user.Alias && seat.AvatarStateData == user.AvatarStateData))
            continue;
        seat.Name = user.Alias;
        seat.AvatarStateData = user.AvatarStateData;
        return true;
    }
    return false;
}
