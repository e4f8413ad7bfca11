/*
 * Fills the popup of one match, replay or search and keeps it in step with the server. Each
 * SetData fills one of two optionals and resets the other, and the Shows checks on them decide
 * which news concerns this popup. For a match the state is decoded first, then facts, seats,
 * description and buttons are derived from it, the buttons by way of GameOffers. OnEnabled
 * subscribes to the backend events, whose handlers fill the popup again or hide it. ShowPlayerInfo
 * is static and works from the data of a seat alone.
 */
#include "client/multiplayer/matches/popups/GameInfoPopup.h"

#include "client/core/GameManager.h"
#include "client/core/events/BackendEvents.h"
#include "client/menus/stats/infobuttons/MatchInfoButtons.h"
#include "client/multiplayer/matches/popups/GameOffers.h"
#include "client/multiplayer/matches/popups/MatchActions.h"
#include "client/multiplayer/matches/rows/Participants.h"
#include "client/multiplayer/people/friends/FriendInfoPopup.h"
#include "client/multiplayer/people/friends/SharePopup.h"
#include "client/online/connection/QuennoriaBackendAdapter.h"
#include "client/online/lists/GameSummaryUtils.h"
#include "client/online/lists/RemoteGameDataManager.h"
#include "client/online/signin/AccountManager.h"
#include "client/ui/buttons/PlayerButton.h"
#include "client/ui/popups/Dialogs.h"
#include "client/ui/text/GameModeUtils.h"
#include "client/ui/text/LocalizationUtils.h"
#include "client/ui/text/PlainName.h"
#include "client/ui/text/PlayerNames.h"
#include "logic/model/GameSettings.h"
#include "logic/model/players/PlayerDataUtils.h"
#include "stage/core/Waits.h"

namespace {

bool IsPlayedOnline(GameType type) { return type == GameType::Multiplayer || type == GameType::Competitive; }

// The order of the checks matters. An ended match says so whatever its type, types that are
// neither online nor at one device get no line, and an open invitation comes before the question
// of whose turn it is.
std::string TurnLineOf(const GameSummaryViewModel& summary, const GameStateSummary& state)
{
    if (summary.State == GameSessionState::Ended) return Localization::Get("gameinfo.gameover");
    const PlayerSummaries players = GameSummaryUtils::GetPlayerSummaries(state);
    const bool isOnline = IsPlayedOnline(state.GameType);
    // The turn line invites to play only if the match has started and, when it is online, the
    // local player has a seat in it.
    const bool canOpen = summary.State == GameSessionState::Started && (players.Local || !isOnline);
    const std::string play = canOpen ? Localization::Get("gameinfo.play") : "";
    if (!isOnline && state.GameType != GameType::PassAndPlay) return {};
    if (isOnline && InvitationStateOf(summary, players.Local) == PlayerInvitationState::Invited)
        return Localization::Get("gameitem.join");
    // Online, the turn is yours when the local player is the current one. At one device it is
    // called yours only if there is no current player; otherwise the line below names whoever has
    // the move.
    if (isOnline ? players.IsLocalPlayerCurrent() : !players.Current) return Localization::Get("gameinfo.yourturn", play);
    return Localization::Get("gameinfo.opponentsturn", NameOf(summary, state, players.Current), play); // also at one device
}

std::string DescriptionOf(const GameSummaryViewModel& summary, const GameStateSummary& state)
{
    const std::string goal =
        Localization::Get(GameModeUtils::GetDescription(state.GameMode), LocalizationUtils::FormatNumber(state.Rules.ScoreLimit));
    return Format("{0}\n{1}", goal, TurnLineOf(summary, state));
}

std::string PrepareGameInfo(const GameSummaryViewModel& summary, const GameStateSummary& state, int32_t version,
                            bool hasMatchPage)
{
    // The words inside the link tags are identifiers and not text for the player, so they are not
    // localized.
    std::string text = Format("<link=GAME_INFO_ID>{0}</link>\n", Localization::Get("gameinfo.id", summary.GameId));
    const auto add = [&](std::string_view key, const auto& value) { text += Localization::Get(key, value) + '\n'; };
    // SetData starts the version at -1, so the line is left out when decoding has not supplied
    // one.
    if (version != -1)
        text += Localization::Get("common.labelled", Localization::Get("mplayerstats.gameversion"), version) + '\n';
    if (summary.DateLastEndTurn) add("gameinfo.lastmove", LocalizationUtils::GetTimeString(*summary.DateLastEndTurn));
    if (summary.DateLastCommand) add("gameinfo.updated", LocalizationUtils::GetTimeString(*summary.DateLastCommand));
    add("gameinfo.turn", state.CurrentTurn);
    add("gameinfo.move", state.CurrentCommand);
    if (hasMatchPage)
        text += Format("\n<link=TOURNAMENT_MATCH_LINK><b><u>{0}</u></b></link>\n",
                       Localization::Get("onlineview.tournament.info.overview"));
    return text;
}

// Gives the first open popup of this class that fits, or null. The cast skips popups of other
// classes. The pointer is not an owning one, so look it up again after a wait.
GameInfoPopup* FindGameInfoPopup(const auto& fits)
{
    for (const Ref<PopupBase>& open : PopupManager::OpenPopups())
        if (auto* const popup = dynamic_cast<GameInfoPopup*>(open.Get()); popup && fits(*popup)) return popup;
    return nullptr;
}

} // namespace

