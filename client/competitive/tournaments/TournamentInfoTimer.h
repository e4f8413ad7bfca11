#pragma once

#include "base/DateTime.h"
#include "client/ui/screens/UIBasicComponent.h"
#include "stage/canvas/Image.h"
#include "stage/canvas/text/Label.h"

/// A ring that counts down to a start: green, yellow in the last hour, blue when the time has come.
class TournamentInfoTimer final : public Kind<TournamentInfoTimer, UIBasicComponent> {
public:
    Ref<Image> bg, icon;
    Ref<Label> timeLabel, subLabel;
    FIELDS_OF(TournamentInfoTimer, bg, icon, timeLabel, subLabel)

    std::function<void()> OnCountdownEnded; // in every frame from then on

    void SetStartTime(DateTime time) { startTime = time; }
    /// In the place of the time.
    void SetIconVisible(bool isVisible);

    void Update() override;

private:
    DateTime startTime;
};
