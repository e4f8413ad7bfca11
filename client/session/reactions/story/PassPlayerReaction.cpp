#include "client/session/reactions/story/PassPlayerReaction.h"

#include "client/core/app/GameManager.h"
#include "client/core/events/GameEvents.h"
#include "client/core/events/ResourceEvents.h"
#include "client/hud/handover/HotSeatOverlay.h"
#include "client/hud/notifications/NotificationManager.h"
#include "client/input/InputManager.h"
#include "client/mapview/MapRenderer.h"
#include "client/mapview/icons/WorldIconContainer.h"
#include "client/session/ClientActionManager.h"
#include "client/session/ClientBase.h"
#include "client/session/reactions/ReactionUtils.h"
#include "client/session/reactions/story/Story.h"
#include "client/ui/screens/UIManager.h"
#include "logic/model/GameState.h"
#include "logic/queries/PlayerExtensions.h"

namespace {

/// One passing of the device; the curtain's callbacks hold copies of it.
struct HandOver {
    uint8_t playerId;
    std::optional<Completion> onComplete;

    static ClientActionManager& Pump() { return *Story::Session().ActionManager(); }
    static bool IsCurtainOnTop() { return UIManager::Instance->CurrentScreen() == Screens::HotSeatOverlay; }

    void Shown() const
    {
        const PlayerState& player = Story::Player(playerId);
        if (player.AutoPlay) return onComplete ? (*onComplete)() : Pump().Resume();
        // Clouds and wallets answer for the local player at once, so that changes only now that nothing shines through.
        if (PlayerExtensions::IsAlive(player, Story::Match())) Story::Session().SetNewLocalPlayerTurnForPassAndPlay(playerId);
        Story::CenterOn(player.startTile, 0);
    }

    void Arm() const
    {
        HotSeatOverlay::SetContinueCallback([*this] { Start(); });
    }

    void Start() const
    {
        ClientBase& session = Story::Session();
        if (Pump().IsAborting()) {
            Log::Verbose("Aborting hotseat pass");
            Arm(); // else only the way out would be left
        } else {
            Log::Verbose("Player {0}'s turn, last seen command is: {1}/{2}", playerId, session.GetLastSeenCommand(),
                         Story::Match().CurrentCommand);
            InputManager::ResetInputBlocker();
            InputManager::BlockInputIfShowingLoadingScreen();
            if (!session.IsDebugSession()) session.SaveSession(session.CurrentGameId(), true);
            session.SeekToCommand(session.GetLastSeenCommand(), [*this](bool success) { Rewound(success); });
        }
        if (onComplete) (*onComplete)(); // the seek waits for just this
    }

    void Rewound(bool success) const
    {
        if (!success) {
            Log::Verbose("Failed to rewind");
            return Arm();
        }
        if (MapRenderer* const map = MapRenderer::Current()) map->RenderMap();
        ResourceEvents::OnRefreshWallets.Raise(playerId);
        if (Story::Match().CurrentTurn == 0) Pump().Resume(); // the welcome begins while the curtain opens
        GameEvents::OnPassPlayer.Raise();
        if (IsCurtainOnTop()) UIManager::Instance->OnBack();
    }

    static void Hidden()
    {
        if (Story::Match().CurrentTurn == 0) return;
        if (!Pump().IsProcessing()) Pump().Resume();
        GameEvents::OnPassPlayer.Raise();
    }
};

} // namespace

void PassPlayerReaction::Execute(Completion onComplete)
{
    if (ReactionUtils::IsRecap()) return onComplete();
    ShowOverlay(Story::Player(Story::Match().CurrentPlayer()), false, std::move(onComplete));
}

void PassPlayerReaction::ShowOverlay(const PlayerState& nextPlayer, bool instant, std::optional<Completion> onComplete)
{
    NotificationManager::HideAlert();
    NotificationManager::HideNotifications();
    WorldIconContainer::Clear(); // what still flies is the last player's, whose wallet is set right at the next turn
    const HandOver handOver{nextPlayer.Id, std::move(onComplete)};
    HotSeatOverlay::SetPlayer(nextPlayer);
    handOver.Arm();
    HotSeatOverlay::SetShowCompleteCallback([handOver] { handOver.Shown(); });
    HotSeatOverlay::SetHideCompleteCallback(&HandOver::Hidden);
    HotSeatOverlay::SetExitCallback({});
    // A new match has not shown its display yet, and the curtain needs something to open on.
    if (UIManager::Instance->CurrentScreen() == Screens::None) UIManager::Instance->ShowScreen(Screens::Hud, true);
    const bool isUp = HandOver::IsCurtainOnTop();
    if (isUp) UIManager::Instance->OnBack();
    UIManager::Instance->ShowScreen(Screens::HotSeatOverlay, instant || isUp);
}
