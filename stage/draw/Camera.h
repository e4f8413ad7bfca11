#pragma once

#include "stage/core/Color.h"
#include "stage/core/Kind.h"
#include "stage/draw/Texture.h"

/// Looks at the stage from where its object is; its own angle and scale do not matter.
///
/// Places on the screen are pixels from the lower left corner; places in the view go from (0, 0) there to (1, 1).
class Camera final : public Kind<Camera> {
public:
    float size = 5;           // half the height of what it sees, in units; the width follows from the window
    Color background = BLACK; // of the first camera
    int order = 0;            // the lowest is the first, and what the next ones see lies over it
    FIELDS_OF(Camera, size, background, order)

    /// The first one that is on, or null.
    static Camera* Main();
    /// All that are on, in their order.
    static const std::vector<Camera*>& All();

    /// What it sees.
    Rect Seen() const;
    Vec2 ToView(Vec2 world) const;
    Vec2 FromView(Vec2 view) const;
    Vec2 ToScreen(Vec2 world) const;
    Vec2 ToWorld(Vec2 screen) const;

    /// A picture of a part of the world, now, with everything that cameras see. Null without a way to draw.
    std::shared_ptr<Texture> Snapshot(const Rect& world, int width, int height) const;

    void OnEnabled() override;
    void OnDisabled() override;
};
