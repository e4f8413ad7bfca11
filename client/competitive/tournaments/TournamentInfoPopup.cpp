/*
 * Fills the popup of one tournament from its record and refills it whenever the record, the lists
 * of games and lobbies or the connection change. SetData is the single way in: it draws what the
 * record holds at once, then starts two tasks, one for the seats and one for the status, which
 * must first look for a game or lobby. Each SetData stops the tasks of the one before, so an old
 * answer can't overwrite a newer one. The game and lobby ids found by the status task are what
 * OnGoToGame later uses.
 */
#include "client/competitive/tournaments/TournamentInfoPopup.h"

#include "backend/client/ConnectionStatus.h"
#include "base/Clock.h"
#include "base/Log.h"
#include "client/competitive/tournaments/Standing.h"
#include "client/core/GameManager.h"
#include "client/core/events/BackendEvents.h"
#include "client/menus/stats/infobuttons/TournamentInfoButtons.h"
#include "client/multiplayer/matches/popups/GameInfoPopup.h"
#include "client/multiplayer/matches/popups/LobbyPopup.h"
#include "client/online/lists/LobbyManager.h"
#include "client/online/lists/RemoteGameDataManager.h"
#include "client/online/notices/Notices.h"
#include "client/online/signin/AccountManager.h"
#include "client/platform/DeepLink.h"
#include "client/platform/NativeHelpers.h"
#include "client/platform/deeplinks/DeepLinkManager.h"
#include "client/ui/buttons/PlayerButton.h"
#include "client/ui/popups/Dialogs.h"
#include "client/ui/screens/UIManager.h"
#include "client/ui/text/LocalizationUtils.h"
#include "client/ui/text/PlainName.h"
#include "client/ui/text/RichTextExtension.h"
#include "client/ui/text/TextLocalizer.h"
#include "logic/model/players/PlayerDataUtils.h"

void TournamentInfoPopup::Open(const SharedTournament& tournament)
{
    if (!tournament || !PopupManager::instance) return;
    // Open popups are looked up by the tournament's id, so opening the same one twice refills the
    // first instead of stacking a second.
    TournamentInfoPopup* const open = PopupManager::TryGetOpenPopup<TournamentInfoPopup>(tournament->Id.ToString());
    TournamentInfoPopup& popup = open ? *open : PopupManager::GetTournamentInfoPopup();
    popup.SetData(tournament);
    Dialogs::Show(popup);
}

void TournamentInfoPopup::Init()
{
    EventPopup::Init();
    FindPart(tournamentBracketButton, "List/Content/Facts/Bracket");
    hostButton->OnClickedSignal.Add(*this, [this] { ShowTournament(); });
}

// The tasks stop before the ids are cleared; a status task that went on could set them again for a
// tournament no longer shown.
void TournamentInfoPopup::ResetPopup()
{
    EventPopup::ResetPopup();
    fillingStatus.Stop();
    fillingSeats.Stop();
    relatedGameId = relatedLobbyId = std::nullopt;
}

// ---- What it hears

void TournamentInfoPopup::OnEnabled()
{
    EventPopup::OnEnabled();
    heard.push_back(
        TournamentManager::OnTournamentUpdated.Add(*this, [this](SharedTournament one) { OnReceivedTournamentUpdate(one); }));
    heard.push_back(BackendEvents::OnGameSummariesUpdated.Add(*this, [this] { RefreshPopup(); }));
    heard.push_back(BackendEvents::OnLobbiesUpdated.Add(*this, [this] { RefreshPopup(); }));
    heard.push_back(BackendEvents::OnBackendConnectionChanged.Add(*this, [this](ConnectionChangeEvent change) {
        // Pushes may have been lost while the connection was down, so both a first connection and
        // a regained one fetch the list again.
        if (change.Status == ConnectionStatus::Connected || change.Status == ConnectionStatus::Reconnected) CatchUp();
    }));
}

