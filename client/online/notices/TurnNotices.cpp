// What the UIManager says of online matches that are not open, and of the line of the one that is.

#include "client/assets/audio/AudioManager.h"
#include "client/core/GameManager.h"
#include "client/core/settings/SettingsUtils.h"
#include "client/hud/notifications/NotificationManager.h"
#include "client/hud/notifications/TopAlert.h"
#include "client/menus/stats/infobuttons/MatchInfoButtons.h"
#include "client/multiplayer/matches/popups/GameInfoPopup.h"
#include "client/online/connection/QuennoriaBackendAdapter.h"
#include "client/online/lists/GameSummaryUtils.h"
#include "client/online/lists/Participators.h"
#include "client/online/lists/RemoteGameDataManager.h"
#include "client/online/notices/NoticePopup.h"
#include "client/online/notices/Notices.h"
#include "client/online/signin/AccountManager.h"
#include "client/platform/analytics/AnalyticsManager.h"
#include "client/session/ClientBase.h"
#include "client/ui/overlays/UIBlackFader.h"
#include "client/ui/overlays/WayBack.h"
#include "client/ui/screens/NetworkUtils.h"
#include "client/ui/screens/UIManager.h"
#include "client/ui/text/PlainName.h"
#include "logic/model/GameStateSummary.h"
#include "logic/model/bytes/Serialization.h"
#include "stage/core/Frame.h"
#include "stage/core/Waits.h"

namespace {

// Makes the popup with a way back and an OK that opens the match. It is returned so that the
// caller can add to it, as CallToPlay does with StillAsked. The function ifFailed is passed along
// untouched and runs only if the player chose OK and the opening failed.
PopupBase* OfferToOpen(const Guid& gameId, std::string_view headerKey, const std::string& description, std::string_view kind = {},
                       std::function<void()> ifFailed = {})
{
    // The id and the function are captured as copies, because the button is pressed long after the
    // references given to this function have ended.
    const std::function<void()> open = [gameId, ifFailed] { UIManager::TryOpenGameMultiplayerGame(gameId, ifFailed); };
    AudioManager::PlaySFX(SFXTypes::Discover);
    return Notices::Show(
        {Localization::Get(headerKey), description, {{"buttons.back"}, {"buttons.ok", PopupButtonData::States::Selected, open}}},
        kind, gameId);
}

/// Until the turn is over, or the match is open.
void CallToPlay(const Guid& gameId, std::string description, std::string_view kind, bool comesAgain)
{
    // Asked afresh each time instead of being stored, since the turn may pass or the match be
    // opened while the call waits. It reads the list of matches, so a caller whose news is fresher
    // than the list must update the list first.
    const auto holds = [gameId] {
        return !Notices::IsInMatch(gameId) && GameManager::GetRemoteGameDataManager().IsOwnTurn(gameId);
    };
    // Null is returned in two cases: when the call no longer holds and nothing was shown, and
    // after showing a popup that is not to come again.
    Notices::Keep([=, description = std::move(description)]() -> PopupBase* {
        if (!holds()) return nullptr;
        std::function<void()> ifFailed;
        // A failed opening makes the same call again, with the same text and kind. A call that
        // comes only once leaves the function empty, and OpenUnderBanner then stops after the
        // failure.
        if (comesAgain) ifFailed = [=] { CallToPlay(gameId, description, kind, true); };
        PopupBase* const shown = OfferToOpen(gameId, "wcontroller.online.yourturn.title", description, kind, ifFailed);
        // The popup gets the same test, so what is on the screen and what is still waiting go by
        // one rule.
        shown->StillAsked = holds;
        return comesAgain ? shown : nullptr;
    });
}

/// Once it was shown, only a live match needs an answer: the badge speaks for the others. One of a newer game cannot be opened, and a
/// second call would cover the reason.
void CallToPlay(const GameSummaryViewModel& pushed, std::string description, std::string_view kind)
{
    // The bytes must be there, which OnReceivedGameSummary makes sure of before it calls. A match
    // of the same or an earlier version can be opened. A live match of a later version is
    // therefore called only once.
    const bool canOpen = SerializationHelpers::PeekVersion(*pushed.GameSummaryData) <= VersionManager::GAME_VERSION;
    CallToPlay(pushed.GameId, std::move(description), kind, canOpen && pushed.TimeLimit == TimerInfoButtonWrapper::LIVE);
}

/// And a scene, in which the match can be offered.
bool IsLineThere(const GameManager& manager)
{
    const BackendAdapter* const backend = manager.backend;
    // None passes as well as a live connection. A missing backend, or another status without a
    // connection, does not.
    const bool isThere = backend && (backend->IsConnected() || backend->ConnectionStatus == ConnectionStatus::None);
    return isThere && (manager.IsLevelLoaded() || Notices::IsInMenus());
}

/// It outlives the scene in which it began. The manager tells of a failure, and lifts the curtain.
Task<> OpenUnderBanner(GameManager& manager, Guid gameId, std::function<void()> ifFailed)
{
    // The id and the function are parameters by value, since this goes on over many frames after
    // the caller has returned.
    constexpr int BANNER_DELAY = 1000;
    Token banner = NetworkUtils::HoldLoader("onlineview.loading.title", BANNER_DELAY);
    const bool isOpen = co_await manager.OpenMultiplayerGame(gameId);
    // Ended before the outcome is looked at, so the banner goes on success and on failure alike,
    // and does not stay during the wait for the line.
    banner.End();
    // Nothing is left to do if the match is open, if WayBack was taken, or if nobody asked to hear
    // of a failure.
    if (isOpen || WayBack::WasTaken() || !ifFailed) co_return;
    while (!IsLineThere(manager)) co_await NextFrame();
    ifFailed();
}

bool IsStillIn(const GameSummaryViewModel& match)
{
    // A player who has no seat, has resigned, or whose match has ended is no longer in. In
    // TellOfLoss a true answer therefore means that the resignation did not reach the server.
    const ParticipatorViewModel* const own = FindParticipatorIn(match, AccountManager::PlayerAccountId());
    return own && own->InvitationState != PlayerInvitationState::Resigned && match.State != GameSessionState::Ended;
}

/// Waits for the next scene, and for the line.
Task<> TellOfLoss(GameManager& manager, Guid gameId, bool isResignation)
{
    // The test comes after the wait, so at least one frame passes even if the line is there
    // already.
    do co_await NextFrame();
    while (!IsLineThere(manager));
    // The backend cannot be null here, because IsLineThere was true just before in the same frame.
    auto asking = manager.backend->GetGameSummaryViewModelByIdHttp({gameId});
    const ServerResponse<GameSummaryViewModel> response = co_await asking;
    // The player may have opened the match while the request ran, and then sees for himself how it
    // stands.
    if (!response.Success || !response.Data || !response.Data->GameSummaryData || Notices::IsInMatch(gameId)) co_return;
    const auto match = SerializationHelpers::FromByteArray<GameStateSummary>(*response.Data->GameSummaryData);
    if (!match) co_return;
    const PlayerSummaries seats = GameSummaryUtils::GetPlayerSummaries(*match);
    // If it is not our turn, a lost order leaves nothing to repeat, and only a lost resignation
    // may need a word. If it is our turn, both kinds of loss go on to the call below, which leads
    // back into the match.
    if (!seats.Local || !seats.IsLocalPlayerCurrent()) {
        if (isResignation && IsStillIn(*response.Data))
            Notices::Tell({Localization::Get("misc.error.title"),
                           Localization::Get("wcontroller.online.lostresignation", PlainName(match->GameName)),
                           {{"buttons.ok", PopupButtonData::States::Selected}}});
        co_return;
    }
    // CallToPlay asks this list whose turn it is, and with an old entry there it would show
    // nothing.
    GameManager::GetRemoteGameDataManager().AddOrUpdateGameSummary(*response.Data); // the list may not have been read again yet
    CallToPlay(gameId,
               Format("{0}\n\n{1}", Localization::Get("wcontroller.online.lostorder", PlainName(match->GameName)),
                      Localization::Get("wcontroller.online.yourturn.description")),
               PopupManager::YOUR_TURN_POPUP_ID, true);
}

} // namespace

