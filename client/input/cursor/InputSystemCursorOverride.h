#pragma once

#include "stage/canvas/Graphic.h"
#include "stage/canvas/Group.h"
#include "stage/motion/Tween.h"

/// The picture of the pad's cursor. It is seen from the moment that it is moved or finds something to rest on. Where that has a
/// frame of its own it gives way, as it would lie on the word.
class InputSystemCursorOverride : public Kind<InputSystemCursorOverride> {
public:
    Ref<Graphic> controllerNormalImage, controllerHoverImage;
    Ref<Group> group;
    FIELDS_OF(InputSystemCursorOverride, controllerNormalImage, controllerHoverImage, group)

    static inline Ref<InputSystemCursorOverride> INSTANCE;

    /// Fades it out, if there is one, until it is moved again.
    static void Hide();
    void UserIsMovingCursor();
    void SetPosition(Vec2 screen);
    /// It rests, on this control or on something else.
    void SetHover(bool hover, Object* control = nullptr);

    void OnCreated() override;

private:
    void Fade(bool visible);

    bool isVisible = false, isHover = false;
    Ref<Object> framed;
    Vec2 place;
    Tween fade;
};
