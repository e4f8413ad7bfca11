/*
 * Turns a tune in ABC into sound. A child process writes MIDI into memory, MidiReader takes notes,
 * tempo and metre from it and turns ticks into seconds, and Tune plays the result. The
 * accompaniment is played once, when a Tune is made; WithLead then adds a lead to a copy of it, so
 * one Tune can serve several lead instruments.
 */
#include "tools/composer/band/Score.h"

#include "base/Format.h"
#include "base/Text.h"
#include "stage/system/Files.h"

#include <algorithm>
#include <cstdio>
#include <fcntl.h>
#include <spawn.h>
#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

namespace Composer {
namespace {

/// A file in memory that another program can write to.
struct Scratch {
    Scratch() = default;
    Scratch(const Scratch&) = delete;
    ~Scratch() { close(handle); }
    int handle = memfd_create("composer", MFD_CLOEXEC);
    // The path names this process by its number, so the child can open it although its own copy of
    // the handle closes on exec. The handle has to be declared first, as members are set up in
    // that order.
    std::string path = Format("/proc/{0}/fd/{1}", getpid(), handle);
};

std::string MidiOf(const std::filesystem::path& file)
{
    const Scratch midi, said;
    const char* const arguments[]{"abc2midi", file.c_str(), "-o", midi.path.c_str(), nullptr};
    posix_spawn_file_actions_t actions;
    posix_spawn_file_actions_init(&actions);
    for (const int output : {STDOUT_FILENO, STDERR_FILENO}) posix_spawn_file_actions_adddup2(&actions, said.handle, output);
    pid_t child = 0;
    int status = posix_spawnp(&child, arguments[0], &actions, nullptr, const_cast<char**>(arguments), environ);
    posix_spawn_file_actions_destroy(&actions);
    // Status holds first the error of the spawn, then how the child ended. Without a spawn there
    // is no child to wait for.
    if (status != 0 || waitpid(child, &status, 0) < 0 || status != 0)
        throw std::runtime_error("abc2midi could not be run on " + file.string());
    // It ends well whatever it has found.
    for (const std::string& line : Split(ReadFile(said.path), '\n')) {
        if (!line.starts_with("Error") && !line.starts_with("Warning")) continue;
        int number = 0;
        // The number stays 0 if the line has another form; "Error in line-char 12-7" gives 12.
        std::sscanf(line.c_str(), "%*s in line-char %d", &number);
        throw std::runtime_error(Format("{0}:{1}: {2}", file.string(), number, line));
    }
    return ReadFile(midi.path);
}

/// Reads as much of MIDI as abc2midi writes. Times are ticks until the tempo is known.
class MidiReader {
public:
    explicit MidiReader(std::string bytes) : bytes(std::move(bytes)) {}

    Score Read()
    {
        // Skips name, length, format and number of tracks: 4 + 4 + 2 + 2 bytes.
        at = 12;
        const double quarter = Number(2);
        while (at < bytes.size()) ReadTrack();
        const double tick = tempo / 1e6 / quarter;
        score.parts[Score::Drums].program = DRUM_KIT;
        // In 6/8 with 500000 microseconds to a quarter, a bar is 0.5 * 4 * 6 / 8 = 1.5 s and a
        // beat, three eighths, 0.75 s.
        score.bar = tempo / 1e6 * 4 * counts / unit;
        score.beat = tempo / 1e6 * (unit == 8 && counts % 3 == 0 ? 1.5 : 1);
        score.bars = static_cast<int>(lastTick * tick / score.bar + 0.5); // the file is a little longer than its bars
        for (Score::Part& part : score.parts)
            for (Note& note : part.notes) note.start *= tick, note.length *= tick;
        return score;
    }

private:
    // The high byte comes first: 01 E0 is 480. Reading past the end throws.
    int Number(int size)
    {
        unsigned number = 0;
        while (size-- > 0) number = number << 8 | static_cast<uint8_t>(bytes.at(at++));
        return static_cast<int>(number);
    }

