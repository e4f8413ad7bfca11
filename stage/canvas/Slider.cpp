/*
 * Turns pointer positions and direction keys into a value within a range, and shows it through the
 * anchors of the handle and the fill. Follow and Take both go through SetValue, which moves the
 * parts with Show before it raises OnChanged, so listeners find them up to date.
 */
#include "stage/canvas/Slider.h"

#include <cmath>

void Slider::SetValue(float to)
{
    to = std::isfinite(to) ? std::clamp(to, least, std::max(least, most)) : least;
    if (whole) to = std::round(to);
    if (to == value) return;
    value = to;
    Show();
    OnChanged.Raise(value);
}

void Slider::SetRange(float toLeast, float toMost)
{
    least = toLeast;
    most = toMost;
    SetValue(value);
    // The share can change while the value stays, and SetValue then returns early: 5 is half of 0
    // to 10, but a quarter of 0 to 20.
    Show();
}

void Slider::Show()
{
    const float share = most > least ? std::clamp((value - least) / (most - least), 0.0f, 1.0f) : 0;
    if (handle) handle->SetAnchors({share, handle->anchorMin.y}, {share, handle->anchorMax.y});
    if (fill) fill->SetAnchors({0, fill->anchorMin.y}, {share, fill->anchorMax.y});
}

/// Along the box in which the handle moves.
void Slider::Follow(const Pointer& pointer)
{
    const Box* const way = handle && handle->Parent() ? handle->Parent() : object.Get<Box>();
    if (!way || !IsUsable() || !pointer.IsPrimary()) return;
    const Rect local = way->Local();
    // With local.x at -100, a width of 200 and the pointer at 50, the share is 0.75. Beyond the
    // ends it leaves 0 to 1, and SetValue clamps the result.
    if (local.width > 0) SetValue(Mix(least, most, (way->object.ToLocal(pointer.position).x - local.x) / local.width));
}

bool Slider::Take(Direction direction)
{
    if (direction != Direction::Left && direction != Direction::Right) return false;
    const float step = whole ? 1 : (most - least) / 10;
    if (IsUsable()) SetValue(value + (direction == Direction::Right ? step : -step));
    return true;
}
