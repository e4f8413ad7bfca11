/*
 * Keeps the cache of tournaments that the popups read, filled by whole lists, single fetches and
 * pushed changes. Whichever way a record comes, the members to show are worked out with it, which
 * may wait for the friends list. Since other changes can arrive during such waits, each one takes
 * a number from the counter news, and a list replaces only entries with a lower number than its
 * own. Single changes raise OnTournamentUpdated; a list raises nothing, but tells of check-ins
 * that have opened meanwhile.
 */
#include "client/competitive/tournaments/TournamentManager.h"

#include "base/Clock.h"
#include "base/Log.h"
#include "client/competitive/tournaments/Statuses.h"
#include "client/competitive/tournaments/TournamentNotices.h"
#include "client/online/connection/QuennoriaBackendAdapter.h"
#include "client/online/signin/AccountManager.h"
#include "client/ui/popups/Dialogs.h"
#include "client/ui/popups/PopupManager.h"
#include "client/ui/screens/NetworkUtils.h"
#include "stage/core/Waits.h"

std::string TournamentManager::GetTournamentFormatDescription(TournamentFormat format)
{
    constexpr const char* NAMES[] = {
        "Unknown",     "Single Elimination",   "Groups + SE", "Groups + Groups + SE", "Double Elimination",
        "Groups + DE", "Groups + Groups + DE", "Swiss",       "Groups + Swiss",       "Groups + Groups + Swiss",
        "Groups Only"}; // by TournamentFormat
    const auto place = static_cast<uint32_t>(format);
    // The cast makes a negative value huge, so one test covers both ends: 10 gives "Groups Only",
    // while 11 or -1 gives "Unknown".
    return NAMES[place < std::size(NAMES) ? place : 0];
}

// ---- The list

Task<bool> TournamentManager::UpdateTournaments()
{
    QuennoriaBackendAdapter& backend = QuennoriaBackendAdapter::Instance();
    // Set before the answer and kept even if it fails, so that GetTournamentTopMembers doesn't ask
    // for the list again on its own.
    hasCachedTournaments = true;
    // Callers that come during a request share it instead of sending another. Each of them then
    // handles the answer itself.
    if (updateTask.IsDone()) {
        Log::Info("[TournamentManager] Updating Tournaments...");
        updateTask = backend.GetTournamentList({QuennoriaBackendAdapter::GetCurrentPlatform()});
    } else
        Log::Verbose("[TournamentManager] Waiting for tournaments to update...");
    const auto request = updateTask;
    const ServerResponse<TournamentListViewModel> response = co_await request;
    if (!response.Success) {
        // Remembered so that GetTournaments doesn't repeat a failed request, with its error
        // message, on each unforced call.
        hasFailed = true;
        NetworkUtils::ShowLoaderNetworkError(response, NetworkUtils::RESULT_DURATION);
        co_await NextFrame();
        co_return false;
    }

    // Numbered on arrival, before the waits below. If the list gets 7 and a push comes in while
    // friends are looked up, the push gets 8 and survives the merge.
    const uint64_t answeredAt = ++news;
    const auto listed =
        response.Data.value_or(TournamentListViewModel()).Tournaments.value_or(std::vector<TournamentViewModel>());
    SmallMap<Guid, CachedTournamentData> fresh;
    SubscribeToTournamentsBindingModel subscription{std::vector<Guid>()};
    for (const TournamentViewModel& tournament : listed) {
        const SharedTournament record = std::make_shared<TournamentViewModel>(tournament);
        const CachedTournamentData entry = co_await CacheTournamentData(record, answeredAt);
        fresh[tournament.Id] = entry;
        subscription.TournamentIds->push_back(tournament.Id);
    }
    // Entries changed since the answer win over the list, even if the list lacks them. Older ones
    // that it lacks are dropped.
    for (const auto& [id, entry] : cachedTournaments)
        if (entry.heardAt > answeredAt) fresh[id] = entry;
    // Swapped in whole once all waits are over, so until then readers see the complete old cache
    // and not a half-filled one.
    const SmallMap<Guid, CachedTournamentData> before = std::exchange(cachedTournaments, std::move(fresh));
    const bool isFirst = !std::exchange(hasListed, true);
    std::vector<SharedTournament> missed; // their pushes
    for (const auto& [id, entry] : cachedTournaments) {
        const CachedTournamentData* const old = before.Find(id);
        // The player counts as asked only if the old entry asked and the present ready time had
        // passed by then. If it was 18:00 for an entry stored at 18:10 and has moved to 19:00, a
        // list at 19:05 tells of it again.
        const bool wasAsked = old && AsksToConfirm(*old) && entry.viewModel->ReadyTime <= old->date;
        // The first list tells of nothing, as there is no earlier state to have missed anything
        // from.
        if (!isFirst && AsksToConfirm(entry) && !wasAsked) missed.push_back(entry.viewModel);
    }
    // Told after the loop, so that a notice which touches the cache can't disturb the walk through
    // it.
    for (const SharedTournament& one : missed) Notices::TellOfTournament(*one, TournamentUpdateReason::CheckinOpen);

    if (!listed.empty()) co_await backend.SubscribeToTournaments(subscription);
    co_await NextFrame();
    co_return true;
}

