#pragma once

#include "backend/server/Dispatcher.h"

/// The older way to a match, without a lobby: it is there from the start, in the state LegacyLobby. Friends are invited, accept, and
/// pick their tribes in turn; then the owner starts it.
namespace Server::Gatherings {

GameViewModel Create(Call& call, const CreateGameBindingModel& request);
void Respond(Call& call, const RespondToInvitationBindingModel& request);
void PickTribe(Call& call, const PickTribeBindingModel& request);
void Start(Call& call, const Guid& game);

void LeaveAll(Call& call);
void Expire(Service& service, Dispatcher& dispatcher, DateTime now);

} // namespace Server::Gatherings
