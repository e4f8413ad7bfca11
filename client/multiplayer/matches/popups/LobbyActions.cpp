/*
 * Carries out what a player does with a lobby: changing its seats, accepting, declining, leaving
 * and starting it. Seat edits, accepting and going take effect locally before the server has
 * answered, and are put right if it refuses. Edits under way wait in pendingEdits, and Presented
 * lays them over a lobby. Actions start from KnownLobby and look the lobby up again after a wait,
 * since it may have changed or gone.
 */
#include "client/multiplayer/matches/popups/LobbyActions.h"

#include "base/Clock.h"
#include "base/Log.h"
#include "client/core/GameManager.h"
#include "client/core/events/BackendEvents.h"
#include "client/menus/tribes/TribeSelectorScreen.h"
#include "client/multiplayer/matches/popups/LobbyPopup.h"
#include "client/multiplayer/matches/popups/MatchActions.h"
#include "client/online/connection/QuennoriaBackendAdapter.h"
#include "client/online/lists/LobbyManager.h"
#include "client/online/notices/Notices.h"
#include "client/online/signin/AccountManager.h"
#include "client/ui/overlays/WayBack.h"
#include "client/ui/popups/Dialogs.h"
#include "client/ui/screens/UIManager.h"
#include "logic/model/GameSettings.h"
#include "logic/model/bytes/Serialization.h"
#include "stage/core/Waits.h"

#include <list>

namespace {

/// As it is known now: listed, or only shown.
std::optional<LobbyGameViewModel> KnownLobby(const Guid& lobbyId)
{
    // The list comes first, and the open popup serves for a lobby that is not in it. The result is
    // a copy that the caller may change.
    if (const LobbyGameViewModel* const listed = GameManager::GetLobbyManager().TryGetCachedLobby(lobbyId)) return *listed;
    const LobbyPopup* const popup = LobbyPopup::Find(lobbyId);
    return popup ? popup->Lobby() : std::nullopt;
}

void CloseLobbyPopup(const Guid& lobbyId)
{
    if (LobbyPopup* const popup = LobbyPopup::Find(lobbyId)) popup->Hide();
}

void RefreshLobbyPopup(const Guid& lobbyId)
{
    if (LobbyPopup* const popup = LobbyPopup::Find(lobbyId)) popup->RefreshPopup();
}

void Unseat(LobbyGameViewModel& lobby, const Guid& userId)
{
    // Participators has a value afterwards even if there was none before. ApplyTo and SetOwnState
    // rely on this when they add a person right after the call.
    if (!lobby.Participators) lobby.Participators.emplace();
    std::erase_if(*lobby.Participators, [&](const ParticipatorViewModel& one) { return one.UserId == userId; });
}

Task<> FetchLobby(LobbyManager& lobbies, Guid lobbyId)
{
    const GetLobbyBindingModel request{lobbyId};
    const auto response = co_await QuennoriaBackendAdapter::Instance().GetLobby(request);
    // A lost connection says nothing about the lobby, so list and popup stay as they are. Any
    // other failure removes it from the list.
    if (response.ErrorCode == ErrorCode::ConnectionError) co_return;
    // Has to be read before the list is changed, because hasLostSeat compares before with after.
    const bool wasListed = lobbies.TryGetCachedLobby(lobbyId);
    if (response.Success && response.Data)
        lobbies.AddOrUpdateLobby(*response.Data);
    else
        lobbies.RemoveLobby(lobbyId);
    LobbyPopup* const popup = LobbyPopup::Find(lobbyId);
    if (!popup) co_return;
    // The seat is lost if the lobby was listed, or its popup showed the local player in it, and
    // the list no longer has it after the update. A lobby that was only being looked at keeps its
    // popup and gets the new data.
    const bool hasLostSeat =
        (wasListed || LobbyManager::GetLocalParticipator(*popup->Lobby())) && !lobbies.TryGetCachedLobby(lobbyId);
    response.Data && !hasLostSeat ? popup->SetData(&*response.Data) : popup->Hide();
}

// ---- The seats

/// It says what shall be, not what shall change, so it can be applied to a lobby that has it already.
struct SeatEdit {
    Guid lobbyId;
    std::optional<ParticipatorViewModel> invited = {};
    std::optional<Guid> removed = {};
    // The whole list of bots and not a difference: no value leaves them alone, an empty vector
    // removes them all.
    std::optional<std::vector<int32_t>> bots = {};
    std::string done = {}; // for the log

