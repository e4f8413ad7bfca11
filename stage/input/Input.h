#pragma once

#include "base/Event.h"
#include "base/SmallMap.h"
#include "stage/input/Key.h"
#include "stage/input/Pad.h"
#include "stage/input/Touch.h"

#include <string>

struct Options;

/// Names for keys, from a data file such as this one:
///
///     buttons={Accept=[Return Space] Cancel=[Escape]}
///     axes={PrimaryHorizontal={less=[Left A] more=[Right D]}}
struct KeyNames {
    struct Axis {
        std::vector<Key> less, more;
        FIELDS_OF(Axis, less, more)
    };
    SmallMap<std::string, std::vector<Key>> buttons;
    SmallMap<std::string, Axis> axes;
    FIELDS_OF(KeyNames, buttons, axes)
};

/// What hands do, in this frame and the one before: at the mouse, the keyboard, the touch screen and gamepads.
///
///     if (Input::WentDown(Key::Space)) Jump();
///     camera.Move(Input::Axis("PrimaryHorizontal") * Frame::Step());
///
/// Everything that is pressed is held for a frame at least, and each press and release is seen, however many came since the last
/// frame. When the window loses the focus or a pad is pulled out, what is held is let go. Fingers are no mouse, and the mouse is
/// no finger. Places are pixels from the lower left corner.
class Input {
public:
    static bool IsHeld(Key key), WentDown(Key key), WentUp(Key key);
    static bool IsHeld(MouseButton button), WentDown(MouseButton button), WentUp(MouseButton button);
    /// By the names of the data file. One that is not there throws std::invalid_argument.
    static bool IsHeld(std::string_view name), WentDown(std::string_view name), WentUp(std::string_view name);
    /// −1, 0 or 1.
    static float RawAxis(std::string_view name);
    /// The same, but it takes a third of a second to get there, and begins at 0 when it turns.
    static float Axis(std::string_view name);
    static void SetNames(KeyNames names);

    /// A hand has pressed something or let it go in this frame, whatever it was.
    static bool HasPressOrRelease();
    /// What ends in this frame was not let go by a hand, and counts as no click.
    static inline bool isLost = false;

    static inline Vec2 pointer;
    static inline bool pointerInWindow = false;
    static inline Vec2 wheel;        // how far it turned since the frame before
    static inline std::string typed; // likewise, while somebody holds Window::TakeText

    /// In the order in which they came down. The last frame of each is Ended or Canceled.
    static const std::vector<Touch>& Touches();

    /// In the order in which they were plugged in.
    static const std::vector<Pad>& Pads();
    /// The one that was touched last; null when there is none.
    static const Pad* CurrentPad();
    static inline Event<> OnCurrentPadChanged;

    /// Listens to the Window from now on, and plays the script that the options name.
    static void Open(const Options& options);
    static void Close();
};
