/*
 * Turns one layer of a recipe into samples, at whatever loudness comes out; the callers measure
 * the result and set its level. PlayLayer hands notes to the instruments through PlayKeys and
 * builds noise and glides from strokes, each under an envelope. PlayBed makes one long stretch of
 * filtered noise instead, whose pitch and loudness follow a Swell and whose ends overlap into a
 * loop. Chance comes from the caller's Dice, so one draw more or less changes all that is drawn
 * after it.
 */
#include "tools/composer/band/Layers.h"

#include "base/Text.h"

#include <xxhash.h>

#include <algorithm>
#include <cmath>

namespace Composer {
namespace {

/// Two poles, which may be tuned while they sound.
class Filter {
public:
    void Tune(float hertz, float width)
    {
        // The tangent runs to infinity at half the rate, hence the stop at 0.45 of it, 19845 Hz.
        slope = std::tan(TURN / 2 * std::min(hertz / RATE, 0.45f));
        scale = 1 / (1 + slope * (slope + width));
    }
    float Band(float in)
    {
        // first and second carry the state from sample to sample, so this has to run exactly once
        // for each of them, also when Low wants the other output.
        const float band = (first + slope * (in - second)) * scale;
        low = second + slope * band;
        first = 2 * band - first, second = 2 * low - second;
        return band;
    }
    float Low(float in) { return Band(in), low; }

private:
    float slope = 0, scale = 1, first = 0, second = 0, low = 0;
};

/// The noise of a layer: smooth like air, or in grains like paper and fire.
class Hiss {
public:
    Hiss(const Layer& layer, Dice& dice) : layer(layer), dice(dice) {}

