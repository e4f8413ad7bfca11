/*
 * Holds a value and shows it as a share of its range, in the anchors of handle and fill. Pointer,
 * keys and code all go through SetValue, which clamps, rounds and raises OnChanged only if the
 * value is another one.
 */
#include "stage/canvas/controls/Slider.h"

#include <cmath>

void Slider::SetValue(float to)
{
    // If max lies below min, only min is left, since clamp needs its bounds in order.
    to = std::isfinite(to) ? std::clamp(to, min, std::max(min, max)) : min;
    if (whole) to = std::round(to);
    if (to == value) return;
    value = to;
    Show();
    OnChanged.Raise(value);
}

void Slider::SetRange(float toMin, float toMax)
{
    min = toMin;
    max = toMax;
    SetValue(value);
    // SetValue shows nothing if the value stays, yet its share may differ: 5 is half of 0 to 10,
    // but a quarter of 0 to 20.
    Show();
}

void Slider::Show()
{
    const float share = max > min ? std::clamp((value - min) / (max - min), 0.0f, 1.0f) : 0;
    if (handle) handle->SetAnchors({share, handle->anchorMin.y}, {share, handle->anchorMax.y});
    if (fill) fill->SetAnchors({0, fill->anchorMin.y}, {share, fill->anchorMax.y});
}

/// Along the box in which the handle moves.
void Slider::Follow(const Pointer& pointer)
{
    const Box* const way = handle && handle->Parent() ? handle->Parent() : object.Get<Box>();
    if (!way || !IsUsable() || !pointer.IsPrimary()) return;
    const Rect local = way->Local();
    if (local.width > 0) SetValue(Mix(min, max, (way->object.ToLocal(pointer.position).x - local.x) / local.width));
}

bool Slider::Take(FocusDirection direction)
{
    if (direction != FocusDirection::Left && direction != FocusDirection::Right) return false;
    const float step = whole ? 1 : (max - min) / 10;
    if (IsUsable()) SetValue(value + (direction == FocusDirection::Right ? step : -step));
    return true;
}
