/*
 * Talks to the backend about the pass and the ladder seasons, and caches what it learns of each
 * season by its id. UpdateLadderData fetches details and ranking and works out whether the player
 * takes part; the getters read through GetCachedLadderData, which fetches just on the first need.
 * JoinLadder and LeaveLadder change the cached entry through MarkJoined, which also raises
 * OnLadderStateUpdated. The account id from the connection status is shared state: without it the
 * player can't be found among the participants.
 */
#include "client/competitive/ladder/LadderManager.h"

#include "backend/records/LadderWish.h"
#include "base/Log.h"
#include "client/competitive/account/ServerPages.h"
#include "client/online/connection/QuennoriaBackendAdapter.h"
#include "client/online/signin/AccountManager.h"
#include "client/ui/popups/Dialogs.h"
#include "logic/model/bytes/VersionManager.h"

// ---- The pass

Task<std::optional<ChallengermodeConnectionStatus>> LadderManager::GetConnectionStatus()
{
    const auto response = co_await QuennoriaBackendAdapter::Instance().GetChallengermodeConnectionStatus();
    // A refusal or an answer without data leaves the account id known so far untouched.
    if (Dialogs::ShowIfRefused(response) || !response.Data) co_return std::nullopt;
    challengermodeAccountId = response.Data->ChallengermodeUserId;
    co_return response.Data;
}

Task<bool> LadderManager::IsAccountConnected()
{
    const auto status = co_await GetConnectionStatus();
    // No answer counts as not connected.
    co_return status && status->IsConnected;
}

// True means that the request for the page was not refused. Whether the player connects there is
// not known here.
Task<bool> LadderManager::ConnectAccount(std::optional<Guid> ladderId)
{
    Log::Info("LadderManager.ConnectAccount({0})...", ladderId ? ladderId->ToString() : "");
    return ServerPages::OpenPass({.Platform = QuennoriaBackendAdapter::GetCurrentPlatform(), .LadderId = ladderId});
}

// ---- Seasons

Task<ServerResponse<RecurringLadderViewModel>> LadderManager::GetSeasons()
{
    const auto response = co_await QuennoriaBackendAdapter::Instance().GetRecurringLadder();
    Dialogs::ShowIfRefused(response);
    co_return response;
}

static std::optional<Guid> IdOf(const std::optional<LadderViewModel>& season)
{
    return season ? std::optional(season->Id) : std::nullopt;
}

// None stands both for a failed request, whose popup GetSeasons has shown, and for no current
// season.
Task<std::optional<Guid>> LadderManager::GetRecurringLadderId()
{
    Log::Verbose("LadderManager.GetRecurringLadderId...");
    const auto seasons = co_await GetSeasons();
    co_return seasons.Data ? IdOf(seasons.Data->Current) : std::nullopt;
}

Task<std::optional<Guid>> LadderManager::GetUpcomingLadderId()
{
    Log::Verbose("LadderManager.GetUpcomingLadderId...");
    const auto seasons = co_await GetSeasons();
    co_return seasons.Data ? IdOf(seasons.Data->Upcoming) : std::nullopt;
}

Task<LadderManager::CachedLadderData> LadderManager::UpdateLadderData(Guid id)
{
    Log::Info("LadderManager.UpdateLadderData: {0}", id);
    // The id is needed below to look for the player among the participants. If it can't be had,
    // the update goes on without that test.
    if (!challengermodeAccountId) co_await GetConnectionStatus();
    cachedLadderData.try_emplace(id);
    const auto details = co_await QuennoriaBackendAdapter::Instance().GetLadderDetails(id);
    Dialogs::ShowIfRefused(details);
    const auto ranking = co_await QuennoriaBackendAdapter::Instance().GetLadderPlacements(id);
    Dialogs::ShowIfRefused(ranking);

    // Looked up after both waits, so that no reference into the cache is held while other code may
    // change it.
    CachedLadderData& entry = cachedLadderData[id];
    // Failed details leave the earlier ones in place, with the error text beside them. A failed
    // ranking, in contrast, empties the placements.
    if (details.Success) entry.ladderViewModel = details.Data;
    entry.failure = Localization::GetErrorMessage(details);
    entry.ladderPlacements = ranking.Success && ranking.Data ? ranking.Data->Placements.value_or(Placements()) : Placements();
    if (const std::optional<LadderViewModel>& ladder = entry.ladderViewModel;
        ladder && ladder->ParticipantUserIds && challengermodeAccountId)
        entry.hasLocalPlayerJoined |= std::ranges::count(*ladder->ParticipantUserIds, *challengermodeAccountId) > 0;
    // If the player is not in the ranking, the place known from before is kept.
    if (const auto own = std::ranges::find_if(entry.ladderPlacements, &IsOwn); own != entry.ladderPlacements.end())
        entry.localPlayerPlacement = *own;
    co_return entry;
}

