/*
 * Turns what the server reports of matches and lobbies into popups, and holds them back until they
 * can be seen. What is to be told goes to Keep as a function, which SayUntilAnswered runs as soon
 * as CanSay allows it, and again when the popup has been swept away. Since it runs anew each time,
 * it can look at the current state and give null once the notice no longer applies. Texts made
 * from borrowed data are therefore built beforehand and copied into it. Show makes the popup and
 * finds its predecessor by an identifier made of the kind and the match.
 */
#include "client/online/notices/Notices.h"

#include "client/core/GameManager.h"
#include "client/core/events/BackendEvents.h"
#include "client/hud/notifications/NotificationManager.h"
#include "client/menus/tribes/TribeSelectorScreen.h"
#include "client/online/lists/FriendUtils.h"
#include "client/online/lists/LobbyManager.h"
#include "client/online/lists/RemoteGameDataManager.h"
#include "client/online/notices/NoticePopup.h"
#include "client/online/signin/AccountManager.h"
#include "client/session/ClientActionManager.h"
#include "client/session/ClientBase.h"
#include "client/session/reactions/story/ResignReaction.h"
#include "client/ui/overlays/UIBlackFader.h"
#include "client/ui/screens/UIManager.h"
#include "client/ui/text/Localization.h"
#include "client/ui/text/PlainName.h"
#include "client/ui/text/PlayerNames.h"
#include "logic/model/GameState.h"
#include "logic/model/GameStateSummary.h"
#include "stage/core/Waits.h"