void TournamentInfoPopup::OnReceivedTournamentUpdate(const SharedTournament& tournament)
{
    // The manager raises this for every tournament it stores, so those of others are dropped here.
    // An empty popup has no id and matches none.
    if (!tournament || tournament->Id != GetTournamentId()) return;
    Log::Verbose("TournamentInfoPopup: Received updated tournament data, hasJoined: {0}",
                 tournament->PersonalViewModel.has_value());
    SetData(tournament);
}

/// What was pushed while the line was down comes with the list, which raises nothing.
Routine TournamentInfoPopup::CatchUp()
{
    co_await GameManager::GetTournamentManager().UpdateTournaments();
    RefreshPopup();
}

void TournamentInfoPopup::RefreshPopup()
{
    if (!IsShowing() || !tournamentViewModel) return;
    // A new list can drop a tournament from the cache while its popup is open. The record already
    // held is then drawn again, which still brings the times up to date.
    const SharedTournament cached = GameManager::GetTournamentManager().TryGetCachedTournament(tournamentViewModel->Id);
    SetData(cached ? cached : tournamentViewModel);
}

std::optional<Guid> TournamentInfoPopup::GetTournamentId() const
{
    return tournamentViewModel ? std::optional(tournamentViewModel->Id) : std::nullopt;
}

// ---- What it shows

void TournamentInfoPopup::SetData(SharedTournament tournament)
{
    // The comparison needs the old record, so it comes before the assignment below. The same
    // tournament skips the reset and keeps what is on show; for that case the two tasks are
    // stopped separately.
    if (!tournament || tournament->Id != GetTournamentId()) ResetPopup();
    fillingStatus.Stop();
    fillingSeats.Stop();
    tournamentViewModel = tournament;
    content->object.Find("Seats")->SetActive(tournament && tournament->NumberRegistered > 0);
    if (!tournament) return ShowNoEvent("gameinfo.nodata.title");

    ShowEvent(tournament->Id, *tournament);
    ShowSlots(*tournament);
    const std::string page = tournament->OverviewUrl.value_or("");
    tournamentMoreInfoButton->SetData(page, PrepareTournamentInfo());
    tournamentBracketButton->SetData(Format("{0}/{1}", page, "brackets/1/"));
    // Leaving is offered only while the tournament is Published. From any later state on, the
    // empty key takes the button away.
    const bool mayLeave = StandingIn(*tournament).HasSignedUp && tournament->State == TournamentState::Published;
    SetLeaveButton(mayLeave ? "buttons.leave" : "", [this] { OnLeave(); });
    // Both tasks are kept in members, since that is how the next SetData or a reset can stop them
    // while they wait.
    fillingSeats = AddPlayerButtons(tournament);
    fillingStatus = FillStatus(tournament);
}

void TournamentInfoPopup::ShowSlots(const TournamentViewModel& tournament)
{
    // Once the ready time has passed, the text also tells how many slots are taken: 32 slots with
    // 10 available and 40 registered give 22, 40 and 32. Before that it gives only registered and
    // slots.
    const int32_t slots = tournament.TotalSlots, registered = tournament.NumberRegistered;
    const bool isReady = tournament.ReadyTime && Clock::ServerNow() > *tournament.ReadyTime;
    tournamentSlotsButton->SetData(static_cast<uint32_t>(slots),
                                   isReady
                                       ? Localization::Get("onlineview.tournament.info.players.description.confirm",
                                                           slots - tournament.AvailableSlots, registered, slots)
                                       : Localization::Get("onlineview.tournament.info.players.description", registered, slots));
}

