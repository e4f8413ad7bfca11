/*
 * Registers the six component classes of the weekly challenge in a single call, so that templates
 * can refer to them by name. Know takes them as template arguments, so a new part that templates
 * should find needs its header included here and a place in the list.
 */
#include "client/competitive/weekly/Classes.h"

#include "client/assets/preview/UIWorldPreview.h"
#include "client/competitive/weekly/TopScoreAndRankView.h"
#include "client/competitive/weekly/WeeklyChallengeLoadingStatusView.h"
#include "client/competitive/weekly/WeeklyChallengeMainView.h"
#include "client/competitive/weekly/WeeklyChallengePopup.h"
#include "client/competitive/weekly/WeeklyChallengesButton.h"
#include "client/competitive/weekly/WeeklyViewerSegmentView.h"
#include "client/menus/stats/rows/StatsRowView.h"
#include "client/ui/buttons/UIRoundButton.h"
#include "client/ui/lists/ScrollingColumn.h"
#include "client/ui/lists/UIHorizontalList.h"
#include "client/ui/popups/PopupButtonContainer.h"
#include "stage/core/Template.h"

void KnowWeeklyChallenge()
{
    Know<TopScoreAndRankView, WeeklyChallengeLoadingStatusView, WeeklyChallengeMainView, WeeklyChallengePopup,
         WeeklyChallengesButton, WeeklyViewerSegmentView>();
}
