#pragma once

#include "base/Clock.h"

#include <functional>

/// Runs something 30 times a second, however quick the frames are: none, one or several times in an Update.
class LogicTimer {
public:
    static constexpr float FRAMES_PER_SECOND = 30;
    static constexpr float FIXED_DELTA = 1 / FRAMES_PER_SECOND;

    explicit LogicTimer(std::function<void()> action) : action(std::move(action)) {}

    void Start()
    {
        accumulator = 0;
        lastTime = Clock::Seconds();
        isRunning = true;
    }
    void Stop()
    {
        Gather();
        isRunning = false;
    }
    void Update()
    {
        Gather();
        for (; accumulator >= static_cast<double>(FIXED_DELTA); accumulator -= static_cast<double>(FIXED_DELTA)) action();
    }
    /// How far it is from the last step to the next one, from 0 to 1.
    float LerpAlpha() const { return static_cast<float>(accumulator / static_cast<double>(FIXED_DELTA)); }

private:
    void Gather()
    {
        const double now = Clock::Seconds();
        if (isRunning) accumulator += now - lastTime;
        lastTime = now;
    }

    std::function<void()> action;
    double accumulator = 0; // seconds that no step has used yet
    double lastTime = 0;
    bool isRunning = false;
};
