#pragma once

#include "base/Task.h"
#include "stage/core/Frame.h"

/// What tasks of the stage can wait for, besides tweens, other tasks and real time:
///
///     co_await NextFrame();     // goes on after the Updates of the next frame
///     co_await Delay(0.5f);     // half a second by the time of the stage, at least one frame
///     co_await EndOfFrame();    // everything is laid out and about to be drawn
class FrameWait {
public:
    bool await_ready() const { return false; }
    template<class P> void await_suspend(std::coroutine_handle<P> waiting) const
    {
        (isForEnd ? endings : sleepers).push_back({Alarm(waiting), Frame::Number(), time});
    }
    void await_resume() const {}

private:
    friend FrameWait NextFrame();
    friend FrameWait Delay(float seconds);
    friend FrameWait EndOfFrame();
    friend class Stage;

    struct Sleeper {
        Alarm alarm;
        int64_t frame; // in which it fell asleep
        double time;   // until when it sleeps
        bool isAwake = false;
    };

    FrameWait(double time, bool isForEnd) : time(time), isForEnd(isForEnd) {}
    /// Those whose time has come go on, in the order in which they came. False when there was nobody.
    static bool Wake(std::vector<Sleeper>& list, int64_t before);

    static inline std::vector<Sleeper> sleepers, endings;

    double time;
    bool isForEnd;
};

inline FrameWait NextFrame() { return {0, false}; }
inline FrameWait Delay(float seconds) { return {Frame::Time() + static_cast<double>(seconds), false}; }
inline FrameWait EndOfFrame() { return {0, true}; }
