/*
 * Gives PopupManager its getters for the competitive popups, each found by type and name, and runs
 * the offer to connect a pass, whose outcome reaches the caller as a bool.
 */
#include "client/competitive/account/PassPopups.h"
#include "client/competitive/tournaments/TournamentInfoPopup.h"
#include "client/competitive/tournaments/TournamentMatchmakingInfoPopup.h"
#include "client/core/app/GameManager.h"
#include "client/ui/popups/PopupManager.h"

TournamentInfoPopup& PopupManager::GetTournamentInfoPopup() { return GetPopup<TournamentInfoPopup>("tournamentInfoPopup"); }

TournamentMatchmakingInfoPopup& PopupManager::GetTournamentMatchmakingInfoPopup()
{
    return GetPopup<TournamentMatchmakingInfoPopup>("tournamentMatchmakingInfoPopup");
}

ChallengermodeConnectPopup& PopupManager::GetChallengermodeConnectPopup()
{
    return GetPopup<ChallengermodeConnectPopup>("challengermodeConnectPopup");
}

ChallengermodeAccountPopup& PopupManager::GetChallengermodeAccountPopup()
{
    return GetPopup<ChallengermodeAccountPopup>("challengermodeAccountPopup");
}

// Takes its arguments by value, because the coroutine lives on after its caller has returned and
// references could dangle.
static Task<> FetchPass(std::optional<Guid> tournamentId, std::function<void(bool)> onComplete)
{
    const bool isOpen = co_await GameManager::GetTournamentManager().ConnectChallengermodeAccount(false, tournamentId);
    onComplete(isOpen);
}

void PopupManager::ShowAccountConnectionPopup(std::function<void(bool)> onComplete, const std::optional<Guid>& tournamentId)
{
    // Calling an empty std::function would throw, so a caller without interest gets one that does
    // nothing.
    if (!onComplete) onComplete = [](bool) {};
    // The copies matter here too: tournamentId is a reference, and the popup answers later.
    GetChallengermodeConnectPopup().Offer([=] { FetchPass(tournamentId, onComplete); }, [=] { onComplete(false); });
}
