/*
 * Scales a part of the field when the pointer enters or leaves, and matches the group's alpha to
 * the control in every late update.
 */
#include "client/ui/buttons/FieldLook.h"

#include "stage/canvas/Group.h"
#include "stage/canvas/controls/Control.h"

void FieldLook::Entered(const Pointer&)
{
    if (object.Get<Control>()->IsUsable()) Lift(1.2f, 0.2f, Ease::OutQuad);
}

void FieldLook::Exited(const Pointer&) { Lift(1, 0.3f, Ease(Ease::OutBack, 5)); }

void FieldLook::Lift(float scale, float seconds, Ease ease)
{
    // A lift still under way would pull at the same scale.
    lift.Stop();
    if (hoverObject) lift = ScaleTo(hoverObject->object, scale, seconds, std::move(ease));
}

void FieldLook::LateUpdate()
{
    Group& group = *object.Get<Group>();
    if (const float alpha = object.Get<Control>()->interactive ? 1 : 0.45f; alpha != group.alpha) group.SetAlpha(alpha);
}

void FieldLook::OnDisabled()
{
    // Disabling can cut a lift short, so the scale is put back by hand.
    lift.Stop();
    if (hoverObject) hoverObject->object.SetScale(1);
}
