#pragma once

#include "base/Event.h"
#include "stage/canvas/Canvas.h"

/// One size of the interface.
struct ScreenLimitData {
    float limit = 0; // it holds from so many inches of the shorter side on
    float scaleMultiplier = 1;
    std::string localizationKey; // of its name in the settings
    FIELDS_OF(ScreenLimitData, limit, scaleMultiplier, localizationKey)
};

/// assets/data/UICanvasScaleData.stage
struct UICanvasScaleData {
    float globalUIScaleMultiplier = 1;
    std::vector<ScreenLimitData> screenLimits;
    FIELDS_OF(UICanvasScaleData, globalUIScaleMultiplier, screenLimits)
};

/// Decides how many pixels a unit of the interface has, by the size of the window or as the player chose, and keeps its object's
/// canvas at that scale. The window never has fewer than 480 units, across or high.
class UICanvasScalerHelper final : public Kind<UICanvasScalerHelper> {
public:
    static constexpr int ORDER = -60; // before the pointer looks for what it hits
    static constexpr float MIN_UNITS = 480;

    std::vector<Ref<Canvas>> followers; // other canvases of the same scale
    FIELDS_OF(UICanvasScalerHelper, followers)

    static float GetUIScale() { return uiScale; }
    /// Pixels times this are units.
    static float GetInvertedUIScale() { return 1 / uiScale; }
    static bool IsBigScreen() { return isBigScreen; }
    /// In pixels; it follows the window, whatever the player chose.
    static float GetMinimumScrollThreshold();

    static const std::vector<ScreenLimitData>& GetScreenLimitData();
    /// The last step that so many inches reach, or −1.
    static int GetIndexForLimit(float size);
    static float GetScreenLimitMultiplier(float size);
    /// Not on a phone: there all steps come to the widest that still leaves 480 units.
    static bool DoStepsDiffer();

    void CalculateUIScale();
    /// In the next frame.
    void SetDirty() { isDirty = true; }

    void OnEnabled() override;
    void OnDisabled() override { heard.clear(); }
    void Update() override;

private:
    static inline float uiScale = 1, calculatedUIScale = 1;
    static inline bool isBigScreen = false;

    bool isDirty = true;
    std::vector<Subscription> heard;
};
