// Signing up, confirming and leaving.

#include "client/competitive/tournaments/TournamentManager.h"

#include "base/Log.h"
#include "client/competitive/tournaments/Standing.h"
#include "client/online/connection/QuennoriaBackendAdapter.h"
#include "client/online/signin/AccountManager.h"
#include "client/platform/NativeHelpers.h"
#include "client/ui/popups/Dialogs.h"
#include "client/ui/text/RichTextExtension.h"

static bool IsOwnEntry(const TournamentMemberViewModel& member)
{
    return member.QuennoriaUserId == AccountManager::PlayerAccountId();
}

// Creates the player's record if the tournament has none, so call it only when an edit is really
// to be made. For reading there is StandingIn.
static TournamentPersonalViewModel& StandingToEdit(TournamentViewModel& tournament)
{
    return tournament.PersonalViewModel ? *tournament.PersonalViewModel : tournament.PersonalViewModel.emplace();
}

// What already holds is not edited again: the server would agree, and send no push that sets it right.

Task<bool> TournamentManager::JoinTournament(Guid id)
{
    Log::Info("[TournamentManager] Joining tournament... ({0})", id);
    // The edit shows the sign-up before the server has answered. A null here turns this edit and
    // its later undoing into no-ops, since EntryOf finds nothing for null, while the request
    // itself is still sent.
    SharedTournament edited = GetIsConnected() ? TryGetCachedTournament(id) : nullptr;
    if (edited && StandingIn(*edited).HasSignedUp) edited = nullptr;
    // Kept across the waits: it holds the member whom the edit pushes out of the top list, so that
    // a refusal can put them back.
    std::optional<TournamentMemberViewModel> overflow;
    TemporarilySetHasSignedUp(edited, true, overflow);
    const bool hasPass = co_await BackgroundConnectToChallengermode(id);
    if (!hasPass) {
        // No pass yet, perhaps because the page has just been opened. The sign-up is not sent, so
        // the edit must not stay.
        TemporarilySetHasSignedUp(edited, false, overflow);
        co_return false;
    }
    const auto response = co_await QuennoriaBackendAdapter::Instance().SignupToTournament({id});
    if (response.Success) {
        Log::Info("[TournamentManager] Successfully joined tournament ({0})", id);
        if (const SharedQueue queue = TryGetCachedQueue(id)) OnTournamentMatchmakingUpdated.Raise(queue);
        co_return true;
    }
    Log::Info("[TournamentManager] Failed to join tournament: {0} ({1})", response.ErrorMessage.value_or(""), id);
    TemporarilySetHasSignedUp(edited, false, overflow);
    HandleTournamentError(id, response);
    co_return false;
}

Task<bool> TournamentManager::ConfirmTournamentParticipation(Guid id)
{
    Log::Info("[TournamentManager] Confirming tournament participation... ({0})", id);
    SharedTournament edited = TryGetCachedTournament(id);
    if (edited && StandingIn(*edited).HasConfirmed) edited = nullptr;
    TemporarilySetHasConfirmed(edited, true);
    const bool hasPass = co_await BackgroundConnectToChallengermode(id);
    if (!hasPass) {
        TemporarilySetHasConfirmed(edited, false);
        co_return false;
    }
    const auto response = co_await QuennoriaBackendAdapter::Instance().ConfirmTournament({id});
    if (response.Success) {
        Log::Info("[TournamentManager] Successfully confirmed participation ({0})", id);
        co_return true;
    }
    Log::Info("[TournamentManager] Failed to confirm tournament participation: {0} ({1})", response.ErrorMessage.value_or(""),
              id);
    TemporarilySetHasConfirmed(edited, false);
    HandleTournamentError(id, response);
    co_return false;
}

Task<bool> TournamentManager::LeaveTournament(Guid id)
{
    const SharedTournament edited = TryGetCachedTournament(id);
    // A copy, taken before the edit below overwrites the same record. A refusal is undone from it.
    const TournamentPersonalViewModel before = edited ? StandingIn(*edited) : TournamentPersonalViewModel::None();
    TemporarilySetSignedUpAndConfirmed(edited, false, false);
    Log::Info("[TournamentManager] Leaving tournament... ({0})", id);
    const auto response = co_await QuennoriaBackendAdapter::Instance().LeaveTournament({id});
    if (response.Success) {
        Log::Info("[TournamentManager] LeaveTournament: Success");
        co_return true;
    }
    Log::Info("[TournamentManager] Failed to leave tournament: {0} ({1})", response.ErrorMessage.value_or(""), id);
    TemporarilySetSignedUpAndConfirmed(edited, before.HasSignedUp, before.HasConfirmed);
    HandleTournamentError(id, response);
    co_return false;
}

// ---- Edits

TournamentManager::CachedTournamentData* TournamentManager::EntryOf(const SharedTournament& tournament)
{
    // Finds the cache entry only while it still holds this very object. If the cache has taken a
    // newer one during a wait, the pointers differ and the edit or its undoing is dropped, so an
    // old state never overwrites newer data.
    CachedTournamentData* const entry = tournament ? cachedTournaments.Find(tournament->Id) : nullptr;
    return entry && entry->viewModel == tournament ? entry : nullptr;
}

