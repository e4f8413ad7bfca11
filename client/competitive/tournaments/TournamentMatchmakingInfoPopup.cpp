/*
 * Shows one matchmaking queue and turns the player's presses into calls on the TournamentManager.
 * Records come in through SetData: from Open at first, then from the manager's event whenever it
 * brings the same queue. SetData keeps the record in matchmakingViewModel, and the handlers read
 * that field at the press, so they act on the newest record and not on the one the popup was
 * opened with. Joining, answering and leaving are started without waiting for their results.
 */
#include "client/competitive/tournaments/TournamentMatchmakingInfoPopup.h"

#include "base/Clock.h"
#include "base/Log.h"
#include "client/competitive/tournaments/Standing.h"
#include "client/competitive/tournaments/TournamentInfoPopup.h"
#include "client/core/GameManager.h"
#include "client/menus/stats/infobuttons/TournamentInfoButtons.h"
#include "client/online/lists/LobbyManager.h"
#include "client/online/notices/Notices.h"
#include "client/platform/NativeHelpers.h"
#include "client/ui/popups/Dialogs.h"
#include "client/ui/screens/UIManager.h"
#include "client/ui/text/PlainName.h"

void TournamentMatchmakingInfoPopup::Open(const SharedQueue& queue)
{
    // Null has to be ruled out first, because the search for a popup that already shows this queue
    // reads its QueueId.
    if (!queue || !PopupManager::instance ||
        PopupManager::IsPopupShowing<TournamentMatchmakingInfoPopup>(queue->QueueId.ToString()))
        return;
    TournamentMatchmakingInfoPopup& popup = PopupManager::GetTournamentMatchmakingInfoPopup();
    popup.SetData(queue);
    Dialogs::Show(popup);
}

void TournamentMatchmakingInfoPopup::Init()
{
    EventPopup::Init();
    // Added once, yet good for every later record, since the field is read at the press. A missing
    // address is passed on as empty text.
    hostButton->OnClickedSignal.Add(*this, [this] { NativeHelpers::OpenURL(matchmakingViewModel->InformationUrl.value_or("")); });
}

void TournamentMatchmakingInfoPopup::OnEnabled()
{
    EventPopup::OnEnabled();
    heard.push_back(TournamentManager::OnTournamentMatchmakingUpdated.Add(
        *this, [this](SharedQueue queue) { OnTournamentMatchmakingUpdated(queue); }));
}

void TournamentMatchmakingInfoPopup::OnTournamentMatchmakingUpdated(const SharedQueue& queue)
{
    // The event is shared by all queues, so the id decides. A popup without a record has no id to
    // compare and stays as it is.
    if (!queue || !matchmakingViewModel || queue->QueueId != matchmakingViewModel->QueueId) return;
    Log::Verbose("TournamentInfoPopup: Received updated tournament matchmaking data");
    SetData(queue);
}

// ---- What it shows

void TournamentMatchmakingInfoPopup::SetData(SharedQueue queue)
{
    // Stored before anything is shown, because PrepareTournamentInfo reads the field and not the
    // parameter. Null is stored too, so GetTournamentId then gives none.
    matchmakingViewModel = queue;
    if (!queue) return ShowNoEvent("wcontroller.turn.error.title");
    ShowEvent(queue->QueueId, *queue);
    tournamentSlotsButton->SetData(
        queue->TournamentSlots,
        Localization::Get("onlineview.tournament.matchmaking.info.players.description", queue->TournamentSlots));
    tournamentMoreInfoButton->SetData(queue->InformationUrl.value_or(""), PrepareTournamentInfo());
    const QueueStatus status = QueueStatus::Of(*queue, Clock::ServerNow());
    // Hands the held record back to SetData, which works out the status again from a new server
    // time. The parameter is a copy of the pointer, so assigning the field to itself does no harm.
    ShowStatus(status.line, [this] { SetData(matchmakingViewModel); });
    SetLeaveButton(status.leaveKey, [this] { OnLeave(); });
    ShowStep(status.step, status.step != NextStep::Confirm);
}

std::optional<Guid> TournamentMatchmakingInfoPopup::GetTournamentId() const
{
    return matchmakingViewModel ? TournamentOf(*matchmakingViewModel) : std::nullopt;
}

std::string TournamentMatchmakingInfoPopup::PrepareTournamentInfo() const
{
    // Needs a record: SetData calls this only after its null test, and other callers must see to
    // it themselves. The link is left out for a missing and for an empty address alike.
    const TournamentMatchmakingQueueViewModel& queue = *matchmakingViewModel;
    return InfoLine("onlineview.tournament.info.name", PlainName(queue.Name)) +
           InfoLine("onlineview.tournament.info.format",
                    TournamentManager::GetTournamentFormatDescription(queue.TournamentFormat)) +
           '\n' + (queue.InformationUrl.value_or("").empty() ? "" : LinkToOverview());
}

// ---- What the player does

void TournamentMatchmakingInfoPopup::Take(NextStep step)
{
    // Confirm accepts the offer; refusing it goes through OnLeave. View does nothing until the
    // offer has led to a tournament.
    if (step == NextStep::Join) OnJoinMatchmaking();
    if (step == NextStep::Confirm)
        GameManager::GetTournamentManager().RespondToMatchmakingOffer(matchmakingViewModel->QueueId, true);
    if (step == NextStep::View && GetTournamentId()) OnGoToTournament(*GetTournamentId());
}

void TournamentMatchmakingInfoPopup::OnJoinMatchmaking() const
{
    // The version comes before the pass, so that nobody is sent to link an account for a queue
    // their game is too old to join.
    if (IsGameTooOld(matchmakingViewModel->MinimumGameVersion)) return;
    if (GameManager::GetTournamentManager().GetIsConnected())
        GameManager::GetTournamentManager().JoinMatchmaking(matchmakingViewModel->QueueId);
    else
        PopupManager::ShowAccountConnectionPopup({}, std::nullopt);
}

void TournamentMatchmakingInfoPopup::OnLeave() const
{
    const TournamentMatchmakingQueueViewModel& queue = *matchmakingViewModel;
    // An offer is refused only if the player is not queueing; with both set, or with no offer, it
    // is the queue that is left.
    if (OfferOf(queue) && !queue.OwnParticipation->Queueing)
        GameManager::GetTournamentManager().RespondToMatchmakingOffer(queue.QueueId, false);
    else
        GameManager::GetTournamentManager().LeaveMatchmaking(queue.QueueId);
}

// Static, with the id by value, so nothing of the popup is touched after the waits, during which
// it may have closed.
Task<> TournamentMatchmakingInfoPopup::OnGoToTournament(Guid id)
{
    const SharedTournament tournament = co_await GameManager::GetTournamentManager().GetTournament(id, false);
    if (tournament) UIManager::OpenTournamentScreen();
    TournamentInfoPopup::Open(tournament);
    LobbyManager& lobbies = GameManager::GetLobbyManager();
    const std::optional<Guid> called = co_await lobbies.FindLobbyStartedByTournament(id);
    const LobbyGameViewModel* const lobby = called ? lobbies.TryGetCachedLobby(*called) : nullptr;
    // While the queue's popup is open, FindWayTo lets it stand for the lobby's own call. The
    // player has now moved on from it, so a lobby that has already started is called again here.
    if (lobby) Notices::CallToLobby(*lobby); // this popup may have been its call
}
