/*
 * Fills one popup from a lobby and keeps it in step with the server. The lobby is stored as the
 * server sent it, while drawing uses a copy from LobbyActions::Presented that includes seat
 * changes still unanswered. SetData stores and redraws; RefreshPopup draws again from what is
 * stored. Pushes, list updates and the clock lead to one of these two or close the popup, and what
 * the player chooses goes out through LobbyActions. startingGameId is set between the start of a
 * live match and the arrival of its summary, and keeps the buttons disabled in that time.
 */
#include "client/multiplayer/matches/popups/LobbyPopup.h"

#include "backend/client/ConnectionStatus.h"
#include "base/Clock.h"
#include "base/Log.h"
#include "client/core/GameManager.h"
#include "client/core/events/BackendEvents.h"
#include "client/menus/stats/infobuttons/MatchInfoButtons.h"
#include "client/multiplayer/matches/popups/LobbyActions.h"
#include "client/multiplayer/matches/rows/Participants.h"
#include "client/multiplayer/people/friends/FriendInfoPopup.h"
#include "client/multiplayer/people/friends/InvitePopup.h"
#include "client/online/lists/LobbyManager.h"
#include "client/online/signin/AccountManager.h"
#include "client/platform/analytics/AnalyticsManager.h"
#include "client/ui/buttons/PlayerButton.h"
#include "client/ui/popups/Dialogs.h"
#include "client/ui/text/GameModeUtils.h"
#include "client/ui/text/LocalizationUtils.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/model/players/PlayerDataUtils.h"

LobbyPopup* LobbyPopup::Find(const Guid& lobbyId)
{
    // The cast passes over other kinds of popup, and one that has no lobby yet, or was reset,
    // never matches. The first match wins.
    for (const Ref<PopupBase>& open : PopupManager::OpenPopups())
        if (auto* const popup = dynamic_cast<LobbyPopup*>(open.Get()); popup && popup->Lobby() && popup->Lobby()->Id == lobbyId)
            return popup;
    return nullptr;
}

LobbyPopup& LobbyPopup::Open(const LobbyGameViewModel& lobby)
{
    // A popup for this lobby that lies beneath another is closed first. The search is then
    // repeated, because the answer may differ after Hide: one still found is filled anew,
    // otherwise the manager provides one.
    if (LobbyPopup* const covered = Find(lobby.Id); covered && !covered->IsInFront()) covered->Hide();
    LobbyPopup& popup = Find(lobby.Id) ? *Find(lobby.Id) : PopupManager::GetLobbyPopup();
    popup.SetData(&lobby);
    popup.Show();
    return popup;
}

int32_t LobbyPopup::MaxPlayers(const LobbyGameViewModel& lobby)
{
    // The 1 is the player himself, as both limits count opponents. If the game allowed 15
    // opponents and the map 8, the result would be 1 + 8 = 9.
    return 1 + std::min(GameManager::GetMaxOpponents(),
                        MapDataExtensions::GetMaximumOpponentCountForMapSize(lobby.MapSize, lobby.MapPreset));
}

void LobbyPopup::ResetPopup()
{
    MatchPopup::ResetPopup();
    // isWaitingForStartTime may stay true here, which is why Update also tests that there is a
    // lobby.
    lobbyGameViewModel.reset();
    startingGameId.reset();
}

// ---- What it shows

void LobbyPopup::SetData(const LobbyGameViewModel* lobby)
{
    // Updates of the same lobby keep the button data. The comparison has to come before the
    // assignment below, which overwrites the old id.
    if (lobby && lobbyGameViewModel && lobby->Id != lobbyGameViewModel->Id) buttonData().clear(); // they speak of the other one
    lobbyGameViewModel = lobby ? std::optional(*lobby) : std::nullopt;
    // Every new lobby record ends the starting state. Code that wants to show a start must
    // therefore set startingGameId and call RefreshPopup, not SetData.
    startingGameId.reset();
    RefreshPopup();
}

