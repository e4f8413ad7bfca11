#pragma once

#include "backend/records/TournamentQueues.h"

/// The player's own part in a tournament; a record that says nothing of it means none.
inline TournamentPersonalViewModel StandingIn(const TournamentViewModel& tournament)
{
    return tournament.PersonalViewModel.value_or(TournamentPersonalViewModel::None());
}

/// Null without one.
inline const TournamentMatchmakingOffer* OfferOf(const TournamentMatchmakingQueueViewModel& queue)
{
    return queue.OwnParticipation && queue.OwnParticipation->Offer ? &*queue.OwnParticipation->Offer : nullptr;
}

/// The one that has come of the player's offer.
inline std::optional<Guid> TournamentOf(const TournamentMatchmakingQueueViewModel& queue)
{
    return OfferOf(queue) ? OfferOf(queue)->TournamentId : std::nullopt;
}

/// None while the player does not wait.
inline std::optional<DateTime> QueueingSince(const TournamentMatchmakingQueueViewModel& queue)
{
    return queue.OwnParticipation && queue.OwnParticipation->Queueing ? queue.OwnParticipation->JoinedAt : std::nullopt;
}

/// Called off, or in a state that players are not meant to see.
inline bool IsCalledOff(TournamentState state)
{
    using enum TournamentState;
    return state == Unknown || state == Unpublished || (state >= Cancelling && state <= Closed);
}
