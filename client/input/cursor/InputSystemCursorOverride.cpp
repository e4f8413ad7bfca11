/*
 * Draws the pad's cursor, fades it in and out, and swaps its image for the frame of the control
 * that it rests on. SetPosition comes before SetHover in a frame, so it still sees the hover of
 * the frame before.
 */
#include "client/input/cursor/InputSystemCursorOverride.h"

#include "client/ui/buttons/UIButtonBase.h"
#include "client/ui/screens/UICanvasScalerHelper.h"

void InputSystemCursorOverride::OnCreated()
{
    INSTANCE = this;
    group->SetAlpha(0);
    SetHover(false);
}

void InputSystemCursorOverride::Fade(bool visible)
{
    isVisible = visible;
    fade.Stop();
    fade = FadeTo(*group, visible ? 1 : 0, visible ? 0.05f : 0.3f, Ease::OutQuad).Unscaled();
}

void InputSystemCursorOverride::Hide()
{
    if (INSTANCE) INSTANCE->Fade(false);
}

void InputSystemCursorOverride::UserIsMovingCursor()
{
    if (!isVisible) Fade(true);
}

void InputSystemCursorOverride::SetPosition(Vec2 screen)
{
    // Resting on something shows the cursor even though its place has not changed.
    if (std::exchange(place, screen) == screen && isHover) UserIsMovingCursor();
    Canvas& canvas = *object.Above<Canvas>();
    canvas.SetScale(1 / UICanvasScalerHelper::GetInvertedUIScale());
    // Pixels become canvas units: at scale 2, pixel 800 is unit 400.
    object.Get<Box>()->SetPosition(screen / canvas.scale);
}

/// The word of a strip has none, but the strip has.
static Object* FindFramed(Object* control)
{
    const UIButtonBase* const button = control ? control->Get<UIButtonBase>() : nullptr;
    if (button && button->selectionObject) return control;
    const FocusFrame* const frame = control ? control->Above<FocusFrame>() : nullptr;
    return frame ? &frame->object : nullptr;
}

void InputSystemCursorOverride::SetHover(bool hover, Object* control)
{
    isHover = hover;
    Object* const next = hover && object.IsActive() ? FindFramed(control) : nullptr;
    // Only a frame that loses the cursor is switched off, so one that keeps it does not flicker.
    if (framed && framed.Get() != next) framed->Get<PadFramed>()->SetPadCursor(false);
    framed = next;
    if (framed) framed->Get<PadFramed>()->SetPadCursor(true);
    controllerNormalImage->SetAlpha(hover ? 0 : 1);
    controllerHoverImage->SetAlpha(hover && !framed ? 1 : 0);
}
