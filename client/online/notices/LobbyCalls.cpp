// How a lobby calls whoever is invited to it.

#include "base/Clock.h"
#include "client/assets/audio/AudioManager.h"
#include "client/competitive/tournaments/TournamentNotices.h"
#include "client/core/GameManager.h"
#include "client/hud/notifications/NotificationManager.h"
#include "client/multiplayer/matches/popups/GameInfoPopup.h"
#include "client/multiplayer/matches/popups/LobbyPopup.h"
#include "client/online/lists/LobbyManager.h"
#include "client/online/lists/RemoteGameDataManager.h"
#include "client/online/notices/NoticePopup.h"
#include "client/online/notices/Notices.h"
#include "client/online/signin/AccountManager.h"
#include "client/platform/DeepLink.h"
#include "client/platform/deeplinks/DeepLinkManager.h"
#include "client/session/ClientBase.h"
#include "client/ui/text/Localization.h"
#include "client/ui/text/LocalizationUtils.h"
#include "client/ui/text/PlainName.h"
#include "stage/core/Waits.h"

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

/// From its result the way leads to the tournament. A replay has none.
bool IsOpenMatchOf(const std::optional<GameContext>& context)
{
    const ClientBase* const session = GameManager::OnlineClient();
    const GameSummaryViewModel* const match =
        session ? GameManager::GetRemoteGameDataManager().TryGetGameSummaryViewModel(session->CurrentGameId()) : nullptr;
    return match && match->GameContext && context && match->GameContext->ExternalTournamentId == context->ExternalTournamentId;
}

PopupBase* OpenInMenus(const LobbyGameViewModel& lobby)
{
    GameInfoPopup* const search = lobby.MatchmakingGameId ? GameInfoPopup::Find(*lobby.MatchmakingGameId) : nullptr;
    if (search) search->Hide();
    return &LobbyPopup::Open(lobby);
}

PopupBase* OfferWayOut(const LobbyGameViewModel& lobby)
{
    const bool isSearch = lobby.IsMatchmakingLobby();
    const auto open = [id = lobby.Id] { GameManager::GetDeepLinkManager().Process(DeepLink::ToGame(id)); };
    AudioManager::PlaySFX(SFXTypes::Discover);
    PopupBase* const shown = Notices::Show(
        {Localization::Get(isSearch ? "onlineview.lobby.found.title" : "onlineview.tournament.notification.header"),
         Localization::Get(isSearch ? "onlineview.lobby.found" : "onlineview.tournament.lobby.call", PlainName(lobby.Name),
                           LocalizationUtils::GetTimeString(*lobby.StartTime - Clock::ServerNow())),
         {{"buttons.back"}, {"buttons.gotogame", PopupButtonData::States::Selected, open}}},
        "LOBBY_", lobby.Id);
    shown->StillAsked = [lobby] { return Unanswered(lobby).has_value(); };
    return shown;
}

Task<> CallInMenus(GameManager&, LobbyGameViewModel lobby)
{
    while (!Notices::IsInMenus()) co_await NextFrame();
    Notices::CallToLobby(lobby);
}

/// Gives what leads there now.
PopupBase* Call(const LobbyGameViewModel& heard)
{
    const std::optional<LobbyGameViewModel> lobby = Unanswered(heard);
    if (!lobby) return nullptr;
    if (PopupBase* const leader = Notices::FindWayTo(*lobby)) return leader;
    if (Notices::IsInMenus()) return OpenInMenus(*lobby);
    const bool isUrgent =
        lobby->StartTime && (lobby->ChallengermodeGameId || (lobby->IsMatchmakingLobby() && !lobby->IsPersistent));
    const bool isResultNext = IsOpenMatchOf(lobby->GameContext);
    if (isUrgent && !isResultNext) return OfferWayOut(*lobby);
    if (!isResultNext)
        NotificationManager::Notify(Localization::Get("onlineview.lobby.invited"),
                                    Localization::Get("onlineview.lobby.invited.title", PlainName(lobby->Name)));
    CallInMenus(*GameManager::Instance(), *lobby);
    return nullptr;
}

} // namespace

void Notices::CallToLobby(const LobbyGameViewModel& lobby)
{
    Keep([lobby] { return Call(lobby); });
}
