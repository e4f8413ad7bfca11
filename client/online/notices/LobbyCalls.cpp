// How a lobby calls whoever is invited to it.

#include "base/Clock.h"
#include "client/assets/audio/AudioManager.h"
#include "client/competitive/tournaments/TournamentNotices.h"
#include "client/core/GameManager.h"
#include "client/hud/notifications/NotificationManager.h"
#include "client/menus/tribes/TribeSelectorScreen.h"
#include "client/multiplayer/matches/popups/GameInfoPopup.h"
#include "client/multiplayer/matches/popups/LobbyPopup.h"
#include "client/online/lists/LobbyManager.h"
#include "client/online/notices/NoticePopup.h"
#include "client/online/notices/Notices.h"
#include "client/online/signin/AccountManager.h"
#include "client/platform/DeepLink.h"
#include "client/platform/deeplinks/DeepLinkManager.h"
#include "client/ui/text/Localization.h"
#include "client/ui/text/LocalizationUtils.h"
#include "client/ui/text/PlainName.h"
#include "stage/core/Waits.h"

#include <set>

namespace {

/// As it is known now, while it still waits for the player's answer. A list that is being read says nothing.
std::optional<LobbyGameViewModel> Unanswered(const LobbyGameViewModel& heard)
{
    const LobbyManager& lobbies = GameManager::GetLobbyManager();
    const LobbyGameViewModel* const listed = lobbies.TryGetCachedLobby(heard.Id);
    if (!listed && lobbies.HasListed()) return std::nullopt;
    const LobbyGameViewModel& lobby = listed ? *listed : heard;
    const bool waits = lobby.GetInvitationStateForPlayer(AccountManager::PlayerAccountId()) == PlayerInvitationState::Invited;
    return waits && !lobby.StartedGameId ? std::optional(lobby) : std::nullopt;
}

/// A tournament drops who does not come, and a live search goes on without them.
bool HasClock(const LobbyGameViewModel& lobby)
{
    return lobby.StartTime && (lobby.ChallengermodeGameId || (lobby.IsMatchmakingLobby() && !lobby.IsPersistent));
}

/// Where a tribe is being chosen only a clock may interrupt, unless it is that of the same lobby. Where that one has a clock as well,
/// it interrupts only once, or the two would throw each other out for ever.
bool WaitsForTribes(const LobbyGameViewModel& lobby, bool isAgain)
{
    const TribeSelectorScreen* const tribes = TribeSelectorScreen::OpenForLobby();
    if (!tribes) return false;
    const LobbyGameViewModel* const chosen = GameManager::GetLobbyManager().TryGetCachedLobby(tribes->lobbyId);
    return tribes->lobbyId == lobby.Id || !HasClock(lobby) || (isAgain && (!chosen || HasClock(*chosen)));
}

std::set<Guid> waiting; // each once, or one would call again after the other one's "Back"

Task<> WaitToCall(GameManager&, LobbyGameViewModel lobby, std::function<bool()> isTime)
{
    Token waits([entry = waiting.insert(lobby.Id).first] { waiting.erase(entry); });
    do co_await NextFrame();
    while (!isTime());
    waits.End();
    Notices::CallToLobby(lobby);
}

void CallWhen(const LobbyGameViewModel& lobby, std::function<bool()> isTime)
{
    if (!waiting.contains(lobby.Id)) WaitToCall(*GameManager::Instance(), lobby, std::move(isTime));
}

/// One after the other, for the lobby whose tribe was chosen has its popup then.
void CallAfterTribes(const LobbyGameViewModel& lobby)
{
    CallWhen(lobby, [lobby] {
        if (WaitsForTribes(lobby, true)) return false;
        const bool isCovered = Notices::IsInMenus() && PopupManager::PopupShowing();
        return HasClock(lobby) || (Notices::CanSay() && !isCovered) || LobbyPopup::Find(lobby.Id);
    });
}

PopupBase* OpenInMenus(const LobbyGameViewModel& lobby)
{
    GameInfoPopup* const search = lobby.MatchmakingGameId ? GameInfoPopup::Find(*lobby.MatchmakingGameId) : nullptr;
    if (search) search->Hide();
    LobbyPopup& call = LobbyPopup::Open(lobby);
    call.RefusePresses();
    return &call;
}

PopupBase* OfferWayOut(const LobbyGameViewModel& lobby)
{
    const bool isSearch = lobby.IsMatchmakingLobby();
    const auto callInMenus = [lobby](int, const Pointer*) { CallWhen(lobby, &Notices::IsInMenus); };
    const auto open = [=](int id, const Pointer* pointer) {
        GameManager::GetDeepLinkManager().Process(DeepLink::ToGame(lobby.Id)); // may fail
        callInMenus(id, pointer);
    };
    AudioManager::PlaySFX(SFXTypes::Discover);
    PopupBase* const shown = Notices::Show(
        {Localization::Get(isSearch ? "onlineview.lobby.found.title" : "onlineview.tournament.notification.header"),
         Localization::Get(isSearch ? "onlineview.lobby.found" : "onlineview.tournament.lobby.call", PlainName(lobby.Name),
                           LocalizationUtils::GetTimeString(*lobby.StartTime - Clock::ServerNow())),
         {{"buttons.back", PopupButtonData::States::None, callInMenus},
          {"buttons.gotogame", PopupButtonData::States::Selected, open}}},
        "LOBBY_", lobby.Id);
    shown->StillAsked = [lobby] { return Unanswered(lobby).has_value(); };
    return shown;
}

/// Gives what leads there now.
PopupBase* Call(const LobbyGameViewModel& heard, bool isAgain)
{
    const std::optional<LobbyGameViewModel> lobby = Unanswered(heard);
    if (!lobby) return nullptr;
    if (LobbyPopup* const open = LobbyPopup::Find(lobby->Id)) return open;
    if (WaitsForTribes(*lobby, isAgain)) return CallAfterTribes(*lobby), nullptr;
    if (PopupBase* const leader = Notices::FindWayTo(*lobby)) return leader;
    if (Notices::IsInMenus()) return OpenInMenus(*lobby);
    if (HasClock(*lobby)) return OfferWayOut(*lobby);
    if (!waiting.contains(lobby->Id))
        NotificationManager::Notify(Localization::Get("onlineview.lobby.invited"),
                                    Localization::Get("onlineview.lobby.invited.title", PlainName(lobby->Name)));
    CallWhen(*lobby, &Notices::IsInMenus);
    return nullptr;
}

} // namespace

void Notices::CallToLobby(const LobbyGameViewModel& lobby)
{
    Keep([lobby, isAgain = false]() mutable { return Call(lobby, std::exchange(isAgain, true)); });
}
