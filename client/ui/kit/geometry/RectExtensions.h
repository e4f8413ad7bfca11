#pragma once

#include "stage/canvas/Box.h"

/// Measuring, comparing and moving boxes. All canvases are flat, so places in the world are pixels of the screen.

namespace RectExtensions {
/// Edges may touch.
bool Contains(const Rect& outer, const Rect& inner);
} // namespace RectExtensions

namespace RectTransformExtensions {

inline Rect WorldRect(const Box& box) { return box.World(); }
inline Rect ScreenRect(const Box& box) { return box.World(); }
inline Rect LocalRect(const Box& box) { return box.Local(); }
/// Those that only touch do not.
inline bool Overlaps(const Box& a, const Box& b) { return a.World().Touches(b.World()); }
/// It lies somewhere above or below that stretch of a line across the screen.
inline bool OverlapsAcross(const Box& box, float from, float to)
{
    return box.World().x < to && from < box.World().UpperRight().x;
}
void ForceRebuildLayout(Box& box);

} // namespace RectTransformExtensions

/// Widths and heights are those of Box::size: what it has beyond its anchors.
namespace UIExtensions {

inline float GetWidth(const Box& box) { return box.size.x; }
inline float GetHeight(const Box& box) { return box.size.y; }
inline void SetWidth(Box& box, float width) { box.SetSize({width, box.size.y}); }
inline void SetHeight(Box& box, float height) { box.SetSize({box.size.x, height}); }
inline void SetAnchoredX(Box& box, float x) { box.SetPosition({x, box.position.y}); }
inline void SetAnchoredY(Box& box, float y) { box.SetPosition({box.position.x, y}); }
/// From its lower left corner in the world, with its own size times the scale.
Rect GetWorldRect(const Box& box, float scale);
/// Of a box in the map's world, in shares of what the camera sees; empty without a camera.
Rect GetViewportRect(const Box& box);

} // namespace UIExtensions

namespace TransformExtensions {
/// "Level/Interface/Hud"
std::string FullName(const Object& object);
/// What the groups from it upwards leave of it; 0 when it is not active.
float SeenAlpha(const Object& object);
} // namespace TransformExtensions

namespace GeometryUtils {
Vec2 ClosestPoint(const Rect& rect, Vec2 point);
Vec2 ClosestPointOnLine(Vec2 start, Vec2 end, Vec2 point);
} // namespace GeometryUtils

namespace UIUtils {

/// Around its children and its pivot, or its own box. Beware: x and y are the middle of that, moved by the box's position.
Rect GetActualRect(const Box& box, bool includeRootSize);
/// Around its pivot and all that the images from it downwards show, in its own places.
Rect GetImageContentOffset(const Box& target);
/// Scales and moves it so that its images fill a square of that size around its anchor.
void FitImageContentInside(Box& target, float targetSize);
/// The square is as large as the longer side of the box above.
void FitImageContentInParent(Box& target);

} // namespace UIUtils