// The coroutine takes its own copy of the id and is not waited for, so the reference need only
// last for this call. Without a manager nothing happens.
void Notices::TellOfLostOrder(const Guid& gameId)
{
    if (GameManager::Instance()) TellOfLoss(*GameManager::Instance(), gameId, false);
}

void Notices::TellOfLostResignation(const Guid& gameId)
{
    if (GameManager::Instance()) TellOfLoss(*GameManager::Instance(), gameId, true);
}

void UIManager::OnReceivedGameSummary(const GameSummaryViewModel& pushed, StateUpdateReason reason)
{
    // Written before any return, so that pushes which are then ignored are on record too.
    AnalyticsManager::SetCrashMetaData("last_received_summary_push_frame", Frame::Number());
    AnalyticsManager::SetCrashMetaData("last_received_summary_push_reason", EnumText(reason));
    using enum StateUpdateReason;
    // The test for the bytes also covers CallToPlay, which reads them again without asking.
    if (!IsOn() || type == Type::None || Notices::IsInMatch(pushed.GameId) || !pushed.GameSummaryData) return;
    const auto match = SerializationHelpers::FromByteArray<GameStateSummary>(*pushed.GameSummaryData);
    if (!match) return;
    const PlayerSummaries seats = GameSummaryUtils::GetPlayerSummaries(*match);
    const bool hasLocalTurn = seats.Local && seats.IsLocalPlayerCurrent();
    // A match created without a matchmaking id is not one that was found, and falls through the
    // choices below without a word.
    const bool isFound = reason == GameCreated && pushed.MatchmakingGameId;
    const std::string name = PlainName(match->GameName);

    // Stands apart from the chain below: a start pushed to the start menu offers the match here
    // and, if it is our turn, also goes on to CallToPlay.
    if (reason == ValidStartGame && type == Type::StartMenu) GameInfoPopup::Offer(pushed);
    // This has to come before the plain test for a found match. With the turn ours, a found match
    // asks for a tribe; otherwise it only gets the short notification.
    if (hasLocalTurn && (isFound || reason == ValidPickTribe))
        ShowPickTribeNotification(pushed, *match);
    else if (isFound) {
        AudioManager::PlaySFX(SFXTypes::Discover);
        NotificationManager::Notify(Localization::Get("wcontroller.matchmaking.gamestarted", name));
    } else if (reason == GameEnded) {
        // Calls to a match that is over are taken back first, so none is left beside the news of
        // its end.
        Notices::WithdrawCallsToPlay(pushed.GameId);
        Notices::Keep([id = pushed.GameId, text = Localization::Get("push.ended", name)]() -> PopupBase* {
            return Notices::IsInMatch(id) ? nullptr : OfferToOpen(id, "wcontroller.online.gameended.title", text);
        });
    } else if (hasLocalTurn && reason == PlayerRemindedToPlay)
        CallToPlay(pushed, Localization::Get("gameitem.remind.notification", name), PopupManager::TURN_REMINDER_POPUP_ID);
    else if (hasLocalTurn && (reason == ValidStartGame || reason == ValidCommand))
        CallToPlay(pushed,
                   Format("{0}\n\n{1}", Localization::Get("wcontroller.turn.notification", name, match->CurrentTurn),
                          Localization::Get("wcontroller.online.yourturn.description")),
                   PopupManager::YOUR_TURN_POPUP_ID);
}

