#pragma once

#include <filesystem>
#include <vector>

/// Sound as numbers, and how loud it is.
namespace Composer {

constexpr int RATE = 44100;
constexpr float TURN = 6.2831853f;
/// Decibels by which packing may raise a peak.
constexpr double PACKING_ROOM = 0.7;

using Track = std::vector<float>;
/// One track, or left and right.
using Samples = std::vector<Track>;

inline size_t Frames(double seconds) { return static_cast<size_t>(seconds * RATE + 0.5); }
inline double Seconds(size_t frames) { return static_cast<double>(frames) / RATE; }
float GainOf(double decibels);
double DecibelsOf(double gain);

/// In dBFS.
double Peak(const Samples& samples);
/// In LUFS: of the whole, and of the loudest 0.4 seconds. Both throw for silence.
double Loudness(const Samples& samples);
double HighestLoudness(const Samples& samples);

void Amplify(Samples& samples, double decibels);
/// The track grows if it has to.
void Add(Track& to, const Track& added, size_t at = 0, float gain = 1);
/// Into left and right; pan goes from −1 to 1.
void Place(Samples& to, const Track& added, size_t at, float gain, float pan);
/// Over so many frames at its end.
void FadeOut(Track& track, size_t frames);
/// Makes a loop: what rings on beyond that length is added to the beginning.
void Fold(Samples& samples, size_t length);
/// How sharply a loop bends where it goes round, against the 10 ms before. Beyond SHARPEST_SEAM it clicks.
double BendAtSeam(const Samples& loop);
constexpr double SHARPEST_SEAM = 4;
/// Played faster, and so higher.
Track Resampled(const Track& track, double pitch);

/// Both throw. The file is there whole or not at all.
Samples ReadSound(const std::filesystem::path& file);
void WriteVorbis(const std::filesystem::path& file, const Samples& samples);
/// Packing blurs both ends of a file, and not alike. So the seam is moved back by some milliseconds until they join.
void WriteLoop(const std::filesystem::path& file, Samples loop);
/// Left and right by turns.
Track Interleaved(const Samples& samples);

} // namespace Composer
