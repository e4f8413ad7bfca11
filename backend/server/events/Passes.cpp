/*
 * Gives out codes that live ten minutes and turns one that comes back into a pass on the caller's
 * account. Start stores the hash of a new code and returns a page address that carries the code
 * itself. Connect and Link both spend it through Redeem and differ only in what they answer.
 * FindCode does the lookup and changes nothing, so spending a code is left to Redeem.
 */
#include "backend/server/events/Passes.h"

#include "backend/server/accounts/Accounts.h"
#include "backend/server/accounts/SignIn.h"
#include "backend/server/events/Ladder.h"
#include "backend/server/events/Pages.h"
#include "backend/server/events/Tournaments.h"

namespace Server::Passes {

ChallengermodeConnectionStatus GetStatus(Call& call)
{
    const std::optional<Guid>& pass = Accounts::Require(call, call.caller).Pass;
    return {.IsConnected = pass.has_value(), .ChallengermodeUserId = pass};
}

CmStartOAuthFlowResponse Start(Call& call, const CmStartOAuthFlowBindingModel& request)
{
    constexpr TimeSpan CODE_LIFE = TimeSpan::FromMinutes(10);
    // Both calls drop their results. Only the tournament goes into the row below; the ladder's id
    // is not kept.
    if (request.TournamentId) Tournaments::Require(call, *request.TournamentId);
    if (request.LadderId) Ladder::GetDetails(call, *request.LadderId);
    std::string code;
    // Two digits for each byte, so 10 gives "0a" and the length stays the same.
    for (const uint8_t byte : SignIn::NewSecret()) code += Format("{0:x2}", byte);
    call.store.database.Run("DELETE FROM pass_codes WHERE expires <= ?", {call.now.Ticks()});
    call.store.database.Run("INSERT INTO pass_codes VALUES (?, ?, ?, 0, ?)",
                            {SignIn::HashOf(code), call.caller.ToString(), (call.now + CODE_LIFE).Ticks(),
                             request.TournamentId ? request.TournamentId->ToString() : ""});
    return {.Url = Pages::AddressOfPass(call.service, code)};
}

std::optional<Code> FindCode(Store& store, std::string_view code, DateTime now)
{
    // The bound is strict and fits the DELETE in Start: a code whose expiry equals now is already
    // too old.
    const auto rows = store.database.Run("SELECT account, is_used, tournament FROM pass_codes WHERE hash = ? AND expires > ?",
                                         {SignIn::HashOf(code), now.Ticks()});
    if (rows.empty()) return std::nullopt;
    return Code{rows[0].Id(0), rows[0].Number(1) != 0, Guid::Parse(rows[0].Text(2))};
}

// Without a code this succeeds only for who has a pass already. With one, the code must be found,
// belong to the caller and be unused, even if the caller has a pass.
static void Redeem(Call& call, const std::string& text)
{
    const bool hasPass = GetStatus(call).IsConnected;
    if (text.empty()) {
        if (!hasPass) Refuse(ErrorCode::CmGameAccountNotLinked, "You have no tournament pass yet.");
        return;
    }
    const std::optional<Code> code = FindCode(call.store, text, call.now);
    // Both cases get the same answer, and before isUsed is looked at, so another account learns
    // nothing of the code's state.
    if (!code || code->account != call.caller)
        Refuse(ErrorCode::CmUserAuthenticationFailed, "This link is too old, or was made for somebody else.");
    if (code->isUsed) Refuse(ErrorCode::CmTriedToResendAuthCode, "This link has been used already.");
    call.store.database.Run("UPDATE pass_codes SET is_used = 1 WHERE hash = ?", {SignIn::HashOf(text)});
    // The code is spent by now, but an existing pass keeps its id.
    if (hasPass) return;
    Account& account = call.store.accounts.Change(call.caller);
    account.Pass = Guid::New();
    account.User.CmUserData = UserViewModel{.UserName = account.User.Alias};
    Accounts::TellOfChange(call, call.caller);
}

ChallengermodeConnectionStatus Connect(Call& call, const CmConnectChallengermodeBindingModel& request)
{
    Redeem(call, request.AuthCode.value_or(""));
    return GetStatus(call);
}

CmLinkAccountResponse Link(Call& call, const CmLinkAccountBindingModel& request)
{
    Redeem(call, request.Ott.value_or(""));
    return {.SuccessfullyLinkedAccount = true};
}

} // namespace Server::Passes
