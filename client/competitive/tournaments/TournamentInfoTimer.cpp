/*
 * Each frame writes the time left until startTime and tints the ring by it, while SetIconVisible
 * swaps the two labels for the icon.
 */
#include "client/competitive/tournaments/TournamentInfoTimer.h"

#include "base/Clock.h"
#include "client/ui/kit/ColorConstants.h"
#include "client/ui/text/LocalizationUtils.h"

void TournamentInfoTimer::SetIconVisible(bool isVisible)
{
    icon->object.SetActive(isVisible);
    timeLabel->object.SetActive(!isVisible);
    subLabel->object.SetActive(!isVisible);
}

void TournamentInfoTimer::Update()
{
    // Held at zero, so a start that has passed never shows a negative time and isUp stays true.
    const TimeSpan left = std::max(startTime - Clock::ServerNow(), TimeSpan());
    std::string unit;
    timeLabel->SetText(LocalizationUtils::GetTimeString(left, unit));
    subLabel->SetText(std::move(unit));
    const bool isUp = left == TimeSpan();
    bg->SetTint(isUp ? ColorConstants::blue : left.TotalHours() < 1 ? ColorConstants::yellow : ColorConstants::green);
    if (isUp && OnCountdownEnded) OnCountdownEnded();
}
