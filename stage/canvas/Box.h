#pragma once

#include "stage/core/Kind.h"

#include <array>

/// Where something flat lies in the box above it, and how large it is. Everything on a Canvas has one.
///
/// A box is spanned between two anchors, which are shares of the box above: (0, 0) is its lower left corner, (1, 1) its upper
/// right one. Where both anchors are the same, the box keeps its size; where they are apart, it grows with the one above.
///
///     button.SetAnchors({0.5f, 0}, {0.5f, 0});    // at the lower edge, in the middle
///     header.SetAnchors({0, 1}, {1, 1});          // along the upper edge
///     panel.SetEdges({20, 20}, {-20, -20});       // with a margin, when its anchors lie in the corners
///
/// Read the fields freely; once it is on the stage, change them with the operations below. Its object stands where the box says, so
/// move the box and not the object (BoxTween.h does it bit by bit).
class Box final : public Kind<Box> {
public:
    Vec2 anchorMin{0.5f, 0.5f}, anchorMax{0.5f, 0.5f};
    Vec2 pivot{0.5f, 0.5f}; // the point of this box around which it turns and grows, as shares of it
    Vec2 position;          // of the pivot, from the same point between the anchors
    Vec2 size{100, 100};    // how much larger it is than the distance of its anchors
    FIELDS_OF(Box, anchorMin, anchorMax, pivot, position, size)

    void SetAnchors(Vec2 min, Vec2 max);
    void SetPivot(Vec2 pivot);
    void SetPosition(Vec2 position);
    void SetSize(Vec2 size);
    /// How far its corners lie from the anchors.
    void SetEdges(Vec2 lowerLeft, Vec2 upperRight);
    Vec2 LowerLeftEdge() const { return position - size * pivot; }
    Vec2 UpperRightEdge() const { return position + size * (Vec2{1, 1} - pivot); }
    /// Moves the pivot to a point of the world.
    void SetWorldPosition(Vec2 world);
    /// All of its width (0) or height (1), whatever its anchors are.
    void SetLength(int axis, float length);

    /// Itself, as its children see it: the pivot lies at (0, 0). True at any time, also below what is switched off.
    Rect Local() const;
    /// In the world: lower left, upper left, upper right, lower right.
    std::array<Vec2, 4> Corners() const;
    /// Around all corners.
    Rect World() const;

    /// The box above, or null.
    const Box* Parent() const;

    void OnCreated() override { Place(); }
    void OnEnabled() override;
    void OnDisabled() override;
    void OnChildrenChanged() override;
    void OnMoved() override;

    /// Its own form is seen, as a hole is in a picture.
    mutable bool isShown = false;

private:
    void Place();

    Rect shown; // as of the last Place
    const Object* placedIn = nullptr;
};

/// The part of a record that belongs to an axis: 0 is x, 1 is y.
inline float& Along(Vec2& v, int axis) { return axis ? v.y : v.x; }
inline float Along(const Vec2& v, int axis) { return axis ? v.y : v.x; }
