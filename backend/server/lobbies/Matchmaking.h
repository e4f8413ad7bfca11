#pragma once

#include "backend/server/Dispatcher.h"

/// Brings strangers together. A request joins the oldest waiting game that fits, or opens one; a game that is full gets a lobby
/// without owner.
namespace Server::Matchmaking {

MatchmakingSubmissionViewModel Submit(Call& call, const SubmitMatchmakingBindingModel& request);
MatchmakingGameSummaryViewModel Get(Call& call, int64_t id);
void Leave(Call& call, int64_t id);
void LeaveAll(Call& call);
/// Who waits for a live game has to be there.
void DropTheAbsent(Service& service, Dispatcher& dispatcher, DateTime now);

// ---- For its lobby

void FreeSeat(Call& call, int64_t id, const Guid& user);
void Close(Call& call, int64_t id);

} // namespace Server::Matchmaking
