/*
 * Turns the input of a frame into the camera's place and size. Update reads the touches, then
 * zooms, then drags or glides; LateUpdate measures the speed of a drag and, once the hand is off,
 * lets the camera coast or spring back into scrollBounds. Moves that others ask for go through
 * CenterOnPosition and share one tween, which a hand can end. All of them work on the same
 * velocity, looks and previousPosition, so whatever moves the camera has to leave these
 * consistent.
 */
#include "client/mapview/CameraController.h"

#include "client/core/events/CameraEvents.h"
#include "client/core/seams/IMapScreen.h"
#include "client/core/seams/IMatchView.h"
#include "client/core/seams/Seam.h"
#include "client/core/settings/SettingsUtils.h"
#include "client/mapview/MapRenderer.h"
#include "client/mapview/ZoomKeys.h"
#include "client/mapview/tiles/Tile.h"
#include "client/ui/kit/MapExtensions.h"
#include "stage/core/Frame.h"
#include "stage/draw/Window.h"
#include "stage/motion/Spring.h"

namespace {

constexpr float REFERENCE_HEIGHT = 1056; // of a screen in pixels at which zooms are what they say
constexpr float KEY_ZOOM = 0.1f, WHEEL_ZOOM = -0.1f, PAD_ZOOM = 0.05f * 60; // the pad's a second
// It is compared with squared lengths, so it stands for a length of 0.00001.
constexpr float NOTHING = 1e-10f;

float Share(float value) { return std::clamp(value, 0.0f, 1.0f); }
float SquareOf(Vec2 v) { return v.x * v.x + v.y * v.y; }
IMapInput& Input() { return Seam<IMapInput>::Get(); }
IMapScreen& Screen() { return Seam<IMapScreen>::Get(); }

/// How far a place lies outside, back towards the bounds.
float Outside(float place, float low, float size)
{
    // With low 0 and size 10, a place of -2 gives 2 and one of 13 gives -3: place plus result lies
    // on the edge.
    return place < low ? low - place : place > low + size ? low + size - place : 0;
}

} // namespace

void CameraController::OnCreated()
{
    if (instance) return object.Destroy();
    instance = this;
    camera = object.Get<Camera>();
    UpdateCameraSize();
    previousPosition = object.position;
}

float CameraController::CurrentZoom()
{
    if (!instance) return 1;
    const CameraController& c = *instance;
    // With minZoom 2, maxZoom 12 and a zoom of 0.5 the mix is 7, so at a scale of 1 things have
    // 2/7 of their nearest size.
    return c.minZoom / (Mix(c.minZoom, c.maxZoom, Share(c.zoom)) * Screen().InvertedScale());
}

WorldCoordinates CameraController::Coordinates()
{
    return instance ? MapExtensions::ToWorldCoordinates(instance->object.WorldPosition()) : WorldCoordinates::NULL_COORDINATES;
}

void CameraController::UpdateCameraSize()
{
    // The size grows with the window, so that a pixel covers the same stretch of map: a window of
    // 2112 pixels shows twice the height of one with 1056.
    camera->size = Mix(minZoom, maxZoom, Share(zoom)) * Screen().InvertedScale() * float(Window::Height()) / REFERENCE_HEIGHT;
}

void CameraController::SetCameraZoom(float to)
{
    // The camera's size does not change here; it follows with the next UpdateCameraSize, in Update
    // or through ForceUpdateCameraZoom.
    zoom = to;
    OnZoomed.Raise(zoom);
}

void CameraController::SetPosition(Vec2 position)
{
    object.SetWorldPosition(position);
    previousPosition = object.position;
    looks.clear();
}

// ---- What hands do

Vec2 CameraController::GetCurrentPosition() const
{
    if (touches.size() == 1) return touches.front().position;
    return touches.empty() ? Input().Position() : (touches[0].position + touches[1].position) / 2;
}

void CameraController::BeginDrag()
{
    // The map point noted here is the one that UpdatePosition keeps under the finger.
    startPosition = currentPosition;
    worldPositionOnStart = ScreenToWorldPointWithoutRubberBanding(currentPosition);
    velocity = {};
}

void CameraController::UpdateTouches()
{
    touches.clear();
    for (const Touch& touch : Input().Touches())
        if (isTechViewEnabled || Input().BeganOnMap(touch)) touches.push_back(touch);
}

