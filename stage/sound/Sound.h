#pragma once

#include "base/Task.h"

#include <filesystem>
#include <span>

/// Something to be heard, from assets/sounds/NAME.ogg. Effects have one channel, so that a Voice can place them; music has two. Once
/// it is loaded it stays for as long as the program runs.
class Sound {
public:
    Sound() = default;
    Sound(Sound&&) = default; // and no copy of all those samples

    /// Read by a worker, and only once however often it is asked for. Null when there is no such sound, which the Journal tells.
    static Task<const Sound*> Load(std::string name);
    /// One that a program has computed.
    static const Sound& Make(std::string name, int rate, int channels, std::vector<int16_t> samples);

    float Length() const { return static_cast<float>(static_cast<double>(frames) / rate); }

    std::string name;
    int rate = 44100;
    int channels = 1;
    int64_t frames = 0;           // samples of each channel
    std::vector<int16_t> samples; // all of them; none of a long one, which is read piece by piece while it plays
    std::filesystem::path file;
};

/// Reads a sound file from any place on, for workers.
class SoundReader {
public:
    /// Throws when it cannot be read.
    explicit SoundReader(const std::filesystem::path& file);
    ~SoundReader();
    SoundReader(const SoundReader&) = delete;
    SoundReader& operator=(const SoundReader&) = delete;

    int rate = 0;
    int channels = 0;
    int64_t frames = 0;

    void GoTo(int64_t frame);
    /// So many frames or what is left, and from the start again if it shall go round.
    std::vector<int16_t> Read(int64_t count, bool loops);

private:
    struct File;
    std::unique_ptr<File> source;
};
