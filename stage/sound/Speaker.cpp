/*
 * Plays sounds through OpenAL, or renders them into a file. Each playing sound has a note with its
 * own clock, which Advance moves on every frame, so notes run on even without a device and can be
 * taken up again by Connect. At the end of the frame TuneAll passes volume, pitch, pan and seeks
 * on to the sources and keeps the streams fed. A note's main voice and the clock are kept in step
 * through shownTime. Only reading and opening a device happen on workers; their second functions
 * touch the notes and the device.
 */
#include "stage/sound/Speaker.h"

#include "base/Clock.h"
#include "base/Journal.h"
#include "base/Loop.h"
#include "stage/core/Frame.h"
#include "stage/core/Options.h"
#include "stage/core/Stage.h"
#include "stage/draw/Window.h"
#include "stage/sound/Mixer.h"
#include "stage/sound/Sound.h"
#include "stage/sound/Voice.h"

#include <alc.h>
#include <alext.h>
#include <sndfile.h>

#include <array>
#include <cstdlib>
#include <dlfcn.h>
#include <unordered_map>

namespace {

constexpr int RATE = 48000; // of the file

/// A long sound that workers read while it plays, one at a time.
struct Stream {
    const Sound& sound;
    const double start;
    std::optional<SoundReader> reader;
    bool isAtEnd = false;

    std::vector<int16_t> ReadOn(int64_t seconds, bool loops)
    {
        // Set before anything can throw, so that after a failure Feed does not ask again.
        isAtEnd = true; // should the file be gone
        if (!reader) reader.emplace(sound.file).GoTo(static_cast<int64_t>(start * sound.rate));
        std::vector<int16_t> piece = reader->Read(seconds * sound.rate, loops);
        // A piece shorter than asked for means the end. A loop fills its pieces by going round, so
        // it does not get here while the file can be read.
        isAtEnd = static_cast<int64_t>(piece.size()) < seconds * sound.rate * sound.channels;
        return piece;
    }
};

/// Something that plays.
struct Note {
    const Sound* sound = nullptr; // none: it is free
    uint64_t number = 0;          // the youngest has the highest
    Voice* voice = nullptr;
    bool isOnce = false;
    float volume = 1, pitch = 1, pan = 0; // its own, if it plays once
    double time = 0;                      // in the sound
    float shownTime = 0;                  // as the voice knows it
    int64_t frame = 0;                    // in which it began