    /// 0 is the layer's `from`, 1 its `to`.
    void MoveTo(float share)
    {
        // Even steps in pitch, not in hertz: half way from 700 to 300 lies 458, not 500.
        const float hertz = layer.from * std::pow(layer.to / layer.from, share);
        band.Tune(hertz, layer.width);
        roof.Tune(hertz * 2.5f, 1.6f);
    }
    float Next()
    {
        constexpr float GRAIN_DECAY = 0.994f, BETWEEN_GRAINS = 0.08f;
        // In each frame a grain begins with the chance grains / RATE, then halves about every 115
        // frames, or 2.6 ms. The tiny addend keeps the fall away from the smallest floats, which
        // are slow to reckon with. Without grains the value stays 1 and the noise even.
        if (layer.grains > 0) grain = dice.Between(0, RATE) < layer.grains ? dice.Between(0.4f, 1) : grain * GRAIN_DECAY + 1e-9f;
        return roof.Low(band.Band(dice.Between(-1, 1) * (grain + BETWEEN_GRAINS)));
    }

private:
    const Layer& layer;
    Dice& dice;
    Filter band, roof;
    float grain = 1;
};

constexpr size_t STEADY_FRAMES = 32; // between two turns of a filter

float Envelope(const Layer& layer, float time)
{
    // With an attack as long as the layer or longer, every frame ends here, so the division below
    // never meets a 0.
    if (time < layer.attack) return std::lerp(layer.attack > 0.01f ? 0.12f : 0.0f, 1.0f, time / layer.attack);
    // With length 0.2 and attack 0.003, at 0.1 s left is 0.1 / 0.197 = 0.51 and the gain 0.26.
    const float left = (layer.length - time) / (layer.length - layer.attack);
    return left * left;
}

Track PlayStroke(const Layer& layer, Dice& dice)
{
    Track track(Frames(layer.length));
    Hiss hiss(layer, dice);
    float phase = 0;
    for (size_t i = 0; i < track.size(); ++i) {
        const float share = static_cast<float>(i) / track.size();
        if (layer.kind == Layer::Kind::Noise) {
            if (i % STEADY_FRAMES == 0) hiss.MoveTo(share);
            track[i] = hiss.Next();
        } else {
            // The pitch moves, so the phase is summed frame by frame. Taking off whole turns keeps
            // it small, where a float is still precise.
            phase = std::fmod(phase + TURN * layer.from * std::pow(layer.to / layer.from, share) / RATE, TURN);
            track[i] = std::sin(phase);
        }
        track[i] *= Envelope(layer, Seconds(i));
    }
    return track;
}

int KeyOf(const std::string& name)
{
    // The place in this string is the number of semitones above C, so the blanks count: G is at 7,
    // and G4 becomes 12 * 5 + 7 = 67.
    const size_t step = std::string_view("C D E  G A").find(name.substr(0, 1));
    if (name.size() == 2 && std::isdigit(name[1])) {
        if (std::isdigit(name[0])) return std::stoi(name);
        if (step != std::string_view::npos) return 12 * (name[1] - '0' + 1) + static_cast<int>(step);
    }
    throw std::runtime_error('"' + name + "\" is none of the keys C, D, E, G and A with its octave, nor the number of a drum");
}

/// What is struck or plucked rings on under the next note; what is blown does not.
bool RingsOn(int program) { return program < 16 || (program >= 24 && program < 38) || program == 46 || program >= 112; }

Track PlayKeys(const Layer& layer)
{
    const std::vector<std::string> steps = Split(layer.keys, ' ');
    const double end = (steps.size() - 1) * layer.spacing + layer.length;
    std::vector<Note> notes;
    for (size_t i = 0; i < steps.size(); ++i) {
        if (steps[i] == "-") continue;
        size_t next = i + 1;
        while (next < steps.size() && steps[next] == "-") ++next;
        const double start = i * layer.spacing;
        // For "C5 E5 - G4+C5" with spacing 0.1 and length 0.2 the end is 0.5. E5 starts at 0.1
        // and, unless it rings on, stops at (3 - 0.1) * 0.1 = 0.29, just before the next key.
        const double stop = next == steps.size() || RingsOn(layer.program) ? end : (next - 0.1) * layer.spacing;
        for (const std::string& key : Split(steps[i], '+')) notes.push_back({start, stop - start, KeyOf(key)});
    }
    Track track = PlayNotes(layer.program, notes, end);
    // This also removes the silence of dashes at the beginning.
    CutLeadIn(track);
    FadeOut(track, Frames(layer.length * 0.7));
    return track;
}

/// Goes round between troughs near 0 and crests near 1, at an uneven pace.
class Swell {
public:
    Swell(int crests, Dice& dice)
    {
        for (int i = 0; i < 2 * crests; ++i) {
            places.push_back(places.back() + std::exp(dice.Between(-0.7f, 0.7f)));
            heights.push_back(i % 2 ? dice.Between(0.45f, 1) : dice.Between(0, 0.3f));
        }
        // The last place is the divisor and is itself divided last, so all others are still
        // measured against the full sum.
        for (float& place : places) place /= places.back();
        heights.push_back(heights.front());
    }
    float At(float place) const
    {
        place -= std::floor(place);
        // The search leaves out the last place, so next stays a valid index even if place is
        // rounded up to 1. The first place is 0, so next is at least 1.
        const size_t next = std::upper_bound(places.begin(), places.end() - 1, place) - places.begin();
        const float share = (place - places[next - 1]) / (places[next] - places[next - 1]);
        return std::lerp(heights[next - 1], heights[next], share * share * (3 - 2 * share));
    }

private:
    std::vector<float> places{0}, heights;
};

} // namespace

Dice::Dice(std::string_view name) : engine(XXH32(name.data(), name.size(), 0)) {}

Track PlayLayer(const Layer& layer, Dice& dice)
{
    if (layer.kind == Layer::Kind::Notes) return PlayKeys(layer);
    Track track;
    for (int i = 0; i < layer.times; ++i) {
        Layer stroke = layer; // no hand does a thing twice alike
        // The first stroke is played as written; only repetitions stray, by up to 12% in pitch and
        // in spacing.
        const float pitch = i == 0 ? 1 : dice.Between(0.88f, 1.12f), late = i == 0 ? 0 : dice.Between(-0.12f, 0.12f);
        stroke.from *= pitch, stroke.to *= pitch;
        Add(track, PlayStroke(stroke, dice), Frames((i + late) * layer.spacing), i == 0 ? 1 : dice.Between(0.65f, 1));
    }
    return track;
}

Samples PlayBed(const Layer& layer, size_t length, Dice& dice)
{
    // One second more than asked for, which Fold lays over the beginning.
    const size_t overlap = Frames(1);
    const Swell swell(std::max(1, static_cast<int>(Seconds(length) / layer.swell + 0.5)), dice);
    Samples bed(2, Track(length + overlap));
    for (size_t late = 0; Track & side : bed) {
        Hiss hiss(layer, dice);
        float gain = 0;
        for (size_t i = 0; i < side.size(); ++i) {
            if (i % STEADY_FRAMES == 0) {
                const float height = swell.At(static_cast<float>(i + late) / length);
                hiss.MoveTo(height);
                gain = GainOf((height - 1) * layer.depth);
                // The start rises as a sine while the folded end falls as a cosine. Their squares
                // add up to 1, so the power of the noise holds steady across the seam.
                if (const size_t edge = std::min(i, side.size() - i); edge < overlap) gain *= std::sin(TURN / 4 * edge / overlap);
            }
            side[i] = hiss.Next() * gain;
        }
        late = Frames(layer.swell / 14); // a gust passes from one side to the other
    }
    Fold(bed, length);
    return bed;
}

void Dull(Track& track)
{
    Filter filter;
    filter.Tune(2800, 1.4f);
    for (float& sample : track) sample = filter.Low(sample);
}

void CutLeadIn(Track& track)
{
    // 36 decibels below the peak is about 1/63 of it. A silent track has no such sample and ends
    // up empty.
    const float audible = GainOf(Peak({track}) - 36);
    track.erase(track.begin(), std::ranges::find_if(track, [&](float sample) { return std::abs(sample) >= audible; }));
}

} // namespace Composer
