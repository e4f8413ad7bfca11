#pragma once

#include "stage/core/Object.h"

#include <span>

class Box;
class Tile;

/// What the pad's cursor can settle on, and which of it lies ahead or nearest. Places are pixels of the screen.
namespace SnapSearch {

/// So many controls are tested in one search, at most, for lying under something else.
inline constexpr int MAX_CLICKABLE_TESTS = 20;

/// One of the two, or neither.
struct Found {
    Box* control = nullptr;
    Tile* tile = nullptr;
};

/// The button, field or handle to which an object belongs; or null.
Box* FindSnapTarget(Object& hit);

/// The nearer and the straighter ahead, the better; tiles count as nearer than they are.
Found InDirection(Vec2 origin, Vec2 direction, std::span<const Ref<Object>> excluded, bool withTiles);
/// The tile that is right there, or else the control whose middle is nearest.
Found Nearest(Vec2 origin, bool withTiles);

/// Where the cursor points on a tile: land lies a little higher than water.
Vec2 RaisedPoint(const Tile& tile);
bool IsOnScreen(const Tile& tile);
/// Its middle lies behind a bar of the HUD.
bool IsCoveredByHud(const Tile& tile);
/// Its middle lies as high as the resources, or higher.
bool IsUnderResources(const Tile& tile);
/// Nothing of the interface lies over its middle.
bool IsClickable(const Tile& tile);

} // namespace SnapSearch
