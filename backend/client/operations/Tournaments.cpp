/*
 * Lists tournaments and takes the user through signing up, confirming and leaving, and separately
 * through the matchmaking queues of tournaments. The methods return the pending answer of Call and
 * keep no state, so whether a step is allowed at that moment is not checked here. Actions on a
 * tournament and the subscriptions are logged beforehand; the lookups and the matchmaking calls
 * are not.
 */
#include "backend/client/operations/Calls.h"

PendingResponse<TournamentListViewModel> BackendAdapter::GetTournamentList(GetTournamentListBindingModel model)
{
    return Call(Operations::GetTournamentList, model);
}

// The id is sent as it is, without a binding model.
PendingResponse<TournamentViewModel> BackendAdapter::GetTournament(Guid id) { return Call(Operations::GetTournament, id); }

PendingResponse<ResponseViewModel> BackendAdapter::SubscribeToTournaments(SubscribeToTournamentsBindingModel model)
{
    LogDebug("Subscribing to tournaments");
    return Call(Operations::SubscribeToTournaments, model);
}

PendingResponse<ResponseViewModel> BackendAdapter::UnSubscribeToTournaments(UnsubscribeToTournamentsBindingModel model)
{
    LogDebug("Unsubscribing from tournaments");
    return Call(Operations::UnSubscribeToTournaments, model);
}

PendingResponse<ResponseViewModel> BackendAdapter::SignupToTournament(SignupTournamentBindingModel model)
{
    LogDebug("Signup to tournament: {0}", model.TournamentId);
    return Call(Operations::SignupToTournament, model);
}

PendingResponse<ResponseViewModel> BackendAdapter::ConfirmTournament(ConfirmTournamentBindingModel model)
{
    LogDebug("Confirm for tournament: {0}", model.TournamentId);
    return Call(Operations::ConfirmTournament, model);
}

// Leaves a tournament as such; a matchmaking queue is left with LeaveTournamentMatchmaking.
PendingResponse<ResponseViewModel> BackendAdapter::LeaveTournament(LeaveTournamentBindingModel model)
{
    LogDebug("Leaving tournament: {0}", model.TournamentId);
    return Call(Operations::LeaveTournament, model);
}

// Gives a list of the same type that GetTournamentMatchmakingInfo gives singly.
PendingResponseList<TournamentMatchmakingQueueViewModel> BackendAdapter::ListMatchmakingQueues()
{
    return Call(Operations::ListMatchmakingQueues);
}

PendingResponse<ResponseViewModel> BackendAdapter::JoinTournamentMatchmaking(JoinTournamentMatchmakingBindingModel model)
{
    return Call(Operations::JoinTournamentMatchmaking, model);
}

PendingResponse<ResponseViewModel> BackendAdapter::LeaveTournamentMatchmaking(LeaveTournamentMatchmakingBindingModel model)
{
    return Call(Operations::LeaveTournamentMatchmaking, model);
}

// Brings back only a general response, so the state of the queue has to be asked for separately.
PendingResponse<ResponseViewModel>
BackendAdapter::RespondTournamentMatchmakingOffer(RespondTournamentMatchmakingBindingModel model)
{
    return Call(Operations::RespondTournamentMatchmakingOffer, model);
}

// Takes no argument, so the caller cannot name the queue it asks about.
PendingResponse<TournamentMatchmakingQueueViewModel> BackendAdapter::GetTournamentMatchmakingInfo()
{
    return Call(Operations::GetTournamentMatchmakingInfo);
}
