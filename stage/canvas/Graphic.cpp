/*
 * Holds what graphics share: setters that report a new look, the test for a hit, and the questions
 * to the canvas about depth and clipping. Coming and going changes the canvas' tree, other changes
 * only its look.
 */
#include "stage/canvas/Graphic.h"

#include "stage/canvas/Canvas.h"

void Graphic::SetTint(Color to)
{
    if (to == tint) return;
    tint = to;
    Changed();
}

void Graphic::SetOverlay(Color to)
{
    if (to == overlay) return;
    overlay = to;
    Changed();
}

void Graphic::SetGrey(float to)
{
    if (to == grey) return;
    grey = to;
    Changed();
}

Rect Graphic::Local() const
{
    const Box* const box = object.Get<Box>();
    return box ? box->Local() : Rect();
}

int Graphic::Depth() const
{
    const Canvas* const canvas = IsOn() ? object.Above<Canvas>() : nullptr;
    if (!canvas || !canvas->IsOn()) return -1;
    canvas->Graphics(); // counts them
    return depth;
}

bool Graphic::IsClipped() const
{
    const Canvas* const canvas = object.Above<Canvas>();
    return Depth() >= 0 && !canvas->IsSeen(*this);
}

bool Graphic::Hits(Vec2 screen) const { return Local().Contains(object.ToLocal(screen)); }

void Graphic::OnEnabled() { Canvas::ChangeTree(object); }
void Graphic::OnDisabled() { Canvas::ChangeTree(object); }

void Graphic::Changed()
{
    isWritten = false;
    // After the first change the canvas already knows, so further ones skip the way up until Write
    // sets isDrawn again.
    if (std::exchange(isDrawn, false)) Canvas::ChangeLook(object);
}
