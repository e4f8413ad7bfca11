#pragma once

#include "client/ui/kit/motion/EasingExtensions.h"
#include "stage/core/Frame.h"

/// Remembers when a change began and tells how far it is. Whoever shows it asks in each frame and drops it when it is completed:
///
///     growing = PollAnimation(0.2f, object.scale.x, 1.1f);                             // the pointer is over it
///     if (growing) object.SetScale(Mix(growing->startValue, growing->targetValue, growing->GetEasedProgress()));
///     if (growing && growing->IsCompleted()) growing.reset();
template<class T> class PollAnimation {
public:
    double startTime = Frame::Time();
    float duration;
    Easing easing;
    std::optional<float> easingParameter;
    T startValue{}, targetValue{}; // for who shows it

    explicit PollAnimation(float duration, Easing easing = Easing::Linear, std::optional<float> easingParameter = {})
        : duration(duration), easing(easing), easingParameter(easingParameter)
    {}
    PollAnimation(float duration, T startValue, T targetValue, Easing easing = Easing::Linear,
                  std::optional<float> easingParameter = {})
        : duration(duration), easing(easing), easingParameter(easingParameter), startValue(startValue), targetValue(targetValue)
    {}

    /// From 0 to 1. One without duration is over at once.
    float GetProgress() const
    {
        const auto passed = static_cast<float>(Frame::Time() - startTime);
        return passed < duration ? std::max(passed / duration, 0.0f) : 1;
    }
    float GetEasedProgress() const { return EasingExtensions::EasedValue(GetProgress(), easing, easingParameter); }
    bool IsCompleted() const { return GetProgress() > 1 - 1e-6f; }
};