    void ApplyTo(LobbyGameViewModel& lobby) const
    {
        if (bots) lobby.Bots = bots;
        if (removed) Unseat(lobby, *removed);
        // Somebody who already takes part is not added again. Otherwise an entry that no longer
        // counts as taking part is removed first, so that the person stands in the lobby once.
        if (!invited || LobbyManager::IsUserParticipant(lobby, invited->UserId)) return;
        Unseat(lobby, invited->UserId);
        lobby.Participators->push_back(*invited);
    }
};
// A std::list, because each SendEdit keeps an iterator to its entry across a wait, and other edits
// that come and go must not invalidate it.
std::list<SeatEdit> pendingEdits; // in the order in which they were sent

Task<> SendEdit(LobbyManager& lobbies, SeatEdit edit)
{
    ModifyPlayersInLobbyBindingModel request{.LobbyId = edit.lobbyId, .Bots = edit.bots};
    if (edit.invited) request.InvitePlayers = std::vector{edit.invited->UserId};
    if (edit.removed) request.RemovePlayers = std::vector{*edit.removed};

    // The entry is inserted while the lambda is being made, so it is already there for the refresh
    // on the next line. It stays until pending ends.
    Token pending([entry = pendingEdits.insert(pendingEdits.end(), edit)] { pendingEdits.erase(entry); });
    RefreshLobbyPopup(edit.lobbyId);
    const auto response = co_await QuennoriaBackendAdapter::Instance().ModifyPlayersInLobby(request);
    // Ends before the refresh below, or the popup would still show an edit that the server has
    // refused.
    pending.End();
    // A successful edit is written into the listed lobby, since it is no longer pending and would
    // otherwise vanish from view until the server's update comes. If that update is here already,
    // applying the edit again does no harm.
    if (const LobbyGameViewModel* const listed = lobbies.TryGetCachedLobby(edit.lobbyId); listed && response.Success) {
        LobbyGameViewModel lobby = *listed; // the push may still be on its way
        edit.ApplyTo(lobby);
        lobbies.AddOrUpdateLobby(std::move(lobby));
    }
    RefreshLobbyPopup(edit.lobbyId);
    if (!Dialogs::ShowIfRefused(response) && !edit.done.empty()) Log::Info("{0}", edit.done);
}

ParticipatorViewModel ParticipatorFromPlayerData(const PlayerData& player)
{
    ParticipatorViewModel person{
        .UserId = player.profile.id, .Name = player.profile.name, .InvitationState = PlayerInvitationState::Invited};
    if (const AvatarState* const avatar = player.profile.avatarState.TryGet())
        person.AvatarStateData = SerializationHelpers::ToByteArray(*avatar, VersionManager::AVATAR_VERSION);
    return person;
}

// ---- Coming and going

/// Without a state the player has no seat.
void SetOwnState(LobbyGameViewModel& lobby, std::optional<PlayerInvitationState> state)
{
    const Guid own = AccountManager::PlayerAccountId();
    // Also clears an entry that does not count as the local player's seat, so that the new one
    // added below is the only one. The search at the end then has an entry to write to.
    if (!state || !LobbyManager::GetLocalParticipator(lobby)) Unseat(lobby, own);
    if (!state) return;
    if (!LobbyManager::GetLocalParticipator(lobby)) {
        const QuennoriaUserViewModel* const user = AccountManager::UserModel();
        lobby.Participators->push_back({.UserId = own,
                                        .Name = AccountManager::AliasInternal(),
                                        .AvatarStateData = user ? user->AvatarStateData : std::nullopt});
    }
    std::ranges::find(*lobby.Participators, own, &ParticipatorViewModel::UserId)->InvitationState = *state;
}

/// As it is after the choice of a tribe, which may take a while. None when its invitation has gone meanwhile.
std::optional<LobbyGameViewModel> LobbyAfterChoice(const LobbyGameViewModel& before)
{
    const std::optional<LobbyGameViewModel> known = KnownLobby(before.Id);
    const bool wasInvited = LobbyManager::IsUserParticipant(before, AccountManager::PlayerAccountId());
    // The condition is all that stands before the question mark. A known lobby is returned as it
    // is now; if there is none although the player was invited and the list has arrived, the empty
    // value says that the invitation has gone. In the remaining cases the earlier copy has to do.
    return known || (wasInvited && GameManager::GetLobbyManager().HasListed()) ? known : before;
}

Task<> AcceptWithTribe(LobbyManager& lobbies, LobbyGameViewModel asked, TribeData::Type tribe, SkinType skin)
{
    Log::Info("Accepting invite to: {0}", asked.Id);
    UIManager::Instance->OnBack();
    // Kept for a refusal, when SetOwnState puts it back. No value means that there was no seat,
    // and then the seat is taken away again.
    const std::optional<PlayerInvitationState> before = asked.GetInvitationStateForPlayer(AccountManager::PlayerAccountId());
    // Shows the player as accepted before the server has been asked. The request below is sent
    // even if there is no lobby left to show.
    if (std::optional<LobbyGameViewModel> lobby = LobbyAfterChoice(asked)) {
        SetOwnState(*lobby, PlayerInvitationState::Accepted);
        lobbies.AddOrUpdateLobby(*lobby);
        LobbyPopup::Open(*lobby);
    }
    const RespondToLobbyInvitation request{asked.Id, true, int32_t(tribe), int32_t(skin)};
    const auto response = co_await QuennoriaBackendAdapter::Instance().RespondToLobbyInvitation(request);
    if (response.Success) co_return;
    // Looked up anew rather than restored from asked, so that changes which arrived during the
    // request are kept and only the own state is put back.
    if (std::optional<LobbyGameViewModel> lobby = KnownLobby(asked.Id)) {
        SetOwnState(*lobby, before);
        lobbies.AddOrUpdateLobby(*lobby);
        if (LobbyPopup* const popup = LobbyPopup::Find(asked.Id)) popup->SetData(&*lobby);
    }
    Notices::CallToLobby(asked); // also who has closed the popup meanwhile
    Dialogs::ShowIfRefused(response);
    // Not waited for. The refusal may mean that the lobby itself has changed or closed, and this
    // fetch finds out.
    FetchLobby(lobbies, asked.Id);
}

/// The server may have heard it all the same, and a call that came back at once could not be closed while the line is away. Why the
/// answer has failed is read first.
Task<> CallWhenLineIsBack(LobbyManager& lobbies, Guid lobbyId)
{
    const Ref why = PopupManager::GetCurrentPopup();
    // The number tells this showing from a later one of the same popup, so the loop ends once the
    // player has closed this one.
    const uint32_t showing = why ? why->ShowingNumber() : 0;
    while (why && why->IsShowing(showing)) co_await NextFrame();
    // A connection alone is not enough: until the list has arrived, a lobby that is absent from it
    // proves nothing.
    const auto isThere = [&lobbies] { return QuennoriaBackendAdapter::Instance().IsConnected() && lobbies.HasListed(); };
    while (!isThere()) co_await NextFrame();
    // The line may break again during the fetch, which then changes nothing, hence the second
    // wait. A lobby that the fetch has removed gets no call.
    co_await FetchLobby(lobbies, lobbyId);
    while (!isThere()) co_await NextFrame();
    if (const LobbyGameViewModel* const lobby = lobbies.TryGetCachedLobby(lobbyId)) Notices::CallToLobby(*lobby);
}

template<class Answer> Task<> GoFromLobby(LobbyManager& lobbies, Guid lobbyId, PendingResponse<Answer> request)
{
    // Copied first, because the next two lines take away both places where KnownLobby looks.
    const std::optional<LobbyGameViewModel> lobby = KnownLobby(lobbyId);
    CloseLobbyPopup(lobbyId);
    lobbies.RemoveLobby(lobbyId);
    const ServerResponse<Answer> response = co_await request;
    if (response.Success || response.ErrorCode == ErrorCode::MissingLobby) co_return; // it has closed, or its match is there
    // Put back only if no update has brought the lobby back meanwhile, as that one would be newer
    // than the copy.
    if (lobby && !lobbies.TryGetCachedLobby(lobbyId)) lobbies.AddOrUpdateLobby(*lobby);
    Dialogs::ShowIfRefused(response);
    CallWhenLineIsBack(lobbies, lobbyId);
}

/// The match that a lobby becomes. Somebody else may start it as well, and be quicker.
struct Beginning {
    explicit Beginning(const Guid& lobbyId) : lobbyId(lobbyId) {}

