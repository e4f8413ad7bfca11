#pragma once

#include "stage/input/Touch.h"

#include <string>

/// One finger from where it came down until it is lifted; it knows whether that was a tap.
struct QuennoriaTouch {
    static constexpr float TAP_TIME = 0.4f; // seconds; what lasts longer is a long press

    Touch::Phase phase = Touch::Phase::Began;
    int fingerId = 0;
    Vec2 position, deltaPosition, startPosition;
    Vec2 startPlace;      // in the world as the eye saw it, which may have moved under the finger since
    double startTime = 0; // by the Clock
    int64_t startFrame = 0;
    float maxSquareDistance = 0; // from where it came down
    bool beganOnInterface = false;
    bool beganOnMap = true; // or on a bubble that is glued to it
    bool isGesture = false; // this finger, or another one that was down with it, has moved the map

    static QuennoriaTouch Create(int fingerId, Vec2 position);
    void UpdateWithTouch(const Touch& touch) { UpdateWithData(touch.phase, touch.position, touch.moved); }
    void UpdateWithData(Touch::Phase phase, Vec2 position, Vec2 deltaPosition);

    /// Neither lifted nor lost.
    bool IsActive() const { return phase < Touch::Phase::Ended; }
    /// It has gone further than a finger that taps.
    bool HasWandered() const;
    /// The further the mouse wandered, the quicker it has to be. What was up again in the next frame was quick, however long that
    /// frame took: a slow machine loses no tap.
    bool IsValidTap() const;
    bool IsValidLongPress(float tapTime) const;
    std::string ToString() const;
};