void GameInfoPopup::Offer(const GameSummaryViewModel& summary)
{
    // An offer never replaces what the player is looking at: while a popup of this class is
    // showing, for whatever match, nothing happens.
    if (PopupManager::IsPopupShowing<GameInfoPopup>()) return;
    GameInfoPopup& popup = PopupManager::GetGameInfoPopup();
    popup.SetData(summary, false);
    popup.Show();
    popup.RefusePresses();
}

// The type of the id decides what is compared, a Guid with the match and an int64_t with the
// search. A popup that holds the other kind cannot fit, because that optional is empty.
GameInfoPopup* GameInfoPopup::Find(const Guid& gameId)
{
    return FindGameInfoPopup([&](const GameInfoPopup& popup) { return popup.Shows(gameId); });
}

GameInfoPopup* GameInfoPopup::Find(int64_t searchId)
{
    return FindGameInfoPopup([&](const GameInfoPopup& popup) { return popup.Shows(searchId); });
}

void GameInfoPopup::Init()
{
    MatchPopup::Init();
    shareButton->OnClickedSignal.Add(*this, &GameInfoPopup::OnShareReplayButtonClicked);
}

void GameInfoPopup::ResetPopup()
{
    MatchPopup::ResetPopup();
    // With both optionals empty each Shows check is false, so late news from the server no longer
    // concerns this popup.
    summaryViewModel.reset();
    matchmakingSummaryViewModel.reset();
}

// ---- A match

void GameInfoPopup::SetData(const GameSummaryViewModel& summary, bool asReplay)
{
    // Held until the function returns, so it covers the early return through ShowNoData as well.
    const Token filling = Refill();
    // Has to come before the fields are overwritten, as Shows still compares with the previous
    // match here. News of the same match keeps the button data; another match, or a change between
    // match and replay, clears it.
    if (!Shows(summary.GameId) || isReplay != asReplay) buttonData().clear(); // they speak of another one
    summaryViewModel = summary;
    matchmakingSummaryViewModel.reset();
    isReplay = asReplay;

    int32_t version = -1;
    const std::optional<GameStateSummary> state = DecodedStateOf(summary, &version);
    // Stays false for a replay, for a match at one device and without a state, so
    // OnGameSummariesUpdated does not close those for being absent from the list.
    isListedOnline = state && !isReplay && IsPlayedOnline(state->GameType);
    // Kept as a field because the notice of a deletion names the match with it.
    gameName = state ? PlainName(state->GameName) : Localization::Get("onlineview.gamedeleted.unknowngame");
    if (!state) return ShowNoData();
    ShowFacts(*state, version);
    ShowSeats(*state);
    SetDescription(DescriptionOf(summary, *state));
    ShowButtons(*state);
}

