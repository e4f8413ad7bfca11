#pragma once

#include "base/DateTime.h"
#include "base/Guid.h"
#include "client/ui/screens/UIBasicComponent.h"

class Image;
class Label;

/// The clock beside a row: an amount over its unit, in a ring. It counts down the time of whoever has the move, green, then yellow
/// below the half, then red; or it counts up from a moment; or it shows only a sign. Its template is matches/rows/Clock.
class GameInfoTimer final : public Kind<GameInfoTimer, UIBasicComponent> {
public:
    NESTED_ENUMERATION(Mode, int32_t, None = 0, CountDown = 1, CountUp = 2);

    Ref<Image> bg; // the ring
    Ref<Label> timeLabel, subLabel;
    Ref<Image> icon;
    FIELDS_OF(GameInfoTimer, bg, timeLabel, subLabel, icon)

    /// The list of online matches knows how much time is left in it.
    void SetGameId(const Guid& id) { gameId = id; }
    /// Without a start, the time is up.
    void RefreshCountDown(std::optional<DateTime> start, TimeSpan limit);
    void RefreshCountUp(std::optional<DateTime> start);
    /// In the place of the time.
    void SetIconVisible(bool isVisible);

    void Update() override;

private:
    void UpdateTimer();
    void UpdateCountDown(std::optional<TimeSpan> left);
    void UpdateTimeText(TimeSpan span);
    void SetTimedOut();

    Mode mode = Mode::None;
    Guid gameId;
    TimeSpan timeLimit;
    std::optional<DateTime> startTime;
    float timeSinceTimerUpdate = 0;
};
