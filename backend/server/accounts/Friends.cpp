/*
 * Lets players search for each other and moves a friendship through its states. Changes go through
 * SetFriendship, which writes both accounts and then pushes to each side its new list. Ask and
 * Remove first read the status from the caller's side and choose from it the pair of states to
 * write. An open request, for example, is SentRequest in the account of the one who asked and
 * ReceivedRequest in the other.
 */
#include "backend/server/accounts/Friends.h"

#include "backend/server/accounts/Accounts.h"
#include "backend/server/accounts/Presence.h"
#include "base/Text.h"

#include <unicode/unistr.h>

namespace Server::Friends {

// Folding works for all of Unicode, so "Ä" finds "ä". Both sides of a comparison have to go
// through it.
static icu::UnicodeString WithoutCase(std::string_view text) { return icu::UnicodeString::fromUTF8(text).foldCase(); }

static std::vector<QuennoriaFriendViewModel> ListOf(Call& call, const Guid& id)
{
    std::vector<QuennoriaFriendViewModel> list;
    for (const auto& [other, status] : Accounts::Require(call, id).Friends)
        if (const Account* const account = call.store.accounts.Find(Guid::Parse(other).value())) // else it has gone
            list.push_back({.User = account->User, .FriendshipStatus = status});
    return list;
}

// Writes own into the caller's account and theirs into the other one. Both must be written before
// the lists are pushed, since ListOf reads them back from the store.
static void SetFriendship(Call& call, const Guid& other, FriendshipStatus own, FriendshipStatus theirs)
{
    for (const auto& [one, with, status] : {std::tuple(call.caller, other, own), std::tuple(other, call.caller, theirs)}) {
        Account& account = call.store.accounts.Change(one);
        account.Friends[with.ToString()] = status;
        // None is stored as no entry at all, which FriendshipWith reads as None again.
        if (status == FriendshipStatus::None) account.Friends.Remove(with.ToString());
        // Counted afresh rather than raised or lowered by one, so setting the same status twice
        // does no harm and open requests are not counted.
        account.User.NumFriends = static_cast<int32_t>(Accounts::FriendsOf(account).size());
    }
    for (const Guid& one : {call.caller, other})
        call.Push(call.connections.Of({one}), Callbacks::OnFriendsUpdated, ListOf(call, one));
}

std::vector<QuennoriaFriendViewModel> SearchByName(Call& call, const SearchUsersBindingModel& request)
{
    constexpr size_t MAX_FOUND = 50;
    const icu::UnicodeString wanted = WithoutCase(Trim(request.SearchString.value_or("")));
    std::string code = QuennoriaUserViewModel::FilteredFriendCode(request.SearchString.value_or(""));
    std::erase(code, ' '); // as one writes down what was read out
    std::vector<QuennoriaFriendViewModel> found;
    // Whoever has just that name or code comes first, so that no crowd of longer ones can hide them.
    for (const bool isWhole : {true, false})
        for (const auto& [id, account] : call.store.accounts.InMemory()) {
            if (id == call.caller || found.size() == MAX_FOUND) continue;
            const icu::UnicodeString alias = WithoutCase(*account.User.Alias), name = WithoutCase(*account.User.UserName);
            // The second pass must leave out what the first has taken, or an exact match would be
            // listed twice. A search for "ann" takes "Ann" in the first pass and "Hannah" in the
            // second. The friend code counts only as a whole.
            const bool isJustThat = alias == wanted || name == wanted || account.User.FriendCode == code;
            if (isWhole ? isJustThat : !isJustThat && (alias.indexOf(wanted) >= 0 || name.indexOf(wanted) >= 0))
                found.push_back({.User = account.User, .FriendshipStatus = Accounts::FriendshipWith(call, id)});
        }
    return found;
}

QuennoriaFriendViewModel SearchByCode(Call& call, const SearchUsersBindingModel& request)
{
    const std::string code = QuennoriaUserViewModel::FilteredFriendCode(request.SearchString.value_or(""));
    for (const auto& [id, account] : call.store.accounts.InMemory())
        if (account.User.FriendCode == code)
            return {.User = account.User, .FriendshipStatus = Accounts::FriendshipWith(call, id)};
    Refuse(ErrorCode::UserNotFound, "Nobody has this friend code.");
}

std::vector<QuennoriaFriendViewModel> List(Call& call) { return ListOf(call, call.caller); }

// An unknown player is refused first. If the other has already asked, this request accepts theirs,
// even when they take no requests themselves. Asking again while a request is open, or among
// friends, changes nothing, but after a rejection one may ask anew.
void Ask(Call& call, const FriendRequestBindingModel& request)
{
    const Guid& other = request.FriendUserId;
    const bool isAllowed = Accounts::Require(call, other).User.AllowsFriendRequests;
    const FriendshipStatus status = Accounts::FriendshipWith(call, other);
    if (other == call.caller) Refuse(ErrorCode::InvalidFriendRequest, "You cannot be your own friend.");
    if (status == FriendshipStatus::ReceivedRequest) return Accept(call, request);
    if (status != FriendshipStatus::None && status != FriendshipStatus::Rejected) return;
    if (!isAllowed) Refuse(ErrorCode::FriendRequestNotAllowed, "This player takes no friend requests.");
    SetFriendship(call, other, FriendshipStatus::SentRequest, FriendshipStatus::ReceivedRequest);
    const Connections::Audience audience = call.connections.Of({other});
    const std::pair pair(call.caller, other);
    // The state has been written and the lists pushed by now, so this return drops just the
    // separate notice. Asking, taking it back and asking again thus brings one notice for as long
    // as the tally remembers the pair.
    if (audience.empty() || call.service.friendRequests.Count(pair, call.now) > 0) return; // then the list has to do
    call.Push(audience, Callbacks::OnFriendRequestReceived, call.caller);
    call.Afterwards([&call, pair] { call.service.friendRequests.Add(pair, call.now); });
}

void Accept(Call& call, const FriendRequestBindingModel& request)
{
    const Guid& other = request.FriendUserId;
    SetFriendship(call, other, FriendshipStatus::Accepted, FriendshipStatus::Accepted);
    call.Push(call.connections.Of({other}), Callbacks::OnFriendRequestAccepted, call.caller);
    // Presence is otherwise told when it changes, so new friends would not learn of each other's
    // present status without this.
    for (const auto& [one, of] : {std::pair(call.caller, other), std::pair(other, call.caller)})
        call.Push(call.connections.Of({one}), Callbacks::OnPlayerStatusUpdated, of, Presence::StatusOf(call.service, of));
}

void Remove(Call& call, const FriendRequestBindingModel& request)
{
    Accounts::Require(call, request.FriendUserId);
    const FriendshipStatus status = Accounts::FriendshipWith(call, request.FriendUserId);
    if (status == FriendshipStatus::None) Refuse(ErrorCode::FriendshipNotFound, "This player is not among your friends.");
    // Three cases meet here. Declining clears the caller's side and leaves Rejected with the one
    // who asked; taking back a request or ending a friendship clears both sides. The status must
    // be read before SetFriendship overwrites it.
    const bool declines = status == FriendshipStatus::ReceivedRequest;
    SetFriendship(call, request.FriendUserId, FriendshipStatus::None,
                  declines ? FriendshipStatus::Rejected : FriendshipStatus::None);
}

} // namespace Server::Friends