void LobbyPopup::RefreshPopup()
{
    // Held until the function returns, by whichever way, so it spans the whole rebuilding.
    const Token filling = Refill();
    // A lobby without a StartTime compares as not later than now, so it never counts as waiting.
    // This is set before ShowDescription, which relies on it both for the text and for reading
    // StartTime.
    isWaitingForStartTime = lobbyGameViewModel && lobbyGameViewModel->StartTime > Clock::ServerNow();
    if (!lobbyGameViewModel) return ShowNoData();

    // Only this local copy gets the unanswered changes. The stored lobby stays the server's, so
    // later comparisons with HaveEqualFields are between two server states.
    const LobbyGameViewModel lobby = LobbyActions::Presented(*lobbyGameViewModel);
    ShowName(lobby.Name.value_or(""), lobby.TimeLimit == TimerInfoButtonWrapper::LIVE, lobby.ChallengermodeGameId.has_value(),
             lobby.ChallengermodeGameId);
    mapSizeButton->SetData(lobby.MapSize, lobby.MapPreset);
    gameModeButton->SetData(lobby.GameMode, GameType::Multiplayer, lobby.ScoreLimit);
    timerInfoButton->SetData(lobby.TimeLimit);
    AddPlayerButtons(lobby);
    ShowDescription(lobby);
    ShowButtons(lobby);
    if (!startingGameId) return;
    // Comes after ShowButtons, which has just set the leave button and the others for the normal
    // case. Done earlier, its work would be overwritten.
    SetLeaveButton({}, {});
    SetButtonsEnabled(false);
}

void LobbyPopup::ShowDescription(const LobbyGameViewModel& lobby)
{
    const Guid own = AccountManager::PlayerAccountId();
    // Noted on every call, whatever the text, because Update measures the next second from here.
    describedAt = Clock::ServerNow();
    std::string text =
        startingGameId ? Localization::Get("onlineview.lobby.starting") : LobbyManager::GetLobbyDescription(lobby, own);
    // The remaining time appears only for a tournament lobby that has not started and still lacks
    // players. Someone without a seat has no invitation state, which does not equal Accepted, so
    // he reads the text for those who have yet to come.
    if (isWaitingForStartTime && lobby.ChallengermodeGameId && !startingGameId && lobby.GetWaitingForPlayersCount() > 0) {
        const bool hasAccepted = lobby.GetInvitationStateForPlayer(own) == PlayerInvitationState::Accepted;
        text += '\n' + Localization::Get(hasAccepted ? "onlineview.tournament.lobby.wait" : "onlineview.tournament.lobby.come",
                                         LocalizationUtils::GetShortTimeString(*lobby.StartTime - Clock::ServerNow()));
    }
    SetDescription(std::move(text));
}

void LobbyPopup::AddPlayerButtons(const LobbyGameViewModel& lobby)
{
    int32_t people = 0;
    for (const ParticipatorViewModel& person : *lobby.Participators) {
        // Those who declined or are done get no seat and are not counted in people, so in
        // matchmaking their places show as empty again.
        if (person.InvitationState == PlayerInvitationState::Declined || person.InvitationState == PlayerInvitationState::Done)
            continue;
        const bool hasAccepted = person.InvitationState == PlayerInvitationState::Accepted;
        // The click keeps the user id and not the person, since person refers into a lobby copy
        // that is gone once the refresh is over.
        PlayerButton& seat =
            AddSeat(PlayerDataUtils::GetPlayerData(person, false), [this, id = person.UserId] { OnShowPlayerInfo(id); });
        seat.SetBadge(hasAccepted ? "actionIcons_done" : "actionIcons_unknown",
                      hasAccepted ? ColorConstants::green : ColorConstants::yellow);
        seat.SetBadgeEnabled(true);
        seat.SetPlayerButtonEnable(hasAccepted);
        ++people;
    }
    // Bots are known by difficulty alone, so two of the same difficulty lead to the same info and
    // the same removal.
    for (const int32_t difficulty : *lobby.Bots)
        AddSeat({.type = PlayerData::Type::Bot, .botDifficulty = BotDifficulty(difficulty)},
                [this, difficulty] { OnShowBotInfo(difficulty); });

    if (lobby.IsMatchmakingLobby()) {
        // The comparison is <= because people includes the player himself while OpponentCount does
        // not. With 3 opponents and 2 people seated, the loop runs for 2 and 3, which makes 4
        // seats.
        for (; people <= std::min<int32_t>(lobby.OpponentCount, GameManager::GetMaxOpponents()); ++people)
            AddEmptySeat("onlineview.game.waitingforplayer", [] {
                Dialogs::Tell(Localization::Get("onlineview.game.missingplayer"),
                              Localization::Get("playerinfopopup.waiting.description"));
            });
    } else if (lobby.OwnerId == AccountManager::PlayerAccountId() &&
               LobbyManager::GetActiveParticipatorsCount(lobby) < MaxPlayers(lobby))
        AddEmptySeat(
            "onlineview.lobby.player.add", [this] { OnShowInvitePlayer(); }, "matches/popups/AddSeat")
            .object.name = "AddPlayer";
}

