/*
 * Opens matches behind a dark screen, and asks before the player resigns, deletes a match or
 * leaves a search. A confirmed question starts the work: for online matches a request whose
 * success closes the match's popup, for pass-and-play a deletion on the device. The online
 * questions carry a test of whether they still make sense, read from RemoteGameDataManager. GiveUp
 * uses the same test after a refusal, to tell a real error from a match that has moved on.
 */
#include "client/multiplayer/matches/popups/MatchActions.h"

#include "base/Log.h"
#include "client/core/GameManager.h"
#include "client/core/events/BackendEvents.h"
#include "client/core/settings/SystemManager.h"
#include "client/multiplayer/matches/hub/HotseatSaves.h"
#include "client/multiplayer/matches/popups/GameInfoPopup.h"
#include "client/multiplayer/matches/popups/GameOffers.h"
#include "client/online/connection/QuennoriaBackendAdapter.h"
#include "client/online/lists/RemoteGameDataManager.h"
#include "client/platform/analytics/AnalyticsManager.h"
#include "client/ui/overlays/UIBlackFader.h"
#include "client/ui/popups/Dialogs.h"
#include "client/ui/screens/NetworkUtils.h"
#include "logic/model/bytes/Serialization.h"
#include "stage/core/Waits.h"

namespace {

Task<> OpenWhenDark(GameManager& game, std::function<Task<bool>()> open)
{
    constexpr float SECONDS = 0.5f;
    constexpr int BANNER_DELAY = 1000;
    // Runs its function when the coroutine ends, so a failed opening does not leave the screen
    // black. It keeps its own Ref to the game, which may be gone by then, and does nothing while a
    // game is loading.
    Token curtain([game = Ref(game)] {
        if (game && UIBlackFader::IsShowing() && !game->IsLoadingGame()) UIBlackFader::FadeOut(SECONDS);
    });
    UIBlackFader::FadeIn(SECONDS, {}, "gamesettings.creatingworld");
    // As long as the fade itself, so open starts only when the screen is dark.
    co_await Delay(SECONDS);
    const Token banner = NetworkUtils::HoldLoader("onlineview.loading.title", BANNER_DELAY);
    const bool isOpen = co_await open();
    if (isOpen) curtain.Forget(); // the level lifts it
}

void ClosePopupOf(const auto& id)
{
    if (GameInfoPopup* const popup = GameInfoPopup::Find(id)) popup->Hide();
}

/// As far as the list knows.
bool IsOffered(GameOffers::Leaving leaving, const Guid& gameId)
{
    const RemoteGameDataManager& games = GameManager::GetRemoteGameDataManager();
    const GameStateSummary* const state = games.TryGetGameStateSummary(gameId);
    // A match that is not listed counts as offered only until the first list has come. After that,
    // its absence means there is nothing left to leave.
    return state ? GameOffers::Of(*games.TryGetGameSummaryViewModel(gameId), *state, false).leave == leaving : !games.HasListed();
}

void ConfirmLeaving(std::string_view titleKey, std::string_view textKey, const Guid& gameId, std::function<void()> leave,
                    std::function<bool()> isStillAsked = {})
{
    // The event goes out on confirmation, before the request, and so also for requests that are
    // refused later.
    const auto confirm = [gameId, leave] {
        GameManager::GetAnalyticsManager().SendEvent("player_resign", {{"game_id", gameId}});
        leave();
    };
    Dialogs::Confirm(titleKey, textKey, confirm, std::move(isStillAsked));
    GameManager::GetAnalyticsManager().SendEvent("resign_popup_view", {{"game_id", gameId}});
}

template<class Request> Task<> GiveUp(Owner&, PendingResponse<ResponseViewModel> (BackendAdapter::*send)(Request), Guid gameId,
                                      GameOffers::Leaving leaving)
{
    Token banner = NetworkUtils::HoldLoader();
    // The request type follows from the method passed as send, so Resign and SetParticipationDone
    // share this code. Each such type must be constructible from the game id alone.
    const Request request{gameId};
    const auto response = co_await (QuennoriaBackendAdapter::Instance().*send)(request);
    banner.End();
    // Must come before ShowIfRefused, which would show an error. If a resignation is refused
    // because the match is over, the list no longer offers Resign and this ends quietly.
    if (!response.Success && !IsOffered(leaving, gameId)) co_return; // it has ended, or another device was quicker
    if (!Dialogs::ShowIfRefused(response)) ClosePopupOf(gameId);
}

void DeleteAtThisDevice(const Guid& gameId)
{
    if (!HotseatSaves::DeletePaPGame(gameId))
        return PopupManager::ShowErrorPopup(Localization::Get("onlineview.game.delete.failed"));
    ClosePopupOf(gameId);
    // No request is sent for such a match, so the event is raised here, once the save is really
    // gone.
    BackendEvents::OnReceivedGameDeletion.Raise(gameId, GameDeleteReason::Unknown);
}

Task<> LeaveSearch(RemoteGameDataManager& games, int64_t searchId)
{
    // Taken off the list before the server answers, and kept so that a refusal can put it back. It
    // is empty if the search was not listed, and then nothing is restored.
    const std::optional<MatchmakingGameSummaryViewModel> removed = games.DeleteMatchmakingGame(searchId);
    const auto response = co_await QuennoriaBackendAdapter::Instance().LeaveMatchmakingGame(searchId);
    if (response.Success) co_return ClosePopupOf(searchId);
    if (removed) games.AddOrUpdateGameSummary(*removed);
    PopupManager::ShowErrorPopup(Localization::GetErrorMessage(response));
    const bool isListed = co_await games.UpdateGameSummaries(true); // it may have been refused because it is over
    if (isListed) BackendEvents::OnGameSummariesUpdated.Raise();
}

// Takes the summary by value, as the coroutine outlives the call and gameId refers into it.
// isReplay goes before the type. An unsupported type shows an error and gives false, which lets
// OpenWhenDark lift the curtain.
Task<bool> OpenSession(GameSummaryViewModel summary, GameType type, bool isReplay)
{
    const Guid& gameId = summary.GameId;
    GameManager& game = *GameManager::Instance();
    bool isOpen = false;
    if (isReplay)
        isOpen = co_await game.OpenReplay(gameId, summary, GameType::Multiplayer);
    else if (type == GameType::Multiplayer || type == GameType::Competitive)
        isOpen = co_await game.OpenMultiplayerGame(gameId);
    else if (type == GameType::PassAndPlay)
        isOpen = co_await game.ResumeHotseatGame(gameId);
    else
        PopupManager::ShowErrorPopup(Localization::Get("misc.errorloadinggame"));
    co_return isOpen;
}

} // namespace

