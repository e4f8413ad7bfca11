#pragma once

#include "backend/server/Dispatcher.h"

/// Tournaments as they are announced, listed, entered and told of. How one is played out stands in Rounds.h.
namespace Server::Tournaments {

TournamentListViewModel List(Call& call, const GetTournamentListBindingModel& request);
TournamentViewModel Get(Call& call, const Guid& id);
void Subscribe(Call& call, const SubscribeToTournamentsBindingModel& request);
void Unsubscribe(Call& call, const UnsubscribeToTournamentsBindingModel& request);

void SignUp(Call& call, const Guid& id);
void Confirm(Call& call, const Guid& id);
void Leave(Call& call, const Guid& id);

// ---- For the server itself

/// Refuses when there is none that the caller may see.
const Cup& Require(Call& call, const Guid& id);

/// Why each player gets the push, where there is more to say than that something has changed.
using Reasons = std::map<Guid, TournamentUpdateReason>;
/// The one way to change a tournament: if anything is different afterwards, its entrants and subscribers hear of it.
void Change(Call& call, const Guid& id, const std::function<void(Cup&, Reasons&)>& change);

/// Makes and changes those of the file, and cancels those that it no longer has.
void Announce(Call& call, const std::vector<TournamentEntry>& entries);
void Forget(Call& call);
/// Where nobody has confirmed and the start has passed while the server was away.
void RenewMissedCheckins(Store& store, DateTime now);
void DoWhatIsDue(Service& service, Dispatcher& dispatcher, DateTime now);

} // namespace Server::Tournaments
