#include "client/ui/screens/ScalingUtils.h"

#include "client/core/settings/SystemManager.h"
#include "stage/draw/Window.h"

float ScalingUtils::GetDPI() { return SystemManager::IsMobile() ? 320 : 96; }

bool ScalingUtils::IsWideScreen() { return Window::Size().x > 600 && Window::Size().x > Window::Size().y; }
