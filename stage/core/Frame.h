#pragma once

#include <cstdint>

/// The time of the stage. It stands still within a frame, can run faster, slower or not at all, and is what tweens, delays and
/// Update go by. Real time is the Clock's.
class Frame {
public:
    static int64_t Number() { return number; }
    /// Seconds, as the speed has stretched them: since the start, and since the last frame.
    static double Time() { return time; }
    static float Step() { return step; }
    static double UnscaledTime() { return unscaledTime; }
    static float UnscaledStep() { return unscaledStep; }

    /// Times as close as this are the same: steps never add up exactly.
    static constexpr float SAME = 1e-4f;

    static float Speed() { return speed; }
    /// 0 stops everything that goes by it; it never runs backwards.
    static void SetSpeed(float to) { speed = to > 0 ? to : 0; }
    /// After a long break (a loading scene, a closed lid) the stage goes on with a step no longer than this.
    static float LongestStep() { return longestStep; }
    static void SetLongestStep(float to) { longestStep = to > 0 ? to : 0; }

private:
    friend class Stage;
    static void Begin();

    static inline int64_t number = 0;
    static inline double time = 0, unscaledTime = 0, lastClock = -1;
    static inline float step = 0, unscaledStep = 0, speed = 1, longestStep = 1.0f / 3;
};
