#pragma once

#include "backend/server/Call.h"

/// Whether somebody is there, and how many games wait for them. Both are told only when they have changed.
namespace Server::Presence {

PlayerStatus StatusOf(Service& service, const Guid& account);
int32_t CountActionable(Service& service, const Guid& account);

// These send at once, so they are for outside a transaction.
void Arrive(Service& service, Connection& connection);
void TellStatus(Service& service, const Guid& account);

/// After the call.
void Recount(Call& call, std::vector<Guid> accounts);

PlayersStatusesResponse GetFriendsStatuses(Call& call);
PlayersStatusesResponse Subscribe(Call& call, const SubscribeToGameParticipantsStatusesBindingModel& request);

} // namespace Server::Presence
