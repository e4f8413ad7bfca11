/*
 * Takes the state that the template gave as the goal, sets the box back to its beginning at once,
 * and lets a tween lead share from 0 to 1.
 */
#include "stage/clips/Entrance.h"

#include "stage/canvas/Graphic.h"
#include "stage/motion/Tween.h"

void Entrance::OnStarted()
{
    place = object.Get<Box>()->position;
    size = object.scale;
    angle = object.angle;
    if (const Graphic* const graphic = object.Get<Graphic>()) alpha = graphic->tint.a;
    Show(0);
    MakeTween(*this, seconds, ease, [this] { return [this](float share) { Show(share); }; }).After(after);
}

void Entrance::Show(float share)
{
    object.Get<Box>()->SetPosition(place + from * (1 - share));
    object.SetScale(size * Mix(scale, 1.0f, share));
    object.SetAngle(angle + turn * (1 - share));
    Graphic* const graphic = object.Get<Graphic>();
    // An easing may overshoot 1; place, size and angle follow it, alpha must not.
    if (fades && graphic) graphic->SetAlpha(alpha * std::clamp(share, 0.0f, 1.0f));
}