    ALuint source = 0; // none without a speaker
    std::shared_ptr<Stream> stream;
    bool isReading = false;
};
// The notes never move in memory, so a worker's second function may hold a reference to one;
// whether it still plays the same thing is checked there.
std::array<Note, 64> notes;
uint64_t lastNumber = 0;

ALCdevice* device = nullptr;
ALCcontext* context = nullptr;
std::unordered_map<const Sound*, ALuint> buffers; // of short sounds

SNDFILE* listening = nullptr;
LPALCRENDERSAMPLESSOFT render = nullptr;
double heard = 0; // seconds that the file should hold
int64_t written = 0;

double nextLook = 0;    // when somebody looks for the device
bool isMissing = false; // it should be there

// ---- Sources

bool IsSounding(const Note& note)
{
    if (!note.source) return false;
    ALint state = 0;
    alGetSourcei(note.source, AL_SOURCE_STATE, &state);
    return state == AL_PLAYING;
}

// OpenAL gives back only pieces that are done with. To drop all that are queued, the source has to
// be stopped first, as Silence does.
void DropPieces(const Note& note, ALenum which)
{
    ALint count = 0;
    alGetSourcei(note.source, which, &count);
    for (; count > 0; --count) {
        ALuint buffer = 0;
        alSourceUnqueueBuffers(note.source, 1, &buffer);
        alDeleteBuffers(1, &buffer);
    }
}

void Silence(Note& note)
{
    if (note.source) {
        alSourceStop(note.source);
        if (note.stream) DropPieces(note, AL_BUFFERS_QUEUED);
        alSourcei(note.source, AL_BUFFER, 0);
    }
    // Letting go of the stream also marks a reading that is still under way as outdated, since
    // Feed compares the streams when it comes back.
    note.stream = nullptr;
    note.isReading = false;
}

ALuint MakeBuffer(const std::vector<int16_t>& samples, int channels, int rate)
{
    ALuint buffer = 0;
    alGenBuffers(1, &buffer);
    // OpenAL copies the samples, so the vector may go afterwards.
    alBufferData(buffer, channels == 1 ? AL_FORMAT_MONO16 : AL_FORMAT_STEREO16, samples.data(),
                 static_cast<ALsizei>(samples.size() * sizeof(int16_t)), rate);
    return buffer;
}

/// Volume, pitch and place, as its voice wants them now.
void Tune(const Note& note)
{
    if (!note.source) return;
    const Voice& voice = *note.voice;
    const float volume = voice.volume * Mixer::Gain(voice.bus) * (note.isOnce ? note.volume : 1);
    const float pan = std::fmax(-1.0f, std::fmin(1.0f, note.isOnce ? note.pan : voice.pan));
    alSourcef(note.source, AL_GAIN, std::fmax(volume, 0.0f));
    alSourcef(note.source, AL_PITCH, std::fmax(note.isOnce ? note.pitch : voice.pitch, 0.01f));
    // The pan lies on a half circle before the listener: 0.6 gives x 0.6 and z −0.8, always at
    // distance 1. The limits above keep the root from going below zero.
    alSource3f(note.source, AL_POSITION, pan, 0, -std::sqrt(1 - pan * pan));
    // A stream goes round in ReadOn instead; looping the source would only repeat the pieces that
    // are queued.
    if (!note.stream) alSourcei(note.source, AL_LOOPING, !note.isOnce && voice.loop);
}

/// Reads on, until enough lies ready.
void Feed(Note& note)
{
    constexpr int SECONDS = 1, READY = 3;
    // One reading at a time keeps the pieces in order, and the reader is used by a single worker.
    if (!note.stream || note.isReading || note.stream->isAtEnd) return;
    ALint queued = 0;
    DropPieces(note, AL_BUFFERS_PROCESSED);
    alGetSourcei(note.source, AL_BUFFERS_QUEUED, &queued);
    if (queued >= READY) return;
    note.isReading = true;
    const auto piece = std::make_shared<std::vector<int16_t>>();
    const bool loops = !note.isOnce && note.voice->loop;
    Workers::Start([piece, loops, stream = note.stream] { *piece = stream->ReadOn(SECONDS, loops); },
                   [piece, &note, stream = note.stream] {
                       // While the worker read, the note may have been stopped, moved to another
                       // time or given to another sound; the piece then belongs to nobody.
                       if (note.stream != stream) return; // it plays something else by now
                       note.isReading = false;
                       if (piece->empty()) return;
                       const ALuint buffer = MakeBuffer(*piece, stream->sound.channels, stream->sound.rate);
                       alSourceQueueBuffers(note.source, 1, &buffer);
                       // The first piece starts the source, and so does one that comes after the
                       // queue has run dry.
                       if (!IsSounding(note)) alSourcePlay(note.source);
                       // Asks again until three pieces of a second each are queued.
                       Feed(note);
                   });
}

/// Lets it be heard from where it is.
void Sing(Note& note)
{
    // Comes before the check for a source, so that an old stream is let go even without a speaker.
    Silence(note);
    if (!note.source) return;
    // Music with two channels goes straight to the left and right outputs instead of being placed
    // in space.
    alSourcei(note.source, AL_DIRECT_CHANNELS_SOFT, note.sound->channels == 2);
    if (note.sound->samples.empty()) {
        note.stream.reset(new Stream{*note.sound, note.time, {}});
        Tune(note);
        return Feed(note);
    }
    // All notes that play the same short sound share one buffer, made when it is first heard and
    // kept until Disconnect.
    ALuint& buffer = buffers[note.sound];
    if (!buffer) buffer = MakeBuffer(note.sound->samples, note.sound->channels, note.sound->rate);
    alSourcei(note.source, AL_BUFFER, static_cast<ALint>(buffer));
    // The offset counts frames: 1.5 seconds at a rate of 44100 is 66150.
    alSourcei(note.source, AL_SAMPLE_OFFSET, static_cast<ALint>(note.time * note.sound->rate));
    Tune(note);
    alSourcePlay(note.source);
}

// ---- Notes

void End(Note& note)
{
    Silence(note);
    // The voice must still be known here. A sound played once leaves the time of its voice alone,
    // which belongs to the main note.
    if (!note.isOnce) note.voice->time = 0;
    note.sound = nullptr;
    note.voice = nullptr;
}

Note* FindMain(const Voice& voice)
{
    const auto found =
        std::find_if(notes.begin(), notes.end(), [&](const Note& note) { return note.voice == &voice && !note.isOnce; });
    return found == notes.end() ? nullptr : &*found;
}

/// A free one, or that which can best be spared.
Note& MakeRoom()
{
    const auto isRather = [](const Note& a, const Note& b) {
        // Tuples compare from the left and false is less than true: free notes go first, then
        // those that play once, then main ones, and among equals the oldest. With all 64 taken,
        // the oldest effect gives way before any music.
        const auto worth = [](const Note& note) { return std::tuple(note.sound != nullptr, !note.isOnce, note.number); };
        return worth(a) < worth(b);
    };
    Note& note = *std::min_element(notes.begin(), notes.end(), isRather);
    if (note.sound) End(note);
    return note;
}

void TuneAll()
{
    for (Note& note : notes) {
        if (!note.sound) continue;
        Voice& voice = *note.voice;
        // Advance writes the same value to both, so a difference can only come from outside and
        // means a jump.
        if (!note.isOnce && voice.time != note.shownTime) { // somebody has set it
            note.time = std::clamp(voice.time, 0.0f, note.sound->Length());
            note.shownTime = voice.time;
            Sing(note);
        }
        Tune(note);
        Feed(note);
    }
}

void Advance();

void HearFrames()
{
    // Both functions are added together, so looking for one is enough to add them only once.
    if (Stage::OnMessages.Has(&Advance)) return;
    Stage::OnMessages.Add(&Advance);
    Stage::OnFrameEnd.Add(&TuneAll);
}

Note& Start(Voice& voice, const Sound& sound, double time)
{
    HearFrames();
    // May end another note to get this one. The caller still has to set isOnce and the values that
    // go with it before Sing, because the note keeps those of its last use.
    Note& note = MakeRoom();
    note.sound = &sound;
    note.voice = &voice;
    note.number = ++lastNumber;
    note.time = time;
    note.frame = Frame::Number();
    return note;
}

// ---- Ways out

void Disconnect()
{
    // The sounds, voices and times of the notes stay, so that they can go on when a device comes
    // back. Sources go before the buffers, since OpenAL refuses to delete a buffer that is still
    // attached to one.
    for (Note& note : notes) {
        Silence(note);
        if (note.source) alDeleteSources(1, &note.source);
        note.source = 0;
    }
    for (const auto& [sound, buffer] : buffers) alDeleteBuffers(1, &buffer);
    buffers.clear();
    alcMakeContextCurrent(nullptr);
    if (context) alcDestroyContext(context);
    if (device) alcCloseDevice(device);
    context = nullptr;
    device = nullptr;
}

/// What plays already goes on there.
void Connect(ALCdevice* to, std::initializer_list<ALCint> attributes)
{
    device = to;
    context = device ? alcCreateContext(device, attributes.begin()) : nullptr;
    // A failure at any step leaves device null, by which Open can tell.
    if (!context || !alcMakeContextCurrent(context)) return Disconnect();
    // The position serves only for the pan, so distance must not change the volume.
    alDistanceModel(AL_NONE);
    for (Note& note : notes) {
        alGenSources(1, &note.source);
        alSourcei(note.source, AL_SOURCE_RELATIVE, AL_TRUE);
        if (note.sound) Sing(note);
    }
}

void TellNothing(const char*, int, const char*, int, const char*, ...) {}

/// Both libraries below would tell the terminal at length that they find no device. One line in the journal says it.
void HushLibraries()
{
    // The last 0 keeps a level that the environment already sets.
    setenv("ALSOFT_LOGLEVEL", "0", 0);
    // Looked up while running, so a machine without this library simply skips the step.
    void* const library = dlopen("libasound.so.2", RTLD_NOW); // the one that will look for the device
    void* const setTeller = library ? dlsym(library, "snd_lib_error_set_handler") : nullptr;
    if (setTeller) reinterpret_cast<int (*)(decltype(&TellNothing))>(setTeller)(&TellNothing);
}

void UseDevice(ALCdevice* to) { Connect(to, {ALC_HRTF_SOFT, ALC_FALSE, 0}); }

/// Notices when it is pulled out, and when there is one, be it for the first time.
void WatchDevice()
{
    // It looks at most every two seconds, not while writing a file, and not when no device was
    // ever wanted.
    if (listening || Clock::Seconds() < nextLook || (!device && !isMissing)) return;
    nextLook = Clock::Seconds() + 2;
    if (device) {
        // Without the extension nothing can be learnt, so the device counts as present.
        ALCint isThere = ALC_TRUE;
        if (alcIsExtensionPresent(device, "ALC_EXT_disconnect")) alcGetIntegerv(device, ALC_CONNECTED, 1, &isThere);
        if (isThere) return;
        Disconnect();
        isMissing = true;
        Journal::Log("The speakers have gone");
        return;
    }
    const auto found = std::make_shared<ALCdevice*>();
    Workers::Start([found] { *found = alcOpenDevice(nullptr); }, // which may take its time
                   [found] {
                       if (!*found) return;
                       // Meanwhile the speaker may have been closed or have got another device, so
                       // this one is not needed.
                       if (device || !isMissing) {
                           alcCloseDevice(*found);
                           return;
                       }
                       isMissing = false;
                       UseDevice(*found);
                   });
}

/// Writes what is heard until now.
void Listen()
{
    heard += static_cast<double>(Frame::UnscaledStep());
    // Rounds the total, not each step, so that no error piles up: steps of 1/144 second write 333,
    // 334 and 333 frames, exactly 1000 after three.
    for (int64_t left = std::llround(heard * RATE) - written; left > 0;) {
        std::array<float, 2048> samples;
        // The 2048 numbers hold 1024 frames of two channels; a longer step takes several rounds.
        const int64_t count = std::min<int64_t>(left, samples.size() / 2);
        render(device, samples.data(), static_cast<ALCsizei>(count));
        for (float& sample : samples) sample = std::clamp(sample, -1.0f, 1.0f);
        Speaker::OnHeard.Raise({samples.data(), static_cast<size_t>(count * 2)});
        sf_writef_float(listening, samples.data(), count);
        written += count;
        left -= count;
    }
}

/// All sounds go on by the time of a frame.
void Advance()
{
    if (listening) Listen();
    WatchDevice();
    for (Note& note : notes) {
        if (!note.sound) continue;
        Voice& voice = *note.voice;
        const double length = note.sound->Length();
        const float pitch = note.isOnce ? note.pitch : voice.pitch;
        // Uses the same lowest pitch as Tune, so that the clock and the source run alike.
        note.time += static_cast<double>(Frame::UnscaledStep() * std::fmax(pitch, 0.01f));
        // In a loop of 2 seconds, 2.1 becomes 0.1.
        if (!note.isOnce && voice.loop)
            note.time = std::fmod(note.time, length);
        else if (note.time >= length) {
            // A note past its end may sound on for up to a second, so that its last moments are
            // not cut off. Without a source it ends at once.
            if (!IsSounding(note) || note.time > length + 1) End(note); // the machine may be a little late
            continue;
        }
        if (!note.isOnce) voice.time = note.shownTime = static_cast<float>(note.time);
    }
}

} // namespace

