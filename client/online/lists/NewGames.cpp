/*
 * Asks the server for a lobby or for opponents, and copes with a request whose answer got lost. A
 * ConnectionError leaves a mark in the variables below, and the next call reads it: it first lists
 * what the server has, and sends a new request only if the lost one is not the answer. A lobby
 * then goes to LobbyManager and a recovered search to RemoteGameDataManager, while the answer to a
 * fresh search goes to the caller alone.
 */
#include "client/online/lists/NewGames.h"

#include "client/core/GameManager.h"
#include "client/online/connection/QuennoriaBackendAdapter.h"
#include "client/online/lists/LobbyManager.h"
#include "client/online/lists/RemoteGameDataManager.h"
#include "client/online/signin/AccountManager.h"
#include "logic/model/GameSettings.h"
#include "logic/model/support/ArrayExtensions.h"

#include <set>

namespace {

using Searches = std::vector<MatchmakingGameSummaryViewModel>;

bool isCreatingLobby = false, isFindingOpponents = false;
// Follows the error code of the last response in CreateLobby, so a lookup that itself meets a
// ConnectionError leaves it set for the next try.
bool hasUnansweredLobby = false;

/// One that had no answer, and the searches that there were before it.
struct LostRequest {
    SubmitMatchmakingBindingModel wish;
    std::vector<int64_t> searchesBefore;
};
// Set when a submission ends in a ConnectionError. It outlives a failed listing, so that the next
// try can still look for the search.
std::optional<LostRequest> lostRequest;

QuennoriaBackendAdapter& TheServer() { return QuennoriaBackendAdapter::Instance(); }

/// The same outcome, without the data.
template<class T> ServerResponse<T> AsAnswerOf(const auto& listing)
{
    ServerResponse<T> answer(listing.ErrorCode, listing.ErrorMessage, listing.InnerMessage);
    // Data stays empty. With Success set, that means the server was asked and had nothing that
    // fits.
    answer.Success = listing.Success;
    return answer;
}

/// Whoever was invited, whatever they have answered.
bool HasGuestsOf(const CreateLobbyBindingModel& wish, const LobbyGameViewModel& lobby)
{
    // The owner is put in both sets, so it makes no difference whether the server lists them among
    // the participators.
    std::set<Guid> wished{lobby.OwnerId}, there{lobby.OwnerId};
    std::vector<int32_t> bots;
    // Computer players are compared by difficulty, people by id. A guest with neither AutoPlay nor
    // a UserId is passed over, and a person invited twice counts once.
    for (const PlayerBindingModel& guest : wish.Invitations.value_or(std::vector<PlayerBindingModel>()))
        if (guest.AutoPlay.value_or(false))
            bots.push_back(static_cast<int32_t>(GameSettings::DifficultyFromHandicap(guest.Handicap)));
        else if (guest.UserId)
            wished.insert(*guest.UserId);
    for (const ParticipatorViewModel& guest : lobby.Participators.value_or(std::vector<ParticipatorViewModel>()))
        there.insert(guest.UserId);
    // People match in any order, but bots must have the same order: 1 then 2 is not 2 then 1.
    return wished == there && bots == lobby.Bots.value_or(std::vector<int32_t>());
}

/// The name is drawn for each match.
bool IsWhatWasWished(const LobbyGameViewModel& lobby, const CreateLobbyBindingModel& wish)
{
    return lobby.OwnerId == AccountManager::PlayerAccountId() && lobby.Name == wish.GameName && lobby.MapSize == wish.MapSize &&
           lobby.MapPreset == wish.MapPreset && lobby.GameMode == wish.GameMode && lobby.ScoreLimit == wish.ScoreLimit &&
           lobby.IsPersistent == wish.IsPersistent && lobby.TimeLimit == wish.TimeLimit &&
           lobby.DisabledTribes == wish.DisabledTribes && HasGuestsOf(wish, lobby);
}

/// What was left open, the server or an opponent has chosen since.
bool IsWhatWasWished(const MatchmakingGameSummaryViewModel& search, const SubmitMatchmakingBindingModel& wish)
{
    // A wish of 0 or below was left open and fits whatever was chosen. A wish of 2 fits only 2.
    const auto fits = [](auto wished, auto chosen) { return static_cast<int32_t>(wished) <= 0 || wished == chosen; };
    return fits(wish.MapSize, search.MapSize) && fits(wish.MapPreset, search.MapPreset) &&
           fits(wish.OpponentCount, search.OpponentCount) && fits(wish.GameMode, search.GameMode);
}

/// Without data when there is none.
Task<ServerResponse<LobbyGameViewModel>> FindLobby(GameManager&, CreateLobbyBindingModel wish)
{
    const ServerResponse<GetLobbyInvitationsViewModel> listing = co_await TheServer().GetLobbiesInvitations();
    auto found = AsAnswerOf<LobbyGameViewModel>(listing);
    // If several lobbies fit, the last one listed is taken.
    if (listing.Data && listing.Data->Lobbies)
        for (const LobbyGameViewModel& lobby : *listing.Data->Lobbies)
            if (IsWhatWasWished(lobby, wish)) found.Data = lobby;
    // Carries the listing's own outcome: after a success CreateLobby may make a new lobby, after a
    // failure it must not.
    if (!found.Data) co_return found;
    const RespondToLobbyInvitation choice{found.Data->Id, true, wish.OwnerTribe, wish.OwnerTribeSkin}; // it may be another tribe
    const ServerResponse<LobbyGameViewModel> chosen = co_await TheServer().RespondToLobbyInvitation(choice);
    // If the tribe could not be sent, the lobby as listed is still the answer, for it does exist.
    co_return chosen.Success ? chosen : found;
}

std::vector<int64_t> IdsOf(const Searches& searches)
{
    std::vector<int64_t> ids;
    for (const MatchmakingGameSummaryViewModel& search : searches) ids.push_back(search.Id);
    return ids;
}

/// What has come of the lost request; null when it has not arrived.
const MatchmakingGameSummaryViewModel* FindLost(const Searches& searches)
{
    // Only a search that was not there before the lost request can have come from it. With 4 and 7
    // before and 4, 7 and 9 now, only 9 is compared with the wish.
    const auto isIt = [](const MatchmakingGameSummaryViewModel& search) {
        return !ArrayExtensions::Contains(lostRequest->searchesBefore, search.Id) && IsWhatWasWished(search, lostRequest->wish);
    };
    // The lambda reads lostRequest without a check, so it may run only when there is one. The
    // result points into the caller's vector.
    const auto found = lostRequest ? std::ranges::find_if(searches, isIt) : searches.end();
    return found == searches.end() ? nullptr : &*found;
}

// Builds the answer that a submission would have given, and puts the search in the list. It still
// waits for opponents as long as it has no lobby.
ServerResponse<MatchmakingSubmissionViewModel> AnswerWith(const MatchmakingGameSummaryViewModel& search)
{
    GameManager::GetRemoteGameDataManager().AddOrUpdateGameSummary(search);
    const MatchmakingSubmissionViewModel found{
        .GameName = search.Name, .IsWaitingForOpponents = !search.LobbyId, .MatchmakingGameSummaryViewModel = search};
    return ServerResponse<MatchmakingSubmissionViewModel>(found);
}

Task<ServerResponse<MatchmakingSubmissionViewModel>> Submit(GameManager&, SubmitMatchmakingBindingModel wish)
{
    RemoteGameDataManager& games = GameManager::GetRemoteGameDataManager();
    std::vector<int64_t> before;
    // With nothing lost and the list known, the cached ids will do and no extra request is made.
    if (!lostRequest && games.HasListed())
        before = IdsOf(co_await games.GetMatchMakingGameSummaryViewModels(false));
    else { // or an older search would later pass for this one
        const ServerResponse<GameListingViewModel> listing = co_await TheServer().GetGameListingsV3();
        // Nothing is submitted without the listing, and lostRequest stays, so the next try begins
        // with the same question.
        if (!listing.Success) co_return AsAnswerOf<MatchmakingSubmissionViewModel>(listing);
        const Searches searches = listing.Data ? listing.Data->matchmakingGameSummaries.value_or(Searches()) : Searches();
        before = IdsOf(searches);
        const MatchmakingGameSummaryViewModel* const lost = FindLost(searches);
        // The same wish again: the search that did arrive is the answer, and a second one would
        // double it.
        if (lost && HaveEqualFields(lostRequest->wish, wish)) {
            lostRequest.reset();
            co_return AnswerWith(*lost);
        }
        if (lost && !lost->LobbyId) { // or it would find somebody for a match that is no longer wished for
            const ServerResponse<ResponseViewModel> left = co_await TheServer().LeaveMatchmakingGame(lost->Id);
            // Without an answer it may still be running, so no new search is added to it. Any
            // other refusal does not hold up the new one.
            if (left.ErrorCode == ErrorCode::ConnectionError) co_return AsAnswerOf<MatchmakingSubmissionViewModel>(left);
        }
    }
    const ServerResponse<MatchmakingSubmissionViewModel> response = co_await TheServer().SubmitMatchmakingRequest(wish);
    lostRequest.reset();
    // The ids were taken before the submission, so if it did arrive, its search will be missing
    // from them and can be told apart.
    if (response.ErrorCode == ErrorCode::ConnectionError) lostRequest = {wish, before};
    co_return response;
}

} // namespace

