/*
 * Compares the window with what it was at the last Update and raises a SystemEvents event for
 * whatever differs. OnStarted remembers size and safe area first, so that neither counts as
 * changed at the start. The safe lengths are not cached but asked of the window at each call, so a
 * listener reads current values.
 */
#include "client/ui/overlays/ScreenManager.h"

#include "base/Format.h"
#include "client/core/events/SystemEvents.h"
#include "client/ui/screens/UIManager.h"
#include "stage/draw/Window.h"

namespace {

float WithInterface(float pixels) { return UIManager::Exists() ? pixels : 0; }

} // namespace

Rect ScreenManager::GetSafeArea() { return Window::SafeArea(); }
float ScreenManager::GetScreenWidth() { return Window::Size().x; }
float ScreenManager::GetScreenHeight() { return Window::Size().y; }

float ScreenManager::SafeLeft() { return WithInterface(GetSafeArea().x); }
// Heights run upwards from the lower edge: an area from y 40 to 940 in a window 1000 high gives
// SafeTop 60 and SafeBottom 40.
float ScreenManager::SafeTop() { return WithInterface(GetScreenHeight() - GetSafeArea().UpperRight().y); }
float ScreenManager::SafeRight() { return WithInterface(GetScreenWidth() - GetSafeArea().UpperRight().x); }
float ScreenManager::SafeBottom() { return WithInterface(GetSafeArea().y); }
float ScreenManager::SafeWidth() { return WithInterface(GetSafeArea().width); }
float ScreenManager::SafeHeight() { return WithInterface(GetSafeArea().height); }

void ScreenManager::RefreshInfo()
{
    const Rect area = GetSafeArea();
    info = Format("safeArea: {0}\nSafeLeft: {1}\nSafeTop: {2}\nSafeRight: {3}\nSafeBottom: {4}\nSafeHeight: {5}\nSafeWidth: {6}",
                  Format("({0}, {1}, {2}, {3})", area.x, area.y, area.width, area.height), SafeLeft(), SafeTop(), SafeRight(),
                  SafeBottom(), SafeHeight(), SafeWidth());
}

void ScreenManager::OnStarted()
{
    UpdateLastSafeArea();
    UpdateLastScreenSize();
}

void ScreenManager::Update()
{
    // The exchange stores the new value before the event is raised, so one change is told once.
    if (const bool now = Window::IsFullScreen(); std::exchange(wasFullScreen, now) != now)
        SystemEvents::OnFullscreenChanged.Raise(now);
    if (const Rect now = GetSafeArea(); std::exchange(lastSafeArea, now) != now) SystemEvents::OnSafeAreaChanged.Raise(now);
    if (const Vec2 now = Window::Size(); std::exchange(lastScreenSize, now) != now) SystemEvents::OnScreenSizeChanged.Raise(now);
}
