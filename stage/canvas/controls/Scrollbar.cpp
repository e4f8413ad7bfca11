/*
 * Places the handle by anchors, as shares of the bar's longer side, and turns presses and drags
 * back into a place. Show raises nothing; only Dragged does, so the owner can show a place without
 * hearing of it.
 */
#include "stage/canvas/controls/Scrollbar.h"

int Scrollbar::Axis() const
{
    const Box* const box = object.Get<Box>();
    const Vec2 size = box ? box->Local().Size() : Vec2();
    return size.y > size.x;
}

void Scrollbar::Show(float toPart, float toPlace)
{
    part = std::clamp(toPart, 0.0f, 1.0f);
    place = std::clamp(toPlace, 0.0f, 1.0f);
    if (!handle) return;
    const int axis = Axis();
    Vec2 min{0, 0}, max{1, 1};
    // The handle moves in what it leaves free: with part 0.25 and place 0.5 it reaches from 0.375
    // to 0.625.
    Along(min, axis) = place * (1 - part);
    Along(max, axis) = Along(min, axis) + part;
    if (handle->anchorMin != min || handle->anchorMax != max) handle->SetAnchors(min, max);
}

float Scrollbar::PlaceOf(Vec2 screen) const
{
    const Box* const box = object.Get<Box>();
    if (!box) return 0;
    const Rect local = box->Local();
    const int axis = Axis();
    const float length = Along(local.Size(), axis);
    return length > 0 ? (Along(object.ToLocal(screen), axis) - Along(local.LowerLeft(), axis)) / length : 0;
}

void Scrollbar::Pressed(const Pointer& pointer)
{
    held = PlaceOf(pointer.position) - place * (1 - part);
    if (held >= 0 && held <= part) return;
    held = part / 2; // beside the handle: it comes there
    Dragged(pointer);
}

void Scrollbar::Dragged(const Pointer& pointer)
{
    // A handle as long as the bar cannot move, and the division below would be by zero.
    if (part >= 1 || !IsUsable()) return;
    Show(part, (PlaceOf(pointer.position) - held) / (1 - part));
    OnChanged.Raise(place);
}
