/*
 * Scales the sky to what the camera sees, at the start and whenever the zoom or the screen size
 * changes, and keeps the one timer that toggles the sunrise. The static methods work on the
 * instance that OnCreated has set.
 */
#include "client/input/map/WorldMouseCatcher.h"

#include "base/Log.h"
#include "client/assets/backdrops/SunriseBg.h"
#include "client/core/events/SystemEvents.h"
#include "client/input/InputManager.h"
#include "client/mapview/CameraController.h"

void WorldMouseCatcher::OnCreated()
{
    instance = this;
    CameraController::OnZoomed.Add(*this, &WorldMouseCatcher::OnZoomed);
    SystemEvents::OnScreenSizeChanged.Add(*this, &WorldMouseCatcher::OnScreenSizeChanged);
}

void WorldMouseCatcher::Refresh()
{
    if (instance && instance->IsOn()) instance->object.SetScale(instance->cam->Seen().Size() * instance->scaleMultiplier);
}

void WorldMouseCatcher::StartSunriseTimer()
{
    // An earlier wait ends first, even if the checks below then refuse a new one.
    StopSunriseTimer();
    if (!instance || !InputManager::IsEnabled(InputType::Map) ||
        InputManager::IsPositionOverUIObject(InputManager::GetInputPosition()))
        return;
    instance->sunriseWaiter = After(*instance, SunriseBg::SUNRISE_TIME, [] {
        Log::Verbose("WorldMouseCatcher :: Toggle Sunrise");
        SunriseBg::ToggleVisibility();
    });
}

void WorldMouseCatcher::StopSunriseTimer()
{
    if (instance) instance->sunriseWaiter.Stop();
}
