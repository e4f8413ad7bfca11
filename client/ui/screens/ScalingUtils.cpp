/*
 * Asks the platform for the density and the window for its size at each call, and keeps neither.
 */
#include "client/ui/screens/ScalingUtils.h"

#include "client/platform/NativeHelpers.h"
#include "stage/draw/Window.h"

float ScalingUtils::GetDPI() { return NativeHelpers::DPI(); }

bool ScalingUtils::IsWideScreen() { return Window::Size().x > 600 && Window::Size().x > Window::Size().y; }
