/*
 * Turns a track into a picture of its loudness by time and pitch. The constructor takes a spectrum
 * every step frames, sums its bins into bands and notes how much lies above 4 kHz; DistanceTo then
 * compares two such pictures.
 */
#include "tools/composer/critic/Spectrogram.h"

#include <algorithm>
#include <cmath>
#include <complex>

namespace Composer {
namespace {

// Has to be a power of two, since the transform doubles its stride until it gets here.
constexpr size_t WINDOW = 1024;
using Spectrum = std::vector<std::complex<float>>;

/// Of the window around that frame.
Spectrum SpectrumAt(const Track& track, size_t middle)
{
    static const Spectrum turns = [] {
        Spectrum all;
        for (size_t i = 0; i < WINDOW; ++i) all.push_back(std::polar(1.0f, -TURN * i / WINDOW));
        return all;
    }();
    Spectrum values(WINDOW), next(WINDOW);
    // Frames outside the track count as silence; an index below 0 wraps to a huge one and fails
    // the same test. The scale makes a steady sine of amplitude 1 come out as 1.
    for (size_t i = 0; i < WINDOW; ++i)
        if (const size_t at = middle + i - WINDOW / 2; at < track.size())
            values[i] = track[at] * (1 - turns[i].real()) * 2 / WINDOW;
    // Each pass writes to the other buffer in sorted order, so the bins need no reordering at the
    // end.
    for (size_t stride = 1; stride < WINDOW; stride *= 2, values.swap(next))
        for (size_t group = 0; group < WINDOW / 2; group += stride)
            for (size_t i = 0; i < stride; ++i) {
                const std::complex<float> a = values[group + i], b = values[group + i + WINDOW / 2];
                next[2 * group + i] = a + b;
                next[2 * group + i + stride] = (a - b) * turns[group];
            }
    return values;
}

} // namespace

Spectrogram::Spectrogram(const Track& track, size_t step, size_t bands)
{
    std::vector<size_t> edges;
    for (size_t band = 0; band <= bands; ++band)
        edges.push_back(std::lround(LOWEST * std::pow(HIGHEST / LOWEST, static_cast<float>(band) / bands) * WINDOW / RATE));
    // The small start keeps a silent track from dividing 0 by 0.
    double whole = 1e-20, above = 0;
    for (size_t at = 0; at < track.size(); at += step) {
        const Spectrum spectrum = SpectrumAt(track, at);
        for (size_t bin = 0; bin < WINDOW / 2; ++bin) {
            whole += std::norm(spectrum[bin]);
            if (bin * RATE > 4000 * WINDOW) above += std::norm(spectrum[bin]);
        }
        std::vector<float>& moment = moments.emplace_back();
        for (size_t band = 0; band < bands; ++band) {
            float power = 0;
            // Low bands can round to the same edge; they still get one bin, if need be shared with
            // a neighbor.
            for (size_t bin = edges[band]; bin < std::max(edges[band + 1], edges[band] + 1); ++bin)
                power += std::norm(spectrum[bin]);
            moment.push_back(std::sqrt(power));
        }
    }
    treble = DecibelsOf(std::sqrt(above / whole));
}

// The longer picture does the work, and moments that the other lacks count as silence. Both need
// the same step and bands.
double Spectrogram::DistanceTo(const Spectrogram& other) const
{
    if (other.moments.size() > moments.size()) return other.DistanceTo(*this);
    double sum = 0;
    for (size_t at = 0; at < moments.size(); ++at)
        for (size_t band = 0; band < moments[at].size(); ++band) {
            const double apart = moments[at][band] - (at < other.moments.size() ? other.moments[at][band] : 0);
            sum += apart * apart;
        }
    return std::sqrt(sum);
}

} // namespace Composer