void LobbyPopup::ShowButtons(const LobbyGameViewModel& lobby)
{
    using States = PopupButtonData::States;
    const Guid own = AccountManager::PlayerAccountId();
    const std::optional<PlayerInvitationState> standing = lobby.GetInvitationStateForPlayer(own);
    const auto stayingOpen = [](std::string key, States state, std::function<void()> action) {
        return PopupButtonData(std::move(key), state, std::move(action), -1, false);
    };
    // Accepting and starting leave the popup open, so they read the stored lobby at the moment of
    // the click. Declining and leaving carry a copy of the lobby as it was drawn, and do not
    // depend on what the popup holds by then.
    const auto accept = [this] { LobbyActions::Accept(*lobbyGameViewModel); };
    const auto decline = [lobby] { LobbyActions::Decline(lobby); };

    if (!standing) {
        SetLeaveButton({}, {});
        SetButtonData({{"buttons.leave"}, stayingOpen("buttons.join", States::Selected, accept)});
    } else if (standing == PlayerInvitationState::Accepted) {
        SetLeaveButton("buttons.leave", [lobby] { LobbyActions::AskToLeave(lobby); });
        // With an owner, only he gets a start button. In a lobby without one, everybody who has
        // accepted gets it, disabled for as long as CanBeStartedByPlayer says no.
        if (LobbyManager::HasOwner(lobby) && lobby.OwnerId != own) return SetButtonData({PopupButtonData::Back()});
        const States start =
            LobbyHelpers::CanBeStartedByPlayer(lobby, own, Clock::ServerNow()) ? States::Selected : States::Disabled;
        SetButtonData({{"buttons.back"}, stayingOpen("buttons.start", start, [this] {
                           LobbyActions::Start(LobbyActions::Presented(*lobbyGameViewModel));
                       })});
    } else if (lobby.IsMatchmakingLobby()) {
        // In matchmaking, declining takes the place of the back button, and the separate leave
        // button is emptied so that one from an earlier state does not remain. Skip still only
        // hides the popup.
        SetLeaveButton({}, {});
        SetButtonData({{"buttons.decline", States::None, decline, -1, true, ColorConstants::redButtonColorStates},
                       stayingOpen("buttons.accept", States::Selected, accept)});
    } else {
        SetLeaveButton("buttons.decline", decline);
        SetButtonData({{"buttons.back"}, stayingOpen("buttons.accept", States::Selected, accept)});
    }
}

// ---- Its seats

Routine LobbyPopup::OnShowPlayerInfo(Guid userId)
{
    // A copy, because the popup may get a newer lobby, or none, during the wait below. person is
    // looked up in this copy and is used again after the wait.
    const LobbyGameViewModel lobby = *lobbyGameViewModel;
    const ParticipatorViewModel* const person = GetParticipatorFromUserId(lobby.Participators, userId);
    if (!person) co_return Log::Warning("Missing participator");
    const std::optional<PlayerData> known = co_await AccountManager::GetFriendPlayerDataWithId(userId, false);
    // While the friend data was fetched the popup may have been closed or covered, and then the
    // info would come up over something else.
    if (!IsInFront()) co_return;

    FriendInfoPopup& popup = PopupManager::GetFriendInfoPopup();
    popup.SetLobbyData(known ? *known : PlayerDataUtils::GetPlayerData(*person, false), person->InvitationState);
    std::vector<PopupButtonData> buttons{PopupButtonData::Back()};
    // Only the owner can remove people, and not himself. The question is tied to the open lobby
    // just in this case, since plain info does no harm when it is out of date.
    if (const Guid own = AccountManager::PlayerAccountId(); lobby.OwnerId == own && userId != own) {
        buttons.emplace_back(
            "buttons.remove", PopupButtonData::States::None, [id = lobby.Id, userId] { LobbyActions::RemovePlayer(id, userId); },
            -1, true, ColorConstants::redButtonColorStates);
        popup.StillAsked = LobbyActions::WhileOpen(lobby.Id);
    }
    popup.SetButtonData(std::move(buttons));
    Dialogs::Show(popup);
}

void LobbyPopup::OnShowBotInfo(int32_t difficulty)
{
    const std::string name =
        Localization::Get("friendlist.bot", Localization::Get(GameModeUtils::GetDifficultyName(BotDifficulty(difficulty))));
    BasicPopup& popup = Dialogs::Get(name, Localization::Get("playerinfopopup.bot.description"), {{"buttons.ok"}});
    // Takes the lobby's id now, so the removal concerns this lobby even if the popup shows another
    // by the time of the click.
    const auto remove = [id = lobbyGameViewModel->Id, difficulty](int, const Pointer*) {
        LobbyActions::RemoveBot(id, difficulty);
    };
    popup.SetTopButtonData(PopupButtonData("buttons.remove", PopupButtonData::States::None, remove));
    Dialogs::Show(popup);
}

