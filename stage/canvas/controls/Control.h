#pragma once

#include "stage/canvas/controls/Pointer.h"

class Box;
class Control;

ENUMERATION(FocusDirection, uint8_t, None, Up, Down, Left, Right);

/// Where the focus goes from a control: nowhere, to whoever can be seen there, or to those that are named.
ENUMERATION(Way, uint8_t, Nowhere, Nearest, Named);

struct Neighbours {
    Way way = Way::Nearest;
    Ref<Control> up, down, left, right;
    bool wraps = false; // the nearest one may lie at the other end
    FIELDS_OF(Neighbours, way, up | Optional(), down | Optional(), left | Optional(), right | Optional(), wraps)

    const Ref<Control>& To(FocusDirection direction) const;
    /// Names one and keeps the others.
    void Set(FocusDirection direction, Control* control);
};

/// Something that can be used: with the pointer, and with the focus by keys and pads.
class Control : public Kind<Control> {
public:
    bool interactive = true;
    Neighbours neighbours;
    Ref<Box> row; // for which it stands: whoever is beside, above or below that is so to the focus
    FIELDS_OF(Control, interactive, neighbours, row | Optional())

    void SetInteractive(bool interactive) { this->interactive = interactive; }

    /// It is on, and neither it nor a group above forbids it.
    bool IsUsable() const;
    bool HasFocus() const;
    /// Its row, or else its own; or null.
    const Box* Place() const;
    /// Where the focus goes from here; null when it stays.
    Control* Next(FocusDirection direction) const;
    /// True when it has a use of its own for a direction, as a slider has.
    virtual bool Take(FocusDirection) { return false; }

    void OnEnabled() override;
    void OnDisabled() override;

private:
    Control* Nearest(FocusDirection direction) const;
};

/// The second lies more beside the first than above or below it, so left and right may lead there.
bool LiesBeside(const Rect& from, const Rect& to);

/// Inherited by components that want to hear when their object's control gets and loses the focus: by a direction key, or by
/// something else (None).
struct OnFocus {
    virtual void Focused(FocusDirection by) = 0;
    virtual void Unfocused() = 0;
};
/// The focused control was accepted by key or pad.
struct OnSubmit {
    virtual void Submitted() = 0;
};
