#pragma once

#include "base/Completion.h"
#include "base/Event.h"
#include "client/core/seams/IMapInput.h"
#include "logic/model/map/WorldCoordinates.h"
#include "stage/core/Kind.h"
#include "stage/draw/Camera.h"
#include "stage/motion/Tween.h"

class Tile;

/// Moves and zooms the camera over the map: fingers and the mouse drag it, the wheel, keys, two fingers and a pad's triggers zoom, a
/// stick glides. It has weight, and gives way at the edges of the map like a sheet of rubber.
class CameraController : public Kind<CameraController> {
public:
    static constexpr float DEFAULT_ZOOM = 2; // without a controller
    static constexpr int ORDER = -10;        // everybody else sees where the camera is in this frame
    static constexpr double GLANCE = 0.2;    // seconds from what people see to the press that they aim by it

    float moveSpeedMinZoom = 5, moveSpeedMaxZoom = 1; // of the stick
    float minZoom = 2, maxZoom = 12;                  // half the height of what is seen, nearest and farthest
    float elasticity = 0.1f;                          // seconds in which it comes back to the map
    float decelarationRate = 0.135f;                  // of its speed that it keeps each second
    float stoppingThreshold = 0.0001f;
    Rect techViewBounds;
    Ref<Object> UFO; // the visitor of the RaruRudaManager, which flies with the camera
    FIELDS_OF(CameraController, moveSpeedMinZoom, moveSpeedMaxZoom, minZoom, maxZoom, elasticity, decelarationRate,
              stoppingThreshold, techViewBounds, UFO | Optional())

    static CameraController* Instance() { return instance.Get(); }
    static inline Event<float> OnZoomed; // 0 is nearest, 1 is farthest
    static float NormalizedZoom() { return instance ? instance->zoom : DEFAULT_ZOOM; }
    /// How large things are, beside the nearest zoom.
    static float CurrentZoom();
    /// Of the tile in the middle.
    static WorldCoordinates Coordinates();
    static bool IsDragging() { return instance && instance->isDragging; }
    static bool IsHeld() { return instance && instance->hasTouch; }

    /// Moves there in 0.4 × speed seconds; speed 0 is at once. Unless it is forced, whoever holds the map keeps it. The
    /// completion also comes when a finger or a newer move ends this one.
    void CenterOnPosition(Vec2 position, float speed, const Completion& onComplete = {}, bool forceChange = false);
    /// Moves only if the tile is not in view, and only so far.
    void RevealTile(const Tile* tile, bool shouldAccountForHUD, float speed, bool forceChange = false,
                    bool shouldNudgeToCenter = false, const Completion& onComplete = {});
    /// For what a click has opened: over before the hand is back, and the next press on the map ends it.
    void Nudge(Vec2 way);
    /// By how much the match has just moved the map: whoever presses now has aimed before that could be seen.
    Vec2 UnseenWay() const;
    /// The match shows something there, also to whoever holds the map.
    void Lead(Vec2 position, float speed, const Completion& onComplete = {});
    void SetPosition(Vec2 position);
    void SetCameraZoom(float zoom);
    void ForceUpdateCameraZoom() { UpdateCameraSize(); }
    /// Neither led somewhere, nor held, nor gliding.
    bool IsStanding() const;
    /// The match has moved it since the player last did.
    bool IsLed() const { return isLed; }
    void NullVelocity() { velocity = {}; }
    Vec2 LastCameraFocus() const { return lastCameraFocus; }

    /// The technologies are shown on a map of their own; the way back leads to where one was.
    void SetTechBoundsState(const Completion& onComplete = {});
    void SetWorldCameraBounds(const Completion& onComplete = {});
    Rect GetWorldCameraBounds() const;

    void OnCreated() override;
    void Update() override;
    void LateUpdate() override;

private:
    void UpdateCameraSize();
    void UpdateTouches();
    void UpdateInput();
    Vec2 GetCurrentPosition() const;
    float GetZoomDelta();
    void AdjustZoom(Vec2 target, float delta);
    void UpdatePosition();
    void RememberLook();
    void BeginDrag();
    void UpdateBounds();
    Vec2 GetScrollOffset(Vec2 position) const;
    Vec2 ScreenToWorldPointWithoutRubberBanding(Vec2 screen) const;

    Ref<Camera> camera;
    float zoom = 0;
    Vec2 worldPositionOnStart, startPosition, panningDelta, currentPosition, zoomFocus, lastCameraFocus, previousPosition,
        velocity;
    bool isPanning = false, isDragging = false, hasTouch = false, isTechViewEnabled = false, isLed = false, isNudged = false;
    std::vector<Touch> touches; // that began on the map
    size_t touchCount = 0;
    Rect scrollBounds;
    std::optional<std::array<Vec2, 2>> previousTouches;
    Tween centerCameraTween;
    struct Look {
        double time;
        Vec2 place;
    };
    std::deque<Look> looks; // since a hand has moved it, the first as old as a glance
    Vec2 cameraPositionBeforeTech;
    float cameraZoomBeforeTech = 2;
    bool wasLedBeforeTech = false;
    static inline Ref<CameraController> instance;
};