namespace Notices {

static bool IsOnScreen(Screens screen) { return UIManager::Exists() && UIManager::Instance->CurrentScreen() == screen; }

static std::vector<PopupButtonData> OkThat(std::function<void()> action = {})
{
    // Without an action the button has nothing to run, for notices that are only to be read.
    return {{"buttons.ok", PopupButtonData::States::Selected, std::move(action)}};
}

/// Empty for who does not play.
static std::string NameOf(std::optional<Guid> userId, std::span<const PlayerData> players)
{
    // A missing id and one that is not among the players both end as -1, and so as an empty name.
    const int32_t index = userId ? FriendUtils::GetIndexOfFriend(players, *userId) : -1;
    return index < 0 ? "" : PlayerDataExtensions::GetPresentableName(players[index]);
}

bool IsInMenus() { return UIManager::Exists() && UIManager::Instance->type == UIManager::Type::StartMenu; }

bool IsInMatch(const Guid& gameId)
{
    // True also means that there are a game state and a client, which Show and TellOfOwnKick use
    // afterwards without asking again.
    return UIManager::Exists() && UIManager::Instance->type == UIManager::Type::Ingame && GameManager::GetGameState() &&
           GameManager::Client() && GameManager::Client()->CurrentGameId() == gameId;
}

// ---- Until it has been seen

bool CanSay()
{
    const GameManager* const game = GameManager::Instance();
    // The menus count as a scene although no level is loaded there, so they have to be excepted.
    const bool isBetweenScenes = game && !game->IsLevelLoaded() && !IsInMenus();
    return PopupManager::instance && !isBetweenScenes && !UIBlackFader::IsBlocking();
}

// Takes the function by value, for the coroutine outlives its caller's arguments while it waits
// for frames.
static Task<> SayUntilAnswered(GameManager& game, Say say, bool isAgain)
{
    if (isAgain) co_await NextFrame(); // its scene may be about to go
    while (!CanSay()) co_await NextFrame();
    PopupBase* const popup = say();
    // Null ends it for good: no callback is set, so nothing starts another round.
    if (!popup) co_return;
    popup->IsNotice = true;
    // The copy is taken after the call, so whatever the function has noted in itself goes along.
    // CallToLobby needs this: its isAgain is false in the first round and true in the later ones.
    popup->SweptCallback = [&game, say] { SayUntilAnswered(game, say, true); };
}

void Keep(Say say)
{
    // Without a GameManager the notice is dropped, not put off.
    if (GameManager* const game = GameManager::Instance()) SayUntilAnswered(*game, std::move(say), false);
}

static void Withdraw(std::string_view kind, const Guid& gameId)
{
    // The identifier has to be put together exactly as in Show, the kind with the id right behind
    // it, or the open popup is not found.
    if (BasicPopup* const open = PopupManager::TryGetOpenPopup<BasicPopup>(Format("{0}{1}", kind, gameId))) open->Hide();
}

PopupBase* Show(const PopupManager::BasicPopupData& notice, std::string_view kind, const Guid& gameId, bool isUnskippable)
{
    // The old one goes before the new one takes the same identifier. Without a kind nothing is
    // withdrawn, and the new popup gets no identifier by which a later one could replace it.
    if (!kind.empty()) Withdraw(kind, gameId);
    if (IsInMatch(gameId)) GameManager::Client()->DropOrders(); // they were given without knowing of it
    BasicPopup& popup = PopupManager::GetBasicPopup(notice);
    popup.IsNotice = true;
    popup.AutoCapitalizeHeader = false; // names stand in it as they were written
    // Set once more now that the flag is off, so that the header goes in unchanged.
    popup.SetHeader(notice.header);
    if (!kind.empty()) popup.identifier = Format("{0}{1}", kind, gameId);
    popup.IsUnskippable = isUnskippable;
    popup.Show();
    popup.RefusePresses();
    return &popup;
}

void Tell(PopupManager::BasicPopupData notice, std::string kind, const Guid& gameId)
{
    // Everything is captured by value, because Keep may run this long after Tell has returned, and
    // more than once.
    Keep([notice = std::move(notice), kind = std::move(kind), gameId] { return Show(notice, kind, gameId); });
}

void Listen(const Owner& game)
{
    const auto tellOfGoneMatch = [](const Guid& gameId) {
        // The name is read when the event comes, which has to be raised while the state of the
        // match is still there.
        const std::string name = PlainName(GameManager::GetGameState()->Settings.gameName);
        TellOfGoneGame(gameId, Localization::Get("onlineview.gamedeleted.info", name));
    };
    BackendEvents::OnOpenMatchGone.Add(game, tellOfGoneMatch).Forget();
    BackendEvents::OnOrderLost.Add(game, &TellOfLostOrder).Forget();
    BackendEvents::OnResignationLost.Add(game, &TellOfLostResignation).Forget();
    BackendEvents::OnReceivedLobbyInvitation.Add(game, &CallToLobby).Forget();
}

// ---- Matches

void WithdrawCallsToPlay(const Guid& gameId)
{
    Withdraw(PopupManager::YOUR_TURN_POPUP_ID, gameId);
    Withdraw(PopupManager::TURN_REMINDER_POPUP_ID, gameId);
}

/// Who is out of a match hears of the others only there.
static bool Concerns(const Guid& gameId)
{
    const ParticipatorViewModel* const own = GameManager::GetRemoteGameDataManager().TryGetLocalParticipator(gameId);
    // Somebody without a participator entry is told as well; outside the match only a known
    // resignation silences the notice.
    return IsInMatch(gameId) || !own || own->InvitationState != PlayerInvitationState::Resigned;
}

void TellOfSkip(const PlayerSkippedViewModel& skip, const std::string& gameName, std::span<const PlayerData> players)
{
    const Guid account = AccountManager::PlayerAccountId(), gameId = skip.GameId;
    const bool isOwnTurn = skip.SkippedUserId == account;
    const std::string name = isOwnTurn ? "" : NameOf(skip.SkippedUserId, players);
    // Clients ask for automatic skips by themselves (TurnTimers.cpp), so SkippedBy counts as the
    // player's own doing only where WasAutoSkip is false. That case goes first, then the player's
    // own lost turn, then everybody else's.
    const char* const description = !skip.WasAutoSkip && skip.SkippedBy == account ? "onlineview.skipped.info.bylocalplayer"
                                    : isOwnTurn                                    ? "onlineview.skipped.info.local"
                                                                                   : "onlineview.skipped.info.other";
    const auto leaveTribes = [gameId] {
        // Asked when the button is pressed, since the player may have left the tribe picker by
        // then, or opened it for another match.
        if (UIManager::Exists() && UIManager::Instance->IsShowingTribePickerForGame(gameId)) UIManager::OpenMultiplayerScreen();
    };
    // Done at once and not inside Keep, or the call to play would stay up while this notice waits
    // for its scene.
    if (isOwnTurn) WithdrawCallsToPlay(gameId);
    // The text is fixed here because the players are only borrowed. The header is chosen at each
    // showing, as the player may have entered or left the match in between.
    Keep([=, text = Localization::Get(description, name)]() -> PopupBase* {
        if (!Concerns(gameId)) return nullptr;
        const std::string header = IsOnScreen(Screens::Hud) && IsInMatch(gameId)
                                       ? Localization::Get("onlineview.skipped.title.empty")
                                       : Localization::Get("onlineview.skipped.title.game", PlainName(gameName));
        return Show({header, text, OkThat(leaveTribes)}, PopupManager::SKIP_NOTICE_POPUP_ID, gameId);
    });
}

static void TellOfOwnKick(const Guid& gameId, const std::string& gameName, const std::string& kickerName)
{
    WithdrawCallsToPlay(gameId);
    if (!IsInMatch(gameId))
        return Keep([=]() -> PopupBase* {
            if (IsInMatch(gameId)) return nullptr; // its recap tells
            // The popup is handed to Keep, so it comes again if it is swept away.
            return &ResignReaction::ShowKickedPopup(gameId.ToString(), gameName, kickerName);
        });
    if (GameManager::GetGameState()->Version >= VersionManager::LOBBY_VERSION_4) return; // the match tells of it itself
    const Ref pump = GameManager::Client()->ActionManager();
    // The actions of the match stand still while the popup is open and go on when it completes.
    // The two calls belong together: without the resume the match would stay paused.
    pump->Pause();
    const auto resume = [pump] {
        // The manager may be gone before the popup is answered, so the reference is tested first.
        if (pump) pump->Resume();
    };
    ResignReaction::ShowInGameKickedPopup(gameId.ToString(), gameName, kickerName, Completion(resume));
}

void TellOfResignation(const PlayerResignedViewModel& resignation, const GameStateSummary& match,
                       std::span<const PlayerData> players)
{
    const Guid gameId = resignation.GameSummary.value().GameId;
    // A resignation of the player's own making needs no notice. Being kicked does, and the return
    // keeps the text about others from following it.
    if (resignation.Resignee == AccountManager::PlayerAccountId()) {
        if (resignation.Kicked) TellOfOwnKick(gameId, match.GameName, NameOf(resignation.KickerId, players));
        return;
    }
    const bool isRated = match.GameType == GameType::Competitive || match.GameType == GameType::Multiplayer;
    const char* const header = resignation.Kicked ? "onlineview.kicked.title.other" : "onlineview.resigned.title";
    // A kick goes before the type of the match: somebody kicked from a competitive one is told of
    // with the kick text, not with the competitive one.
    const char* const description = resignation.Kicked ? "onlineview.kicked.automatic.other"
                                    : isRated          ? "onlineview.resigned.competitive.info"
                                                       : "onlineview.resigned.info";
    const std::string name = NameOf(resignation.Resignee, players);
    const PopupManager::BasicPopupData notice{Localization::Get(header, name),
                                              Localization::Get(description, name, PlainName(match.GameName)), OkThat()};
    // Whether it still concerns the player is asked at each showing. The kind is the same as in
    // TellOfSkip, so a skip and a resignation in one match replace each other, and the newer one
    // stays.
    Keep([gameId, notice] { return Concerns(gameId) ? Show(notice, PopupManager::SKIP_NOTICE_POPUP_ID, gameId) : nullptr; });
}

void TellOfGoneGame(const Guid& gameId, std::string why)
{
    Keep([gameId, why]() -> PopupBase* {
        const std::string kind = Format("{0}_", PopupManager::GAME_DELETED_POPUP_ID);
        // A second report gives way to the popup that is already open instead of replacing it, and
        // its own Keep ends here. The same happens once the player is out of the match.
        if (!IsInMatch(gameId) || PopupManager::IsPopupShowing<BasicPopup>(kind + gameId.ToString())) return nullptr;
        return Show({Localization::Get("onlineview.gamedeleted.title"), why, OkThat(&GameManager::ReturnToMenu)}, kind, gameId,
                    true);
    });
}

// ---- Lobbies

static TribeSelectorScreen* WhereTribeIsChosenFor(const Guid& lobbyId)
{
    TribeSelectorScreen* const selector = TribeSelectorScreen::OpenForLobby();
    // Null also when the selector is open for another lobby, so a notice about one lobby cannot
    // close the choice for a different one.
    return selector && selector->lobbyId == lobbyId ? selector : nullptr;
}

/// Who is choosing a tribe for it has to stop. Does nothing for the others.
static std::function<void()> WayOutOfTribes(const LobbyGameViewModel& lobby)
{
    // Takes effect as soon as the way out is made, not when it is used: from here on, leaving the
    // selector no longer runs its cancel action.
    if (TribeSelectorScreen* const selector = WhereTribeIsChosenFor(lobby.Id)) selector->onCancel = {};
    // Holds the id and not the selector, which may have closed, or opened for another lobby,
    // before the button is pressed.
    return [id = lobby.Id] {
        if (TribeSelectorScreen* const selector = WhereTribeIsChosenFor(id)) selector->OnBack();
    };
}

static void TellOfLostLobby(const LobbyGameViewModel& lobby, const char* header, const char* description)
{
    // Told without a kind, so notices about several lobbies do not push each other out.
    Tell({Localization::Get(header), Localization::Get(description, PlainName(lobby.Name)), OkThat(WayOutOfTribes(lobby))});
}

/// That the choice is for nothing, whatever reason the server gives.
static void TellWhoIsChoosing(const LobbyGameViewModel& lobby, PlayerInvitationState state)
{
    // The trailing call runs the way out at once, with no popup. Of the other cases a started
    // match goes before an empty list: a lobby with StartedGameId and no participators left is
    // told as started, not as closed.
    if (state == PlayerInvitationState::Declined)
        WayOutOfTribes(lobby)(); // on another device of theirs
    else if (lobby.StartedGameId)
        TellOfLostLobby(lobby, "onlineview.lobby.started.title", "onlineview.lobby.started");
    else if (lobby.Participators && lobby.Participators->empty())
        TellOfLostLobby(lobby, "onlineview.lobby.closed.title", "onlineview.lobby.closed");
    else
        TellOfLostLobby(lobby, "onlineview.lobby.kicked.title", "onlineview.lobby.kicked");
}

void TellOfLobby(const LobbyGameViewModel& lobby)
{
    const Guid account = AccountManager::PlayerAccountId();
    const ParticipatorViewModel* const own = LobbyManager::GetLocalParticipator(lobby);
    // No entry counts as Unknown, which is neither Accepted nor Done, so it gives neither the news
    // of ownership nor that of a kick by the update's reason.
    const PlayerInvitationState state = own ? own->InvitationState : PlayerInvitationState::Unknown;
    // This must still be the lobby as it was before the push. If the LobbyManager had taken the
    // push in already, the old owner would equal the new one and the change would go untold.
    const LobbyGameViewModel* const before = GameManager::GetLobbyManager().TryGetCachedLobby(lobby.Id);
    // An owner's case ends in this branch, even for a deleted lobby, so none of the notices below
    // reach them.
    if (lobby.OwnerId == account) {
        // Without an earlier state there is nothing to compare with: a lobby first heard of as the
        // player's own is no news.
        if (state == PlayerInvitationState::Accepted && before && before->OwnerId != account)
            NotificationManager::Notify(Localization::Get("onlineview.lobby.newowner", PlainName(lobby.Name)));
    } else if (lobby.UpdatedReason == LobbyUpdatedReason::Deleted)
        TellOfLostLobby(lobby, "onlineview.lobby.closed.title", "onlineview.lobby.closed");
    else if (lobby.UpdatedReason == LobbyUpdatedReason::PlayersKicked && state == PlayerInvitationState::Done)
        TellOfLostLobby(lobby, "onlineview.lobby.kicked.title", "onlineview.lobby.kicked");
    else if (lobby.GameContext && lobby.Participators && lobby.Participators->empty())
        WayOutOfTribes(lobby)(); // the tournament's own notice says why
    else if (before && WhereTribeIsChosenFor(lobby.Id) && !LobbyManager::IsUserParticipant(lobby, account))
        TellWhoIsChoosing(lobby, state);
}

} // namespace Notices
