/*
 * Follows links that lead to a screen of the menu, returning to the start scene first if a match
 * is running. A tournament's link that is followed from the menu may also open a popup:
 * OpenTournamentPopupAsync starts the request, and the intent closes without waiting for the
 * answer. OpenMatchmakingQueueIntent differs in that last step alone.
 */
#include "client/platform/deeplinks/ScreenIntents.h"

#include "client/competitive/tournaments/TournamentInfoPopup.h"
#include "client/competitive/tournaments/TournamentManager.h"
#include "client/competitive/tournaments/TournamentMatchmakingInfoPopup.h"
#include "client/core/GameManager.h"
#include "client/hud/notifications/NotificationManager.h"
#include "client/ui/screens/UIManager.h"
#include "client/ui/text/Localization.h"

namespace {

constexpr const char* NO_START_SCENE = "Failed to open game: Failed to return to start scene";

/// The player may have gone on meanwhile.
bool IsAtTournaments() { return UIManager::Exists() && UIManager::Instance->CurrentScreen() == Screens::TournamentScreen; }

Task<> ShowTournament(TournamentManager& tournaments, Guid id)
{
    const SharedTournament tournament = co_await tournaments.GetTournament(id, false);
    // Without a tournament no popup opens, and the player stays on the screen that is already
    // there.
    if (tournament && IsAtTournaments()) TournamentInfoPopup::Open(tournament);
}

Task<> ShowQueue(TournamentManager& tournaments, Guid id)
{
    const SharedQueue queue = co_await tournaments.GetMatchmakingViewModel(id, false);
    if (queue && IsAtTournaments()) TournamentMatchmakingInfoPopup::Open(queue);
}

} // namespace

Task<> MultiplayerScreenIntent::HandleAsync()
{
    // Outside a match the menu is there already, so there is nothing to return from.
    bool isThere = true;
    if (IsInMatch()) isThere = co_await ReturnToStartScene(NO_START_SCENE);
    if (isThere)
        co_await OpenMenuScreen(&UIManager::OpenMultiplayerScreen);
    else
        NotificationManager::Notify(Localization::Get("misc.errorloadinggame"));
    Close();
}

Task<> OpenTournamentIntent::HandleAsync()
{
    // The order of the cases counts. A match must be left before a screen of the menu can open,
    // and IsNewcomer is asked only where online play is not enabled, so it picks out those who
    // still have to agree to the server.
    if (IsInMatch()) {
        const bool isThere = co_await ReturnToStartScene(NO_START_SCENE);
        if (isThere) co_await OpenMenuScreen(&UIManager::OpenTournamentScreen);
    } else if (GameManager::IsMultiplayerEnabled()) {
        co_await OpenMenuScreen(&UIManager::OpenTournamentScreen);
        if (const Guid id = ParseId(); !id.IsEmpty()) OpenTournamentPopupAsync(id);
    } else if (IsNewcomer())
        co_await AskToGoOnline();
    else
        co_await OpenMenuScreen(&UIManager::OpenMultiplayerScreen);
    Close();
}

// Not awaited. The request is given the manager and the id and needs nothing of the intent, which
// may be gone when the answer comes.
void OpenTournamentIntent::OpenTournamentPopupAsync(Guid id) const { ShowTournament(GameManager::GetTournamentManager(), id); }
void OpenMatchmakingQueueIntent::OpenTournamentPopupAsync(Guid id) const { ShowQueue(GameManager::GetTournamentManager(), id); }
