/*
 * Turns screen density, window size, the player's choice and a global multiplier into pixels per
 * unit. Changes only mark the helper dirty, and the next Update calculates once, however many
 * there were; OnEnabled calculates at once. The results are static, so they can be read without
 * the helper, and are 1 until the first calculation.
 */
#include "client/ui/screens/UICanvasScalerHelper.h"

#include "client/core/events/SystemEvents.h"
#include "client/core/settings/Config.h"
#include "client/core/settings/SettingsUtils.h"
#include "client/ui/screens/GlobalScale.h"
#include "client/ui/screens/ScalingUtils.h"
#include "client/ui/screens/UIManager.h"
#include "stage/canvas/controls/Pointing.h"
#include "stage/core/Template.h"
#include "stage/draw/Window.h"

namespace {

UICanvasScaleData& ScaleData()
{
    // Read once and handed out for writing: a multiplier set through SetGlobalUIScale lasts across
    // scenes.
    static auto data = ReadData<UICanvasScaleData>("UICanvasScaleData");
    return data;
}

float ShorterSide() { return std::min(Window::Size().x, Window::Size().y); }

/// Rounded, so that a scale which is meant to be 1 puts every edge on a whole pixel.
float ScaleForLimit(float limit)
{
    const float scale =
        ScalingUtils::GetDPIRatio() * UICanvasScalerHelper::GetScreenLimitMultiplier(limit) * ScaleData().globalUIScaleMultiplier;
    // The cap comes after the rounding, so that rounding up cannot leave fewer than 480 units.
    // With a ratio of 2, multipliers of 1 and a shorter side of 720 pixels, 2 is cut to 720 / 480
    // = 1.5.
    return std::min(std::round(scale * 10000) / 10000, ShorterSide() / UICanvasScalerHelper::MIN_UNITS);
}

} // namespace

float UICanvasScalerHelper::GetMinimumScrollThreshold() { return Config::dragThreshold.FloatValue() * calculatedUIScale; }

const std::vector<ScreenLimitData>& UICanvasScalerHelper::GetScreenLimitData() { return ScaleData().screenLimits; }

int UICanvasScalerHelper::GetIndexForLimit(float size)
{
    // Searches from the end, so the limits have to ascend. With limits 0, 5 and 8, a size of 6
    // gives index 1; a negative size gives −1, and with it a multiplier of 1.
    int index = int(GetScreenLimitData().size()) - 1;
    while (index >= 0 && (size < 0 || GetScreenLimitData()[size_t(index)].limit > size)) --index;
    return index;
}

float UICanvasScalerHelper::GetScreenLimitMultiplier(float size)
{
    const int index = GetIndexForLimit(size);
    return index < 0 ? 1 : GetScreenLimitData()[size_t(index)].scaleMultiplier;
}

bool UICanvasScalerHelper::DoStepsDiffer()
{
    const std::vector<ScreenLimitData>& steps = GetScreenLimitData();
    return !steps.empty() && ScaleForLimit(steps.front().limit) != ScaleForLimit(steps.back().limit);
}

void UICanvasScalerHelper::CalculateUIScale()
{
    const float inches = ShorterSide() / ScalingUtils::GetDPI(), chosen = SettingsUtils::ScaleLimit.Get();
    // A negative choice means that the window decides.
    const float limit = chosen >= 0 ? chosen : inches;
    isBigScreen = GetIndexForLimit(limit) > 0;
    uiScale = ScaleForLimit(limit);
    // Kept apart from uiScale, so that the drag threshold does not change with the player's
    // choice.
    calculatedUIScale = ScaleForLimit(inches);
    if (Pointing* const pointing = Pointing::Current())
        pointing->dragThreshold = int(std::nearbyint(GetMinimumScrollThreshold()));

    Canvas& canvas = *Ref(object.Get<Canvas>());
    // Compared before the canvas takes the new scale. The event is raised after the followers have
    // theirs, so listeners find them all alike.
    const bool isNew = canvas.scale != uiScale;
    canvas.SetScale(uiScale);
    for (const Ref<Canvas>& follower : followers)
        if (follower) follower->SetScale(uiScale);
    if (isNew) SystemEvents::OnScreenSizeChanged.Raise(Window::Size());
    isDirty = false;
}

void SetGlobalUIScale(float multiplier)
{
    ScaleData().globalUIScaleMultiplier = multiplier;
    if (UIManager::Exists()) UIManager::Instance->GetCanvasScalerHelper().SetDirty();
}

void UICanvasScalerHelper::OnEnabled()
{
    heard.push_back(Window::OnResized.Add(*this, [this] { SetDirty(); })); // also of the safe area
    heard.push_back(SettingsUtils::OnStored.Add(*this, [this](const std::string& key) {
        if (key == SettingsUtils::ScaleLimit.key) SetDirty();
    }));
    CalculateUIScale();
}

void UICanvasScalerHelper::Update()
{
    if (isDirty) CalculateUIScale();
}