void GameInfoPopup::ShowFacts(const GameStateSummary& state, int32_t version)
{
    const GameSummaryViewModel& summary = *summaryViewModel;
    const GameContext context = summary.GameContext.value_or(GameContext());
    ShowName(state.GameName, summary.TimeLimit == TimerInfoButtonWrapper::LIVE, context.ExternalTournamentId.has_value(),
             context.ExternalMatchId);
    mapSizeButton->SetData(state.MapWidth, state.MapPreset);
    gameModeButton->SetData(state.GameMode, state.GameType, state.Rules.ScoreLimit);
    timerInfoButton->SetData(summary.TimeLimit);
    // A search hides this button, and the same popup turns from a search into a match in
    // OnRecievedGameSummary, so it has to be switched on again.
    moreInfoButton->object.SetActive(true);
    // Set before the text is made, because the text gets its link to the match page only if this
    // address is not empty.
    moreInfoButton->matchURL = MatchPageOf(context.ExternalMatchId);
    moreInfoButton->SetData(PrepareGameInfo(summary, state, version, !moreInfoButton->matchURL.empty()));
}

void GameInfoPopup::ShowSeats(const GameStateSummary& state)
{
    const PlayerSummaries players = GameSummaryUtils::GetPlayerSummaries(state);
    const bool isHotseat = state.GameType == GameType::PassAndPlay;
    for (const GamePlayerSummary& player : state.PlayerSummaries) {
        // Nature is listed among the players but gets no seat in the popup.
        if (player.TribeType == TribeData::Type::Nature) continue;
        const PlayerData data = SeatOf(*summaryViewModel, state, player);
        // Copies what it needs, as state belongs to SetData and is gone by the time the seat is
        // pressed.
        const auto look = [data, player, isHotseat] { ShowPlayerInfo(data, player.AutoPlay, player.Handicap, isHotseat); };
        PlayerButton& seat = AddSeat(data, look, player.IsDead && !isReplay, player.AutoPlay && !isReplay);
        // Local and Current are compared by address. The loop variable must therefore stay a
        // reference; a copy would never be equal.
        seat.ShowLocalPlayerLabel(&player == players.Local && !player.AutoPlay);
        // Only the player who has the move in a match that has not ended gets past this line and
        // is highlighted. Refresh comes after both colours have been set.
        if (&player != players.Current || summaryViewModel->State == GameSessionState::Ended) continue;
        seat.bgColors.activeColorHighlighted = ColorConstants::blue;
        seat.outlineColors.activeColorHighlighted = WHITE;
        seat.Refresh();
    }
}

void GameInfoPopup::ShowButtons(const GameStateSummary& state)
{
    using States = PopupButtonData::States;
    const GameOffers offers = GameOffers::Of(*summaryViewModel, state, isReplay);
    const Guid id = summaryViewModel->GameId;
    const GameType type = state.GameType;
    shareButton->SetActive(offers.share);
    timerInfoButton->object.SetActive(offers.timer);

    // Each branch calls SetLeaveButton, the last one with empty arguments, so the button of an
    // earlier filling is replaced in any case. The id is copied because summaryViewModel may hold
    // another match, or none, when the press comes.
    if (offers.leave == GameOffers::Leaving::Resign)
        SetLeaveButton("onlineview.game.resign", [this, id] {
            CountClick("resign");
            MatchActions::AskToResign(id);
        });
    else if (offers.leave == GameOffers::Leaving::Delete)
        SetLeaveButton("onlineview.game.delete", [this, id, type] {
            CountClick("resign");
            MatchActions::AskToDelete(id, type);
        });
    else
        SetLeaveButton({}, {});

    // Hidden leaves just the way back. Disabled still shows the button for opening, which is what
    // a player who has declined gets to see.
    if (offers.open == GameOffers::Opening::Hidden) return SetButtonData({BackButton()});
    // Copies the whole summary, so a press opens the match for which the button was made.
    const auto open = [summary = *summaryViewModel, type, asReplay = isReplay] { MatchActions::Open(summary, type, asReplay); };
    SetButtonData(
        {BackButton(),
         {"onlineview.game.open", offers.open == GameOffers::Opening::Offered ? States::Selected : States::Disabled, open}});
}

