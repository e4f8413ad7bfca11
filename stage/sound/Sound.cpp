/*
 * Loads sounds by name and keeps them for good. A worker decodes the file, the result moves into a
 * store that is never freed, and the table of names holds the task, so that requests during the
 * loading share it. Long sounds are kept without samples, for a SoundReader to deliver in pieces.
 */
#include "stage/sound/Sound.h"

#include "base/Format.h"
#include "base/Journal.h"
#include "stage/system/Files.h"

#include <sndfile.h>

#include <map>

struct SoundReader::File {
    SNDFILE* handle;
};

SoundReader::SoundReader(const std::filesystem::path& file)
{
    SF_INFO info{};
    SNDFILE* const handle = sf_open(file.c_str(), SFM_READ, &info);
    if (!handle) throw std::runtime_error(Format("Cannot read the sound {0}: {1}", file.string(), sf_strerror(nullptr)));
    source.reset(new File{handle});
    rate = info.samplerate;
    channels = info.channels;
    frames = info.frames;
    if (frames > 0 && rate > 0 && (channels == 1 || channels == 2)) return;
    // The destructor does not run for an object whose constructor throws, so the file is closed by
    // hand.
    sf_close(handle);
    throw std::runtime_error(Format("The sound {0} is empty or has more than two channels", file.string()));
}

SoundReader::~SoundReader() { sf_close(source->handle); }

void SoundReader::GoTo(int64_t frame) { sf_seek(source->handle, std::clamp<int64_t>(frame, 0, frames), SEEK_SET); }

std::vector<int16_t> SoundReader::Read(int64_t count, bool loops)
{
    std::vector<int16_t> samples(static_cast<size_t>(count * channels));
    int64_t read = 0;
    // With 10 frames left of 100 and 30 wanted in a loop, it reads 10, goes back to the start and
    // reads 20. Two reads in a row that give nothing end it.
    for (bool hasTurned = false; read < count;) {
        const int64_t more = sf_readf_short(source->handle, samples.data() + read * channels, count - read);
        read += std::max<int64_t>(more, 0);
        if (read == count || !loops || (more <= 0 && hasTurned)) break; // a file that breaks off gives nothing for ever
        GoTo(0);
        hasTurned = more <= 0;
    }
    samples.resize(static_cast<size_t>(read * channels));
    return samples;
}

// A sound that failed stays here as well, as null, and is not tried again.
static std::map<std::string, Task<const Sound*>, std::less<>>& Known()
{
    static std::map<std::string, Task<const Sound*>, std::less<>> known;
    return known;
}

/// For as long as the program runs, and longer than any worker.
static const Sound* Keep(Sound sound)
{
    // A deque does not move its elements when it grows at the end, so the pointers given out stay
    // valid.
    static auto& all = *new std::deque<Sound>;
    return &all.emplace_back(std::move(sound));
}

static Sound Read(const std::string& name)
{
    constexpr int64_t LONG = 10; // seconds
    Sound sound;
    sound.name = name;
    sound.file = AssetFolder() / "sounds" / (name + ".ogg");
    SoundReader reader(sound.file);
    sound.rate = reader.rate;
    sound.channels = reader.channels;
    sound.frames = reader.frames;
    // The empty samples are the sign by which a player knows that it must stream. Exactly ten
    // seconds are still read whole.
    if (sound.frames > LONG * sound.rate) return sound;
    sound.samples = reader.Read(sound.frames, false);
    // Counts what was really decoded, which can be less than the file announces.
    sound.frames = static_cast<int64_t>(sound.samples.size()) / sound.channels;
    return sound;
}

static Task<const Sound*> LoadNow(std::string name)
{
    Task<Sound> reading = OnWorker([name] { return Read(name); });
    try {
        Sound sound = co_await std::move(reading);
        co_return Keep(std::move(sound));
    } catch (const std::runtime_error& error) {
        Journal::Error("{0}", error.what());
    }
    co_return nullptr;
}

Task<const Sound*> Sound::Load(std::string name)
{
    const auto found = Known().find(name);
    if (found != Known().end()) return found->second;
    return Known()[name] = LoadNow(name);
}

const Sound& Sound::Make(std::string name, int rate, int channels, std::vector<int16_t> samples)
{
    Sound sound;
    sound.name = name;
    sound.rate = rate;
    sound.channels = channels;
    sound.frames = static_cast<int64_t>(samples.size()) / channels;
    sound.samples = std::move(samples);
    const Sound* const kept = Keep(std::move(sound));
    const Promise<const Sound*> made;
    made.Set(kept);
    // Replaces what Load would give for this name from now on; whoever holds the earlier sound can
    // keep using it.
    Known()[std::move(name)] = made.GetTask();
    return *kept;
}
