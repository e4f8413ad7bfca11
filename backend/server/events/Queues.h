#pragma once

#include "backend/server/Dispatcher.h"

/// A queue makes a small tournament whenever enough people wait and all of them accept its offer.
namespace Server::Queues {

std::vector<TournamentMatchmakingQueueViewModel> List(Call& call);
/// The one in which the caller takes part, else the first.
TournamentMatchmakingQueueViewModel GetOwn(Call& call);

void Join(Call& call, const Guid& id);
void Leave(Call& call, const Guid& id);
void Respond(Call& call, const RespondTournamentMatchmakingBindingModel& request);

// ---- For the server itself

/// Refuses when there is no queue that the caller may see. Null when the caller takes no part in it.
const Seeker* FindCaller(Call& call, const Guid& id);
void Announce(Call& call, const std::vector<QueueEntry>& entries);
/// Whose part in this tournament of a queue is over may queue again.
void ReleaseWhoIsThrough(Call& call, const Cup& cup);
void Forget(Call& call);
/// Closes, lets offers run out, and drops who waits without being there.
void DoWhatIsDue(Service& service, Dispatcher& dispatcher, DateTime now);
/// Gives every offer all its time again.
void RenewOffers(Store& store, DateTime now);

} // namespace Server::Queues
