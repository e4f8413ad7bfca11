#pragma once

#include "base/Event.h"
#include "stage/canvas/Box.h"
#include "stage/canvas/controls/Control.h"
#include "stage/motion/Tween.h"

/// The white frame around what keys or a pad rest on; it springs out of the control's edges. For the mouse there is none.
class SelectionFrame {
public:
    void Show(Box* frame, bool hasFocus, bool hasPadCursor = false);

private:
    std::optional<std::pair<Vec2, Vec2>> edges; // as its template has them
    Tween spring;
};

/// Has such a frame for the pad's cursor as well, which would lie on its words.
struct PadFramed {
    virtual void SetPadCursor(bool isHere) = 0;
};

/// Gives a control that is no button what buttons do with the focus: a frame, and a way into the view of its list.
class FocusFrame final : public Kind<FocusFrame>, public OnFocus, public PadFramed {
public:
    Ref<Box> selectionObject;
    bool UpdateScrollerOnHighlight = true;
    FIELDS_OF(FocusFrame, selectionObject, UpdateScrollerOnHighlight)

    /// Its screen or popup remembers the control of the object.
    static void Remember(Object& object);
    static void ScrollTo(const Box& box);

    void Focused(FocusDirection by) override;
    void Unfocused() override { Show(false); }
    void SetPadCursor(bool isHere) override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void Show(bool hasFocus);

    bool hasFocus = false, hasPadCursor = false;
    SelectionFrame frame;
    Subscription heardNavigation;
};