void GameInfoPopup::OnShareReplayButtonClicked()
{
    if (summaryViewModel) PopupManager::GetSharePopup(summaryViewModel->GameId).Show();
}

// ---- A search

void GameInfoPopup::SetData(const MatchmakingGameSummaryViewModel& search)
{
    constexpr int32_t USUAL_SCORE = 10'000;
    const Token filling = Refill();
    matchmakingSummaryViewModel = search;
    summaryViewModel.reset();
    // Clears what an earlier match may have left behind; otherwise a search could be treated as a
    // replay or held against the list of matches.
    isReplay = isListedOnline = false;

    ShowName(search.Name.value_or(""), false, false, {});
    mapSizeButton->SetData(search.MapSize, search.MapPreset);
    gameModeButton->SetData(search.GameMode, GameType::Matchmaking, USUAL_SCORE);
    for (Object* const part : {&moreInfoButton->object, &timerInfoButton->object, &shareButton->object}) part->SetActive(false);

    for (const ParticipatorViewModel& person : search.Participators.value_or(std::vector<ParticipatorViewModel>())) {
        const PlayerData data = PlayerDataUtils::GetPlayerData(person, false);
        AddSeat(data, [data] {
            ShowPlayerInfo(data, false, 0, false);
        }).ShowLocalPlayerLabel(person.UserId == AccountManager::PlayerAccountId());
    }
    // Adds one empty seat for each missing player, up to the greatest number of opponents. With 5
    // missing and a limit of 3 there are three; with 0 or less the loop does not run.
    for (int32_t i = std::min(MissingPlayersOf(search), GameManager::GetMaxOpponents()); i > 0; --i)
        AddEmptySeat("onlineview.game.missingplayer", {});

    SetDescription(DescribeSearch(search));
    SetLeaveButton("onlineview.game.leavematchmaking", [id = search.Id] { MatchActions::AskToLeaveSearch(id); });
    SetButtonData({BackButton()});
}

// ---- One seat

Task<> GameInfoPopup::ShowPlayerInfo(PlayerData player, bool isAutoPlay, int32_t handicap, bool isHotseatGame)
{
    const Guid id = player.profile.id;
    const std::string name = PlayerDataExtensions::GetPresentableName(player);
    // AutoPlay alone does not make a bot: a person with an account whose seat is played
    // automatically goes on to the profile below, unless the type is Bot.
    if (isAutoPlay && (id.IsEmpty() || player.type == PlayerData::Type::Bot)) {
        const std::string difficulty =
            Localization::Get(GameModeUtils::GetDifficultyName(GameSettings::DifficultyFromHandicap(handicap)));
        co_return Dialogs::Tell(Localization::Get("playerpickerview.bot", name, difficulty),
                                Localization::Get("playerinfopopup.bot.description"));
    }
    // An empty id never counts as the own one, even if PlayerAccountId should be empty too.
    const bool isOwn = !id.IsEmpty() && id == AccountManager::PlayerAccountId();
    // Other players at one device, and those without an account id, have no profile to fetch, so
    // their name is all there is. The own seat goes on even at one device.
    if (!isOwn && (isHotseatGame || id.IsEmpty()))
        co_return Dialogs::Tell(name, isHotseatGame ? Localization::Get("playerinfopopup.passandplay.description") : "");

    player.state = isOwn ? PlayerData::State::IsYou : PlayerData::State::None;
    if (!isOwn) {
        // Remembers which popup has asked and which showing of it this was. The same popup may be
        // hidden and shown again during the wait, and the pointer alone would not tell.
        const Ref<PopupBase> asking = PopupManager::GetCurrentPopup();
        const uint32_t showing = asking ? asking->ShowingNumber() : 0;
        // Noted before the wait, so that a popup which has gone is not taken for a call that came
        // without one. Only a call that began with a popup is dropped when that one is closed or
        // covered.
        const bool wasAskedByPopup = static_cast<bool>(asking);
        const std::optional<PlayerData> known = co_await AccountManager::GetFriendPlayerDataWithId(id, false);
        const bool isStillAsked = asking && asking->IsShowing(showing) && asking.Get() == PopupManager::GetCurrentPopup();
        if (wasAskedByPopup && !isStillAsked) co_return;
        // Friend data replaces that of the seat. Without it an error is shown if there is one;
        // otherwise the popup opens with what the seat knew.
        if (known)
            player = *known;
        else if (const auto* const failure = AccountManager::GetFriendErrorResponse())
            co_return PopupManager::ShowErrorPopup(Localization::GetErrorMessage(*failure));
    }
    Dialogs::Show(PopupManager::GetFriendInfoPopup(player));
}

