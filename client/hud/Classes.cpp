/*
 * Passes the component classes of the match's HUD to Know in one function, which has no other
 * logic and keeps no state.
 */
#include "client/hud/Classes.h"

#include "client/assets/effects/DamageIndicator.h"
#include "client/assets/effects/TileMark.h"
#include "client/assets/pictures/UIDuplicatedSprites.h"
#include "client/hud/HudButtonBar.h"
#include "client/hud/HudGradients.h"
#include "client/hud/HudReplayControlsBar.h"
#include "client/hud/IngameMenuScreen.h"
#include "client/hud/actionbar/InteractionBar.h"
#include "client/hud/actionbar/QuickActions.h"
#include "client/hud/actionbar/UnitPopup.h"
#include "client/hud/actionbar/UnitStatsRow.h"
#include "client/hud/handover/HotSeatOverlay.h"
#include "client/hud/notifications/CenterNotification.h"
#include "client/hud/notifications/NotificationBase.h"
#include "client/hud/notifications/NotificationManager.h"
#include "client/hud/notifications/TopAlert.h"
#include "client/hud/players/PlayerInfoPopup.h"
#include "client/hud/resources/PositionDisplay.h"
#include "client/hud/resources/ResourceBar.h"
#include "client/hud/resources/TurnTimerContainer.h"
#include "client/hud/rewards/IconRewardPopup.h"
#include "client/hud/rewards/RewardPopup.h"
#include "client/hud/techtree/TechPopup.h"
#include "client/hud/techtree/TechView.h"
#include "client/hud/tutorial/AdvisorManager.h"
#include "client/hud/tutorial/TaskPanel.h"
#include "client/hud/tutorial/TutorialManager.h"
#include "client/hud/worldicons/UIWorldIconContainer.h"
#include "client/input/map/ClientInteraction.h"
#include "client/input/map/WorldMouseCatcher.h"
#include "client/session/replay/ReplayInterface.h"
#include "client/ui/buttons/ButtonSprite.h"
#include "client/ui/lists/QuennoriaScrollRect.h"
#include "client/ui/lists/ScrollingColumn.h"
#include "client/ui/popups/PopupButtonContainer.h"
#include "client/ui/widgets/PlayerInfoIcon.h"
#include "client/ui/widgets/ResourceWidget.h"

// The list is kept by hand: a class that templates are to know has to be added here, and one that
// is renamed or removed stops the build at this place.
void KnowHud()
{
    // HudScreen has no include of its own above; it comes with HudButtonBar.h.
    Know<HudButtonBar, HudGradients, HudReplayControlsBar, HudScreen, IngameMenuScreen>();
    // TechItem and TechUnlockButton have no headers of their own names above, so they depend on
    // what the other includes bring along.
    Know<PlayerInfoPopup, TechItem, TechPopup, TechUnlockButton, TechView>();
    Know<CurrencyContainer, PositionDisplay, ResourceBar, ScoreContainer, TurnsContainer, TurnTimerContainer>();
    // DiplomacyNotification likewise arrives through another header.
    Know<CenterNotification, DiplomacyNotification, NotificationBase, NotificationManager, TopAlert>();
    Know<HotSeatOverlay, IconRewardPopup, RewardPopup>();
    Know<ButtonOrder, InteractionBar, QuickActions, UnitPopup, UnitStatsRow>();
    Know<AdvisorManager, TaskPanel, TutorialManager>();
    Know<HintIcon, UIWorldIconContainer>();
    // These two come from client/input/map instead of client/hud, but are made known together with
    // the rest.
    Know<ClientInteraction, WorldMouseCatcher>();
}