Task<LadderManager::CachedLadderData> LadderManager::GetCachedLadderData(Guid id)
{
    // An entry counts as cached even if its requests failed; fresh data then takes a call of
    // UpdateLadderData.
    if (!cachedLadderData.contains(id)) co_await UpdateLadderData(id);
    // Callers get a copy, which later updates of the cache don't change.
    const CachedLadderData entry = cachedLadderData.at(id);
    co_return entry;
}

Task<std::optional<LadderViewModel>> LadderManager::GetLadderData(Guid id)
{
    Log::Verbose("Laddermanager.GetLadderData: {0}", id);
    const CachedLadderData entry = co_await GetCachedLadderData(id);
    co_return entry.ladderViewModel;
}

Task<LadderManager::Placements> LadderManager::GetLadderPlacements(Guid id)
{
    const CachedLadderData entry = co_await GetCachedLadderData(id);
    co_return entry.ladderPlacements;
}

Task<std::optional<LadderPlacementViewModel>> LadderManager::GetMyLadderPlacement(Guid id)
{
    const CachedLadderData entry = co_await GetCachedLadderData(id);
    co_return entry.localPlayerPlacement;
}

Task<bool> LadderManager::IsLadderJoined(Guid id)
{
    const CachedLadderData entry = co_await GetCachedLadderData(id);
    co_return entry.hasLocalPlayerJoined;
}

// ---- Taking part

Task<bool> LadderManager::JoinLadder(Guid id)
{
    const bool hasPass = co_await IsAccountConnected();
    // Without a pass this opens the page for one and does not join. The result is then that of
    // ConnectAccount, so true does not prove that the player has joined.
    if (!hasPass) co_return co_await ConnectAccount(id);
    Log::Info("LadderManager.JoinLadder({0})", id);
    const auto response = co_await QuennoriaBackendAdapter::Instance().JoinLadder({id});
    if (Dialogs::ShowIfRefused(response)) co_return false;
    co_await MarkJoined(id, true);
    co_return true;
}

Task<bool> LadderManager::LeaveLadder(Guid id)
{
    co_await MarkJoined(id, false);
    co_return true;
}

Task<> LadderManager::MarkJoined(Guid id, bool hasJoined)
{
    // Fetches just when nothing at all is cached. If other seasons are there but not this one,
    // listeners are told with a null pointer.
    if (cachedLadderData.empty()) co_await UpdateLadderData(id);
    const auto entry = cachedLadderData.find(id);
    if (entry == cachedLadderData.end()) co_return OnLadderStateUpdated.Raise(nullptr);
    entry->second.hasLocalPlayerJoined = hasJoined;
    // The pointer leads into the cache, so a listener that needs the season for longer should copy
    // it. It is null as well when the details have not come.
    OnLadderStateUpdated.Raise(entry->second.ladderViewModel ? &*entry->second.ladderViewModel : nullptr);
}

SubmitMatchmakingBindingModel LadderManager::GetMatchSettingsPreset()
{
    return LadderWish(VersionManager::GAME_VERSION, QuennoriaBackendAdapter::GetCurrentPlatform());
}

// The result points into the given placements and is valid as long as they are, so a temporary
// list must not be passed if the result is kept.
const LadderPlacementViewModel* LadderManager::GetPlayerPlacement(const Placements& placements, const Guid& playerId)
{
    const auto found = std::ranges::find(placements, playerId, &LadderPlacementViewModel::UserId);
    return found == placements.end() ? nullptr : &*found;
}

bool LadderManager::IsOwn(const LadderPlacementViewModel& placement)
{
    // Compares the game's own account id, unlike GetPlayerPlacement, which goes by UserId.
    return Guid::Parse(placement.QuennoriaId.value_or("")) == AccountManager::PlayerAccountId();
}
