/*
 * Keeps the cameras that are on in a sorted list and converts places between world, view and
 * screen. The conversions rest on Seen, which follows the object's position and the shape of the
 * window, so their results hold only until either changes.
 */
#include "stage/draw/Camera.h"

#include "stage/draw/Graphics.h"
#include "stage/draw/Scenery.h"
#include "stage/draw/Target.h"
#include "stage/draw/Window.h"

static std::vector<Camera*> cameras;

Camera* Camera::Main() { return cameras.empty() ? nullptr : cameras.front(); }
const std::vector<Camera*>& Camera::All() { return cameras; }

void Camera::OnEnabled()
{
    // The search needs the list to be sorted already. Cameras of equal order are sorted by Age.
    const auto place = std::upper_bound(cameras.begin(), cameras.end(), this, [](const Camera* a, const Camera* b) {
        return std::pair(a->order, a->Age()) < std::pair(b->order, b->Age());
    });
    cameras.insert(place, this);
}

void Camera::OnDisabled() { std::erase(cameras, this); }

Rect Camera::Seen() const
{
    // With size 5 and a window of 1600 by 800 this is {10, 5}: 20 units wide and 10 high.
    const Vec2 half{size * Window::Width() / Window::Height(), size};
    return Rect::Between(object.WorldPosition() - half, object.WorldPosition() + half);
}

Vec2 Camera::ToView(Vec2 world) const
{
    const Rect seen = Seen();
    // Avoids a division by zero; the middle of the view is the answer then.
    if (seen.IsEmpty()) return {0.5f, 0.5f};
    return {(world.x - seen.x) / seen.width, (world.y - seen.y) / seen.height};
}

Vec2 Camera::FromView(Vec2 view) const
{
    const Rect seen = Seen();
    return seen.LowerLeft() + seen.Size() * view;
}

Vec2 Camera::ToScreen(Vec2 world) const { return ToView(world) * Window::Size(); }
Vec2 Camera::ToWorld(Vec2 screen) const { return FromView({screen.x / Window::Width(), screen.y / Window::Height()}); }

std::shared_ptr<Texture> Camera::Snapshot(const Rect& world, int width, int height) const
{
    // Of this camera only the background is used; the part of the world comes from the caller.
    if (!Graphics::IsOn() || width <= 0 || height <= 0) return nullptr;
    const std::unique_ptr<Target> target = Target::Make(width, height, true);
    if (!target) return nullptr;
    target->Begin(background);
    Scenery::Draw({world, width, height});
    return target->End();
}
