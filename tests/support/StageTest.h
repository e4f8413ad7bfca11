#pragma once

#include "base/Clock.h"
#include "stage/core/Stage.h"
#include "tests/support/JournalRecorder.h"

/// A stage for one test: empty, on a frozen clock, without a window. Run turns the clock and plays the frames.
class StageTest : public testing::Test {
protected:
    StageTest()
    {
        Clock::Freeze(DateTime({2026, 1, 1, 12, 0, 0}));
        Stage::RunFrame(); // the first one ever has no time to show
    }
    ~StageTest() override { Stage::Clear(); }

    void Run(double seconds = 0, int rate = 60)
    {
        const int frames = std::max(1, static_cast<int>(std::lround(seconds * rate)));
        for (int i = 0; i < frames; ++i) {
            Clock::Advance(TimeSpan::FromSeconds(seconds / frames));
            Stage::RunFrame();
        }
    }

    JournalRecorder journal;
};