void MatchActions::BehindCurtain(std::function<Task<bool>()> open) { OpenWhenDark(*GameManager::Instance(), std::move(open)); }

void MatchActions::Open(const GameSummaryViewModel& summary, GameType type, bool isReplay)
{
    // Checked before the curtain falls. Data of version 8 is turned away by a game of version 7,
    // while equal or older data goes on, as does a summary without data.
    if (summary.GameSummaryData && SerializationHelpers::PeekVersion(*summary.GameSummaryData) > VersionManager::GAME_VERSION) {
        const std::string_view shop = SystemManager::GetUpdateDealer();
        return Dialogs::Tell(Localization::Get("wcontroller.load.update.title"),
                             shop.empty() ? Localization::Get("error.code.1023")
                                          : Localization::Get("wcontroller.load.update", shop));
    }
    Log::Verbose("GameInfoPopup :: currentGameType: {0}", type);
    BehindCurtain([summary, type, isReplay] { return OpenSession(summary, type, isReplay); });
}

void MatchActions::AskToResign(const Guid& gameId)
{
    ConfirmLeaving(
        "onlineview.game.resign.title", "onlineview.game.resign.info", gameId,
        [gameId] {
            // The same Leaving value is used here and in the test below, so the question and the
            // handling of a refusal agree on what is being left.
            GiveUp(GameManager::GetRemoteGameDataManager(), &BackendAdapter::Resign, gameId, GameOffers::Leaving::Resign);
        },
        [gameId] { return IsOffered(GameOffers::Leaving::Resign, gameId); });
}

void MatchActions::AskToDelete(const Guid& gameId, GameType type)
{
    // Handled first and without a test, since IsOffered reads the list of online matches and this
    // one is a save on the device.
    if (type == GameType::PassAndPlay)
        return ConfirmLeaving("onlineview.game.delete.title", "onlineview.game.delete.passplay", gameId,
                              [gameId] { DeleteAtThisDevice(gameId); });
    ConfirmLeaving(
        "onlineview.game.delete.title", "onlineview.game.delete.info", gameId,
        [gameId] {
            GiveUp(GameManager::GetRemoteGameDataManager(), &BackendAdapter::SetParticipationDone, gameId,
                   GameOffers::Leaving::Delete);
        },
        [gameId] { return IsOffered(GameOffers::Leaving::Delete, gameId); });
}

void MatchActions::AskToLeaveSearch(int64_t searchId)
{
    Dialogs::Confirm(
        "onlineview.game.leavematchmaking.title", "onlineview.game.leavematchmaking.info",
        [searchId] { LeaveSearch(GameManager::GetRemoteGameDataManager(), searchId); },
        [searchId] { return GameManager::GetRemoteGameDataManager().IsSearching(searchId); });
}