    // Seven bits a byte, with the top bit set on all but the last: 83 60 is 3 * 128 + 96 = 480.
    int Quantity()
    {
        for (int quantity = 0;;) {
            const int byte = Number(1);
            quantity = quantity << 7 | (byte & 0x7F);
            if (byte < 0x80) return quantity;
        }
    }

    void ReadTrack()
    {
        at += 4;
        const size_t size = Number(4), end = at + size;
        // Ticks start from 0 in every track, so tracks sound together. Each event has to bring its
        // own status byte.
        for (int tick = 0; at < end;) {
            lastTick = std::max(lastTick, tick += Quantity());
            const int status = Number(1);
            status == 0xFF ? ReadRemark() : ReadMessage(tick, status >> 4, status & 15);
        }
    }

    void ReadRemark()
    {
        const int kind = Number(1), size = Quantity();
        const size_t end = at + size;
        if (kind == 0x51) tempo = Number(3);
        if (kind == 0x58) counts = Number(1), unit = 1 << Number(1);
        at = end;
    }

    void ReadMessage(int tick, int kind, int channel)
    {
        constexpr int NOTE_OFF = 8, NOTE_ON = 9, PROGRAM = 12, DRUM_CHANNEL = 9;
        if (channel >= Score::Drums && channel != DRUM_CHANNEL) throw std::runtime_error("it has more than two voices");
        // Channels 0 to 3 are roles in the order of the enum, and channel 9 becomes Drums.
        Score::Part& part = score.parts[std::min<int>(channel, Score::Drums)];
        const int first = Number(1), second = kind == PROGRAM ? 0 : Number(1);
        if (kind == PROGRAM)
            part.program = first;
        else if (kind == NOTE_ON && second > 0)
            part.notes.push_back({static_cast<double>(tick), 0, first, second});
        else if (kind == NOTE_ON || kind == NOTE_OFF) {
            // A length of 0 marks a note that still sounds, so one that ends at once is given a
            // whole tick.
            const auto held = std::ranges::find_if(part.notes, [&](const Note& n) { return n.key == first && n.length == 0; });
            if (held != part.notes.end()) held->length = std::max(tick - held->start, 1.0);
        }
    }

    std::string bytes;
    size_t at = 0;
    int tempo = 500000, counts = 4, unit = 4, lastTick = 0;
    Score score;
};

constexpr double LOOP_TAIL = 4, LAST_RING = 2; // seconds

} // namespace

Score Score::Read(const std::filesystem::path& file) { return MidiReader(MidiOf(file)).Read(); }

Tune::Tune(const Score& score, bool loops) : score(score), loops(loops)
{
    for (const Score::Role role : {Score::Bass, Score::Chords, Score::Second, Score::Drums})
        if (!score.parts[role].notes.empty()) Join(others, role, score.parts[role].program);
}

void Tune::Join(Samples& band, Score::Role role, int program) const
{
    constexpr struct {
        float level, pan;
    } SEATS[Score::ROLES]{{0, 0}, {-3, 0}, {-7, -0.35f}, {-3, 0.35f}, {-13, -0.15f}};
    const Samples played{PlayNotes(program, score.parts[role].notes, score.Length() + (loops ? LOOP_TAIL : LAST_RING))};
    // Each part is measured alone, so the bass is brought to -23 whatever its instrument.
    Place(band, played[0], 0, GainOf(LOUDNESS + SEATS[role].level - Loudness(played)), SEATS[role].pan);
}

Samples Tune::WithLead(int program) const
{
    Samples band = others;
    Join(band, Score::Lead, program);
    for (Track& side : band) {
        AddRoom(side, &side != &band[0]);
        FadeOut(side, Frames(1.5));
    }
    if (loops) Fold(band, Frames(score.Length()));
    // The smaller gain wins: where the peak leaves too little room, the tune stays softer than
    // LOUDNESS, which CheckSound allows for. It is measured last, since room, fade and fold change
    // the sound.
    Amplify(band, std::min(LOUDNESS - Loudness(band), PEAK - PACKING_ROOM - Peak(band)));
    return band;
}

} // namespace Composer
