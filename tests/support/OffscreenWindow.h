#pragma once

#include "stage/draw/Graphics.h"
#include "stage/draw/Window.h"

#include <cstdlib>

/// Lets a test program draw without a screen, from the first call to its end. It closes the window itself: what the graphics driver
/// still does in threads of its own disturbs the search for leaks.
inline void OpenOffscreenWindow(int width, int height)
{
    if (Graphics::IsOn()) return;
    Window::Open(Window::Kind::Offscreen, width, height, "test");
    std::atexit(&Window::Close);
}
