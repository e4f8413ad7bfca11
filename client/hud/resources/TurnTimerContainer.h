#pragma once

#include "base/DateTime.h"
#include "client/hud/resources/ResourceContainers.h"
#include "client/ui/kit/motion/PollAnimation.h"

class UIRoundButton;

/// The time that is left for a turn of a live match, and how often the player has let it run out. In the last seconds the upper
/// edge of the screen pulses red.
class TurnTimerContainer final : public Kind<TurnTimerContainer, ResourceContainerBase> {
public:
    static constexpr double WARNING_THRESHOLD = 6.2; // seconds
    static constexpr int32_t ALLOWED_STRIKES = 3;

    std::vector<Ref<Graphic>> images; // that pulse
    Ref<UIRoundButton> button;        // shows the strikes
    FIELDS_OF_DERIVED(TurnTimerContainer, ResourceContainerBase, images, button)

    /// "2 days", "1:02" for an hour and two minutes, "59:05". Exactly one hour, and one day, read "0:00".
    static std::string FormatTimeSpanToString(TimeSpan span);

    /// None reads as no time at all, but does not alarm.
    void SetTimeLeft(std::optional<TimeSpan> time);
    int32_t Strikes() const { return strikes; }
    void SetStrikes(int32_t strikes);
    void TriggerTimerExplanationPopup();

    void OnCreated() override;
    void OnDisabled() override { EndPulse(); }
    void Update() override;

private:
    void UpdateTimer();
    void UpdateAlert();
    void EndPulse();
    void UpdateHeaderColors(float alpha);

    std::optional<TimeSpan> timeLeft;
    int32_t strikes = -1;
    bool isLowOnTime = false;
    bool showAlert = false; // the pulse rises
    std::vector<Color> originalColors;
    std::optional<PollAnimation<float>> pulseAnimation;
};
