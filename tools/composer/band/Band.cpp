/*
 * Plays notes through FluidSynth into a track of samples, and adds the echo of a room to a track.
 * PlayNotes borrows a synthesizer from a shared pool, so several threads can play at once, each on
 * its own. Nothing resets a synthesizer between loans: PlayNotes picks the program first and
 * silences everything before it gives it back.
 */
#include "tools/composer/band/Band.h"

#include "base/Format.h"

#include <fluidsynth.h>

#include <algorithm>
#include <mutex>

namespace Composer {
namespace {

class Synthesizer {
public:
    Synthesizer()
    {
        static std::mutex opening; // the first unpacks the font, and all others share its samples
        const std::lock_guard lock(opening);
        fluid_set_log_function(FLUID_WARN, nullptr, nullptr);
        // A list with only its end mark registers no audio drivers. It has to come before the
        // settings are made, because they take up the registered drivers.
        const char* noDrivers[]{nullptr};
        fluid_audio_driver_register(noDrivers);
        settings = new_fluid_settings();
        fluid_settings_setnum(settings, "synth.sample-rate", RATE);
        for (const char* const off : {"synth.reverb.active", "synth.chorus.active", "synth.lock-memory"})
            fluid_settings_setint(settings, off, 0);
        synth = new_fluid_synth(settings);
        font = fluid_synth_sfload(synth, SOUND_FONT, 0);
    }
    Synthesizer(const Synthesizer&) = delete;
    ~Synthesizer()
    {
        // The synthesizer uses the settings, so it goes first.
        delete_fluid_synth(synth);
        delete_fluid_settings(settings);
    }

    fluid_settings_t* settings;
    fluid_synth_t* synth;
    int font;
};

/// Lends a synthesizer that nobody plays. They all stay, and so the font is unpacked once.
std::shared_ptr<Synthesizer> BorrowSynthesizer()
{
    static std::mutex lending;
    static std::vector<std::shared_ptr<Synthesizer>> idle;
    const std::lock_guard lock(lending);
    if (idle.empty()) idle.push_back(std::make_shared<Synthesizer>());
    const std::shared_ptr<Synthesizer> lent = std::move(idle.back());
    idle.pop_back();
    // The handle has its own deleter, which puts the synthesizer back instead of destroying it;
    // the captured pointer keeps it alive meanwhile. The pool grows to the largest number lent at
    // once.
    return {lent.get(), [lent](Synthesizer*) {
                const std::lock_guard lock(lending);
                idle.push_back(lent);
            }};
}

} // namespace

std::filesystem::path SoundFont() { return SOUND_FONT; }

Track PlayNotes(int program, const std::vector<Note>& notes, double seconds)
{
    constexpr size_t BLOCK = 64; // what the synthesizer computes at a time
    struct Touch {
        size_t frame;
        int velocity, key; // 0 lets go
        // Orders by frame, then velocity, so at the same frame a release comes before a strike.
        // When a key is struck again just as its last note ends, the new note isn't cut off.
        auto operator<=>(const Touch&) const = default;
    };
    std::vector<Touch> touches;
    for (const Note& note : notes) {
        touches.push_back({Frames(note.start), note.velocity, note.key});
        touches.push_back({Frames(note.start + note.length), 0, note.key});
    }
    std::ranges::sort(touches);

    const std::shared_ptr<Synthesizer> player = BorrowSynthesizer();
    fluid_synth_t* const synth = player->synth;
    if (fluid_synth_program_select(synth, 0, player->font, program == DRUM_KIT ? DRUM_KIT : 0, program % DRUM_KIT) != FLUID_OK)
        throw std::runtime_error(Format("{0} has no program {1}", SOUND_FONT, program));
    Track track(Frames(seconds));
    float left[BLOCK], right[BLOCK];
    auto next = touches.begin();
    for (size_t at = 0; at < track.size(); at += BLOCK) {
        // Touches take effect at the start of their block: one at frame 100 sounds from 64, at
        // most 63 frames early.
        for (; next != touches.end() && next->frame < at + BLOCK; ++next) fluid_synth_noteon(synth, 0, next->key, next->velocity);
        fluid_synth_write_float(synth, BLOCK, left, 0, 1, right, 0, 1);
        // The last block may reach past the track, and its surplus is dropped.
        for (size_t i = 0; i < BLOCK && at + i < track.size(); ++i) track[at + i] = left[i] + right[i];
    }
    fluid_synth_all_sounds_off(synth, -1);
    // Two blocks are computed and thrown away, so the next borrower doesn't hear the rest of this
    // tune.
    for (int i = 0; i < 2; ++i) fluid_synth_write_float(synth, BLOCK, left, 0, 1, right, 0, 1);
    return track;
}

void AddRoom(Track& track, bool isRightSide)
{
    constexpr double DYING = 0.9;                                                // seconds until 60 dB are gone
    constexpr float WET = 0.075f, DAMPING = 0.45f, SCATTER = 0.6f, HUM = 1e-12f; // denormal numbers are slow
    const size_t wider = isRightSide ? 37 : 0;
    Track echo(track.size());
    for (const size_t wall : {941, 1087, 1249, 1433, 1601, 1783}) {
        Track line(wall + wider);
        // Longer lines lose more at each pass, so all die away together: a line of 0.03 seconds
        // loses 2 dB a pass and 60 dB after 30 passes.
        const float kept = GainOf(-60 * Seconds(line.size()) / DYING);
        float dulled = 0;
        for (size_t i = 0, at = 0; i < track.size(); ++i, at = at + 1 == line.size() ? 0 : at + 1) {
            dulled += (line[at] - dulled) * (1 - DAMPING);
            echo[i] += dulled;
            // Written after the old sample was read, so a sound returns one full line later.
            line[at] = track[i] + dulled * kept + HUM;
        }
    }
    // Two all-pass filters in a row spread each echo into many without favouring some pitches.
    for (const size_t corner : {401, 149}) {
        Track line(corner + wider);
        for (size_t i = 0, at = 0; i < track.size(); ++i, at = at + 1 == line.size() ? 0 : at + 1) {
            const float late = line[at];
            line[at] = echo[i] + late * SCATTER;
            echo[i] = late - line[at] * SCATTER;
        }
    }
    Add(track, echo, 0, WET);
}

} // namespace Composer