void CameraController::UpdateInput()
{
    currentPosition = GetCurrentPosition();
    const size_t count = touches.size();
    // A finger that joins or leaves shifts the current position, say from one finger to the middle
    // of two. Without a new start the map would jump by that distance.
    if (count > 0 && count != touchCount) {
        BeginDrag();
        if (count > 1 && !isDragging) {
            hasTouch = isDragging = true;
            isPanning = false;
        }
    }
    if (count > 0) {
        hasTouch = !Input().IsOverInterface(startPosition) || isTechViewEnabled;
        // A mere press ends a nudge but leaves other moves running; those end below, once the
        // finger has gone past the threshold.
        if (hasTouch && touchCount == 0 && isNudged) centerCameraTween.Stop();
        if (hasTouch && !isDragging && (currentPosition - startPosition).Length() > Input().DragThreshold()) {
            isPanning = false;
            isDragging = true;
            centerCameraTween.Stop(); // whoever takes the map has it
            // Starting again from here keeps the map from jumping by the length of the threshold.
            BeginDrag();
        }
    } else {
        isDragging = hasTouch = false;
        const Vec2 stick = Screen().AllowsPanning() ? Input().Stick() : Vec2();
        isPanning = stick.Length() > 0.1f;
        // A stick at (0.3, 0.4) has the sum 0.7 and the direction (0.6, 0.8), which gives (0.42,
        // 0.56).
        panningDelta = isPanning ? stick.Unit() * (std::abs(stick.x) + std::abs(stick.y)) : Vec2();
        if (isPanning) velocity = {};
    }
    touchCount = count;
}

float CameraController::GetZoomDelta()
{
    IMapInput& hands = Input();
    const auto wentUp = [&](const auto& keys) { return std::ranges::any_of(keys, [&](Key key) { return hands.WentUp(key); }); };
    const ZoomKeys keys = ZoomKeys::Of(KeyWith('+'), KeyWith('-')); // anew each time: players change the layout
    float delta = hands.IsOutside() ? 0 : hands.Wheel() * WHEEL_ZOOM;
    if (wentUp(keys.in))
        delta = -KEY_ZOOM;
    else if (wentUp(keys.out))
        delta = KEY_ZOOM;
    // This drops the keys along with the wheel. Two fingers and the pad set delta further down and
    // are not affected.
    if (!Screen().AllowsWheel()) delta = 0;

    Vec2 focus = currentPosition;
    if (touches.size() >= 2) {
        const std::array<Vec2, 2> now{touches[0].position, touches[1].position};
        const auto apart = [&](const std::array<Vec2, 2>& two) {
            return std::max((camera->ToWorld(two[0]) - camera->ToWorld(two[1])).Length(), 0.0001f);
        };
        // Negative zooms in: fingers that spread from 2 to 2.5 units apart give 1 - 2.5 / 2 =
        // -0.25. The first frame of a pinch has nothing to compare with and only notes the places.
        // The lower limit in apart keeps the divisor from being zero.
        if (previousTouches) delta = 1 - apart(now) / apart(*previousTouches);
        previousTouches = now;
    } else {
        previousTouches.reset();
        if (const float pad = hands.PadZoom(); pad != 0) {
            delta = pad * PAD_ZOOM * Frame::UnscaledStep();
            focus = Window::Size() / 2;
        }
    }
    zoomFocus = camera->ToWorld(focus);
    return delta;
}

void CameraController::AdjustZoom(Vec2 target, float delta)
{
    const Vec2 view = camera->ToView(target);
    // Delta scales the visible size, not the zoom: at zoom 0.5 between 2 and 12 the size is 7, a
    // delta of -0.1 makes it 6.3, and the zoom becomes 0.43. Equal limits would divide by zero in
    // the next line, hence the choice there.
    const float size = (delta + 1) * Mix(minZoom, maxZoom, Share(zoom));
    zoom = minZoom == maxZoom ? 0 : Share((size - minZoom) / (maxZoom - minZoom));
    UpdateCameraSize();
    // The view place was taken before the size changed. Moving by the difference puts the target
    // back there, so that the map grows around the fingers or the pointer.
    object.SetWorldPosition(object.WorldPosition() + target - camera->FromView(view));
    OnZoomed.Raise(zoom);
}

// ---- Where it may be

Rect CameraController::GetWorldCameraBounds() const
{
    const MapRenderer* const map = MapRenderer::Current();
    return map ? map->GetWorldBounds() : Rect{-0.5f, -0.5f, 1, 1};
}

void CameraController::UpdateBounds() { scrollBounds = isTechViewEnabled ? techViewBounds : GetWorldCameraBounds(); }

Vec2 CameraController::GetScrollOffset(Vec2 p) const
{
    return {Outside(p.x, scrollBounds.x, scrollBounds.width), Outside(p.y, scrollBounds.y, scrollBounds.height)};
}

