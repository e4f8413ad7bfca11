#pragma once

#include "stage/canvas/Graphic.h"
#include "stage/canvas/Group.h"
#include "stage/motion/Tween.h"

class UIButtonBase;

/// The picture of the pad's cursor. It is seen from the moment that it is moved or finds something to rest on. On a button it gives
/// way to the button's own frame, as it would lie on the word.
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
    /// It rests, on this button or on something else.
    void SetHover(bool hover, UIButtonBase* button = nullptr);

    void OnCreated() override;

private:
    void Fade(bool visible);

    bool isVisible = false, isHover = false;
    Ref<UIButtonBase> framed;
    Vec2 place;
    Tween fade;
};
