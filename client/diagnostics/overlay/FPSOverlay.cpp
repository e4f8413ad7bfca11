/*
 * Measures the true time between two frames and shows it next to the stage's own step, more of it
 * the higher showFps is. Update runs in each frame and has to draw anew, as the overlay keeps
 * nothing. Sums are gathered over 30 frames for the numbers, while two rings of samples feed the
 * graph and the bars. CmdShowFPS only switches the component and, if need be, the default of the
 * variable.
 */
#include "client/diagnostics/overlay/FPSOverlay.h"

#include "client/diagnostics/overlay/DebugOverlay.h"
#include "stage/core/Frame.h"

void FPSOverlay::CmdShowFPS(std::span<const std::string> arguments)
{
    // Shown means both that the component runs and that the variable is above 0, so if either is
    // missing this switches on.
    if (arguments.empty()) SetEnabled(!(Component::IsEnabled() && IsEnabled()));
    for (const std::string& argument : arguments) {
        const bool isOff = argument == "0" || argument == "false";
        if (isOff || argument == "1" || argument == "true") SetEnabled(!isOff);
        if (isOff) break;
    }
    if (Component::IsEnabled() && !IsEnabled()) Config::defaults[Config::showFPS.name] = "1"; // or one would see nothing
}

void FPSOverlay::Update()
{
    const Stopwatch::time_point now = Stopwatch::now();
    // Stands before the return below, so that lastFrame moves on while nothing is shown; otherwise
    // the first frame after switching on would count the whole pause.
    const float frametime = std::chrono::duration<float, std::milli>(now - std::exchange(lastFrame, now)).count();
    const int level = Config::showFPS.IntValue();
    if (level <= 0) return;

    const float step = Frame::Step(), x = static_cast<float>(DebugOverlay::Width() - 10);
    const int64_t frame = Frame::Number();
    // A stage that stands still has a step of 0, which must not be divided by.
    if (step > 0) accumulatedFPS += 1 / step;
    accumulatedFrametime += frametime;
    if (frame % TEXT_AVERAGE_FRAMES == 0) {
        currentFPS = std::exchange(accumulatedFPS, 0) / TEXT_AVERAGE_FRAMES;
        currentFrametime = std::exchange(accumulatedFrametime, 0) / TEXT_AVERAGE_FRAMES;
    }
    constexpr Color YELLOW{1, 235 / 255.0f, 4 / 255.0f}, RED{1, 0, 0}, GREEN{0, 1, 0}, SHADE{0, 0, 0, 0.3f};
    constexpr float WIDTH = 10, HEIGHT = 2;
    // Frame 130 goes to place 2 and replaces what frame 2 left there.
    const size_t place = static_cast<size_t>(frame) % BUFFER_SIZE;
    DebugOverlay::DrawText(x, 0, YELLOW, "FPS {0}", static_cast<int>(currentFPS));
    if (level >= 2) DebugOverlay::DrawText(x, 1, "{0}ms", static_cast<int>(currentFrametime));
    if (level >= 3) {
        // With 20 ms measured and a step of 0.016 this is 4, which goes to the green ring, and red
        // gets 0.
        const float difference = frametime - step * 1000;
        data[0][place] = std::max(0.0f, -difference);
        data[1][place] = std::max(0.0f, difference);
        DebugOverlay::DrawRect(x, 2, WIDTH, HEIGHT, SHADE);
        const DebugOverlay::Samples both[] = {data[0], data[1]};
        const Color colors[] = {RED, GREEN};
        DebugOverlay::DrawGraph(x, 2, WIDTH, HEIGHT, both, frame, colors, -1);
    }
    if (level >= 4) {
        frametimeHistory[place] = frametime;
        DebugOverlay::DrawRect(x, 4, WIDTH, HEIGHT, SHADE);
        DebugOverlay::DrawHistogram(x, 4, WIDTH, HEIGHT, frametimeHistory, frame, RED,
                                    *std::ranges::max_element(frametimeHistory));
    }
}
