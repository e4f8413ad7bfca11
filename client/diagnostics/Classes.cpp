#include "client/diagnostics/Classes.h"

#include "client/diagnostics/console/DebugCanvas.h"
#include "client/diagnostics/console/DebugConsole.h"
#include "client/diagnostics/overlay/DebugOverlay.h"
#include "client/diagnostics/overlay/FPSOverlay.h"
#include "client/diagnostics/overlay/TestRangeCamera.h"
#include "client/diagnostics/report/BugReport.h"
#include "stage/core/Template.h"

void KnowDiagnostics()
{
    Know<DebugOverlay, DebugConsole, DebugCanvas, BugReport>();
    Know<FPSOverlay, TestRangeCameraController, TestRangeCameraMarker, TileCenterGizmo>();
}