    const Guid lobbyId;
    std::optional<Guid> match;
    // The handler holds a pointer to this object, so a Beginning must not be moved or copied;
    // Start keeps it in a shared_ptr. Being declared last, the subscription begins when match is
    // ready to be written and ends before it is destroyed.
    const Subscription heard =
        BackendEvents::OnReceivedLobbyUpdate.Add(*GameManager::Instance(), [this](const LobbyGameViewModel& lobby) {
            if (lobby.Id == lobbyId && lobby.StartedGameId) match = lobby.StartedGameId;
        });
};

PendingResponse<LobbyGameViewModel> AskToStart(GameManager&, Guid lobbyId)
{
    const StartLobbyBindingModel request{lobbyId};
    auto asking = QuennoriaBackendAdapter::Instance().StartLobbyGame(request);
    co_return co_await asking;
}

/// Who turns back meanwhile finds the match in the list, like all others who play it.
Task<bool> StartAndOpen(GameManager& game, std::shared_ptr<Beginning> beginning)
{
    auto asking = AskToStart(game, beginning->lobbyId);
    // Turning back stops the waiting for the answer, and the offer ends as soon as the answer is
    // here, before the match is opened.
    Token wayBack = WayBack::Offer([asking]() mutable { asking.Stop(); });
    const auto response = co_await asking;
    wayBack.End();
    // A match that was heard of counts for more than a refusal: if somebody else was quicker, the
    // own request may fail although the match exists.
    if (!beginning->match && Dialogs::ShowIfRefused(response)) co_return false;
    if (response.Data) beginning->match = response.Data->StartedGameId;
    CloseLobbyPopup(beginning->lobbyId);
    // Neither the update nor the answer has named a match, so there is nothing to open, and the
    // caller learns it from false.
    if (!beginning->match) {
        PopupManager::ShowErrorPopup(Localization::Get("misc.errorloadinggame"));
        co_return false;
    }
    const bool isOpen = co_await game.OpenMultiplayerGame(*beginning->match);
    co_return isOpen;
}

} // namespace

