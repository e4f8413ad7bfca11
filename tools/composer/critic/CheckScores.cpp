/*
 * Checks the written notes rather than the sound. CheckScore looks at one score by itself, its
 * lead first and then all pitched parts together, while CheckMottos compares the openings of the
 * leads with each other.
 */
#include "tools/composer/critic/Check.h"

#include "base/Format.h"

#include <algorithm>
#include <cmath>

namespace Composer {

static void CheckLead(const Score::Part& lead, Faults& faults)
{
    constexpr int BASSOON = 70, MIDDLE_C = 60, THIRD = 4, OCTAVE = 12;
    if (lead.notes.empty() || lead.notes[0].start > 0.02) faults.push_back("the lead does not start on the first beat");
    // The range is two octaves: keys 60 to 84, or 48 to 72 for the bassoon.
    const int lowest = lead.program == BASSOON ? MIDDLE_C - OCTAVE : MIDDLE_C;
    size_t leaps = 0;
    for (size_t i = 0; i < lead.notes.size(); ++i) {
        const Note& note = lead.notes[i];
        const int move = i == 0 ? 0 : std::abs(note.key - lead.notes[i - 1].key);
        if (note.key < lowest || note.key > lowest + 2 * OCTAVE)
            faults.push_back(Format("the lead leaves its range at {0:F1} s", note.start));
        if (move > OCTAVE) faults.push_back(Format("a move of more than an octave at {0:F1} s", note.start));
        leaps += move > THIRD;
    }
    // Of 30 notes 10 may come by a leap, but not 11. An empty lead never gets to the subtraction.
    if (3 * leaps > lead.notes.size()) faults.push_back(Format("{0} of {1} moves are leaps", leaps, lead.notes.size() - 1));
}

Faults CheckScore(const Score& score)
{
    Faults faults;
    CheckLead(score.parts[Score::Lead], faults);
    std::vector<Note> notes;
    // Drums are left out, since their keys choose instruments, not pitches.
    for (const Score::Role role : {Score::Lead, Score::Bass, Score::Chords, Score::Second})
        notes.insert(notes.end(), score.parts[role].notes.begin(), score.parts[role].notes.end());
    for (const Note& note : notes) {
        // Bars count from 1. The extra hundredth puts a note that starts a little early, at 2.995
        // bars, into bar 4.
        const int bar = static_cast<int>(note.start / score.bar + 1.01);
        if ("w#w#ww#w#w#w"[note.key % 12] == '#') faults.push_back(Format("a black key in bar {0}", bar));
        const auto rubs = [&](const Note& lower) {
            const double together =
                std::min(note.start + note.length, lower.start + lower.length) - std::max(note.start, lower.start);
            // Only the upper note of a pair matches, so a clash is not reported from both sides.
            return (note.key - lower.key == 1 || note.key - lower.key == 13) && together > 0.95 * score.beat;
        };
        if (std::ranges::any_of(notes, rubs)) faults.push_back(Format("a semitone is held for a beat in bar {0}", bar));
    }
    return faults;
}

Faults CheckMottos(const std::map<std::string, Score>& scores)
{
    Faults faults;
    std::map<std::vector<long>, std::string> rhythms, outlines;
    for (const auto& [name, score] : scores) {
        const std::vector<Note>& notes = score.parts[Score::Lead].notes;
        std::vector<long> rhythm, outline;
        // Takes the first two bars; 1.99 keeps out a note on the third that rounding has put a
        // little early.
        for (size_t i = 1; i < notes.size() && notes[i].start < 1.99 * score.bar; ++i) {
            // In 48ths of a bar from the first note, so tempo does not matter: a quarter in 4/4 is
            // 12.
            rhythm.push_back(std::lround((notes[i].start - notes[0].start) / score.bar * 48));
            outline.push_back(notes[i].key - notes[i - 1].key);
        }
        if (const auto [first, isNew] = rhythms.emplace(rhythm, name); !isNew)
            faults.push_back(Format("{0}: its motto has the rhythm of {1}", name, first->second));
        if (const auto [first, isNew] = outlines.emplace(outline, name); !isNew)
            faults.push_back(Format("{0}: its motto has the intervals of {1}", name, first->second));
    }
    return faults;
}

} // namespace Composer
