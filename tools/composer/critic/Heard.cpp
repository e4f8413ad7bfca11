/*
 * Looks in a recording of the game for the effects that its list of cues says were started.
 * CheckRecording picks the cues that can be judged, those loud enough and with no other effect
 * around them, and Find slides the beginning of the clip along the recording near the expected
 * time. How late, how alike and on which side it was found decides on the fault.
 */
#include "tools/composer/critic/Heard.h"

#include "base/Format.h"
#include "stage/system/Files.h"

#include <algorithm>
#include <cmath>
#include <numeric>
#include <sstream>

namespace Composer {
namespace {

constexpr double SOUGHT = 0.15;  // seconds from the beginning of an effect
constexpr double ON_TIME = 0.03; // by so much an effect may be late

// Late is in seconds and negative for what comes early.
struct Finding {
    double late = 0, likeness = 0;
    double side = 0; // decibels by which it is louder on the right
};

Finding Find(const Samples& recording, Track effect, double time)
{
    constexpr double AROUND = 0.08;
    effect.resize(Frames(SOUGHT));
    // The tiny start value keeps silence from causing a division by zero below.
    const auto product = [&](const float* a, const float* b) { return std::transform_reduce(a, a + effect.size(), b, 1e-12f); };
    const double own = product(effect.data(), effect.data());
    Finding best, onTime;
    for (size_t at = Frames(std::max(time - AROUND, 0.0)); at < Frames(time + AROUND) && at + effect.size() < recording[0].size();
         at += 2) {
        const float *const left = &recording[0][at], *const right = &recording[1][at];
        const double inLeft = product(effect.data(), left), inRight = product(effect.data(), right);
        // An effect alone in the middle gives 1, and one on a single side 0.71, as the other side
        // adds nothing. Loudness cancels out.
        const double likeness = (inLeft + inRight) / std::sqrt(2 * own * (product(left, left) + product(right, right)));
        const Finding here{Seconds(at) - time, likeness, DecibelsOf(inRight) - DecibelsOf(inLeft)};
        if (here.likeness > best.likeness) best = here;
        // The best place on time is kept apart from the best of all: with 0.75 on time and 0.80 at
        // 60 ms, the one on time is taken, since 0.75 is above 0.72.
        if (std::abs(here.late) <= ON_TIME && here.likeness > onTime.likeness) onTime = here;
    }
    // Where an effect strikes the same note again, it is about as alike a little later.
    return onTime.likeness > 0.9 * best.likeness ? onTime : best;
}

} // namespace

std::vector<Cue> ReadCues(const std::filesystem::path& file)
{
    std::istringstream lines(ReadFile(file));
    std::vector<Cue> cues;
    for (Cue cue; lines >> cue.time >> cue.name >> cue.volume >> cue.pitch >> cue.pan;) cues.push_back(cue);
    // Text that does not fit stops the loop before the end of the file. The number is right as
    // long as each cue has a line to itself.
    if (!lines.eof()) throw std::runtime_error(Format("{0}:{1}: this is no cue", file.string(), cues.size() + 1));
    return cues;
}

Faults CheckRecording(const Samples& recording, const std::vector<Cue>& cues, const std::filesystem::path& sounds,
                      std::ostream& rows)
{
    constexpr double FULL_VOLUME = 0.79; // less what steps and blows vary by
    if (recording.size() != 2) return {"the recording has no left and right"};
    Faults faults;
    if (Peak(recording) > -0.01) faults.push_back("the recording reaches full scale");
    std::vector<Cue> effects;
    std::ranges::copy_if(cues, std::back_inserter(effects), [](const Cue& cue) { return cue.name.starts_with("effects/"); });
    std::map<std::string, Track> clips;
    double busyUntil = 0;
    int sought = 0;
    for (size_t i = 0; i < effects.size(); ++i) {
        const Cue& cue = effects[i];
        Track& clip = clips[cue.name];
        if (clip.empty()) clip = ReadSound(sounds / (cue.name + ".ogg"))[0];
        const double next = i + 1 < effects.size() ? effects[i + 1].time : Seconds(recording[0].size());
        // Cues have to be in order of time, because only the next one is looked at.
        const bool isAlone = cue.time >= busyUntil && next > cue.time + SOUGHT;
        // Comes after the test, or each effect would be in its own way. Cues that are skipped
        // count as well, and a clip of 1 s at pitch 2 is busy for 0.5 s.
        busyUntil = std::max(busyUntil, cue.time + Seconds(clip.size()) / cue.pitch);
        if (!isAlone || cue.volume < FULL_VOLUME) continue;
        ++sought;
        const Finding found = Find(recording, Resampled(clip, cue.pitch), cue.time);
        const std::string what = Format("{0} at {1:F2} s", cue.name, cue.time);
        rows << Format("{0,-36} {1,4:F0} ms late, {2:F2} alike, {3,5:F1} dB to the right\n", what, found.late * 1000,
                       found.likeness, found.side);
        // Other sound in the recording lowers the likeness, so a good deal less than 1 is
        // accepted.
        if (found.likeness < 0.4)
            faults.push_back(what + ": it is not heard");
        else if (std::abs(found.late) > ON_TIME)
            faults.push_back(what + ": it is not on time");
        else if (std::abs(cue.pan) > 0.15 && found.side * cue.pan <= 0)
            faults.push_back(what + ": it is on the wrong side");
    }
    // A recording in which nothing could be judged must not pass as good.
    if (sought == 0) faults.push_back("no effect began alone");
    return faults;
}

} // namespace Composer
