/*
 * Opens what a game's id stands for while a black curtain covers the screen. HandleAsync wraps
 * DeepLinkOpenGame, which lowers the curtain, leaves a running match and calls OpenGame; this asks
 * the server for a lobby, then for a game's summary, from which OpenSummary chooses the replay,
 * the match or the info popup. shouldFadeOut tells whether this intent still has to lift the
 * curtain: LowerCurtain sets it, and HandleAsync, OnBack and HandOverCurtain clear it, so that it
 * is lifted once. OpenStartedGameIntent replaces OpenGame and skips the lookups.
 */
#include "client/platform/deeplinks/OpenGameIntent.h"

#include "base/Log.h"
#include "client/core/GameManager.h"
#include "client/hud/notifications/NotificationManager.h"
#include "client/multiplayer/matches/popups/GameInfoPopup.h"
#include "client/multiplayer/matches/popups/LobbyPopup.h"
#include "client/online/connection/QuennoriaBackendAdapter.h"
#include "client/online/lists/LobbyManager.h"
#include "client/online/lists/Participators.h"
#include "client/online/lists/RemoteGameDataManager.h"
#include "client/online/signin/AccountManager.h"
#include "client/session/ClientBase.h"
#include "client/ui/overlays/UIBlackFader.h"
#include "client/ui/overlays/WayBack.h"
#include "client/ui/popups/PopupManager.h"
#include "client/ui/screens/UIManager.h"
#include "client/ui/text/Localization.h"
#include "stage/core/Waits.h"

namespace {

// Both are waited out in full: a link that ends in a popup takes at least 0.5 + 1 = 1.5 seconds on
// top of the loading.
constexpr float FALL_SECONDS = 0.5f, LIFT_SECONDS = 1;
constexpr const char* CURTAIN_TEXT = "gamesettings.loading";

void LogFailure(const char* step)
{
    // Once the player has taken the way back, a game that did not open is no error.
    if (!WayBack::WasTaken()) Log::Error("Failed to open game: {0} failed", step);
}
void TellOfFailure() { NotificationManager::Notify(Localization::Get("misc.errorloadinggame")); }

} // namespace

Task<> OpenGameIntent::HandleAsync()
{
    bool isOpen = false;
    // A catch block cannot contain co_await, so the exception is kept here until the curtain has
    // been lifted.
    std::exception_ptr failure;
    try {
        isOpen = co_await DeepLinkOpenGame();
    } catch (const std::exception&) {
        failure = std::current_exception();
    }
    // The flag is cleared before the wait, so an OnBack during the lift does not start a second
    // one.
    if (std::exchange(shouldFadeOut, false) && UIBlackFader::IsShowing()) {
        UIBlackFader::FadeOut(LIFT_SECONDS);
        co_await Delay(LIFT_SECONDS);
        // An exception leaves isOpen false and is told here as well. After HandOverCurtain this
        // branch is not entered, so such a failure gets no notice from here.
        if (!isOpen && !IsCancelled() && !isPopupTelling) TellOfFailure();
    }
    // ProcessAsync catches it and sets Failed; Close is skipped.
    if (failure) std::rethrow_exception(failure);
    Close();
}

Task<bool> OpenGameIntent::DeepLinkOpenGame()
{
    const Guid gameId = ParseId();
    if (gameId.IsEmpty()) {
        Log::Error("Failed to open game: invalid game id {0}", gameId);
        co_return false;
    }
    // The game is already on the screen, so this counts as open, and the curtain does not fall at
    // all.
    if (IsInMatch() && GameManager::Client() && GameManager::Client()->CurrentGameId() == gameId) co_return true;

    LowerCurtain(FALL_SECONDS);
    co_await Delay(FALL_SECONDS);
    if (IsInMatch()) {
        const bool isThere = co_await ReturnToStartScene("Failed to open game: Failed to return to start scene",
                                                         "Cancelled while loading start scene");
        if (!isThere) co_return false;
        LowerCurtain(0); // the new scene is about to lift it
    }
    if (IsNewcomer()) {
        co_await AskToGoOnline();
        // True although no game is open: the player has been sent to the multiplayer screen, and a
        // notice of failure would be wrong there.
        co_return true;
    }
    const bool isOpen = co_await OpenGame(gameId);
    co_return isOpen;
}

// ---- The curtain

void OpenGameIntent::LowerCurtain(float seconds)
{
    shouldFadeOut = true;
    // The fader may still hold this callback when the intent is gone, hence the Ref and the test
    // before its use.
    UIBlackFader::FadeIn(seconds, {}, CURTAIN_TEXT, [intent = Ref(*this)] {
        if (intent) intent->OnBack();
    });
}

void OpenGameIntent::HandOverCurtain()
{
    // From now on HandleAsync neither lifts the curtain nor shows its notice.
    shouldFadeOut = false;
    UIBlackFader::FadeIn(0, {}, CURTAIN_TEXT); // there is no way back any more
}

