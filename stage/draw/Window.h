#pragma once

#include "base/Event.h"
#include "base/Token.h"
#include "stage/core/Geometry.h"
#include "stage/draw/Pixels.h"

#include <string>

union SDL_Event;

/// The one window of the program, or what stands in for it: a program can draw without a screen, and it can run blind, without
/// any drawing at all, which takes a test no time. All three have a size and answer all questions.
///
/// Places are pixels, counted from the lower left corner.
class Window {
public:
    enum class Kind { Blind, Offscreen, Screen };

    /// Throws when there is no way to draw. Without a call the window is blind, 1280 x 720.
    static void Open(Kind kind, int width, int height, const std::string& title);
    static void Close();
    static Kind GetKind();

    /// Never below 1 x 1.
    static int Width();
    static int Height();
    static Vec2 Size() { return {static_cast<float>(Width()), static_cast<float>(Height())}; }
    static void Resize(int width, int height);
    /// Makes it smaller where the desktop has no room for it and its frame.
    static void FitScreen();
    static void SetTitle(const std::string& title);
    static void SetIcon(const Pixels& picture);
    static inline Event<> OnResized;
    /// Free of notches and rounded corners: all of the window, unless somebody sets another for a test.
    static Rect SafeArea();
    static void SetSafeArea(Edges inwards);
    /// 0 when the system does not know.
    static float DotsPerInch();

    static bool IsFullScreen();
    static void SetFullScreen(bool fullScreen);
    static bool HasFocus();
    static bool IsMinimised();
    /// Before all others, as far as the system lets it.
    static void ComeToFront();

    /// Each frame waits for so many pictures of the screen, 0 to 4. Stage::highestRate holds all the same.
    static void SetVerticalSync(int pictures);

    /// With an empty picture it is the system's own again. The hot spot counts from the upper left corner.
    static void SetCursor(const Pixels& picture, int hotX, int hotY);
    static void ShowCursor(bool visible);

    /// Text is written as long as somebody holds one. Otherwise keys are only keys, and no input method keeps them for itself.
    static Token TakeText();
    /// Where somebody types, so that input methods put their lists beside it.
    static void SetTypingPlace(const Rect& place);

    /// Takes what the system has to say since the last call.
    static void ReadMessages();
    /// Every message as the library tells it; the input listens here.
    static inline Event<const SDL_Event&> OnMessage;
    /// The messages count points, which may be larger than pixels, from the upper left corner.
    static Vec2 FromPoints(int x, int y);
    static Vec2 ToPoints(Vec2 place);
    /// Somebody wants the window closed.
    static inline Event<> OnClose;

    /// Shows a finished frame.
    static void Show(const class Target& frame);
};
