/*
 * Measures boxes and the images in them, in the world, in shares of the window or in a box's own
 * places, and fits content into a square. The fitting functions build on each other: PlaceWithin
 * finds where an image stands, GetImageContentOffset joins the corners of the sprites, and
 * FitImageContentInside turns that rectangle into a scale and a position.
 */
#include "client/ui/kit/geometry/RectExtensions.h"

#include "client/ui/screens/UIConstants.h"
#include "stage/canvas/Group.h"
#include "stage/canvas/Image.h"
#include "stage/draw/Camera.h"
#include "stage/draw/Window.h"
#include "stage/input/Script.h"

bool RectExtensions::Contains(const Rect& outer, const Rect& inner)
{
    return inner.x >= outer.x && inner.y >= outer.y && inner.UpperRight().x <= outer.UpperRight().x &&
           inner.UpperRight().y <= outer.UpperRight().y;
}

void RectTransformExtensions::ForceRebuildLayout(Box& box) { Layout::Now(box); }

Rect UIExtensions::GetWorldRect(const Box& box, float scale)
{
    const Vec2 corner = box.Corners()[0];
    return Rect::Between(corner, corner + box.Local().Size() * scale);
}

Rect UIExtensions::GetViewportRect(const Box& box)
{
    const Camera* const camera = Camera::Main();
    if (!camera) return {};
    // Turns pixels into shares: pixel 480 in a window 1920 wide becomes 0.25.
    const Vec2 share{1 / Window::Size().x, 1 / Window::Size().y};
    return Rect::Between(camera->ToScreen(box.Corners()[0]) * share, camera->ToScreen(box.Corners()[2]) * share);
}

std::string TransformExtensions::FullName(const Object& object) { return Script::PathOf(object); }

float TransformExtensions::SeenAlpha(const Object& object)
{
    // Starting from 0 keeps the product at 0 for an inactive object. Otherwise the groups
    // multiply: two of 0.5 leave 0.25, and one that is switched off does not count.
    float alpha = object.IsActiveInTree() ? 1 : 0;
    for (const Object* at = &object; at; at = at->Parent())
        if (const Group* const group = at->Get<Group>(); group && group->IsOn()) alpha *= group->alpha;
    return alpha;
}

Vec2 GeometryUtils::ClosestPoint(const Rect& rect, Vec2 point)
{
    return {std::max(rect.x, std::min(point.x, rect.UpperRight().x)), std::max(rect.y, std::min(point.y, rect.UpperRight().y))};
}

Vec2 GeometryUtils::ClosestPointOnLine(Vec2 start, Vec2 end, Vec2 point)
{
    const Vec2 way = (end - start).Unit(), along = (point - start) * way;
    // The sum is the dot product, the distance along the line, and the clamp keeps it between the
    // two ends. From (0, 0) to (10, 0), the point (14, 3) gives 14, cut to 10, so the answer is
    // (10, 0).
    return start + way * std::clamp(along.x + along.y, 0.0f, (end - start).Length());
}

Rect UIUtils::GetActualRect(const Box& box, bool includeRootSize)
{
    Rect around = includeRootSize ? box.Local() : Rect();
    for (const Object* const child : box.object.Children())
        if (const Box* const inner = child->Get<Box>())
            around = around.Joined(
                Rect::Between(inner->Local().LowerLeft() + child->position, inner->Local().UpperRight() + child->position));
    // If the joined rectangle reaches from -10 to 30 and the box is at 100, x becomes 10 + 100 =
    // 110 and the width stays 40.
    return Rect::Between(around.Center() + box.position, around.Center() + box.position + around.Size());
}

/// By the places of the objects between the two, for the world has none while a popup above them has the scale 0.
static Vec2 PlaceWithin(const Object& object, const Object& ancestor)
{
    // The ancestor must be the object itself or stand above it, for the walk has no other end. Its
    // own scale and position are left out, so measuring again after a fit gives the same result.
    Vec2 place;
    for (const Object* at = &object; at != &ancestor; at = at->Parent())
        place = Matrix::Of(at->position, at->angle, at->scale) * place;
    return place;
}

Rect UIUtils::GetImageContentOffset(const Box& target)
{
    Rect around;
    for (const Image* const image : target.object.Below<Image>()) {
        const Sprite* const sprite = image->sprite;
        const Box* const box = image->object.Get<Box>();
        if (!sprite || !box) continue;
        // Moves the corners from the sprite's pivot to that of the box. With pivots 0.5 and 0 and
        // a width of 2, the offset is 1, so a left corner at -1 lands on 0.
        const Vec2 offset = (sprite->pivot - box->pivot) * sprite->Size(), origin = PlaceWithin(image->object, target.object);
        for (const Vec2 corner : sprite->corners) {
            const Vec2 place = (offset + corner) * UIConstants::UI_PIXELS_PER_UNIT + origin;
            around = around.Joined(Rect::Between(place, place));
        }
    }
    return around;
}

void UIUtils::FitImageContentInside(Box& target, float targetSize)
{
    const Rect content = GetImageContentOffset(target);
    // Content of 200 by 100 in a square of 50 gets the scale 0.25. Content without any size keeps
    // the scale 1 instead of dividing by zero.
    const float size = std::max(content.width, content.height), scale = size > 0 ? targetSize / size : 1;
    target.object.SetScale(scale);
    // The centre was measured before scaling, so it has to be scaled too before it is moved onto
    // the anchor.
    target.SetPosition(-content.Center() * scale);
}

void UIUtils::FitImageContentInParent(Box& target)
{
    // A box without a parent is measured against itself.
    const Vec2 room = (target.Parent() ? *target.Parent() : target).Local().Size();
    FitImageContentInside(target, std::max(room.x, room.y));
}
