#pragma once

#include "stage/draw/Camera.h"
#include "stage/draw/Picture.h"
#include "stage/motion/Tween.h"

/// The dawn behind the map, for whoever holds a finger on the sky for long enough. It comes and goes slowly, and tells
/// WorldEvents::OnSunriseVisibility when it begins to. In a scene without one nothing happens.
class SunriseBg : public Kind<SunriseBg> {
public:
    static constexpr float SUNRISE_TIME = 15;

    Ref<Camera> cam;
    Ref<Picture> sunriseRenderer;
    FIELDS_OF(SunriseBg, cam, sunriseRenderer)

    static void Show() { Turn(true); }
    static void Hide() { Turn(false); }
    static void ToggleVisibility() { Turn(!Showing()); }
    /// It is there, or on its way.
    static bool Showing() { return instance && instance->showing; }
    /// Lets it cover all that the camera sees. It does so by itself, in every frame in which it is seen.
    static void Refresh();

    void OnCreated() override;
    void LateUpdate() override { Refresh(); }

private:
    static void Turn(bool toDawn);

    Tween gradientFadeTween;
    bool showing = false;
    static inline Ref<SunriseBg> instance;
};
