#pragma once

#include "stage/draw/Graphics.h"
#include "stage/draw/Window.h"

/// Lets a test program draw without a screen, from the first call to its end.
inline void OpenOffscreenWindow(int width, int height)
{
    if (!Graphics::IsOn()) Window::Open(Window::Kind::Offscreen, width, height, "test");
}