bool NewGames::IsCreatingLobby() { return isCreatingLobby; }
bool NewGames::IsFindingOpponents() { return isFindingOpponents; }

Task<ServerResponse<LobbyGameViewModel>> NewGames::CreateLobby(GameManager& manager, CreateLobbyBindingModel wish)
{
    isCreatingLobby = true;
    Token underWay([] { isCreatingLobby = false; });
    ServerResponse<LobbyGameViewModel> response;
    if (hasUnansweredLobby) response = co_await FindLobby(manager, wish);
    // A lookup that failed is returned as it is. Creating a lobby then could leave the player with
    // two.
    if (!hasUnansweredLobby || (response.Success && !response.Data)) response = co_await TheServer().CreateLobby(wish);
    hasUnansweredLobby = response.ErrorCode == ErrorCode::ConnectionError;
    if (response.Success && response.Data) GameManager::GetLobbyManager().AddOrUpdateLobby(*response.Data);
    underWay.End(); // before whoever waits goes on
    co_return response;
}

Task<ServerResponse<MatchmakingSubmissionViewModel>> NewGames::FindOpponents(GameManager& manager,
                                                                             SubmitMatchmakingBindingModel wish)
{
    // Stays set through the whole of Submit, with its listing and the leaving of an older search,
    // not just the submission.
    isFindingOpponents = true;
    Token underWay([] { isFindingOpponents = false; });
    const auto submitting = Submit(manager, std::move(wish));
    const ServerResponse<MatchmakingSubmissionViewModel> response = co_await submitting;
    underWay.End(); // before whoever waits goes on
    co_return response;
}