void UIManager::ShowPickTribeNotification(const GameSummaryViewModel& pushed, const GameStateSummary& match)
{
    // The sound comes in every case. In the start menu the match is offered, unless its picker is
    // already up; within a game there is a popup whose OK only closes it.
    AudioManager::PlaySFX(SFXTypes::Discover);
    if (type == Type::StartMenu && !IsShowingTribePickerForGame(pushed.GameId)) GameInfoPopup::Offer(pushed);
    if (type != Type::Ingame) return;
    Notices::Show({Localization::Get("wcontroller.online.yourturn.title"),
                   Localization::Get("wcontroller.picktribe.notification", PlainName(match.GameName)),
                   {{"buttons.ok", PopupButtonData::States::Selected}}},
                  PopupManager::YOUR_TURN_POPUP_ID, pushed.GameId);
}

bool UIManager::IsShowingTribePickerForGame(const Guid& gameId) const
{
    // The screen alone does not tell for which match it is open, so the client's match is compared
    // too.
    return CurrentScreen() == Screens::TribeSelector && GameManager::Client() && GameManager::Client()->CurrentGameId() == gameId;
}

void UIManager::TryOpenGameMultiplayerGame(const Guid& gameId, std::function<void()> ifFailed)
{
    constexpr float CURTAIN_SECONDS = 0.5f;
    // The opening starts from the function given to the fade, which holds copies of the id and of
    // ifFailed. In the two other cases nothing is opened and ifFailed is dropped.
    if (GameManager::IsMultiplayerEnabled())
        UIBlackFader::FadeIn(
            CURTAIN_SECONDS, [=] { OpenUnderBanner(*GameManager::Instance(), gameId, ifFailed); }, "gamesettings.creatingworld");
    else if (Notices::IsInMenus())
        Instance->ShowScreen(Screens::MultiplayerScreen);
    else
        GameManager::ReturnToMenu();
}

/// Asked in every frame: whatever else uses the banner meanwhile, this comes back until the line does.
void UIManager::RefreshConnectionBanner()
{
    using enum ConnectionStatus;
    // Without an online client the status counts as None, which is not waited for, so leaving an
    // online match takes the banner down at the next call.
    const ConnectionStatus status = GameManager::OnlineClient() ? QuennoriaBackendAdapter::Instance().ConnectionStatus : None;
    const bool hasFallen =
        status == Disconnected && QuennoriaBackendAdapter::Instance().ClientUserData; // and we did not sign out
    const bool waits = type == Type::Ingame && (status == Reconnecting || hasFallen || status == ConnectionFailed) &&
                       SettingsUtils::HasServerConsent.Get();
    // The old answer is kept to see the change. The banner goes up when the wait begins or when
    // the alert is no longer showing, and comes down only on the step from waiting to not waiting,
    // so that a banner put up by others is left alone at other times.
    const bool hasWaited = std::exchange(waitingForConnection, waits);
    if (waits && (!hasWaited || (NotificationManager::instance && !NotificationManager::instance->networkAlert->Showing())))
        NetworkUtils::ShowLoader(Localization::Get("backend.connecting"), 0);
    else if (hasWaited && !waits)
        NetworkUtils::HideLoader();
}