void Speaker::Open(const Options& options)
{
    // Opening again starts afresh; notes that play survive this and are taken up by Connect.
    Close();
    HearFrames();
    if (!options.listen.empty()) {
        SF_INFO info{};
        info.samplerate = RATE;
        info.channels = 2;
        info.format = SF_FORMAT_WAV | SF_FORMAT_PCM_16;
        listening = sf_open(options.listen.c_str(), SFM_WRITE, &info);
        if (!listening) throw std::runtime_error("Cannot write the sound " + options.listen + ": " + sf_strerror(nullptr));
        const auto open = reinterpret_cast<LPALCLOOPBACKOPENDEVICESOFT>(alcGetProcAddress(nullptr, "alcLoopbackOpenDeviceSOFT"));
        render = reinterpret_cast<LPALCRENDERSAMPLESSOFT>(alcGetProcAddress(nullptr, "alcRenderSamplesSOFT"));
        if (open && render)
            Connect(open(nullptr), {ALC_FORMAT_CHANNELS_SOFT, ALC_STEREO_SOFT, ALC_FORMAT_TYPE_SOFT, ALC_FLOAT_SOFT,
                                    ALC_FREQUENCY, RATE, ALC_HRTF_SOFT, ALC_FALSE, 0});
        // Covers both missing functions and a device that failed to connect. Close also finishes
        // the file before the error goes out.
        if (!device) {
            Close();
            throw std::runtime_error("There is no way to listen");
        }
    } else if (Window::GetKind() == Window::Kind::Screen) {
        HushLibraries();
        // Opened right here and not by a worker, unlike the later attempts in WatchDevice.
        UseDevice(alcOpenDevice(nullptr));
        isMissing = !device;
        if (isMissing) Journal::Log("There are no speakers");
    }
}

