#pragma once

#include "stage/core/Kind.h"

/// Watches the window, and tells SystemEvents when its size, its safe area or the full screen have changed. The safe area is
/// what no notch or bar of the system covers. All lengths are pixels.
class ScreenManager : public Kind<ScreenManager> {
public:
    static Rect GetSafeArea();
    static float GetScreenWidth();
    static float GetScreenHeight();

    // From the edges of the window to the safe area, and its size; all 0 while there is no interface
    static float SafeLeft();
    static float SafeTop();
    static float SafeRight();
    static float SafeBottom();
    static float SafeWidth();
    static float SafeHeight();

    /// Takes what is there now for known.
    void UpdateLastSafeArea() { lastSafeArea = GetSafeArea(); }
    void UpdateLastScreenSize() { lastScreenSize = {GetScreenWidth(), GetScreenHeight()}; }
    /// For developers to look at.
    std::string info = "No Info";
    void RefreshInfo();

    void OnStarted() override;
    void Update() override;

private:
    Vec2 lastScreenSize;
    Rect lastSafeArea;
    bool wasFullScreen = false;
};
