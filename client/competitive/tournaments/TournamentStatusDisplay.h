#pragma once

#include "base/DateTime.h"
#include "client/ui/screens/UIBasicComponent.h"
#include "stage/canvas/Image.h"
#include "stage/canvas/text/Label.h"

/// The strip that says how things stand, with a clock in its sentence where there is something to wait for.
class TournamentStatusDisplay final : public Kind<TournamentStatusDisplay> {
public:
    static constexpr float TIMER_UPDATE_INTERVAL = 1;

    Ref<Image> background;
    Ref<Label> label;
    FIELDS_OF(TournamentStatusDisplay, background, label)

    /// With a target the text is a format, whose {0} is the time until then or since. The callback runs once, when none is left.
    void SetLabel(std::string text, std::optional<DateTime> timerTarget = {}, std::function<void()> timerRanOutCallback = {},
                  bool isCountdown = true);
    void SetColor(Color color) { background->SetTint(color); }
    /// "3 days", or within a day "04:09".
    static std::string GetTimeFormat(TimeSpan span);

    void Update() override;

private:
    TimeSpan Span() const;

    std::string text;
    std::optional<DateTime> currentTimerTarget;
    bool isCountdown = true;
    float timerValue = 0;
    std::function<void()> timerRanOutCallback;
};