// Judged by the time at which the entry was stored, not by the present, so old and new entries can
// be compared. The game is passed as false because only a Running tournament looks at it.
bool TournamentManager::AsksToConfirm(const CachedTournamentData& entry)
{
    return entry.viewModel->State == TournamentState::Published &&
           TournamentStatus::Of(*entry.viewModel, entry.date, false).step == NextStep::Confirm;
}

Task<std::vector<SharedTournament>> TournamentManager::GetTournaments(bool forceUpdate)
{
    // After one list, good or failed, the cache answers as it is, even when empty. Only force asks
    // again.
    if (forceUpdate || !(hasListed || hasFailed)) co_await UpdateTournaments();
    std::vector<SharedTournament> all;
    for (const auto& [id, entry] : cachedTournaments) all.push_back(entry.viewModel);
    co_return all;
}

// ---- One of them

SharedTournament TournamentManager::TryGetCachedTournament(const Guid& id) const
{
    const CachedTournamentData* const entry = cachedTournaments.Find(id);
    return entry ? entry->viewModel : nullptr;
}

Task<SharedTournament> TournamentManager::GetTournament(Guid id, bool forceUpdate)
{
    hasCachedTournaments = true;
    // A failed fetch leaves the cache alone, so the caller gets the older record if there is one,
    // else null.
    if (forceUpdate || !cachedTournaments.Contains(id)) co_await AddOrUpdateTournament(id);
    co_return TryGetCachedTournament(id);
}

Task<bool> TournamentManager::IsTournamentJoined(Guid id)
{
    const SharedTournament tournament = co_await GetTournament(id, false);
    co_return tournament && tournament->PersonalViewModel && tournament->PersonalViewModel->HasSignedUp;
}

Task<> TournamentManager::AddOrUpdateTournament(Guid id)
{
    Log::Info("[TournamentManager] Fetching data for tournament... ({0})", id);
    const ServerResponse<TournamentViewModel> response = co_await QuennoriaBackendAdapter::Instance().GetTournament(id);
    if (Dialogs::ShowIfRefused(response) || !response.Data) co_return;
    const SharedTournament tournament = std::make_shared<TournamentViewModel>(*response.Data);
    co_await AddOrUpdateTournament(tournament);
}

Task<> TournamentManager::AddOrUpdateTournament(SharedTournament tournament)
{
    hasCachedTournaments = true;
    const SharedTournament before = TryGetCachedTournament(tournament->Id);
    Log::Info(before ? "[TournamentManager] Updating tournament ({0})" : "[TournamentManager] Adding tournament ({0})",
              tournament->Id);
    // A record may come without the player's part. The known one is carried over, or the player
    // would seem to have left; UpdatePersonalViewModel is the way to clear it.
    if (before && !tournament->PersonalViewModel) tournament->PersonalViewModel = before->PersonalViewModel;
    // At once, so that pushes keep their order however long the friends take.
    CachedTournamentData& stored = cachedTournaments[tournament->Id];
    stored.viewModel = tournament;
    stored.heardAt = ++news;
    stored.date = Clock::ServerNow();

    const Members topMembers = co_await GetTopMembersForTournament(tournament);
    // Looked up again because a list may have replaced the whole map during the wait; the
    // reference stored must not be used after it.
    if (CachedTournamentData* const entry = EntryOf(tournament)) entry->topMembers = topMembers;
    // Raises what the cache holds now, which may be newer than the record passed in, and nothing
    // if it has been dropped.
    if (const SharedTournament cached = TryGetCachedTournament(tournament->Id)) OnTournamentUpdated.Raise(cached);
}

