/*
 * Registers the component classes of the settings, about and news menus in one call, so that
 * templates can use them; a class that is new to such a template has to be added to one of these
 * lists.
 */
#include "client/menus/settings/Classes.h"

#include "client/menus/about/AboutScreen.h"
#include "client/menus/about/BetaInfoScreen.h"
#include "client/menus/about/Credits.h"
#include "client/menus/about/DebugContainer.h"
#include "client/menus/news/NewsListItem.h"
#include "client/menus/news/NewsScreen.h"
#include "client/menus/news/NewsScreenLayoutContainer.h"
#include "client/menus/settings/SettingsScreen.h"
#include "stage/core/Template.h"

void KnowSettings()
{
    Know<SettingsButtonContainer, SettingsScreen, SettingsSliderContainer, SettingsToggleContainer, SettingsToggleGroup>();
    Know<AboutScreen, BetaInfoScreen, CreditsCategory, CreditsItem, CreditsList, DebugContainer>();
    Know<NewsListItem, NewsScreen, NewsScreenLayoutContainer>();
}
