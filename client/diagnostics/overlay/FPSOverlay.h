#pragma once

#include "client/core/settings/Config.h"
#include "stage/core/Kind.h"

#include <array>
#include <chrono>
#include <span>

/// Frames in a second in the upper right corner, by the variable showFps: 2 adds how long a frame takes, 3 how far that is from what
/// the stage believes (red: it counts too much, green: too little), 4 the last frames as bars.
class FPSOverlay final : public Kind<FPSOverlay> {
public:
    static constexpr size_t BUFFER_SIZE = 128;
    static constexpr int TEXT_AVERAGE_FRAMES = 30;

    static bool IsEnabled() { return Config::showFPS.IntValue() > 0; }
    /// Without a word it changes; with some it goes through them until one says no.
    void CmdShowFPS(std::span<const std::string> arguments);

    void Update() override;

private:
    using Stopwatch = std::chrono::steady_clock; // the machine's own time, however the stage's goes

    Stopwatch::time_point lastFrame = Stopwatch::now();
    std::array<std::array<float, BUFFER_SIZE>, 2> data{};
    std::array<float, BUFFER_SIZE> frametimeHistory{};
    float accumulatedFPS = 0, accumulatedFrametime = 0, currentFPS = 0, currentFrametime = 0;
};