Task<> TournamentInfoPopup::FillStatus(SharedTournament tournament)
{
    // Cleared before the waits, so OnGoToGame finds nothing to open until this fill has its
    // answers.
    relatedGameId = relatedLobbyId = std::nullopt;
    if (TournamentStatus::MayHaveGame(*tournament)) {
        // A popup without buttons gets a standing without a game at once, so it isn't bare during
        // the lookups. One that has buttons keeps them until the answers are in, which avoids a
        // flicker to "waiting" on each refresh.
        if (buttonData().empty()) ShowStanding(*tournament, false);
        const std::optional<Guid> lobby = co_await GameManager::GetLobbyManager().FindLobbyStartedByTournament(tournament->Id);
        // Both answers are kept in locals until the second wait is over, so the members never hold
        // a lobby while the game is still being looked for.
        const std::optional<Guid> game =
            co_await GameManager::GetRemoteGameDataManager().FindGameStartedByTournament(tournament->Id);
        relatedLobbyId = lobby;
        // That of the round before may still be listed.
        const auto* const summary = game ? GameManager::GetRemoteGameDataManager().TryGetGameSummaryViewModel(*game) : nullptr;
        // A game counts only if its summary is known and it hasn't ended. If neither it nor a
        // lobby is left, the status falls back to waiting.
        if (summary && summary->State != GameSessionState::Ended) relatedGameId = game;
    }
    ShowStanding(*tournament, relatedGameId || relatedLobbyId);
}

void TournamentInfoPopup::ShowStanding(const TournamentViewModel& tournament, bool hasGame)
{
    const TournamentStatus status = TournamentStatus::Of(tournament, Clock::ServerNow(), hasGame);
    // The callback goes through RefreshPopup rather than back here, so that the record is read
    // from the cache again and the game is looked for anew.
    ShowStatus(status.line, [this] { RefreshPopup(); });
    tournamentBracketButton->object.SetActive(status.showsBracket);
    ShowStep(status.step, false);
}

Task<> TournamentInfoPopup::AddPlayerButtons(SharedTournament tournament)
{
    const auto members = co_await GameManager::GetTournamentManager().GetTournamentTopMembers(tournament->Id, false);
    // Taken only after the members have arrived, so the refill itself has no wait in it.
    const Token filling = Refill();
    for (const TournamentMemberViewModel& member : members) {
        const PlayerData player = PlayerDataUtils::GetPlayerData(member);
        // The player is captured by value, because the loop variable is gone by the time of the
        // click.
        PlayerButton& seat = AddSeat(player, [player] { GameInfoPopup::ShowPlayerInfo(player, false, 0, false); });
        if (member.IsConfirmed) seat.SetBadge("actionIcons_done", ColorConstants::green);
        seat.SetBadgeEnabled(member.IsConfirmed);
        seat.ShowLocalPlayerLabel(member.QuennoriaUserId == AccountManager::PlayerAccountId());
    }
    // With 20 registered and 8 members shown, the last seat reads "+12". The size is taken as
    // signed, so a count lower than the members gives a negative number and no seat, not a huge
    // one.
    if (const auto more = tournament->NumberRegistered - std::ssize(members); more > 0)
        AddEmptySeat({}, {}, "competitive/popups/MoreSeats").object.Find("Count")->Get<Label>()->SetText(Format("+{0}", more));
    RefreshButtonState();
}

