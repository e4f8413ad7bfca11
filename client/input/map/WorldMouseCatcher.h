#pragma once

#include "stage/draw/Camera.h"
#include "stage/motion/Tween.h"

/// The sky around the map, always as large as what the camera sees. Whoever holds a finger on it for long enough lets the sun
/// rise, or set again.
class WorldMouseCatcher : public Kind<WorldMouseCatcher> {
public:
    Ref<Camera> cam;
    float scaleMultiplier = 1;
    FIELDS_OF(WorldMouseCatcher, cam, scaleMultiplier)

    // In a scene without one these do nothing.
    static void Refresh();
    static void StartSunriseTimer();
    static void StopSunriseTimer();

    void OnCreated() override;
    void OnStarted() override { Refresh(); }

private:
    void OnZoomed(float) { Refresh(); }
    void OnScreenSizeChanged(Vec2) { Refresh(); }

    Tween sunriseWaiter;
    static inline Ref<WorldMouseCatcher> instance;
};
