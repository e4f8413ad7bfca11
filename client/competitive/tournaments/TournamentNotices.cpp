#include "client/competitive/tournaments/TournamentNotices.h"

#include "backend/records/Lobby.h"
#include "base/Clock.h"
#include "client/assets/audio/AudioManager.h"
#include "client/competitive/tournaments/Standing.h"
#include "client/competitive/tournaments/TournamentInfoPopup.h"
#include "client/competitive/tournaments/TournamentMatchmakingInfoPopup.h"
#include "client/core/app/GameManager.h"
#include "client/online/lists/RemoteGameDataManager.h"
#include "client/online/notices/NoticePopup.h"
#include "client/online/notices/Notices.h"
#include "client/platform/deeplinks/DeepLink.h"
#include "client/platform/deeplinks/DeepLinkManager.h"
#include "client/session/ClientBase.h"
#include "client/ui/text/LocalizationUtils.h"
#include "client/ui/text/PlainName.h"

void Notices::TellOfTournament(const TournamentViewModel& tournament, TournamentUpdateReason reason)
{
    using enum TournamentUpdateReason;
    static constexpr struct {
        TournamentUpdateReason reason;
        const char *kind, *key;
        std::optional<SFXTypes> sound;
    } NOTICES[] = {
        {GotoGameTimeout, "TOURNAMENT_TIMEOUT_", "onlineview.tournament.notification.timeout.description",
         SFXTypes::EndscreenLoose},
        {Walkover, "TOURNAMENT_WALKOVER_", "onlineview.tournament.notification.walkover.description", SFXTypes::EndscreenWin},
        {CheckinOpen, "TOURNAMENT_REMINDER_", "onlineview.tournament.notification.confirmation", std::nullopt},
    };
    const std::string id = tournament.Id.ToString();
    if (!StandingIn(tournament).HasSignedUp || PopupManager::IsPopupShowing<TournamentInfoPopup>(id)) return;
    for (const auto& notice : NOTICES) {
        if (notice.reason != reason || PopupManager::IsPopupShowing<BasicPopup>(notice.kind + id)) continue;
        Show({Localization::Get("onlineview.tournament.notification.header"),
              Localization::Get(notice.key, PlainName(tournament.Name)),
              {{"buttons.ok", PopupButtonData::States::Selected}}},
             notice.kind, tournament.Id);
        if (notice.sound) AudioManager::PlaySFX(*notice.sound);
    }
}

/// From its result the way leads to the tournament. A replay has none.
static bool IsOpenMatchOf(const std::optional<GameContext>& context)
{
    const ClientBase* const session = GameManager::OnlineClient();
    const GameSummaryViewModel* const match =
        session ? GameManager::GetRemoteGameDataManager().TryGetGameSummaryViewModel(session->CurrentGameId()) : nullptr;
    return match && match->GameContext && context && match->GameContext->ExternalTournamentId == context->ExternalTournamentId;
}

void Notices::CallFromMatch(const LobbyGameViewModel& lobby)
{
    if (IsInMenus() || !lobby.ChallengermodeGameId || !lobby.StartTime) return;
    if (IsLedTo(lobby) || IsOpenMatchOf(lobby.GameContext)) return;
    const auto open = [id = lobby.Id] { GameManager::GetDeepLinkManager().Process(DeepLink::ToGame(id)); };
    Show({Localization::Get("onlineview.tournament.notification.header"),
          Localization::Get("onlineview.tournament.lobby.call", PlainName(lobby.Name),
                            LocalizationUtils::GetTimeString(*lobby.StartTime - Clock::ServerNow())),
          {{"buttons.back"}, {"buttons.gotogame", PopupButtonData::States::Selected, open}}},
         "TOURNAMENT_LOBBY_", lobby.Id);
    AudioManager::PlaySFX(SFXTypes::Discover);
}

bool Notices::IsLedTo(const LobbyGameViewModel& lobby)
{
    const std::optional<Guid> tournament = lobby.GameContext ? lobby.GameContext->ExternalTournamentId : std::nullopt;
    const auto shows = [&](const auto* popup) { return popup && popup->GetTournamentId() == tournament; };
    return tournament && (shows(PopupManager::GetCurrentPopup<TournamentInfoPopup>()) ||
                          shows(PopupManager::GetCurrentPopup<TournamentMatchmakingInfoPopup>()));
}
