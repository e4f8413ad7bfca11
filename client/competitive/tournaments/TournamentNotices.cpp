/*
 * Tells the player of a tournament's news in a popup, and finds the open popup that already leads
 * to a lobby. TellOfTournament picks wording and sound from a table and gives Keep a function that
 * makes the popup. That function does its tests when it runs, against the cache as it is then, so
 * a reminder that has been overtaken shows nothing.
 */
#include "client/competitive/tournaments/TournamentNotices.h"

#include "backend/records/Lobby.h"
#include "client/assets/audio/AudioManager.h"
#include "client/competitive/tournaments/Standing.h"
#include "client/competitive/tournaments/TournamentInfoPopup.h"
#include "client/competitive/tournaments/TournamentManager.h"
#include "client/competitive/tournaments/TournamentMatchmakingInfoPopup.h"
#include "client/core/GameManager.h"
#include "client/online/notices/NoticePopup.h"
#include "client/online/notices/Notices.h"
#include "client/ui/text/Localization.h"
#include "client/ui/text/PlainName.h"

/// It is asked for as long as the player has not done it, and only until the start.
static bool IsOutdated(const Guid& id, TournamentUpdateReason reason)
{
    // Only CheckinOpen can become outdated. A Published tournament that the player has not
    // confirmed is still current; once it is Running, or confirmed, it is not. One that the cache
    // does not hold counts as current.
    const SharedTournament now = GameManager::GetTournamentManager().TryGetCachedTournament(id);
    return reason == TournamentUpdateReason::CheckinOpen && now &&
           (StandingIn(*now).HasConfirmed || now->State != TournamentState::Published);
}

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
    // The table is static, so this pointer into it stays good inside the function given to Keep,
    // even after this call has returned.
    const auto* const notice = std::ranges::find(NOTICES, reason, [](const auto& row) { return row.reason; });
    if (notice == std::end(NOTICES) || !StandingIn(tournament).HasSignedUp) return;
    // Copies the id and name, because the tournament is only a reference and may be gone when this
    // runs.
    Keep([notice, id = tournament.Id, name = PlainName(tournament.Name)]() -> PopupBase* {
        if (PopupManager::IsPopupShowing<TournamentInfoPopup>(id.ToString()) ||
            PopupManager::IsPopupShowing<BasicPopup>(notice->kind + id.ToString()) || IsOutdated(id, notice->reason))
            return nullptr;
        // Comes after the tests, so no sound is heard without a popup.
        if (notice->sound) AudioManager::PlaySFX(*notice->sound);
        PopupBase* const shown = Show({Localization::Get("onlineview.tournament.notification.header"),
                                       Localization::Get(notice->key, name),
                                       {{"buttons.ok", PopupButtonData::States::Selected}}},
                                      notice->kind, id);
        shown->StillAsked = [id, reason = notice->reason] { return !IsOutdated(id, reason); };
        return shown;
    });
}

PopupBase* Notices::FindWayTo(const LobbyGameViewModel& lobby)
{
    const std::optional<Guid> tournament = lobby.GameContext ? lobby.GameContext->ExternalTournamentId : std::nullopt;
    // The test of tournament matters: a queue's popup may have no tournament either, and two empty
    // optionals compare equal, so a lobby without one would seem to belong to it.
    const auto ifItLeads = [&](auto* popup) -> PopupBase* {
        return popup && tournament && popup->GetTournamentId() == tournament ? popup : nullptr;
    };
    PopupBase* const own = ifItLeads(PopupManager::GetCurrentPopup<TournamentInfoPopup>());
    return own ? own : ifItLeads(PopupManager::GetCurrentPopup<TournamentMatchmakingInfoPopup>());
}
