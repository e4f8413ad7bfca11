#pragma once

#include "backend/server/Call.h"

/// Who may do what. Each of these refuses the call unless the caller is what its name says; OperationTable.cpp has which operation
/// asks for which.
namespace Server::Access {

void HasSeat(Call& call, const Guid& game);
void KnowsOfMatch(Call& call, const Guid& game);
void AfterTheEnd(Call& call, const Guid& game);
/// A match after its end. An attempt of the weekly challenge too, but that of another only after its week.
void MayWatch(Call& call, const Guid& game);
void HasSeatOrMayWatch(Call& call, const Guid& game);
void OfAllSummaries(Call& call, const SubscribeToGameSummariesBindingModel& request);
void OfStatuses(Call& call, const SubscribeToGameParticipantsStatusesBindingModel& request);
/// Or repeats a command of its own.
void IsOnTheMove(Call& call, const SendCommandBindingModel& request);
void StillPlays(Call& call, const Guid& game);
void MaySkip(Call& call, const SkipTurnBindingModel& request);
void MayKick(Call& call, const KickBindingModel& request);
void MayRemind(Call& call, const RemindPlayerBindingModel& request);
void HasFinished(Call& call, const Guid& game);

void SeesLobby(Call& call, const Guid& lobby);
void SeesAllLobbies(Call& call, const SubscribeToLobbyBindingModel& request);
void TakesPartInLobby(Call& call, const Guid& lobby);
void OwnsLobby(Call& call, const Guid& lobby);
void MayStartLobby(Call& call, const Guid& lobby);
void IsInSearch(Call& call, int64_t search);

void IsInGathering(Call& call, const Guid& game);
void OwnsGathering(Call& call, const Guid& game);

void OwnsAttempt(Call& call, const Guid& game);

void HasPass(Call& call);
void HasSignedUp(Call& call, const Guid& tournament);
void WaitsInQueue(Call& call, const Guid& queue);
void HasOffer(Call& call, const Guid& queue);

void WasAsked(Call& call, const FriendRequestBindingModel& request);

} // namespace Server::Access
