/*
 * Registers the component types of the statistics menu, so that templates can name them.
 * InfoButtonWrapper is abstract and therefore not among them.
 */
#include "client/menus/stats/Classes.h"

#include "client/menus/stats/GameStatsScreen.h"
#include "client/menus/stats/infobuttons/TournamentInfoButtons.h"

void KnowStats()
{
    Know<GameStatsScreen, StatsRowImageRef, StatsRowView>();
    Know<GameModeButtonWrapper, MapSizeButtonWrapper, MoreInfoButtonWrapper, TimerInfoButtonWrapper>();
    Know<MoreTournamentInfoButtonWrapper, TournamentBracketButtonWrapper, TournamentGameModeButtonWrapper,
         TournamentGameSettingsButtonWrapper, TournamentSlotsButtonWrapper, TournamentStateButtonWrapper>();
}