void LobbyPopup::OnShowInvitePlayer()
{
    // A second tap while the invitation popup is up does nothing, so its callbacks are not set
    // again.
    if (PopupManager::IsPopupShowing<InvitePopup>()) return;
    const Guid id = lobbyGameViewModel->Id;
    InvitePopup& popup = PopupManager::GetInvitePopup();
    // The presented lobby is passed, so somebody just invited counts as seated before the server
    // has answered.
    popup.SetData(LobbyActions::Presented(*lobbyGameViewModel), MaxPlayers(*lobbyGameViewModel));
    popup.OnFriendClicked = [&popup, id](const PlayerData& chosen) {
        GameManager::GetAnalyticsManager().SendEvent("friends_add");
        LobbyActions::InviteFriend(id, chosen);
        popup.Hide();
    };
    popup.OnBotClicked = [&popup, id](int32_t difficulty) {
        LobbyActions::InviteBot(id, difficulty);
        popup.Hide();
    };
    popup.StillAsked = LobbyActions::WhileOpen(id);
    Dialogs::Show(popup);
}

// ---- Following the server and the clock

void LobbyPopup::OnEnabled()
{
    heard.push_back(BackendEvents::OnReceivedLobbyUpdate.Add(*this, [this](const auto& lobby) { OnReceivedLobbyUpdate(lobby); }));
    heard.push_back(BackendEvents::OnLobbiesUpdated.Add(*this, [this] { OnLobbiesUpdated(); }));
    // The summary means that the match has reached this device, so the waiting is over. An empty
    // startingGameId equals no game id, and other matches' summaries leave the popup open.
    heard.push_back(BackendEvents::OnReceivedGameSummary.Add(*this, [this](const GameSummaryViewModel& summary, auto) {
        if (startingGameId == summary.GameId) Hide();
    }));
    heard.push_back(BackendEvents::OnBackendConnectionChanged.Add(*this, [this](ConnectionChangeEvent change) {
        const bool isBack = change.Status == ConnectionStatus::Connected || change.Status == ConnectionStatus::Reconnected;
        if (isBack && lobbyGameViewModel) LobbyActions::FetchAgain(lobbyGameViewModel->Id);
    }));
}

void LobbyPopup::OnReceivedLobbyUpdate(const LobbyGameViewModel& lobby)
{
    if (!lobbyGameViewModel || lobby.Id != lobbyGameViewModel->Id) return;
    Log::Info("Got lobby update");
    const Guid own = AccountManager::PlayerAccountId();
    // A persistent lobby does not end with the match it starts, so it goes on to the ordinary
    // checks below.
    if (lobby.StartedGameId && !lobby.IsPersistent) {
        // Who had not accepted has no seat in the match, and never gets its summary.
        if (lobbyGameViewModel->GetInvitationStateForPlayer(own) != PlayerInvitationState::Accepted) return Hide();
        // The stored lobby is kept and only the id is added, because SetData would clear it at
        // once.
        startingGameId = lobby.StartedGameId;
        RefreshPopup();
    } else if (!LobbyManager::IsUserParticipant(lobby, own))
        Hide();
    else if (!HaveEqualFields(lobby, *lobbyGameViewModel))
        SetData(&lobby);
}

void LobbyPopup::OnLobbiesUpdated()
{
    const LobbyGameViewModel* const listed =
        lobbyGameViewModel ? GameManager::GetLobbyManager().TryGetCachedLobby(lobbyGameViewModel->Id) : nullptr;
    // A lobby missing from the list leaves the popup as it is. One that has started is left to
    // OnReceivedLobbyUpdate, as SetData would drop the starting state.
    if (listed && !listed->StartedGameId && !HaveEqualFields(*listed, *lobbyGameViewModel)) SetData(listed);
}

void LobbyPopup::Update()
{
    MatchPopup::Update();
    if (!isWaitingForStartTime || !lobbyGameViewModel) return;
    // Runs once per start time: the refresh finds that it is no longer ahead and clears
    // isWaitingForStartTime. It also redraws the buttons, as the right to start is judged by the
    // time.
    if (lobbyGameViewModel->StartTime <= Clock::ServerNow())
        RefreshPopup();
    else if (Clock::ServerNow() >= describedAt + TimeSpan::FromSeconds(1))
        ShowDescription(LobbyActions::Presented(*lobbyGameViewModel));
}
