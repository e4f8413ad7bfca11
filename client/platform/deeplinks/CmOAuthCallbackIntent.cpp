/*
 * Finishes linking a tournament account after the browser has returned to the game. HandleAsync
 * restores the connection if necessary, submits the code from the link and then, if the state
 * names a tournament, joins it or confirms the participation. State becomes Failed without a code,
 * and Processed on a lost connection or once the code has been submitted. The tournament steps run
 * after that, when DeepLinkManager no longer counts this intent as processing.
 */
#include "client/platform/deeplinks/CmOAuthCallbackIntent.h"

#include "base/Log.h"
#include "client/competitive/tournaments/TournamentManager.h"
#include "client/core/GameManager.h"
#include "client/hud/notifications/NotificationManager.h"
#include "client/online/connection/QuennoriaBackendAdapter.h"
#include "client/online/signin/LoginManager.h"
#include "client/ui/popups/PopupManager.h"
#include "client/ui/screens/UIManager.h"
#include "client/ui/text/Localization.h"
#include "client/ui/text/PlainName.h"

namespace {

/// Says how far it is, and goes with the task. Once somebody has hidden it, it is another one's.
class ProgressPopup {
public:
    explicit ProgressPopup(const char* headerKey) : popup(PopupManager::GetBasicPopup())
    {
        popup->SetHeader(Localization::Get(headerKey));
        popup->Show();
        // Read after Show, so that it denotes this showing. If the popup is shown anew for
        // something else the numbers differ, and neither Say nor the destructor touches it.
        showing = popup->ShowingNumber();
    }
    ProgressPopup(const ProgressPopup&) = delete;
    ProgressPopup& operator=(const ProgressPopup&) = delete;
    ~ProgressPopup()
    {
        if (IsOurs()) popup->Hide();
    }
    void Say(const char* key) const
    {
        if (IsOurs()) popup->SetDescription(Localization::Get(key));
    }

private:
    bool IsOurs() const { return popup && popup->IsShowing(showing); }

    Ref<BasicPopup> popup;
    uint32_t showing = 0;
};

/// None unless the state says so. A colon stays as it is written in the link.
std::optional<Guid> TournamentIn(const std::string& state)
{
    constexpr std::string_view COLON = "%3A";
    // In "tournament%3AID%3Amore" the first separator is at 10 and the id starts at 13. It runs to
    // the next separator or, if there is none, to the end, since substr limits the length.
    const size_t colon = state.find(COLON), start = colon + COLON.size();
    if (colon == state.npos || state.substr(0, colon) != "tournament") return std::nullopt;
    return Guid::Parse(state.substr(start, state.find(COLON, start) - start));
}

} // namespace

bool CmOAuthCallbackIntent::CanBeQueuedAfterIntent(const Intent& other) const
{
    // Only another callback stands in the way: while one is queued or being processed, a second is
    // refused.
    return !dynamic_cast<const CmOAuthCallbackIntent*>(&other);
}

Task<> CmOAuthCallbackIntent::HandleAsync()
{
    const QuennoriaBackendAdapter& backend = QuennoriaBackendAdapter::Instance();
    const auto query = Uri.QueryMap();
    if (!query.contains("code")) {
        State = ProcessState::Failed;
        co_return;
    }
    // Lives until the coroutine ends, so each co_return below also takes the popup down.
    const ProgressPopup progress("challengermode.connect.process.header");
    // The line may have fallen while the player was in the browser, and the sign-in run out.
    if (!backend.IsConnected() || !backend.IsAuthenticated()) {
        progress.Say("challengermode.connect.process.login");
        co_await GameManager::GetLoginManager().LoginAsync(false, false);
    }
    // The login's outcome is read from the connection. A newcomer is told about the missing
    // consent, others about the connection.
    if (!backend.IsConnected()) {
        State = ProcessState::Processed;
        PopupManager::ShowErrorPopup(Localization::GetErrorMessage(
            IsNewcomer() ? ErrorCode::LoginFailedUserHasNotGivenServerConsent : ErrorCode::ConnectionError));
        co_return;
    }
    progress.Say("challengermode.connect.process.finishing");
    const bool hasPass = co_await SubmitAuthcodeAsync(query.at("code"));
    // A link without a state is complete here: the account is linked and there is no tournament to
    // enter.
    if (!hasPass || !query.contains("state")) co_return;
    Log::Info("[DeepLinking] Got state parameter: {0}", query.at("state"));
    const std::optional<Guid> id = TournamentIn(query.at("state"));
    if (!id) co_return;
    if (!IsInMatch()) co_await OpenMenuScreen(&UIManager::OpenTournamentScreen);
    TournamentManager& tournaments = GameManager::GetTournamentManager();
    const bool hasJoined = co_await tournaments.IsTournamentJoined(*id);
    // Exactly one of the two requests is started. The earlier answer stays in hasJoined, which
    // also picks the wording of the notice.
    const Task<bool> entering = hasJoined ? tournaments.ConfirmTournamentParticipation(*id) : tournaments.JoinTournament(*id);
    const bool hasEntered = co_await entering;
    // Looked up only after the request has finished; if the cache has no such tournament, no
    // notice appears.
    const SharedTournament tournament = tournaments.TryGetCachedTournament(*id);
    if (hasEntered && tournament && IsInMatch()) // which stays open, for it may be live
        NotificationManager::Notify(Localization::Get(hasJoined ? "esport.entered.confirmed" : "esport.entered.signedup"),
                                    PlainName(tournament->Name));
}

// The code is taken by value, so the coroutine has its own copy while it waits for the server.
Task<bool> CmOAuthCallbackIntent::SubmitAuthcodeAsync(std::string code)
{
    Log::Info("[DeepLinking] processing oauth code");
    const bool hasPass = co_await GameManager::GetTournamentManager().CompleteChallengermodeAccountOAuth(code);
    if (hasPass) Log::Info("[DeepLinking] Successfully linked account.");
    // Set for a refused code as well; whether the account was linked is told only by the result.
    State = ProcessState::Processed;
    co_return hasPass;
}
