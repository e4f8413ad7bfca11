/*
 * Registers the menu types by name, so that templates can create them. KnowMenus is the single
 * entry point and covers the clips as well.
 */
#include "client/menus/Classes.h"

#include "client/assets/preview/UIWorldPreview.h"
#include "client/competitive/weekly/WeeklyChallengesButton.h"
#include "client/menus/setup/GameSetupRows.h"
#include "client/menus/setup/GameSetupScreen.h"
#include "client/menus/start/GameModeScreen.h"
#include "client/menus/start/LoadingScreens.h"
#include "client/menus/start/LogoContainer.h"
#include "client/menus/start/SplashController.h"
#include "client/menus/start/StartScreen.h"
#include "client/menus/start/UIStarBg.h"
#include "client/menus/tribes/MixerOverlay.h"
#include "client/menus/tribes/SelectTribePopup.h"
#include "client/menus/tribes/TribeSections.h"
#include "client/menus/tribes/TribeSelectorScreen.h"
#include "client/ui/buttons/PlayerButton.h"
#include "client/ui/buttons/UIRoundButton.h"
#include "client/ui/buttons/UIToggleButton.h"
#include "client/ui/lists/Rows.h"
#include "client/ui/lists/ScrollingColumn.h"
#include "client/ui/paper/Logo.h"
#include "client/ui/popups/PopupButtonContainer.h"
#include "client/ui/widgets/NotificationBadge.h"
#include "client/ui/widgets/Stars.h"
#include "stage/canvas/Group.h"
#include "stage/canvas/layout/Grid.h"
#include "stage/clips/Classes.h"
#include "stage/core/Template.h"

// Belongs before the first template that uses one of these types is made.
void KnowMenus()
{
    // Called from here, so whoever calls KnowMenus need not call it separately.
    KnowClips();
    // The types are listed by hand. A new menu type that a template names has to be added to one
    // of these lists, or the template won't know it.
    Know<GamemodeButton, GameModeScreen, LoadingScreen, Logo, LogoContainer, SplashController, StartMenuLoadingScreen,
         StartScreen, UIStarBg, UISunriseBg>();
    Know<MixerOverlay, MixerSpark, SelectTribePopup, TribeCategoryContainer, TribeEndContainer, TribeSelectorScreen>();
    Know<GameSetupGameNameRow, GameSetupInfoRow, GameSetupNameRow, GameSetupScreen>();
}
