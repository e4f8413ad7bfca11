/*
 * Reports to Scenery what happens to something visible. A new colour or a move only marks it as
 * changed, while a new order, layer or make-up takes it out and puts it in again; setting an equal
 * value does nothing.
 */
#include "stage/draw/Visible.h"

#include "stage/draw/Scenery.h"

Visible::~Visible() { Scenery::Remove(*this); } // a hook of a derived class may have forgotten ours

void Visible::SetTint(Color to)
{
    if (to == tint) return;
    tint = to;
    Changed();
}

void Visible::SetOverlay(Color to, float strength)
{
    if (to == overlay && strength == overlayStrength) return;
    overlay = to;
    overlayStrength = strength;
    Changed();
}

void Visible::SetLayer(Layer to)
{
    if (to == layer) return;
    // Has to come before the assignment, while the layer is still the one it is listed in.
    Scenery::Remove(*this);
    layer = to;
    if (IsOn()) Scenery::Add(*this);
}

void Visible::SetOrder(int to)
{
    if (to == order) return;
    order = to;
    Remade();
}

Rect Visible::Bounds() const
{
    const Rect extent = Extent();
    const Matrix& world = object.World();
    const Vec2 corner = world * extent.LowerLeft();
    Rect bounds{corner.x, corner.y, 0, 0};
    // The other three corners are turned with the object and joined, so a unit square turned by 45
    // degrees gets a box about 1.41 wide.
    for (const Vec2 p : {Vec2{extent.width, 0}, Vec2{0, extent.height}, extent.Size()}) {
        const Vec2 other = corner + world.Turn(p);
        bounds = bounds.Joined({other.x, other.y, 0, 0});
    }
    return bounds;
}

Paint Visible::GetPaint() const { return {tint, overlay.WithAlpha(overlayStrength)}; }

void Visible::OnEnabled() { Scenery::Add(*this); }
void Visible::OnDisabled() { Scenery::Remove(*this); }
void Visible::OnMoved() { Changed(); }
void Visible::Changed() { Scenery::Change(*this); }

void Visible::Remade()
{
    if (!isListed) return;
    Scenery::Remove(*this);
    Scenery::Add(*this);
}
