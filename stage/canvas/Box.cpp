/*
 * Turns anchors, pivot, position and size into the place of an object within the box above it. The
 * setters change fields and lead to Place, which moves the object and goes on to the child boxes
 * only if its own rectangle or its parent is new. Sizes are worked out on demand by Local, up
 * through the parents, while Corners and World carry them to the screen. Changes of size are
 * passed on to Layout, changes of the tree also to Canvas.
 */
#include "stage/canvas/Box.h"

#include "stage/canvas/Canvas.h"
#include "stage/canvas/layout/Layout.h"

void Box::SetAnchors(Vec2 min, Vec2 max)
{
    anchorMin = min;
    anchorMax = max;
    Place();
}

void Box::SetPivot(Vec2 to)
{
    pivot = to;
    Place();
}

void Box::SetPosition(Vec2 to)
{
    if (to == position) return;
    position = to;
    Place();
}

void Box::SetSize(Vec2 to)
{
    if (to == size) return;
    size = to;
    Place();
}

void Box::SetEdges(Vec2 lowerLeft, Vec2 upperRight)
{
    size = upperRight - lowerLeft;
    position = lowerLeft + size * pivot;
    Place();
}

void Box::SetWorldPosition(Vec2 world)
{
    const Vec2 place = object.Parent() ? object.Parent()->ToLocal(world) : world;
    // Position counts from the anchors and object.position from the parent, so only the difference
    // is carried over: at position 10 with the object at 60, a target of 80 gives position 30.
    SetPosition(position + place - object.position);
}

void Box::SetLength(int axis, float length)
{
    Vec2 changed = size;
    // Size is only what comes on top of the anchors' distance. In a parent 200 wide, with anchors
    // 0 and 1 and size -20, the width is 180; a length of 100 makes the size -100.
    Along(changed, axis) += length - Along(Local().Size(), axis);
    SetSize(changed);
}

const Box* Box::Parent() const { return object.Parent() ? object.Parent()->Get<Box>() : nullptr; }

Rect Box::Local() const
{
    Vec2 whole = size;
    if (anchorMin != anchorMax)
        if (const Box* const parent = Parent()) whole += parent->Local().Size() * (anchorMax - anchorMin);
    return {-pivot.x * whole.x, -pivot.y * whole.y, whole.x, whole.y};
}

std::array<Vec2, 4> Box::Corners() const
{
    if (!object.IsActiveInTree()) { // nobody has told it what became of the boxes above
        std::vector<Box*> chain;
        for (const Object* at = &object; at; at = at->Parent())
            if (Box* const box = at->Get<Box>()) chain.push_back(box);
        for (auto box = chain.rbegin(); box != chain.rend(); ++box) (*box)->Place();
    }
    const Rect r = Local();
    const Matrix& world = object.World();
    return {world * r.LowerLeft(), world * Vec2{r.x, r.y + r.height}, world * r.UpperRight(), world * Vec2{r.x + r.width, r.y}};
}

Rect Box::World() const
{
    const std::array<Vec2, 4> corners = Corners();
    Rect around{corners[0].x, corners[0].y, 0, 0};
    for (const Vec2 corner : corners) around = around.Joined({corner.x, corner.y, 0, 0});
    return around;
}

void Box::OnEnabled() { Layout::Mark(object); }
void Box::OnDisabled() { Layout::Mark(object); }

void Box::OnChildrenChanged()
{
    // Only newcomers need this; children already placed here are followed by Place.
    for (const Object* const child : object.Children())
        if (Box* const box = child->Get<Box>(); box && box->placedIn != &object) box->Place();
    Canvas::ChangeTree(object);
    Layout::Mark(object);
}

void Box::OnMoved()
{
    // An image sets isShown on the box it uses as its hole, so that moving the box has the canvas
    // written again.
    if (isShown) Canvas::ChangeLook(object);
}

/// Puts the object where the box says, and tells those who have to know of its size.
void Box::Place()
{
    const Box* const parent = Parent();
    const Rect above = parent ? parent->Local() : Rect();
    object.SetPosition(above.LowerLeft() + above.Size() * (anchorMin + (anchorMax - anchorMin) * pivot) + position);
    const Rect now = Local();
    // Children depend on the rectangle and not on the position, so a mere move ends here.
    if (now == shown && placedIn == object.Parent()) return;
    const bool isResized = now.Size() != shown.Size();
    shown = now;
    placedIn = object.Parent();
    for (const Object* const child : object.Children())
        if (Box* const box = child->Get<Box>()) box->Place();
    if (isResized) Layout::Mark(object);
    object.TellResized();
}
