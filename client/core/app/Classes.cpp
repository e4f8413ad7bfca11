/*
 * Registers the client's classes by calling one Know function after another, at most once a run
 * however often it is asked.
 */
#include "client/core/app/Classes.h"

#include "client/competitive/Classes.h"
#include "client/competitive/weekly/Classes.h"
#include "client/core/StartupManager.h"
#include "client/core/app/Bootloader.h"
#include "client/diagnostics/Classes.h"
#include "client/hud/Classes.h"
#include "client/hud/tutorial/AdvisorManager.h"
#include "client/input/Classes.h"
#include "client/mapview/Classes.h"
#include "client/menus/Classes.h"
#include "client/menus/result/Classes.h"
#include "client/menus/settings/Classes.h"
#include "client/menus/stats/Classes.h"
#include "client/multiplayer/matches/Classes.h"
#include "client/multiplayer/people/Classes.h"
#include "client/session/replay/Classes.h"
#include "client/ui/paper/Classes.h"
#include "client/ui/screens/Classes.h"
#include "client/ui/screens/UIManager.h"
#include "stage/core/Template.h"

#include <mutex>

void KnowClient()
{
    static std::once_flag isKnown;
    // A repeated call returns without registering anything again, and a second thread that arrives
    // meanwhile waits until the first is through. If the lambda throws, the flag stays unset and
    // the next call begins the whole list anew.
    std::call_once(isKnown, [] {
        KnowLevel();
        KnowInput();
        KnowKit();
        KnowHud();
        KnowReplays();
        Know<Bootloader, StartupManager, UIManager>(); // which know several rooms
        KnowScreens();
        KnowMenus();
        KnowStats();
        KnowResults();
        KnowSettings();
        KnowMatches();
        KnowCompetitive();
        KnowPeople();
        KnowWeeklyChallenge();
        KnowDiagnostics();
    });
}
