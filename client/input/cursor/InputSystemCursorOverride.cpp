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
    if (std::exchange(place, screen) == screen && isHover) UserIsMovingCursor();
    Canvas& canvas = *object.Above<Canvas>();
    canvas.SetScale(1 / UICanvasScalerHelper::GetInvertedUIScale());
    object.Get<Box>()->SetPosition(screen / canvas.scale);
}

void InputSystemCursorOverride::SetHover(bool hover, UIButtonBase* button)
{
    isHover = hover;
    UIButtonBase* const next = hover && object.IsActive() && button && button->selectionObject ? button : nullptr;
    if (framed && framed.Get() != next) framed->SetPadCursor(false);
    framed = next;
    if (framed) framed->SetPadCursor(true);
    controllerNormalImage->SetAlpha(hover ? 0 : 1);
    controllerHoverImage->SetAlpha(hover && !framed ? 1 : 0);
}