Vec2 CameraController::ScreenToWorldPointWithoutRubberBanding(Vec2 screen) const
{
    // Past an edge the camera stands at a stretched place. This is the counterpart of the Stretch
    // in UpdatePosition, so that a drag which begins while the map is still springing back starts
    // where the map is.
    const Vec2 over = GetScrollOffset(object.position);
    return camera->ToWorld(screen) + over - Vec2{Unstretch(over.x, scrollBounds.width), Unstretch(over.y, scrollBounds.height)};
}

void CameraController::Update()
{
    if (Input().IsBlocked()) return;
    // The bounds come first, because BeginDrag, called from UpdateInput, already measures against
    // them.
    UpdateBounds();
    UpdateTouches();
    UpdateInput();
    const float delta = GetZoomDelta();
    if (delta != 0 && isNudged) centerCameraTween.Stop(); // or it would pull away what the hand zooms in on
    // The size is set without a zoom too, since the window, the screen's scale or SetCameraZoom
    // may have changed it.
    if (delta == 0)
        UpdateCameraSize();
    else
        AdjustZoom(zoomFocus, delta);
    currentPosition = GetCurrentPosition();
    if (isDragging || isPanning || delta != 0) {
        isLed = isNudged = false;
        looks.clear();
    }
    UpdatePosition();
}

void CameraController::UpdatePosition()
{
    if (isDragging) {
        // ToWorld moves along with the camera, so the camera's own place cancels out: the result
        // depends on the start and the finger, and errors do not add up over the frames.
        const Vec2 wanted = object.position + worldPositionOnStart - camera->ToWorld(currentPosition);
        const Vec2 over = GetScrollOffset(wanted);
        object.SetPosition(wanted + over - Vec2{Stretch(over.x, scrollBounds.width), Stretch(over.y, scrollBounds.height)});
    } else if (isPanning) {
        // The larger part of panningDelta sets the pace: 0.56 at the nearest zoom, with a speed of
        // 5, makes 2.8 units a second.
        const float pace =
            std::max(std::abs(panningDelta.x), std::abs(panningDelta.y)) * Mix(moveSpeedMinZoom, moveSpeedMaxZoom, Share(zoom));
        const Vec2 wanted = object.position + panningDelta.Unit() * (pace * Frame::UnscaledStep());
        // Unlike a drag, the stick stops right at the edge, with no stretch.
        object.SetPosition(wanted + GetScrollOffset(wanted));
    }
}

bool CameraController::IsStanding() const
{
    // Blocked input also halts LateUpdate, so a speed left over from before moves nothing and does
    // not count.
    return !centerCameraTween.IsRunning() && !isDragging && (Input().IsBlocked() || SquareOf(velocity) < NOTHING);
}

// Drops the first look as long as the second is old enough as well. At 1.3 seconds, looks from
// 1.0, 1.05 and 1.3 lose the one from 1.0, and UnseenWay measures from 1.05.
void CameraController::RememberLook()
{
    const double now = Frame::UnscaledTime();
    looks.push_back({now, object.position});
    while (looks.size() > 1 && looks[1].time <= now - GLANCE) looks.pop_front();
}

void CameraController::LateUpdate()
{
    RememberLook();
    const float seconds = Frame::UnscaledStep();
    // The step is a divisor below, and bounds without a size would pull the camera to a single
    // point.
    if (Input().IsBlocked() || SquareOf(scrollBounds.Size()) < NOTHING || seconds <= 0) return;
    const Vec2 over = GetScrollOffset(object.position);
    if (isDragging)
        velocity += ((object.position - previousPosition) / seconds - velocity) * Share(seconds * 10);
    else if (SquareOf(over) >= NOTHING || SquareOf(velocity) >= NOTHING) {
        // Each axis goes by itself, so x can spring back from an edge while y still coasts.
        const auto step = [&](float place, float outside, float& speed) {
            Motion motion{place, speed};
            if (outside != 0) {
                motion = motion.SpringTo(place + outside, elasticity, seconds);
                if (motion.place == place && std::abs(outside) < stoppingThreshold) motion = {place + outside, 0}; // or never
            } else if (std::abs(speed) < stoppingThreshold) {
                motion.velocity = 0;
            } else {
                motion = motion.Coast(decelarationRate, seconds);
            }
            speed = motion.velocity;
            return motion.place;
        };
        object.SetPosition({step(object.position.x, over.x, velocity.x), step(object.position.y, over.y, velocity.y)});
        looks.clear(); // the eye goes with it, and people tap what lies under the finger
    }
    previousPosition = object.position;
}

// ---- Where others send it