// Builds the text line by line from the record on show, which must not be null. Missing dates and
// a missing contact leave their lines out altogether.
std::string TournamentInfoPopup::PrepareTournamentInfo() const
{
    const TournamentViewModel& tournament = *tournamentViewModel;
    const auto dateLine = [](std::string_view key, const std::optional<DateTime>& date) {
        return date ? InfoLine(key, LocalizationUtils::GetDateString(*date)) : "";
    };
    std::string text = InfoLine("onlineview.tournament.info.name", PlainName(tournament.Name));
    text += Localization::Get("gameinfo.gameversion", tournament.MinimumGameVersion) + '\n';
    text += InfoLine("onlineview.tournament.info.format",
                     TournamentManager::GetTournamentFormatDescription(tournament.TournamentFormat));
    text += dateLine("onlineview.tournament.info.created", tournament.DateCreated);
    // The actual start is preferred; the scheduled one stands in until the tournament has begun.
    text += dateLine("onlineview.tournament.info.starttime",
                     tournament.StartTime ? tournament.StartTime : tournament.ScheduledStartTime);
    text += dateLine("onlineview.tournament.info.endtime", tournament.EndTime);
    // The contact is made plain before it goes between the link tags, so markup inside it can't
    // break them. If nothing is left, there is no line.
    if (const std::string contact = RichTextExtension::Plain(tournament.ContactUrl.value_or("")); !contact.empty())
        text += InfoLine("onlineview.tournament.info.contact", Format("<link=TOURNAMENT_CONTACT_INFO>{0}</link>", contact));
    return text + '\n' + LinkToOverview();
}

// ---- What the player does

void TournamentInfoPopup::Take(NextStep step)
{
    // ConfirmLater, View and None match no branch and do nothing here.
    if (step == NextStep::Join) OnSignup();
    if (step == NextStep::Confirm) GameManager::GetTournamentManager().ConfirmTournamentParticipation(tournamentViewModel->Id);
    if (step == NextStep::GoToGame) OnGoToGame();
}

void TournamentInfoPopup::OnSignup() const
{
    // The version comes first: a game too old to play in the tournament neither joins nor is asked
    // to connect an account.
    if (IsGameTooOld(tournamentViewModel->MinimumGameVersion)) return;
    if (GameManager::GetTournamentManager().GetIsConnected())
        GameManager::GetTournamentManager().JoinTournament(tournamentViewModel->Id);
    else
        PopupManager::ShowAccountConnectionPopup({}, tournamentViewModel->Id);
}

void TournamentInfoPopup::OnLeave() const { GameManager::GetTournamentManager().LeaveTournament(tournamentViewModel->Id); }

void TournamentInfoPopup::ShowTournament() const
{
    CountClick("view");
    NativeHelpers::OpenURL(tournamentViewModel->OverviewUrl.value_or(""));
}

// Opens the match if there is one, else the lobby. Both are read from the caches, and if the
// record has gone since the status was filled, nothing happens and the popup stays open.
void TournamentInfoPopup::OnGoToGame()
{
    const GameSummaryViewModel* const game =
        relatedGameId ? GameManager::GetRemoteGameDataManager().TryGetGameSummaryViewModel(*relatedGameId) : nullptr;
    const LobbyGameViewModel* const lobby =
        relatedLobbyId && !relatedGameId ? GameManager::GetLobbyManager().TryGetCachedLobby(*relatedLobbyId) : nullptr;
    if (!game && !lobby) return;
    // The lobby is copied into the lambda, so the call doesn't depend on the cached record still
    // being there.
    const Token callsAgain = lobby ? Token([called = *lobby] { Notices::CallToLobby(called); }) : Token();
    // Everything needed from the related ids has been read by now; a reset of this popup would
    // clear them.
    Hide();
    // Outside the menus there is no screen to put a popup on, so the way leads through a deep link
    // made from the id of the game or lobby.
    if (!Notices::IsInMenus())
        return GameManager::GetDeepLinkManager().Process(DeepLink::ToGame(game ? game->GameId : lobby->Id));
    BasicPopup* next = nullptr;
    if (game) {
        GameInfoPopup& popup = PopupManager::GetGameInfoPopup();
        popup.SetData(*game, false);
        next = &popup;
    } else {
        // A popup already open for this lobby is hidden first, or the same lobby would be shown
        // twice.
        if (LobbyPopup* const covered = LobbyPopup::Find(lobby->Id)) covered->Hide();
        LobbyPopup& popup = PopupManager::GetLobbyPopup();
        popup.SetData(lobby);
        next = &popup;
    }
    UIManager::OpenMultiplayerScreen();
    Dialogs::Show(*next);
}