// ---- Following the server

void GameInfoPopup::OnEnabled()
{
    using Events = BackendEvents;
    heard.push_back(
        Events::OnReceivedGameSummary.Add(*this, [this](const auto& summary, auto) { OnRecievedGameSummary(summary); }));
    heard.push_back(Events::OnReceivedGameDeletion.Add(*this, [this](Guid id, auto) { OnRecievedGameDeletion(id); }));
    heard.push_back(
        Events::OnReceivedPlayerResignation.Add(*this, [this](const auto& notice) { OnRecievedPlayerResignation(notice); }));
    heard.push_back(
        Events::OnReceivedMatchmakingGameUpdate.Add(*this, [this](int64_t id, auto why) { OnMatchmakingGameUpdated(id, why); }));
    heard.push_back(Events::OnGameSummariesUpdated.Add(*this, [this] { OnGameSummariesUpdated(); }));
}

void GameInfoPopup::OnRecievedGameSummary(const GameSummaryViewModel& summary)
{
    // The second check is how a search becomes a match: the summary names the search it came from,
    // and a popup that shows this search is filled with the match. Passing isReplay on keeps a
    // replay a replay.
    if (Shows(summary.GameId) || (summary.MatchmakingGameId && Shows(*summary.MatchmakingGameId))) SetData(summary, isReplay);
}

void GameInfoPopup::OnRecievedGameDeletion(const Guid& id)
{
    // The popup of a replay stays open when its match is deleted.
    if (!Shows(id) || isReplay) return;
    // Both are put into locals before Hide, so nothing after it reads the fields of this popup.
    const std::string name = gameName, noticeId = PopupManager::GAME_DELETED_POPUP_ID + id.ToString();
    Hide();
    // The notice carries the id of the match in its identifier, which is set below. Hearing twice
    // of one deletion thus gives one notice, while another match still gets its own.
    if (PopupManager::IsPopupShowing<BasicPopup>(noticeId)) return;
    BasicPopup& notice =
        Dialogs::Get(Localization::Get("onlineview.gamedeleted.title"), Localization::Get("onlineview.gamedeleted.info", name));
    notice.identifier = noticeId;
    notice.Show();
}

void GameInfoPopup::OnRecievedPlayerResignation(const PlayerResignedViewModel& notice)
{
    // Closes only when the local player was kicked from the match shown. Somebody else's
    // resignation, or an own one that was no kick, leaves it open.
    if (notice.Kicked && notice.Resignee == AccountManager::PlayerAccountId() && notice.GameSummary &&
        Shows(notice.GameSummary->GameId))
        Hide();
}

Routine GameInfoPopup::OnMatchmakingGameUpdated(int64_t id, MatchmakingUpdateReason reason)
{
    if (!Shows(id)) co_return;
    if (reason == MatchmakingUpdateReason::GameDeleted) co_return Hide();
    const auto response = co_await QuennoriaBackendAdapter::Instance().GetMatchmakingGameById(id);
    // Asked again because the popup may have been closed or filled with something else during the
    // request. A failed answer leaves it as it is.
    if (!Shows(id) || !response.Success || !response.Data) co_return;
    response.Data->LobbyId ? Hide() : SetData(*response.Data); // its lobby has invited us
}

Routine GameInfoPopup::OnGameSummariesUpdated()
{
    co_await NextFrame(); // the list hears of a deletion first, and the player is still to be told
    // Read after the wait, so the popup is judged by what it shows by then. No local participator
    // in the list any more means that it closes.
    if (summaryViewModel && isListedOnline &&
        !GameManager::GetRemoteGameDataManager().TryGetLocalParticipator(summaryViewModel->GameId))
        Hide();
}
