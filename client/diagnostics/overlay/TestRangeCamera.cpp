/*
 * Moves a large canvas by moving the one holder in which everything lies; there is no camera as
 * such. OnCreated gathers the markers, gives each a button and remembers the one whose label was
 * saved. Update goes to that one after a short wait, then lets the mouse drag and zoom while the
 * panel is shown. The buttons are known by their labels, by which OnDestroyed takes them away
 * again.
 */
#include "client/diagnostics/overlay/TestRangeCamera.h"

#include "client/diagnostics/console/DebugCanvas.h"
#include "stage/core/Stage.h"
#include "stage/draw/Window.h"
#include "stage/input/Input.h"
#include "stage/system/Preferences.h"

static constexpr const char* RESET_CAMERA = "Reset Camera";

void TestRangeCameraController::OnCreated()
{
    DebugCanvas::AddButton(RESET_CAMERA, [this] {
        testRangeScrollHolder->SetPosition({0, 0});
        testRangeScrollHolder->object.SetScale(1);
        Preferences::SetText(SAVED_TRACKER_PLAYER_PREF, "");
    });
    const std::string saved = Preferences::GetText(SAVED_TRACKER_PLAYER_PREF);
    for (TestRangeCameraMarker* const marker : Stage::Root().Below<TestRangeCameraMarker>()) {
        // Only what lies below the holder moves with it, and centring counts on that; the marker
        // keeps its place in the world.
        if (!marker->object.IsBelow(testRangeScrollHolder->object))
            marker->object.SetParent(&testRangeScrollHolder->object, Keep::World);
        markers.emplace_back(marker);
        DebugCanvas::AddButton(marker->label, [this, target = Ref(marker)] { CenterCameraOnMarker(*target); });
        if (marker->label == saved) savedMarker = marker;
    }
}

void TestRangeCameraController::OnDestroyed()
{
    DebugCanvas::RemoveButton(RESET_CAMERA);
    for (const Ref<TestRangeCameraMarker>& marker : markers)
        if (marker) DebugCanvas::RemoveButton(marker->label);
}

void TestRangeCameraController::CenterCameraOnMarker(const TestRangeCameraMarker& marker)
{
    Box& holder = *testRangeScrollHolder;
    // Shifts the holder by what the marker lacks to the middle. With the middle at 960, the marker
    // at 1500 and the holder at 200, the holder goes to -340 and the marker with it by -540, to
    // 960.
    holder.SetWorldPosition(holder.object.WorldPosition() + Window::Size() / 2 - marker.object.WorldPosition());
    Preferences::SetText(SAVED_TRACKER_PLAYER_PREF, marker.label);
}

void TestRangeCameraController::Update()
{
    // Counts down only while a saved marker waits, so the jump comes in the third Update and just
    // once.
    if (savedMarker && --framesToWait == 0) {
        CenterCameraOnMarker(*savedMarker);
        savedMarker = nullptr;
    }
    if (!DebugCanvas::IsShowing()) return;
    Drag();
    Zoom();
}

void TestRangeCameraController::Drag()
{
    const bool isDown = Input::IsHeld(MouseButton::Left);
    // The first frame of a press only notes where pointer and holder are. Later frames reckon from
    // these two and not from the frame before, so rounding doesn't add up.
    if (isDown && !mouseDown) {
        mouseStartPos = Input::pointer;
        contentStartPos = testRangeScrollHolder->object.WorldPosition();
    } else if (isDown && Input::pointer != mouseStartPos)
        testRangeScrollHolder->SetWorldPosition(contentStartPos - (mouseStartPos - Input::pointer));
    mouseDown = isDown;
}

void TestRangeCameraController::Zoom()
{
    const float delta = Input::wheel.y != 0 ? Input::wheel.y : Input::wheel.x;
    if (delta == 0) return;
    Object& holder = testRangeScrollHolder->object;
    // At a limit zoom equals before, the ratio below is 1, and the holder stays where it is.
    const float before = holder.scale.x, zoom = std::clamp(before + delta * mouseWheelFactor, minZoom, maxZoom);
    const Vec2 middle = Window::Size() / 2, offset = holder.WorldPosition() - middle;
    holder.SetScale(zoom);
    // What is in the middle of the window stays there, as the holder's distance from it grows like
    // the scale: from 0.5 to 0.7, an offset of 100 becomes 140.
    testRangeScrollHolder->SetWorldPosition(middle + offset * (zoom / before));
}
