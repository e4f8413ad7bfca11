#pragma once

#include "base/Event.h"
#include "stage/draw/Camera.h"
#include "stage/draw/SpriteRef.h"
#include "stage/draw/Visible.h"

/// The night in which the map floats: darker towards the rim, and full of stars. They pass more slowly than the map, the near ones
/// faster than the far ones, come back on the other side, and are as large at every zoom. While the camera rests, it costs nothing.
class BgStarContainerParalax : public Kind<BgStarContainerParalax, Visible> {
public:
    Ref<Camera> cam;
    int starCount = 100;
    SpriteRef star;
    Color rim = CLEAR; // in the corners of the screen
    SpriteRef fibres;  // of the rim's paper, between whose few shades there would be rings
    FIELDS_OF_DERIVED(BgStarContainerParalax, Visible, cam, starCount, star, rim, fibres)

    // Those of the scene, if it has any.
    static void Show();
    static void Hide();

    /// Where each star is, from (0, 0) in the lower left corner of the screen to (1, 1); some lie just beyond.
    std::vector<Vec2> PlacesInView() const;

    void Build(Triangles& triangles, const Matrix& matrix) const override;
    Rect Extent() const override { return seen; }
    void OnCreated() override;
    void LateUpdate() override;

private:
    struct Star {
        Vec2 place; // from −1 to 1
        float depth;
    };

    void Generate();
    void BuildRim(Triangles& triangles) const;

    std::vector<Star> stars;
    bool timeToUpdateStars = true;
    Rect seen;                      // by the camera, in the frame before
    Vec2 previousCameraTranslation; // all its ways together, in half heights of its view
    Vec2 points;                    // of the interface, from edge to edge
    Subscription mapLoaded;
    static inline Ref<BgStarContainerParalax> instance;
};