void CameraController::CenterOnPosition(Vec2 position, float speed, const Completion& onComplete, bool forceChange)
{
    lastCameraFocus = position;
    const bool isFollowing = !Seam<IMatchView>::Get().IsReplay() || SettingsUtils::ReplayEnableAutoFocus.Get();
    // A refused move completes at once, so that whoever waits for it goes on; lastCameraFocus has
    // changed all the same.
    if (!forceChange && (hasTouch || isTechViewEnabled || !isFollowing)) return onComplete();
    isPanning = isDragging = false;
    isLed = !forceChange; // whoever selects something moves it by force
    isNudged = false;
    // Otherwise LateUpdate would coast on while the tween moves the camera.
    velocity = {};
    centerCameraTween.Stop();
    const auto arrive = [this, onComplete] {
        previousPosition = object.position;
        onComplete();
    };
    if (speed > 0) {
        centerCameraTween = MoveTo(object, position, 0.4f * speed, Ease::InOutSine).Then(arrive);
    } else {
        object.SetPosition(position);
        looks.clear(); // it shows something else now
        arrive();
    }
}

void CameraController::Lead(Vec2 position, float speed, const Completion& onComplete)
{
    CenterOnPosition(position, speed, onComplete, true);
    // The forced move has just cleared isLed, so it can only be set afterwards; Nudge does the
    // same with isNudged.
    isLed = true;
}

void CameraController::Nudge(Vec2 way)
{
    CenterOnPosition(object.position + way, 0.3f, {}, true);
    isNudged = true;
}

Vec2 CameraController::UnseenWay() const { return looks.empty() ? Vec2() : object.position - looks.front().place; }

void CameraController::RevealTile(const Tile* tile, bool shouldAccountForHUD, float speed, bool forceChange,
                                  bool shouldNudgeToCenter, const Completion& onComplete)
{
    if (!tile) return onComplete();
    CameraEvents::OnTileWanted.Raise(tile->Coordinates());
    const Vec2 place = tile->Position(), way = place - object.WorldPosition();
    // The corner farthest from the camera stands for the whole tile.
    const Vec2 corner = place + Vec2{way.x >= 0 ? MapRenderer::TILE_WIDTH_HALF : -MapRenderer::TILE_WIDTH_HALF,
                                     way.y >= 0 ? MapRenderer::TILE_HEIGHT_HALF : -MapRenderer::TILE_HEIGHT_HALF};
    const Vec2 view = camera->ToView(corner);
    const float middle = camera->ToView(place).x, half = std::abs(middle - view.x);
    const float bottom = shouldAccountForHUD ? Screen().CoveredBottomBetween(middle - half, middle + half) : 0;
    // The camera's size is half the visible height, so this turns head room from world units into
    // a share of the view.
    const float head = MapRenderer::HEAD_ROOM / (2 * camera->size);
    const float top = shouldAccountForHUD ? 1 - std::max(Screen().CoveredTopBetween(middle - half, middle + half), head) : 1;
    const float margin = half / 2;
    // At the sides a quarter of the tile's width may stick out before the camera moves.
    if (view.x >= -margin && view.x < 1 + margin && view.y >= bottom && view.y < top) return onComplete();
    if (shouldNudgeToCenter) return CenterOnPosition(corner, speed, onComplete, forceChange);
    // The inner maximum keeps the limits of the clamp in order when the interface covers so much
    // that top falls below bottom.
    const Vec2 nearest = camera->FromView({Share(view.x), std::clamp(view.y, bottom, std::max(bottom, top))});
    CenterOnPosition(object.WorldPosition() + corner - nearest, speed, onComplete, forceChange);
}

void CameraController::SetTechBoundsState(const Completion& onComplete)
{
    isTechViewEnabled = true;
    // A move under way is finished before its place is saved, or the way back would lead to
    // somewhere in between.
    centerCameraTween.Finish();
    cameraPositionBeforeTech = object.position;
    cameraZoomBeforeTech = zoom;
    wasLedBeforeTech = isLed;
    SetCameraZoom(0);
    UpdateBounds();
    CenterOnPosition(techViewBounds.Center(), 0, onComplete, true);
}

void CameraController::SetWorldCameraBounds(const Completion& onComplete)
{
    isTechViewEnabled = false;
    SetCameraZoom(cameraZoomBeforeTech);
    UpdateBounds();
    // It has to be forced, or a finger on the map could refuse it; that clears isLed, which is
    // therefore restored last.
    CenterOnPosition(cameraPositionBeforeTech, 0, onComplete, true);
    isLed = wasLedBeforeTech;
}
