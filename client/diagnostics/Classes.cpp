/*
 * Hands the classes of the debug console, the overlays, the inspectors and the test harnesses to
 * Know, as types fixed at compile time. The function returns nothing and keeps no state of its
 * own.
 */
#include "client/diagnostics/Classes.h"

#include "client/diagnostics/console/DebugCanvas.h"
#include "client/diagnostics/console/DebugConsole.h"
#include "client/diagnostics/harnesses/PanelButton.h"
#include "client/diagnostics/harnesses/map/BattleHelperTests.h"
#include "client/diagnostics/harnesses/map/MapTesters.h"
#include "client/diagnostics/harnesses/pictures/CurveGizmo.h"
#include "client/diagnostics/harnesses/pictures/FilterTest.h"
#include "client/diagnostics/harnesses/pictures/OutlineCreatorTest.h"
#include "client/diagnostics/harnesses/pictures/ShapesTest.h"
#include "client/diagnostics/harnesses/range/BoxTests.h"
#include "client/diagnostics/harnesses/range/ExplicitNavigationTest.h"
#include "client/diagnostics/harnesses/range/MotionTests.h"
#include "client/diagnostics/harnesses/range/PopupTester.h"
#include "client/diagnostics/harnesses/range/SpriteDuplicatorTest.h"
#include "client/diagnostics/harnesses/range/StatsRowDebugController.h"
#include "client/diagnostics/harnesses/range/UIHorizontalListDebugController.h"
#include "client/diagnostics/harnesses/range/UITestRangeManager.h"
#include "client/diagnostics/harnesses/range/VertexColorTest.h"
#include "client/diagnostics/harnesses/range/WorldTestIcon.h"
#include "client/diagnostics/harnesses/weekly/FakeWeekTester.h"
#include "client/diagnostics/harnesses/weekly/TopScoreAndRankAnimationDebugController.h"
#include "client/diagnostics/harnesses/weekly/WeeklyChallengeDebugController.h"
#include "client/diagnostics/inspectors/InspectCapitalScoring.h"
#include "client/diagnostics/inspectors/InspectPathfinding.h"
#include "client/diagnostics/inspectors/MockedMatch.h"
#include "client/diagnostics/overlay/DebugOverlay.h"
#include "client/diagnostics/overlay/FPSOverlay.h"
#include "client/diagnostics/overlay/TestRangeCamera.h"
#include "client/diagnostics/report/BugReport.h"
#include "stage/core/Template.h"

// A new class needs two things: its header among the includes and its name in one of the calls. If
// the name is forgotten, everything still compiles, but this function does not pass the class on.
void KnowDiagnostics()
{
    Know<DebugOverlay, DebugConsole, DebugCanvas, BugReport>();
    Know<FPSOverlay, TestRangeCameraController, TestRangeCameraMarker, TileCenterGizmo>();
    Know<InspectCapitalScoring, InspectPathfinding, MockedMatch>();
    Know<DebugControllerSettings, PanelOpener>();
    // From here on the calls follow the folders of the harnesses: map, pictures, range, weekly.
    // Not every class has a header of its own name; GenericTester and RoughTweenTest, for example,
    // do not, so look for them in the shared headers.
    Know<BattleHelperTests, GenericTester, ObjectPoolTester, TileTester>();
    Know<CurveGizmo, FilterTest, OutlineCreatorTest, ShapesTest>();
    Know<ChildRectTest, CubicBezierTest, ExplicitNavigationTest, PopupTester, RoughTweenTest, SpriteDuplicatorTest,
         SpriteMeshTest, StatsRowDebugController, UIHorizontalListDebugController, UIPositionTester, UITestRangeManager,
         VertexColorCompanion, VertexColorTest, WorldIconTester, WorldTestIcon>();
    Know<FakeWeekTester, TopScoreAndRankAnimationDebugController, WeeklyChallengeDebugController>();
}
