#pragma once

#include "base/Event.h"
#include "stage/core/Geometry.h"
#include "stage/input/Key.h"
#include "stage/input/Pad.h"

#include <string>

/// Hands that nobody has: they send the window the messages that real ones would. Its gamepad is one of the window library's own,
/// which only has no plug. Places are pixels from the lower left corner.
class Puppet {
public:
    /// A button, a key or a finger is about to go down.
    static inline Event<> OnPress;

    /// Where its mouse is.
    static inline Vec2 pointer;
    static void MovePointer(Vec2 to);
    static void PressMouse(bool isDown);
    static void TurnWheel(Vec2 by);

    static void PressKey(Key key, bool isDown);
    static void Type(const std::string& text);

    static void PutFinger(int finger, Vec2 at);
    static void MoveFinger(int finger, Vec2 to);
    static void LiftFinger(int finger, Vec2 at);

    /// It does something else meanwhile, as one does with a phone: the window is minimised and without focus until it comes back. A
    /// window on a screen goes by people alone.
    static inline bool isAway = false;
    static void GoAway(bool goes);

    /// Throws when the library has none to give. The others do nothing without one.
    static void PlugInPad();
    static void PullOutPad();
    static void PressPad(PadPart part, bool isDown);
    static void PushStick(bool isRight, Vec2 to);
};
