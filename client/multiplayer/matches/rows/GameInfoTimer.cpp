/*
 * Writes an amount of time over its unit and renews it about three times a second. The mode
 * decides where the amount comes from: the countdown asks the manager of remote games about
 * gameId, counting up takes the span since startTime, and None leaves the labels alone. The two
 * refresh methods and SetIconVisible switch between these.
 */
#include "client/multiplayer/matches/rows/GameInfoTimer.h"

#include "base/Clock.h"
#include "client/core/GameManager.h"
#include "client/online/lists/RemoteGameDataManager.h"
#include "client/ui/kit/ColorConstants.h"
#include "client/ui/text/Localization.h"
#include "client/ui/text/LocalizationUtils.h"
#include "stage/canvas/Image.h"
#include "stage/canvas/text/Label.h"
#include "stage/core/Frame.h"

void GameInfoTimer::RefreshCountDown(std::optional<DateTime> start, TimeSpan limit)
{
    mode = Mode::CountDown;
    startTime = start;
    timeLimit = limit;
    SetIconVisible(false);
    start ? UpdateTimer() : SetTimedOut();
}

void GameInfoTimer::RefreshCountUp(std::optional<DateTime> start)
{
    mode = Mode::CountUp;
    startTime = start;
    SetIconVisible(false);
    bg->SetTint(Color::Named("Stitch"));
    UpdateTimer();
}

void GameInfoTimer::SetIconVisible(bool isVisible)
{
    icon->object.SetActive(isVisible);
    timeLabel->object.SetActive(!isVisible);
    subLabel->object.SetActive(!isVisible);
    // Hiding the sign leaves the mode to the caller. Showing it sets None, so that Update no
    // longer writes to the hidden labels.
    if (!isVisible) return;
    mode = Mode::None;
    bg->SetTint(Color::Named("Stitch"));
}

void GameInfoTimer::Update()
{
    constexpr float PACE = 0.33f;
    timeSinceTimerUpdate += Frame::UnscaledStep();
    if (timeSinceTimerUpdate <= PACE) return;
    timeSinceTimerUpdate = 0;
    UpdateTimer();
}

void GameInfoTimer::UpdateTimer()
{
    if (mode == Mode::CountDown) UpdateCountDown(GameManager::GetRemoteGameDataManager().GetGameTimeLeftForCurrentPlayer(gameId));
    // Measured by the server's clock, so a wrong clock on the device does not shift it. Without a
    // start it shows a span of zero.
    if (mode == Mode::CountUp) UpdateTimeText(startTime ? Clock::ServerNow() - *startTime : TimeSpan());
}

void GameInfoTimer::UpdateCountDown(std::optional<TimeSpan> left)
{
    // With no answer both labels are blank, and the ring keeps its colour.
    if (!left) {
        timeLabel->SetText({});
        return subLabel->SetText({});
    }
    if (*left <= TimeSpan()) return SetTimedOut();
    // With a limit of 24 hours, 13 hours left are green, exactly 12 still are, and 11 are yellow.
    bg->SetTint(left->TotalSeconds() < timeLimit.TotalSeconds() / 2 ? ColorConstants::yellow : ColorConstants::green);
    UpdateTimeText(*left);
}

void GameInfoTimer::UpdateTimeText(TimeSpan span)
{
    std::string unit;
    timeLabel->SetText(LocalizationUtils::GetTimeString(span, unit));
    subLabel->SetText(std::move(unit));
}

void GameInfoTimer::SetTimedOut()
{
    timeLabel->SetText("!");
    subLabel->SetText(Localization::Get("gameitem.timeup"));
    bg->SetTint(ColorConstants::red);
}
