/*
 * Fades a picture in or out over the view and keeps it fitted to the camera while it is enabled.
 * Turn records the goal at once, so Showing is already right during the slow fade.
 */
#include "client/assets/backdrops/SunriseBg.h"

#include "client/core/events/WorldEvents.h"

void SunriseBg::OnCreated()
{
    instance = this;
    sunriseRenderer->SetAlpha(0);
    sunriseRenderer->SetEnabled(false);
}

void SunriseBg::Turn(bool toDawn)
{
    if (!instance) return;
    Picture& dawn = *instance->sunriseRenderer;
    Tween& fade = instance->gradientFadeTween;
    instance->showing = toDawn;
    // An older fade must not go on pulling the alpha the other way.
    fade.Stop();
    if (toDawn) {
        dawn.SetEnabled(true);
        fade = FadeTo(dawn, 1, SUNRISE_TIME, Ease::InSine);
    } else
        fade = FadeTo(dawn, 0, SUNRISE_TIME, Ease::OutSine).Then([&dawn] { dawn.SetEnabled(false); });
    WorldEvents::OnSunriseVisibility.Raise(toDawn);
}

void SunriseBg::Refresh()
{
    constexpr float BLEED = 1.01f; // its edges lie outside
    if (!instance || !instance->sunriseRenderer->IsEnabled()) return;
    const Picture& dawn = *instance->sunriseRenderer;
    const Rect seen = instance->cam->Seen();
    const Vec2 size = dawn.sprite->Size();
    if (size.x <= 0 || size.y <= 0) return;
    dawn.object.SetWorldPosition(seen.Center());
    // The larger ratio covers both directions: a 10 x 10 picture in a 16 x 9 view gets 1.6 * 1.01.
    dawn.object.SetScale(std::max(seen.width / size.x, seen.height / size.y) * BLEED); // the sun stays round
}
