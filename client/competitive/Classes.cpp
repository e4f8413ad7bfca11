/*
 * Registers the component types of competitive play through Know, grouped by the area of the
 * interface they belong to. The types are passed as template arguments alone, so no screen or
 * popup is made here.
 */
#include "client/competitive/Classes.h"

#include "client/competitive/account/CMAccountButton.h"
#include "client/competitive/account/ChallengermodeConnection.h"
#include "client/competitive/account/PassPopups.h"
#include "client/competitive/highscores/HighScoreScreen.h"
#include "client/competitive/ladder/LadderDetails.h"
#include "client/competitive/ladder/LadderScreen.h"
#include "client/competitive/tournaments/LabelButtonRow.h"
#include "client/competitive/tournaments/TournamentInfoPopup.h"
#include "client/competitive/tournaments/TournamentInfoTimer.h"
#include "client/competitive/tournaments/TournamentMatchmakingInfoPopup.h"
#include "client/competitive/tournaments/TournamentRows.h"
#include "client/competitive/tournaments/TournamentScreen.h"
#include "client/competitive/tournaments/TournamentStatusDisplay.h"
#include "client/ui/lists/ListNotice.h"
#include "client/ui/lists/ScrollingColumn.h"
#include "client/ui/lists/UIHorizontalList.h"
#include "client/ui/popups/PopupButtonContainer.h"
#include "stage/canvas/controls/PullToRefresh.h"
#include "stage/core/Template.h"

// A new component that a template is to name needs an entry here as well; including its header is
// not enough.
void KnowCompetitive()
{
    Know<HighScoreScreen>();
    Know<TournamentScreen, TournamentInfoRow, TournamentMatchmakingInfoRow, LabelButtonRow, TournamentInfoTimer>();
    Know<TournamentInfoPopup, TournamentMatchmakingInfoPopup, TournamentStatusDisplay>();
    Know<LadderScreen, LadderDetails, LadderDetailsTimeline, LadderPlacementRow>();
    // Parts are listed beside what uses them: CMAccountButton refers to a ProfilePicture, and both
    // have their entry.
    Know<CMAccountButton, CMAccountInfoRow, CMConnectInfoRow, ChallengermodeConnection, ProfilePicture>();
    Know<ChallengermodeConnectPopup, ChallengermodeAccountPopup>();
}
