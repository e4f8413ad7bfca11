#include "client/online/lists/NewGames.h"

#include "client/core/GameManager.h"
#include "client/online/connection/QuennoriaBackendAdapter.h"
#include "client/online/lists/LobbyManager.h"
#include "client/online/lists/RemoteGameDataManager.h"
#include "client/online/signin/AccountManager.h"
#include "logic/model/support/ArrayExtensions.h"

namespace {

using Searches = std::vector<MatchmakingGameSummaryViewModel>;

bool isCreatingLobby = false, isFindingOpponents = false;
bool hasUnansweredLobby = false;
std::optional<std::vector<int64_t>> searchesBefore; // a request that had no answer

QuennoriaBackendAdapter& TheServer() { return QuennoriaBackendAdapter::Instance(); }

/// The same outcome, without the data.
template<class T> ServerResponse<T> AsAnswerOf(const auto& listing)
{
    ServerResponse<T> answer(listing.ErrorCode, listing.ErrorMessage, listing.InnerMessage);
    answer.Success = listing.Success;
    return answer;
}

/// The name is drawn for each match.
bool IsWhatWasWished(const LobbyGameViewModel& lobby, const CreateLobbyBindingModel& wish)
{
    return lobby.OwnerId == AccountManager::PlayerAccountId() && lobby.Name == wish.GameName && lobby.MapSize == wish.MapSize &&
           lobby.MapPreset == wish.MapPreset && lobby.GameMode == wish.GameMode && lobby.ScoreLimit == wish.ScoreLimit &&
           lobby.IsPersistent == wish.IsPersistent;
}

/// What was left open, the server or an opponent has chosen since.
bool IsWhatWasWished(const MatchmakingGameSummaryViewModel& search, const SubmitMatchmakingBindingModel& wish)
{
    const auto fits = [](auto wished, auto chosen) { return static_cast<int32_t>(wished) <= 0 || wished == chosen; };
    return fits(wish.MapSize, search.MapSize) && fits(wish.MapPreset, search.MapPreset) &&
           fits(wish.OpponentCount, search.OpponentCount) && fits(wish.GameMode, search.GameMode);
}

/// Without data when there is none.
Task<ServerResponse<LobbyGameViewModel>> FindLobby(GameManager&, CreateLobbyBindingModel wish)
{
    const ServerResponse<GetLobbyInvitationsViewModel> listing = co_await TheServer().GetLobbiesInvitations();
    auto found = AsAnswerOf<LobbyGameViewModel>(listing);
    if (listing.Data && listing.Data->Lobbies)
        for (const LobbyGameViewModel& lobby : *listing.Data->Lobbies)
            if (IsWhatWasWished(lobby, wish)) found.Data = lobby;
    if (!found.Data) co_return found;
    const RespondToLobbyInvitation choice{found.Data->Id, true, wish.OwnerTribe, wish.OwnerTribeSkin}; // it may be another tribe
    const ServerResponse<LobbyGameViewModel> chosen = co_await TheServer().RespondToLobbyInvitation(choice);
    co_return chosen.Success ? chosen : found;
}

Task<ServerResponse<MatchmakingSubmissionViewModel>> FindSearch(GameManager&, SubmitMatchmakingBindingModel wish)
{
    const ServerResponse<GameListingViewModel> listing = co_await TheServer().GetGameListingsV3();
    auto found = AsAnswerOf<MatchmakingSubmissionViewModel>(listing);
    if (!listing.Data || !listing.Data->matchmakingGameSummaries) co_return found;
    for (const MatchmakingGameSummaryViewModel& search : *listing.Data->matchmakingGameSummaries) {
        if (ArrayExtensions::Contains(*searchesBefore, search.Id) || !IsWhatWasWished(search, wish)) continue;
        GameManager::GetRemoteGameDataManager().AddOrUpdateGameSummary(search);
        found.Data.emplace();
        found.Data->GameName = search.Name;
        found.Data->IsWaitingForOpponents = !search.LobbyId;
        found.Data->MatchmakingGameSummaryViewModel = search;
    }
    co_return found;
}

std::vector<int64_t> KnownSearches(const Searches& searches)
{
    std::vector<int64_t> ids;
    for (const MatchmakingGameSummaryViewModel& search : searches) ids.push_back(search.Id);
    return ids;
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
    if (!hasUnansweredLobby || (response.Success && !response.Data)) response = co_await TheServer().CreateLobby(wish);
    hasUnansweredLobby = response.ErrorCode == ErrorCode::ConnectionError;
    if (response.Success && response.Data) GameManager::GetLobbyManager().AddOrUpdateLobby(*response.Data);
    underWay.End(); // before whoever waits goes on
    co_return response;
}

Task<ServerResponse<MatchmakingSubmissionViewModel>> NewGames::FindOpponents(GameManager& manager,
                                                                             SubmitMatchmakingBindingModel wish)
{
    isFindingOpponents = true;
    Token underWay([] { isFindingOpponents = false; });
    RemoteGameDataManager& games = GameManager::GetRemoteGameDataManager();
    std::optional<std::vector<int64_t>> known;
    ServerResponse<MatchmakingSubmissionViewModel> response;
    response.Success = true; // so far nothing speaks against it
    if (searchesBefore)
        response = co_await FindSearch(manager, wish);
    else if (games.HasListed())
        known = KnownSearches(co_await games.GetMatchMakingGameSummaryViewModels(false));
    else { // or an older search would later pass for this one
        const ServerResponse<GameListingViewModel> listing = co_await TheServer().GetGameListingsV3();
        response = AsAnswerOf<MatchmakingSubmissionViewModel>(listing);
        if (listing.Data) known = KnownSearches(listing.Data->matchmakingGameSummaries.value_or(Searches()));
    }
    if (response.Success && !response.Data) response = co_await TheServer().SubmitMatchmakingRequest(wish);
    if (response.ErrorCode != ErrorCode::ConnectionError)
        searchesBefore.reset();
    else if (!searchesBefore)
        searchesBefore = std::move(known);
    underWay.End(); // before whoever waits goes on
    co_return response;
}