/// The step that is under way stops when it next looks.
void OpenGameIntent::OnBack()
{
    if (std::exchange(shouldFadeOut, false)) UIBlackFader::FadeOut(LIFT_SECONDS);
    Log::Verbose("Cancelled opening game intent");
    State = ProcessState::Cancelled;
}

// ---- What is behind the id

Task<bool> OpenGameIntent::EnsureLoggedIn()
{
    return Intent::EnsureLoggedIn("Failed to open game: Could not log in", "Cancelled while logging in");
}

Task<bool> OpenGameIntent::OpenGame(Guid gameId)
{
    const bool isLoggedIn = co_await EnsureLoggedIn();
    if (!isLoggedIn) co_return false;

    QuennoriaBackendAdapter& backend = QuennoriaBackendAdapter::Instance();
    // The link does not say whether its id is that of a lobby or of a game, so the same id is
    // tried as a lobby first and as a game afterwards.
    const GetLobbyBindingModel request{gameId};
    const ServerResponse<LobbyGameViewModel> lobby = co_await backend.GetLobby(request);
    // A cancel during the request is noticed here, before anything opens. The same look follows
    // the request for the summary.
    if (ShouldStopProcessing()) {
        Log::Verbose("Cancelled while loading lobby");
        co_return false;
    }
    if (lobby.Success && lobby.Data && !lobby.Data->Id.IsEmpty()) {
        Log::Verbose("Opening lobby...");
        GameManager::GetLobbyManager().AddOrUpdateLobby(*lobby.Data);
        // Must be finished before the popup opens, because it does away with the popups that are
        // open until then.
        co_await OpenMenuScreen(&UIManager::OpenMultiplayerScreen);
        LobbyPopup::Open(*lobby.Data);
        co_return true;
    }

    const ServerResponse<GameSummaryViewModel> summary = co_await backend.GetGameSummaryViewModelByIdAsync(gameId);
    if (ShouldStopProcessing()) {
        Log::Verbose("Cancelled while loading game");
        co_return false;
    }
    if (!summary.Success || !summary.Data) {
        // A reply that succeeds without data counts as gone too. GameNotFound, for example, gives
        // the text "deeplink.gamenotfound", while a code other than these two gives the message
        // that belongs to it.
        const bool isGone =
            summary.Success || summary.ErrorCode == ErrorCode::GameNotFound || summary.ErrorCode == ErrorCode::PlayerNotFound;
        PopupManager::ShowErrorPopup(isGone ? Localization::Get("deeplink.gamenotfound")
                                            : Localization::GetErrorMessage(summary));
        isPopupTelling = true;
        Log::Error("Failed to open game: Could not find game or lobby with id {0}", gameId);
        co_return false;
    }
    Log::Verbose("Opening game...");
    GameManager::GetRemoteGameDataManager().AddOrUpdateGameSummary(*summary.Data);
    const bool isOpen = co_await OpenSummary(*summary.Data);
    co_return isOpen;
}

Task<bool> OpenGameIntent::OpenSummary(GameSummaryViewModel summary)
{
    const ParticipatorViewModel* const own = FindParticipatorIn(summary, AccountManager::PlayerAccountId());
    // A declined invitation counts like no entry at all: a started game then leads to the info
    // popup. An ended one opens as a replay for whoever has the link.
    const bool takesPart = own && own->InvitationState != PlayerInvitationState::Declined;
    if (summary.State == GameSessionState::Ended) {
        HandOverCurtain();
        const bool isOpen = co_await GameManager::Instance()->OpenReplay(summary.GameId, summary, GameType::Multiplayer);
        if (!isOpen) LogFailure("OpenReplay");
        co_return isOpen;
    }
    if (summary.State == GameSessionState::Started && takesPart) {
        HandOverCurtain();
        const bool isOpen = co_await GameManager::Instance()->OpenMultiplayerGame(summary.GameId);
        if (!isOpen) LogFailure("OpenMultiplayerGame");
        co_return isOpen;
    }
    // The curtain has not been handed over on this path, so HandleAsync lifts it from the screen
    // and the popup.
    co_await OpenMenuScreen(&UIManager::OpenMultiplayerScreen);
    GameInfoPopup& popup = PopupManager::GetGameInfoPopup();
    popup.SetData(summary, false);
    popup.Show();
    co_return true;
}

// Neither lobby nor summary is fetched: the id goes straight to OpenMultiplayerGame. The login
// comes before HandOverCurtain, so the player can still turn back while it runs.
Task<bool> OpenStartedGameIntent::OpenGame(Guid gameId)
{
    const bool isLoggedIn = co_await EnsureLoggedIn();
    if (!isLoggedIn) co_return false;
    HandOverCurtain();
    const bool isOpen = co_await GameManager::Instance()->OpenMultiplayerGame(gameId);
    if (!isOpen) LogFailure("OpenMultiplayerGame");
    co_return isOpen;
}