void TournamentManager::UpdatePersonalViewModel(const Guid& id, const std::optional<TournamentPersonalViewModel>& personal)
{
    CachedTournamentData* const entry = cachedTournaments.Find(id);
    if (!entry) return;
    Log::Info("[TournamentManager] Updating personal data for tournament ({0})", id);
    // Written into the shared record itself, so whoever holds it sees the change at once. An empty
    // value takes the player's part away.
    entry->viewModel->PersonalViewModel = personal;
    entry->heardAt = ++news;
    entry->date = Clock::ServerNow();
    OnTournamentUpdated.Raise(entry->viewModel);
    PopupManager::CloseLapsed(); // confirmed on another device
}

// ---- Those who are shown of its members

Task<TournamentManager::Members> TournamentManager::GetTournamentTopMembers(Guid id, bool forceUpdate)
{
    if (forceUpdate || !hasCachedTournaments) co_await UpdateTournaments();
    const CachedTournamentData* const entry = cachedTournaments.Find(id);
    co_return entry ? entry->topMembers : Members();
}

Task<TournamentManager::CachedTournamentData> TournamentManager::CacheTournamentData(SharedTournament tournament,
                                                                                     uint64_t heardAt)
{
    // The time is taken before the friends are looked up, so it is that of the record and not of
    // the end of the wait.
    CachedTournamentData entry{tournament, {}, heardAt, Clock::ServerNow()};
    entry.topMembers = co_await GetTopMembersForTournament(tournament);
    co_return entry;
}

// Puts the player first, then friends, then the others, with both groups in the order of the
// record.
Task<TournamentManager::Members> TournamentManager::GetTopMembersForTournament(SharedTournament tournament)
{
    const Members members = tournament->Members.value_or(Members());
    Members top, others;
    for (const TournamentMemberViewModel& member : members) {
        // The player's own entry is skipped here and made from the account further down, so it
        // can't appear twice.
        if (member.QuennoriaUserId == AccountManager::PlayerAccountId()) continue;
        const bool isFriend = co_await AccountManager::IsFriend(member.QuennoriaUserId, false);
        (isFriend ? top : others).push_back(member);
    }
    top.insert(top.end(), others.begin(), others.end());
    const std::optional<TournamentPersonalViewModel>& own = tournament->PersonalViewModel;
    // Needs a known account and a sign-up in the record; otherwise the player isn't among the
    // members shown.
    if (const QuennoriaUserViewModel* const user = AccountManager::UserModel(); user && own && own->HasSignedUp) {
        top.insert(top.begin(), UserToTournament(*user, own->HasConfirmed));
        if (connectionStatus) top.front().ChallengermodeUserId = connectionStatus->ChallengermodeUserId.value_or(Guid());
    }
    // Cut last, after the player has been put in front, so the limit drops the others first and
    // friends only when they alone exceed it.
    if (top.size() > TOP_MEMBER_COUNT) top.resize(TOP_MEMBER_COUNT);
    co_return top;
}

TournamentMemberViewModel TournamentManager::UserToTournament(const QuennoriaUserViewModel& user, bool confirmed)
{
    return {.QuennoriaUserId = user.QuennoriaId,
            .IsConfirmed = confirmed,
            .UserName = user.GetUniqueNameInternal(),
            .Alias = user.GetNameInternal(),
            .NumFriends = user.NumFriends,
            .NumGames = user.NumGames,
            .NumMultiplayergames = user.NumMultiplayergames,
            .MultiplayerRating = user.MultiplayerRating,
            .AvatarStateData = user.AvatarStateData};
}
