#pragma once

#include "stage/core/Geometry.h"

#include <optional>
#include <string>
#include <vector>

/// What every program with a stage can be told when it is started:
///
///     --offscreen         draws without a window, also on machines without a display
///     --size 1280x720     of the window or picture, in pixels
///     --safe 44,0,44,34   as if so many pixels on the left, below, on the right and above were behind a frame or a notch
///     --step 1/60         the clock stands still but for one step a frame: two runs are the same
///     --frames N          the last frame is the Nth
///     --shot FILE.png     writes the last frame into a file; alone it means --step 1/60 --frames 90
///     --script FILE       plays instead of a person (stage/input/Script.h)
///     --listen FILE.wav   writes what would be heard into a file
struct Options {
    bool isOffscreen = false;
    int width = 1280;
    int height = 720;
    bool hasSize = false; // else a small screen may make the window smaller
    Edges unsafe;
    std::optional<double> step;
    std::optional<int64_t> frames;
    std::string shot, script, listen;
    /// What the program itself has to understand.
    std::vector<std::string> rest;

    /// Throws std::invalid_argument with a line for the person who typed it.
    static Options Parse(const std::vector<std::string>& arguments);
};
