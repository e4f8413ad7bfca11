#pragma once

#include "stage/canvas/Box.h"

/// A place on a large canvas of things to try, with a button of its own on the panel.
class TestRangeCameraMarker final : public Kind<TestRangeCameraMarker> {
public:
    std::string label;
    bool showGizmos = true;
    FIELDS_OF(TestRangeCameraMarker, label, showGizmos)

    void SetShowGizmos(bool shows) { showGizmos = shows; }
};

/// Tells where the middle of a tile's picture would be.
class TileCenterGizmo final : public Kind<TileCenterGizmo> {
public:
    bool drawGizmos = false;
    Vec2 size{0.966f, 0.585f};
    FIELDS_OF(TileCenterGizmo, drawGizmos, size)
};

/// Moves such a canvas: while the panel is shown, the mouse drags it and the wheel zooms, and a button for each marker leads there.
/// The next run begins at the marker that was visited last.
class TestRangeCameraController final : public Kind<TestRangeCameraController> {
public:
    static constexpr const char* SAVED_TRACKER_PLAYER_PREF = "debug_saved_tracker";

    Ref<Box> testRangeScrollHolder; // holds all that there is to see
    float mouseWheelFactor = 0.2f, minZoom = 0.2f, maxZoom = 1;
    FIELDS_OF(TestRangeCameraController, testRangeScrollHolder, mouseWheelFactor, minZoom, maxZoom)

    void CenterCameraOnMarker(const TestRangeCameraMarker& marker);

    void OnCreated() override;
    void Update() override;
    void OnDestroyed() override;

private:
    void Drag();
    void Zoom();

    std::vector<Ref<TestRangeCameraMarker>> markers;
    Ref<TestRangeCameraMarker> savedMarker;
    int framesToWait = 3; // until everything has its place
    bool mouseDown = false;
    Vec2 mouseStartPos, contentStartPos;
};
