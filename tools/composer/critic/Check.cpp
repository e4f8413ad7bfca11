/*
 * Measures finished sounds and gathers what is wrong with them as lines of text. CheckAll reads
 * the repertoire, lets the cores check one piece each, and then runs the checks that need all
 * pieces together: names, stray files, likeness between effects and mottos. CheckSound picks its
 * limits by the kind of piece and hands effects and loops on to checks of their own. A fault does
 * not stop the run.
 */
#include "tools/composer/critic/Check.h"

#include "base/Format.h"
#include "stage/system/Files.h"
#include "tools/composer/critic/Spectrogram.h"

#include <algorithm>
#include <cmath>
#include <mutex>
#include <numeric>
#include <ostream>
#include <span>

namespace Composer {
namespace {

// Effects and lands bring limits with their recipe; music has its own, as shortest and longest
// seconds and loudness. The theme may last twice as long as other loops.
Family LimitsOf(const Piece& piece)
{
    if (piece.kind != Piece::Kind::Music) return piece.recipe.family;
    if (!piece.loops) return {8, 12, Tune::LOUDNESS};
    return {25, piece.name == "music/Theme" ? 100.0f : 50.0f, Tune::LOUDNESS};
}

double LevelOf(std::span<const float> samples)
{
    return DecibelsOf(std::sqrt(std::inner_product(samples.begin(), samples.end(), samples.begin(), 0.0) / samples.size()));
}

// The bend is held against every loop, the jump in level only against lands. Each track needs at
// least 0.4 s, or the spans would reach outside it.
void CheckSeam(const Piece& piece, const Samples& samples, std::string& row, Faults& faults)
{
    const double bend = BendAtSeam(samples);
    double step = 0;
    for (const Track& side : samples)
        step = std::max(step, std::abs(LevelOf(std::span(side).first(Frames(0.4))) - LevelOf(std::span(side).last(Frames(0.4)))));
    row += Format("  seam {0:F1}", bend);
    if (bend > SHARPEST_SEAM) faults.push_back(Format("it clicks at the seam, {0:F1} times what goes before", bend));
    if (piece.kind == Piece::Kind::Land && step >= 3) faults.push_back(Format("its level jumps by {0:F1} dB at the seam", step));
}

void CheckEffect(const Family& family, const Track& track, std::string& row, Faults& faults)
{
    const size_t edge = Frames(0.005);
    const double treble = Spectrogram(track, 256, 1).treble;
    row += Format("  treble {0:F0} dB", treble);
    if (family.dull && treble > -15) faults.push_back("it has too much above 4 kHz");
    // With a peak of -6 dB, the first 5 ms have to reach -46 dB.
    if (Peak({Track(track.begin(), track.begin() + edge)}) < Peak({track}) - 40) faults.push_back("it starts late");
    if (Peak({Track(track.end() - edge, track.end())}) > -50) faults.push_back("it breaks off");
}

} // namespace

Faults CheckSound(const Piece& piece, const Samples& samples, std::string& row)
{
    const bool isEffect = piece.kind == Piece::Kind::Effect;
    const Family limits = LimitsOf(piece);
    const double seconds = Seconds(samples[0].size());
    // Wrong channels or length end the check at once, with nothing added to the row; the later
    // faults are collected together.
    if (samples.size() != (isEffect ? 1 : 2)) return {"it has the wrong number of channels"};
    if (seconds < limits.shortest || seconds > limits.longest)
        return {Format("it lasts {0:F2} s, not {1} to {2}", seconds, limits.shortest, limits.longest)};

    Faults faults;
    const double peak = Peak(samples), highest = piece.kind == Piece::Kind::Music ? Tune::PEAK : Recipe::PEAK;
    const double loudness = isEffect ? HighestLoudness(samples) : Loudness(samples);
    row += Format("{0,6:F2} s {1,6:F1} LUFS {2,6:F1} dBFS", seconds, loudness, peak);
    if (peak > highest) faults.push_back(Format("its peak is above {0} dBFS", highest));
    // WithLead turns a tune down when its peak would be too high. Near that limit a tune meant for
    // -20 may therefore go down to -24, elsewhere only to -21.
    const bool isAtLimit = peak > highest - 2 * PACKING_ROOM;
    if (loudness > limits.loudness + 1 || loudness < limits.loudness - (isAtLimit ? 4 : 1))
        faults.push_back(Format("its loudness is {0:F1} LUFS, not {1}", loudness, limits.loudness));
    if (isEffect) CheckEffect(limits, samples[0], row, faults);
    if (piece.loops) CheckSeam(piece, samples, row, faults);
    return faults;
}

Faults CheckLikeness(const std::map<std::string, Samples>& effects)
{
    constexpr size_t STEP = 512, BANDS = 24;
    struct Seen {
        std::string name;
        Spectrogram picture;
        double leeway; // so far is it from itself, a little softer and higher
    };
    std::vector<Seen> seen;
    Faults faults;
    // Name and samples are copies, so the changes of gain below do not reach the caller's map.
    for (auto [name, samples] : effects) {
        // All are brought to one loudness first, so that being louder does not count as being
        // different.
        Amplify(samples, -20 - HighestLoudness(samples));
        const Spectrogram picture(samples[0], STEP, BANDS);
        Amplify(samples, -3);
        const double leeway = picture.DistanceTo(Spectrogram(Resampled(samples[0], 1.04), STEP, BANDS));
        // An effect joins the list only after its own comparisons, so each pair is compared once
        // and none with itself. The wider leeway of the two decides.
        for (const Seen& other : seen)
            if (picture.DistanceTo(other.picture) <= std::max(leeway, other.leeway))
                faults.push_back(Format("{0}: it is too like {1}", name, other.name));
        seen.push_back({name, picture, leeway});
    }
    return faults;
}

Faults CheckAll(const std::filesystem::path& assets, std::ostream& rows)
{
    const std::vector<Piece> pieces = ReadRepertoire(assets / "scores");
    const std::filesystem::path sounds = assets / "sounds";
    std::vector<std::string> measured(pieces.size());
    std::vector<Faults> found(pieces.size());
    std::map<std::string, Samples> effects;
    std::map<std::string, Score> scores;
    std::mutex keeping;
    // Calls may run at the same time. Each writes to its own place in measured and found, and the
    // shared maps are touched only under the lock.
    OnAllCores(pieces.size(), [&](size_t i) {
        const Piece& piece = pieces[i];
        try {
            const Samples samples = ReadSound(piece.FileIn(sounds));
            found[i] = CheckSound(piece, samples, measured[i]);
            // Held to the end of the call, so scores are read one at a time.
            const std::lock_guard lock(keeping);
            if (piece.kind == Piece::Kind::Effect) effects[piece.name] = samples;
            // A piece with a lead of its own plays a score that belongs to another piece, so its
            // score is not checked again here.
            if (piece.kind != Piece::Kind::Music || piece.lead) return;
            const Score score = Score::Read(piece.score);
            std::ranges::copy(CheckScore(score), std::back_inserter(found[i]));
            if (piece.loops) scores[piece.name] = score;
        } catch (const std::exception& error) {
            // What cannot be read becomes a fault of this piece, and the others are still checked.
            found[i].push_back(error.what());
        }
    });

    Faults faults = CheckNames(pieces, assets / "rules");
    // Rows come in the order of the repertoire, whichever core was done first.
    for (size_t i = 0; i < pieces.size(); ++i) {
        rows << Format("{0,-28}{1}\n", pieces[i].name, measured[i]);
        for (const std::string& fault : found[i]) faults.push_back(pieces[i].name + ": " + fault);
    }
    for (const char* const folder : {"effects", "music", "lands"})
        for (const std::filesystem::path& file : ListFiles(sounds / folder))
            if (std::ranges::none_of(pieces, [&](const Piece& piece) { return piece.FileIn(sounds) == file; }))
                faults.push_back(file.string() + ": it has no source");
    for (const Faults& more : {CheckLikeness(effects), CheckMottos(scores)}) std::ranges::copy(more, std::back_inserter(faults));
    return faults;
}

} // namespace Composer
