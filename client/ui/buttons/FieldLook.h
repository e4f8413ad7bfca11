#pragma once

#include "stage/canvas/Box.h"
#include "stage/canvas/controls/Pointer.h"
#include "stage/motion/Tween.h"

/// Gives a slider or a text field what buttons have: a part that lifts under the pointer, and a faded look while its Control is not
/// interactive. It stands beside that control and a Group.
class FieldLook final : public Kind<FieldLook>, public OnHover {
public:
    Ref<Box> hoverObject;
    FIELDS_OF(FieldLook, hoverObject | Optional())

    void Entered(const Pointer&) override;
    void Exited(const Pointer&) override;
    void LateUpdate() override;
    void OnDisabled() override;

private:
    void Lift(float scale, float seconds, Ease ease);

    Tween lift;
};
