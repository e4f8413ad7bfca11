/*
 * Runs the change of players at one device as a chain of callbacks on the hot seat curtain.
 * ShowOverlay clears the last player's things away and hooks a HandOver to the curtain. Once it is
 * closed, Shown makes the next player the local one; pressing start calls Start, which saves and
 * seeks back; Rewound then redraws the map and opens the curtain, and Hidden sets the action pump
 * going again. The order matters, because each step relies on the curtain still hiding the map
 * until the next player's view is ready.
 */
#include "client/session/reactions/story/PassPlayerReaction.h"

#include "client/core/GameManager.h"
#include "client/core/events/GameEvents.h"
#include "client/core/events/ResourceEvents.h"
#include "client/hud/handover/HotSeatOverlay.h"
#include "client/hud/notifications/NotificationManager.h"
#include "client/input/InputManager.h"
#include "client/input/map/ClientInteraction.h"
#include "client/mapview/CameraController.h"
#include "client/mapview/MapRenderer.h"
#include "client/mapview/icons/WorldIconContainer.h"
#include "client/session/ClientActionManager.h"
#include "client/session/ClientBase.h"
#include "client/session/reactions/ReactionUtils.h"
#include "client/session/reactions/story/Story.h"
#include "client/ui/kit/MapExtensions.h"
#include "client/ui/popups/IconPopup.h"
#include "client/ui/popups/PopupManager.h"
#include "client/ui/screens/UIManager.h"
#include "client/ui/text/Localization.h"
#include "logic/model/GameState.h"
#include "logic/queries/PlayerExtensions.h"

namespace {

/// One passing of the device; the curtain's callbacks hold copies of it.
struct HandOver {
    uint8_t playerId;
    // Empty when no action waits behind the curtain, so it must be checked before each call.
    std::optional<Completion> onComplete;

    static ClientActionManager& Pump() { return *Story::Session().ActionManager(); }
    static bool IsCurtainOnTop() { return UIManager::Instance->CurrentScreen() == Screens::HotSeatOverlay; }

    void Shown() const
    {
        const PlayerState& player = Story::Player(playerId);
        // Nobody presses start for a computer player, so the match goes on from here, by the
        // completion or else by the pump itself.
        if (player.AutoPlay) return onComplete ? (*onComplete)() : Pump().Resume();
        // Clouds and wallets answer for the local player at once, so that changes only now that nothing shines through.
        ClientBase& session = Story::Session();
        // A player who is no longer alive does not become the local player.
        if (PlayerExtensions::IsAlive(player, Story::Match())) session.SetNewLocalPlayerTurnForPassAndPlay(playerId);
        if (CameraController* const camera = CameraController::Instance()) // also out of the last player's hand
            camera->CenterOnPosition(MapExtensions::ToPosition(player.startTile), 0, {}, true);
        if (!onComplete) return; // nobody has passed it on
        if (!session.IsDebugSession()) session.SaveSession(session.CurrentGameId(), true);
        TellTheFallen(Pump(), FindFallen());
    }

    /// The people who have fallen since the last curtain opened: this one passes them by.
    static std::vector<uint8_t> FindFallen()
    {
        const GameState& state = Story::Match();
        const auto isPerson = [&](uint8_t id) {
            const PlayerState* const player = state.TryGetPlayer(id);
            return player && !player->AutoPlay && id != PlayerState::NATURE_PLAYER_ID;
        };
        // Takes a count of commands, not an index, so it must not be called with 0.
        const auto playerBefore = [&](size_t command) { return state.CommandStack[command - 1]->PlayerId; };
        // Two walks back find where the last person's run of commands began. Take commands by
        // players 1, 1, 2, 2, 9, where 9 is a computer: the first walk goes from 5 to 4, the
        // second passes both commands of player 2 and stops at 2. Falls from index 2 on are then
        // news. If no person has played, it ends at 0.
        size_t opened = state.CommandStack.size();
        while (opened > 0 && !isPerson(playerBefore(opened))) --opened;
        const uint8_t last = opened > 0 ? playerBefore(opened) : PlayerState::NO_PLAYER_ID;
        while (opened > 0 && playerBefore(opened) == last) --opened;

        std::vector<uint8_t> fallen;
        // The cast keeps the comparison signed; otherwise a negative wipedAtCommandIndex would
        // turn into a huge number and count as a fall. The killer must exist because TellTheFallen
        // names them.
        for (const PlayerState& player : state.PlayerStates)
            if (isPerson(player.Id) && player.wipedAtCommandIndex >= static_cast<int32_t>(opened) &&
                Story::HasPlayers({player.killerId}))
                fallen.push_back(player.Id);
        return fallen;
    }

    // The list is taken by value, so the coroutine has its own copy while it waits for one popup
    // after another.
    static Task<> TellTheFallen(ClientActionManager&, std::vector<uint8_t> fallen)
    {
        for (const uint8_t id : fallen) {
            IconPopup& popup = PopupManager::GetIconPopup();
            popup.spriteHandle.Request(SpriteData::GetHeadSpriteAddress(SpriteData::SpecialFaceIcon::dead));
            co_await Story::Tell(popup, Localization::Get("wcontroller.tribe.destroy.title"),
                                 Localization::Get("wcontroller.tribe.destroy2", Story::TribeName(id),
                                                   Story::TribeName(Story::Player(id).killerId)));
        }
    }

    // Called again after an abort or a failed rewind, so that start can be pressed once more.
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
            // Saved before the seek, which takes the match back to an earlier command.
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
        // On turn 0 the pump resumes here, and Hidden leaves at once so as not to do it again. On
        // later turns it rests until the curtain is gone.
        if (Story::Match().CurrentTurn == 0) Pump().Resume(); // the welcome begins while the curtain opens
        GameEvents::OnPassPlayer.Raise();
        // If another screen is on top, going back would close that one instead.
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

void PassPlayerReaction::LeadHome()
{
    CameraController* const camera = CameraController::Instance();
    const PlayerState* const player = GameManager::LocalPlayer();
    if (camera && camera->IsLed() && player) camera->CenterOnPosition(MapExtensions::ToPosition(player->startTile), 1);
}

/// What the last player has opened would lie over the next turn.
static void PutAwayWhatIsOpen()
{
    // The count is taken once at the start, so the loop ends even if the number of open popups
    // changes on the way.
    for (size_t left = PopupManager::OpenPopups().size(); left > 0; --left) PopupManager::HideCurrentPopup();
    if (ClientInteraction* const hands = ClientInteraction::Current()) hands->LetGo();
    // Goes back screen by screen to the map display, and stops early where there is no previous
    // screen, or it might never end.
    UIManager& screens = *UIManager::Instance;
    while (screens.CurrentScreen() != Screens::Hud && screens.PreviousScreen() != Screens::None) screens.OnBack();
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
    // This has to be asked before PutAwayWhatIsOpen, which also backs out of a curtain that is
    // already up. Such a curtain then returns instantly, so that the map does not show through in
    // between.
    const bool isUp = HandOver::IsCurtainOnTop();
    PutAwayWhatIsOpen();
    UIManager::Instance->ShowScreen(Screens::HotSeatOverlay, instant || isUp);
}
