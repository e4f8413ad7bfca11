/*
 * Shows a sentence whose time part is refreshed about once a second, counting towards a target or
 * away from it. SetLabel stores the sentence, the target and the callback; Update then rewrites
 * the label and runs the callback when Span reaches zero.
 */
#include "client/competitive/tournaments/TournamentStatusDisplay.h"

#include "base/Clock.h"
#include "base/Format.h"
#include "client/ui/text/LocalizationUtils.h"
#include "stage/core/Frame.h"

void TournamentStatusDisplay::SetLabel(std::string to, std::optional<DateTime> timerTarget, std::function<void()> callback,
                                       bool countsDown)
{
    text = std::move(to);
    currentTimerTarget = timerTarget;
    // Without a target there is nothing to run out, so the callback is not kept.
    timerRanOutCallback = timerTarget ? std::move(callback) : nullptr;
    isCountdown = countsDown;
    label->SetText(timerTarget ? Format(text, GetTimeFormat(Span())) : text);
}

std::string TournamentStatusDisplay::GetTimeFormat(TimeSpan span)
{
    return span.TotalDays() > 1 ? LocalizationUtils::GetTimeString(span) : LocalizationUtils::GetShortTimeString(span);
}

TimeSpan TournamentStatusDisplay::Span() const
{
    const TimeSpan ahead = *currentTimerTarget - Clock::ServerNow();
    // Never negative: a countdown whose target passed 5 seconds ago gives zero, not −5.
    return std::max(isCountdown ? ahead : -ahead, TimeSpan());
}

void TournamentStatusDisplay::Update()
{
    if (!currentTimerTarget || (timerValue += Frame::UnscaledStep()) < TIMER_UPDATE_INTERVAL) return;
    timerValue = 0;
    // A copy is called, because the callback may use SetLabel, which replaces the member while it
    // runs.
    if (const std::function<void()> callback = timerRanOutCallback; callback && Span() == TimeSpan()) {
        callback(); // may set another label, whose own callback is dropped too: a time that is up must not ask again and again
        timerRanOutCallback = nullptr;
    }
    // Asked again, since the callback may have set a label without a target.
    if (currentTimerTarget) label->SetText(Format(text, GetTimeFormat(Span())));
}
