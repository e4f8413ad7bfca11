/*
 * Measures, mixes, loops, reads and writes sound held as one vector of floats per channel. Levels
 * are worked out in decibels and applied as factors through GainOf. Samples may go beyond 1 while
 * they are mixed, as nothing here clips them; callers lower the peak before they write. The meter
 * and the file library want the channels interleaved, so Interleaved stands between them and the
 * tracks. WriteLoop ties reading and writing together: it judges each packed file by reading it
 * back.
 */
#include "tools/composer/band/Samples.h"

#include "base/Format.h"

#include <ebur128.h>
#include <sndfile.h>

#include <algorithm>
#include <cmath>
#include <memory>

namespace Composer {
namespace {

using SoundFile = std::unique_ptr<SNDFILE, decltype(&sf_close)>;

// Owns the state of the meter; a copy would destroy it a second time.
struct Meter {
    Meter(size_t channels, int mode) : state(ebur128_init(channels, RATE, mode)) {}
    Meter(const Meter&) = delete;
    ~Meter() { ebur128_destroy(&state); }
    ebur128_state* state;
};

// The meter reports silence as minus infinity, from which no gain could be worked out.
double Audible(double loudness)
{
    if (!std::isfinite(loudness)) throw std::runtime_error("it is silent");
    return loudness;
}

} // namespace

float GainOf(double decibels) { return static_cast<float>(std::pow(10, decibels / 20)); }

// The floor of 1e-9 turns silence into -180 instead of minus infinity, so Peak does not throw for
// it.
double DecibelsOf(double gain) { return 20 * std::log10(std::max(gain, 1e-9)); }

double Peak(const Samples& samples)
{
    float peak = 0;
    for (const Track& track : samples)
        for (const float sample : track) peak = std::max(peak, std::abs(sample));
    return DecibelsOf(peak);
}

// The meter works in blocks of 0.4 seconds, so anything shorter counts as silent and throws.
// HighestLoudness copes with short sounds.
double Loudness(const Samples& samples)
{
    const Meter meter(samples.size(), EBUR128_MODE_I);
    ebur128_add_frames_float(meter.state, Interleaved(samples).data(), samples[0].size());
    double loudness = 0;
    ebur128_loudness_global(meter.state, &loudness);
    return Audible(loudness);
}

double HighestLoudness(const Samples& samples)
{
    // The window of 0.4 seconds is read every 25 ms, so its loudest place is missed by little. A
    // sound that fills half the window comes out 3 decibels lower than a steady one.
    const size_t step = Frames(0.025) * samples.size();
    const Meter meter(samples.size(), EBUR128_MODE_M);
    Track all = Interleaved(samples);
    // Rounds up to whole steps with silence; otherwise the last call would read past the end.
    all.resize((all.size() / step + 1) * step);
    double highest = -HUGE_VAL;
    for (size_t at = 0; at < all.size(); at += step) {
        ebur128_add_frames_float(meter.state, &all[at], step / samples.size());
        double now = 0;
        ebur128_loudness_momentary(meter.state, &now);
        highest = std::max(highest, now);
    }
    return Audible(highest);
}

void Amplify(Samples& samples, double decibels)
{
    const float gain = GainOf(decibels);
    for (Track& track : samples)
        for (float& sample : track) sample *= gain;
}

// The two must be different tracks, since the first grows while the other is read. A gap before
// the start is filled with silence.
void Add(Track& to, const Track& added, size_t at, float gain)
{
    to.resize(std::max(to.size(), at + added.size()));
    for (size_t i = 0; i < added.size(); ++i) to[at + i] += added[i] * gain;
}

void Place(Samples& to, const Track& added, size_t at, float gain, float pan)
{
    // Pan -1 gives the angle 0, all left; 0 gives an eighth of a turn and 0.71 on both sides; 1 is
    // all right. The power stays the same throughout.
    const float angle = (pan + 1) * TURN / 8;
    Add(to[0], added, at, gain * std::cos(angle));
    Add(to[1], added, at, gain * std::sin(angle));
}

void FadeOut(Track& track, size_t frames)
{
    // Counts from the end: the last sample becomes 0, and the factor nears 1 towards the start of
    // the fade.
    for (size_t i = 0; i < std::min(frames, track.size()); ++i)
        track[track.size() - 1 - i] *= 0.5f - 0.5f * std::cos(TURN / 2 * i / frames);
}

void Fold(Samples& samples, size_t length)
{
    for (Track& track : samples) {
        // The remainder lets a tail go round more than once: with length 100, sample 230 is added
        // to 30. The length must be above 0.
        for (size_t i = length; i < track.size(); ++i) track[i % length] += track[i];
        track.resize(length);
    }
}

double BendAtSeam(const Samples& loop)
{
    float sharpest = 0;
    for (const Track& track : loop) {
        const size_t end = track.size();
        // How far a sample departs from the straight line through the two before it. At end and
        // end + 1 these three samples lie across the seam. The track must be longer than the 10 ms
        // looked at.
        const auto bend = [&](size_t at) { return std::abs(track[at % end] - 2 * track[(at - 1) % end] + track[at - 2]); };
        // Keeps the division below from meeting 0 after a silent end.
        float before = 1e-6f;
        for (size_t at = end - Frames(0.01); at < end; ++at) before = std::max(before, bend(at));
        sharpest = std::max({sharpest, bend(end) / before, bend(end + 1) / before});
    }
    return sharpest;
}

Track Resampled(const Track& track, double pitch)
{
    Track played;
    // Steps through the track at the given pace and blends neighbours: pitch 2 halves the length,
    // 0.5 doubles it. The pitch must be above 0.
    for (double at = 0; at + 1 < track.size(); at += pitch) {
        const auto before = static_cast<size_t>(at);
        played.push_back(std::lerp(track[before], track[before + 1], static_cast<float>(at - before)));
    }
    return played;
}

// The first track sets the length, so none of the others may be shorter.
Track Interleaved(const Samples& samples)
{
    Track all(samples.size() * samples[0].size());
    for (size_t channel = 0; channel < samples.size(); ++channel)
        for (size_t i = 0; i < samples[0].size(); ++i) all[i * samples.size() + channel] = samples[channel][i];
    return all;
}

Samples ReadSound(const std::filesystem::path& file)
{
    SF_INFO info{};
    const SoundFile sound(sf_open(file.c_str(), SFM_READ, &info), &sf_close);
    // The length is what the file claims; above an hour it is taken as damage, before memory is
    // set aside for it.
    if (!sound || info.frames <= 0 || info.frames > 3600 * info.samplerate)
        throw std::runtime_error(Format("{0} is missing or damaged", file.string()));
    Track all(info.frames * info.channels);
    if (sf_readf_float(sound.get(), all.data(), info.frames) != info.frames)
        throw std::runtime_error(Format("{0} breaks off", file.string()));
    Samples samples(info.channels, Track(info.frames));
    for (int channel = 0; Track & track : samples) {
        for (size_t i = 0; i < track.size(); ++i) track[i] = all[i * info.channels + channel];
        // A file at 22050 is stepped through at 0.5, which doubles its frames and keeps its pitch
        // at our rate.
        if (info.samplerate != RATE) track = Resampled(track, static_cast<double>(info.samplerate) / RATE);
        ++channel;
    }
    return samples;
}

void WriteVorbis(const std::filesystem::path& file, const Samples& samples)
{
    constexpr sf_count_t PIECE = 4096; // the encoder keeps what it is given on the stack
    std::filesystem::create_directories(file.parent_path());
    // Written under another name and renamed when complete, so a failure leaves the earlier file
    // as it was.
    const std::string unfinished = file.string() + ".part";
    SF_INFO info{.samplerate = RATE, .channels = static_cast<int>(samples.size()), .format = SF_FORMAT_OGG | SF_FORMAT_VORBIS};
    SoundFile sound(sf_open(unfinished.c_str(), SFM_WRITE, &info), &sf_close);
    double quality = 0.5;
    bool isWell = sound && sf_command(sound.get(), SFC_SET_VBR_ENCODING_QUALITY, &quality, sizeof quality);
    const Track all = Interleaved(samples);
    for (sf_count_t at = 0, frames = std::ssize(samples[0]); isWell && at < frames; at += PIECE)
        isWell = sf_writef_float(sound.get(), &all[at * info.channels], std::min(PIECE, frames - at)) > 0;
    // Closing writes out the rest, so its result counts as well. release hands over the file,
    // which would otherwise be closed twice.
    if (!isWell || sf_close(sound.release()) != 0) throw std::runtime_error("Cannot write " + file.string());
    std::filesystem::rename(unfinished, file);
}

void WriteLoop(const std::filesystem::path& file, Samples loop)
{
    constexpr int TRIES = 40;
    for (int i = 0; i < TRIES; ++i) {
        const size_t moved = Frames(i == 0 ? 0.02 : 0.003); // at once clear of the first beat
        // Brings the end to the front, so the loop starts a little earlier in the music and sounds
        // the same going round. The moves add up, to at most 20 + 39 * 3 = 137 ms.
        for (Track& track : loop) std::rotate(track.begin(), track.end() - moved, track.end());
        WriteVorbis(file, loop);
        // The bend comes from packing, so only the file read back can show it. If no try passes,
        // the last one written stays.
        if (BendAtSeam(ReadSound(file)) <= SHARPEST_SEAM) return;
    }
}

} // namespace Composer
