#pragma once

#include "base/Event.h"

struct Rect;
struct Vec2;

/// What changes about the screen of the device, and whether people can be played with online.
struct SystemEvents {
    static inline Event<Vec2> OnScreenSizeChanged; // in pixels; also when the interface got another scale
    static inline Event<Rect> OnSafeAreaChanged;   // in pixels: where nothing covers the screen
    static inline Event<bool> OnFullscreenChanged;
    static inline Event<> OnMultiplayerEnabledUpdated;
};
