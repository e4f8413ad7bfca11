#pragma once

#include "stage/input/Touch.h"

#include <span>

enum class Key : int32_t;

/// What hands do at the map: everything in pixels from the lower left corner of the screen.
struct IMapInput {
    virtual ~IMapInput() = default;

    virtual std::span<const Touch> Touches() { return {}; } // the mouse is a finger, too
    virtual Vec2 Position() { return {}; }
    virtual Vec2 Stick() { return {}; } // to each side from -1 to 1
    virtual float Wheel() { return 0; }
    virtual float PadZoom() { return 0; } // below 0 comes closer
    virtual float DragThreshold() { return 0; }
    virtual bool WentUp(Key) { return false; }
    virtual bool IsOutside() { return false; } // the pointer is not in the window
    virtual bool IsOverInterface(Vec2) { return false; }
    virtual bool BeganOnMap(const Touch&) { return true; }
    virtual bool IsBlocked() { return false; }
};
