#pragma once

#include "backend/server/Dispatcher.h"

/// Brings strangers together. A request joins the oldest waiting game that fits, or opens one; a game that is full gets a lobby
/// without owner. Where too few accept, it matches them anew, and nobody waits long for somebody who is silent.
namespace Server::Matchmaking {

MatchmakingSubmissionViewModel Submit(Call& call, const SubmitMatchmakingBindingModel& request);
MatchmakingGameSummaryViewModel Get(Call& call, int64_t id);
void Leave(Call& call, int64_t id);
void LeaveAll(Call& call);

/// Gives up on who is not there or does not answer.
void DoWhatIsDue(Service& service, Dispatcher& dispatcher, DateTime now);
/// Once, at the start: nobody has missed a call because the server was away, and those whom an older server has left waiting side by
/// side are matched.
void Resume(Service& service, Dispatcher& dispatcher, DateTime now);

// ---- For its lobby

void FreeSeat(Call& call, int64_t id, const Guid& user);
void Close(Call& call, int64_t id);

} // namespace Server::Matchmaking