LobbyGameViewModel LobbyActions::Presented(LobbyGameViewModel lobby)
{
    // Both optionals are filled, so callers may dereference them, as RemoveBot does. Edits are
    // applied in the order of sending, so a later list of bots replaces an earlier one, and
    // sorting keeps the order of the bots steady.
    if (!lobby.Participators) lobby.Participators.emplace();
    if (!lobby.Bots) lobby.Bots.emplace();
    for (const SeatEdit& edit : pendingEdits)
        if (edit.lobbyId == lobby.Id) edit.ApplyTo(lobby);
    std::ranges::sort(*lobby.Bots);
    return lobby;
}

void LobbyActions::InviteFriend(const Guid& lobbyId, const PlayerData& player)
{
    SendEdit(GameManager::GetLobbyManager(), {.lobbyId = lobbyId, .invited = ParticipatorFromPlayerData(player)});
}

void LobbyActions::InviteBot(const Guid& lobbyId, int32_t difficulty)
{
    const std::optional<LobbyGameViewModel> known = KnownLobby(lobbyId);
    if (!known) return;
    // Starts from the lobby with its pending edits. They count towards the limit, and as the whole
    // list of bots is sent, a bot still on its way is not undone by the next one.
    LobbyGameViewModel lobby = Presented(*known);
    if (LobbyManager::GetActiveParticipatorsCount(lobby) >= LobbyPopup::MaxPlayers(lobby)) return;
    lobby.Bots->push_back(difficulty);
    SendEdit(GameManager::GetLobbyManager(), {.lobbyId = lobbyId, .bots = lobby.Bots});
}

void LobbyActions::RemovePlayer(const Guid& lobbyId, const Guid& userId)
{
    SendEdit(GameManager::GetLobbyManager(),
             {.lobbyId = lobbyId, .removed = userId, .done = Format("Removed player: {0}", userId)});
}

void LobbyActions::RemoveBot(const Guid& lobbyId, int32_t difficulty)
{
    const std::optional<LobbyGameViewModel> known = KnownLobby(lobbyId);
    if (!known) return;
    std::vector<int32_t> bots = *Presented(*known).Bots;
    const auto bot = std::ranges::find(bots, difficulty);
    if (bot == bots.end()) return;
    // Takes away one bot and not all of that difficulty: removing 1 from {1, 1, 3} leaves {1, 3}.
    // If none is found, nothing is sent.
    bots.erase(bot);
    SendEdit(GameManager::GetLobbyManager(),
             {.lobbyId = lobbyId, .bots = bots, .done = Format("Removed bot: {0}", BotDifficulty(difficulty))});
}

