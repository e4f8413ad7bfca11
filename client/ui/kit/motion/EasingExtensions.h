#pragma once

#include "stage/motion/Ease.h"

#include <optional>

/// The curves of animations that are asked for their state instead of running by themselves.
namespace EasingExtensions {

/// The parameter is how far the Back curves swing beyond their ends.
inline float EasedValue(float share, Easing easing, std::optional<float> parameter = {})
{
    return Eased(easing, share, parameter.value_or(OVERSHOOT));
}

} // namespace EasingExtensions