// Returns the member who had to leave the top list to make room, or nothing if there was room.
// Without a user model only the count goes up, and TemporarilyRemoveSelf matches that by lowering
// the count and finding no entry to erase.
std::optional<TournamentMemberViewModel> TournamentManager::TemporarilyAddSelf(CachedTournamentData& entry)
{
    ++entry.viewModel->NumberRegistered;
    const QuennoriaUserViewModel* const user = AccountManager::UserModel();
    if (!user) return std::nullopt;
    std::optional<Members>& members = entry.viewModel->Members;
    (members ? *members : members.emplace()).push_back(UserToTournament(*user, false));
    // The player goes to the front and the last one drops out. With room for three, A, B, C
    // becomes player, A, B, and C is returned.
    entry.topMembers.insert(entry.topMembers.begin(), members->back());
    if (entry.topMembers.size() <= TOP_MEMBER_COUNT) return std::nullopt;
    const TournamentMemberViewModel overflow = entry.topMembers.back();
    entry.topMembers.pop_back();
    return overflow;
}

void TournamentManager::TemporarilyRemoveSelf(CachedTournamentData& entry)
{
    --entry.viewModel->NumberRegistered;
    if (entry.viewModel->Members) std::erase_if(*entry.viewModel->Members, &IsOwnEntry);
    std::erase_if(entry.topMembers, &IsOwnEntry);
}

void TournamentManager::TemporarilySetHasSignedUp(const SharedTournament& tournament, bool has,
                                                  std::optional<TournamentMemberViewModel>& overflow)
{
    CachedTournamentData* const entry = EntryOf(tournament);
    // The flag is swapped only if the entry is current, and an unchanged flag ends the edit here.
    // Otherwise the count of the registered would move twice for one sign-up.
    if (!entry || std::exchange(StandingToEdit(*tournament).HasSignedUp, has) == has) return;
    if (has)
        overflow = TemporarilyAddSelf(*entry);
    else {
        TemporarilyRemoveSelf(*entry);
        // Back to the end, where it was taken from: player, A, B becomes A, B and then A, B, C
        // again.
        if (overflow) entry->topMembers.push_back(*overflow);
    }
    OnTournamentUpdated.Raise(tournament);
}

void TournamentManager::TemporarilySetHasConfirmed(const SharedTournament& tournament, bool has)
{
    CachedTournamentData* const entry = EntryOf(tournament);
    if (!entry) return;
    StandingToEdit(*tournament).HasConfirmed = has;
    // The top list holds its own copies of members, so a change in the full list does not reach it
    // and both have to be marked.
    const auto mark = [has](Members& members) {
        for (TournamentMemberViewModel& member : members)
            if (IsOwnEntry(member)) member.IsConfirmed = has;
    };
    mark(entry->topMembers);
    if (tournament->Members) mark(*tournament->Members);
    OnTournamentUpdated.Raise(tournament);
}

void TournamentManager::TemporarilySetSignedUpAndConfirmed(const SharedTournament& tournament, bool signedUp, bool confirmed)
{
    CachedTournamentData* const entry = EntryOf(tournament);
    if (!entry) return;
    TournamentPersonalViewModel& own = StandingToEdit(*tournament);
    own.HasConfirmed = confirmed;
    // The lists and the count change only when the sign-up itself does. Leaving with 12 registered
    // gives 11, and a refusal that restores the old standing gives 12 again. If just the
    // confirmation differs, the count stays.
    const bool wasSignedUp = std::exchange(own.HasSignedUp, signedUp);
    if (wasSignedUp && !signedUp) TemporarilyRemoveSelf(*entry);
    if (!wasSignedUp && signedUp) TemporarilyAddSelf(*entry);
    OnTournamentUpdated.Raise(tournament);
}

// ---- Refusals

void TournamentManager::HandleTournamentError(const Guid& id, const ServerResponse<ResponseViewModel>& response) const
{
    using enum ErrorCode;
    const ErrorCode code = response.ErrorCode;
    // The answer may arrive when there is no popup manager, and then there is nothing to show the
    // refusal with.
    if (!PopupManager::instance) return;
    if (code == CmNotPossibleInGame || code == CmActionNotAllowed || code == CmTechnicalError) {
        std::vector<PopupButtonData> buttons{{"buttons.ok", PopupButtonData::States::Selected}};
        if (const SharedTournament tournament = TryGetCachedTournament(id)) {
            // The address is copied into the callback, so the button does not depend on the
            // tournament staying in the cache. This has to come before the next line, which puts
            // the back button in front and so makes it the first.
            buttons.front().simpleCallback = [page = tournament->OverviewUrl.value_or("")] { NativeHelpers::OpenURL(page); };
            buttons.emplace(buttons.begin(), "buttons.back");
        }
        return Dialogs::Get(Localization::Get("misc.error.title"), Localization::GetErrorMessage(code), buttons).Show();
    }
    // A range over the enum's order: a code placed between these two counts as one with its own
    // text. The three codes handled above never get here.
    const bool hasOwnText = code >= CmParseIntent && code <= CmStateProhibitsOperation;
    PopupManager::ShowErrorPopup(hasOwnText ? Localization::GetErrorMessage(response)
                                            : Localization::GetRefusal(code, response.ErrorMessage));
}
