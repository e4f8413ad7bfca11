/*
 * Lowers the cost of drawing by setting the stage, the window and the screen directly. It stores
 * nothing itself, and calling it twice sets the same values again.
 */
#include "client/platform/GraphicsUtils.h"

#include "base/Log.h"
#include "client/core/GameManager.h"
#include "client/platform/analytics/AnalyticsManager.h"
#include "stage/core/Stage.h"
#include "stage/draw/Screen.h"
#include "stage/draw/Window.h"

void GraphicsUtils::SetMSAAEnabled(bool enabled) { Screen::SetSmooth(enabled); }

void GraphicsUtils::ReduceGraphicsSettings()
{
    Stage::highestRate = 30;
    Window::SetVerticalSync(0);
    SetMSAAEnabled(false);
    Log::Info("Setting low quality graphics");
    if (GameManager::Instance()) GameManager::GetAnalyticsManager().SendEvent("ReduceGraphicsSettings"); // the splash has none
}