void LobbyActions::Accept(const LobbyGameViewModel& shown)
{
    const LobbyGameViewModel lobby = shown; // the popup lets go of it
    PopupManager::RemoveAllPopups();
    TribeSelectorScreen& selector = TribeSelectorScreen::ShowFor(lobby);
    // Cancelling leads back to the lobby as it is by then, or nowhere if the invitation has gone.
    selector.onCancel = [lobby] {
        if (const std::optional<LobbyGameViewModel> now = LobbyAfterChoice(lobby)) LobbyPopup::Open(*now);
    };
    selector.onTribePicked = [lobby](TribeData::Type tribe, SkinType skin, auto&&...) {
        AcceptWithTribe(GameManager::GetLobbyManager(), lobby, tribe, skin);
    };
    Notices::CallToLobby(lobby); // the server hears of it only with the tribe
}

/// A search goes on as long as somebody is in it, any other lobby needs one who has accepted and can be its host.
static bool ClosesWithout(const Guid& user, const LobbyGameViewModel& lobby)
{
    const auto holdsIt = [&](const ParticipatorViewModel& one) {
        return one.UserId != user && (lobby.IsMatchmakingLobby() ? LobbyManager::IsUserParticipant(lobby, one.UserId)
                                                                 : one.InvitationState == PlayerInvitationState::Accepted);
    };
    // An ordinary lobby closes only when its owner goes. If the others are merely invited, nobody
    // holds it and the result is true; once one of them has accepted, it is false. Without a list
    // of participators it is false as well.
    return (lobby.IsMatchmakingLobby() || lobby.OwnerId == user) && lobby.Participators &&
           std::ranges::none_of(*lobby.Participators, holdsIt);
}

static void ConfirmLeaving(const LobbyGameViewModel& lobby, std::function<void()> leave)
{
    // The first text that fits is taken: a tournament lobby, then one that closes without the
    // player, then any other. WhileOpen ties the question to the lobby still being open.
    Dialogs::Confirm("onlineview.lobby.leave.title",
                     lobby.ChallengermodeGameId                                ? "onlineview.tournament.lobby.leave"
                     : ClosesWithout(AccountManager::PlayerAccountId(), lobby) ? "onlineview.lobby.leave.closes"
                                                                               : "onlineview.lobby.leave.info",
                     std::move(leave), LobbyActions::WhileOpen(lobby.Id));
}

void LobbyActions::Decline(const LobbyGameViewModel& lobby)
{
    const auto decline = [id = lobby.Id] {
        Log::Info("Declining invite to: {0}", id);
        GoFromLobby(GameManager::GetLobbyManager(), id,
                    QuennoriaBackendAdapter::Instance().RespondToLobbyInvitation({id, false}));
    };
    // Only a tournament lobby asks before declining; any other is declined at once.
    lobby.ChallengermodeGameId ? ConfirmLeaving(lobby, decline) : decline();
}

void LobbyActions::AskToLeave(const LobbyGameViewModel& lobby)
{
    ConfirmLeaving(lobby, [id = lobby.Id] {
        GoFromLobby(GameManager::GetLobbyManager(), id, QuennoriaBackendAdapter::Instance().LeaveLobby(id));
    });
}

void LobbyActions::Start(const LobbyGameViewModel& lobby)
{
    if (!LobbyHelpers::CanBeStartedByPlayer(lobby, AccountManager::PlayerAccountId(), Clock::ServerNow())) return;
    const auto start = [id = lobby.Id] {
        // The Beginning is made together with this lambda, before the request is sent, so an
        // update that arrives ahead of the answer is heard too.
        MatchActions::BehindCurtain(
            [beginning = std::make_shared<Beginning>(id)] { return StartAndOpen(*GameManager::Instance(), beginning); });
    };
    // With nobody left to wait for, the match starts without a question. Otherwise the same start
    // becomes the action of the second button.
    if (lobby.GetWaitingForPlayersCount() == 0) return start();
    BasicPopup& question = Dialogs::Get(Localization::Get("onlineview.lobby.waitingforplayers.title"),
                                        Localization::Get("onlineview.lobby.waitingforplayers.warning"),
                                        {{"buttons.back"}, {"buttons.start", PopupButtonData::States::Selected, start}});
    question.StillAsked = WhileOpen(lobby.Id);
    Dialogs::Show(question);
}

std::function<bool()> LobbyActions::WhileOpen(const Guid& lobbyId)
{
    // Keeps only the id and asks the manager at each call, so the answer follows the lobby after
    // the question has been shown.
    return [lobbyId] { return GameManager::GetLobbyManager().IsOpen(lobbyId); };
}

void LobbyActions::FetchAgain(const Guid& lobbyId) { FetchLobby(GameManager::GetLobbyManager(), lobbyId); }