void Speaker::Close()
{
    Disconnect();
    if (listening) sf_close(std::exchange(listening, nullptr));
    heard = 0;
    written = 0;
    isMissing = false;
}

void Speaker::Play(Voice& voice)
{
    // A voice that already plays starts from 0, unless its time has been set since the last frame:
    // then it plays from there.
    if (const Note* const note = FindMain(voice); note && note->shownTime == voice.time) voice.time = 0;
    const float time = std::clamp(voice.time, 0.0f, voice.sound->Length());
    Stop(voice);
    Note& note = Start(voice, *voice.sound, time);
    note.isOnce = false;
    // Stop has put the voice's time to 0, so the kept one is written back. Being equal to
    // shownTime it does not count as a jump.
    voice.time = note.shownTime = time;
    Sing(note);
}

void Speaker::Stop(Voice& voice)
{
    if (Note* const note = FindMain(voice)) End(*note);
}

bool Speaker::IsPlaying(const Voice& voice)
{
    const Note* const note = FindMain(voice);
    // Goes by the clock and not by the device, so the answer is the same without speakers, and is
    // no as soon as the length is reached even if the source is a little late.
    return note && (voice.loop || note->time < note->sound->Length());
}

void Speaker::PlayOnce(Voice& voice, const Sound& sound, float volume, float pitch, float pan)
{
    constexpr std::ptrdiff_t TOGETHER = 4;
    const auto isSame = [&](const Note& note) { return note.sound == &sound && note.isOnce && note.frame == Frame::Number(); };
    // A fifth start of the same sound within one frame is dropped, which keeps a crowd of equal
    // effects from adding up in loudness and using up the notes.
    if (std::count_if(notes.begin(), notes.end(), isSame) >= TOGETHER) return;
    Note& note = Start(voice, sound, 0);
    note.isOnce = true;
    note.volume = volume;
    note.pitch = pitch;
    note.pan = pan;
    Sing(note);
}

void Speaker::StopAll(const Voice& voice)
{
    // Takes the main note and those played once alike; afterwards no note points to this voice.
    for (Note& note : notes)
        if (note.voice == &voice) End(note);
}
