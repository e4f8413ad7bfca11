/*
 * Reads recipes from text and plays each as a short effect or a looping land. Each layer is
 * measured on its own and brought to its level before it is mixed, so levels are relations between
 * layers; a last Amplify sets the loudness of the whole. The name seeds the dice, so the same
 * recipe comes out the same each time.
 */
#include "tools/composer/band/Recipe.h"

#include "base/Format.h"
#include "stage/core/Notation.h"
#include "tools/composer/band/Layers.h"

#include <algorithm>
#include <cmath>

namespace Composer {
namespace {

// Fields that the line leaves out keep what the record holds, so several Family lines add up. The
// text returned is put together anew from the parsed fields; Compose tells by it whether a sound
// has changed.
template<class Record> std::string ReadLine(const NotationReader& reader, const Notation::Line& line, Record& record)
{
    std::string source = line.head;
    for (const Notation::Assignment& field : line.fields) {
        reader.ReadField(Describe<Record>(), &record, field);
        source += ' ' + field.name + '=' + field.value.ToString();
    }
    return source + '\n';
}

Layer::Kind KindOfLayer(const NotationReader& reader, const Notation::Line& line)
{
    // The index becomes the enum value, so this list must keep the order of Layer::Kind.
    const std::vector<std::string_view> kinds{"Notes", "Noise", "Glide"};
    const auto found = std::ranges::find(kinds, line.head);
    if (found == kinds.end()) reader.FailName(line.number, "There is no such layer", line.head, kinds);
    return static_cast<Layer::Kind>(found - kinds.begin());
}

} // namespace

std::vector<Recipe> Recipe::Read(std::string_view text, const std::string& file)
{
    const NotationReader reader(file);
    std::vector<Recipe> recipes;
    Recipe common;
    for (const Notation::Line& line : Notation::Read(text, file)) {
        // A sound starts as a copy of the family read so far. A Family line further down counts
        // for later sounds only.
        if (line.isObject)
            recipes.emplace_back(common).name = line.head;
        else if (line.head == "Family")
            common.source += ReadLine(reader, line, common.family);
        else if (recipes.empty())
            reader.Fail(line.number, "A layer needs the name of its sound above it");
        else {
            Layer layer{.kind = KindOfLayer(reader, line)};
            recipes.back().source += ReadLine(reader, line, layer);
            // The players divide by several of these and take powers of to / from, which needs
            // both above 0.
            if (layer.start < 0 || std::min({layer.length, layer.spacing, layer.attack, layer.from, layer.to, layer.width}) <= 0)
                reader.Fail(line.number, "Times, pitches and widths have to be above 0");
            recipes.back().layers.push_back(layer);
        }
    }
    return recipes;
}

Samples Recipe::PlayEffect() const
{
    Dice dice(name);
    Samples effect(1);
    Track& track = effect[0];
    for (const Layer& layer : layers) {
        const Samples played{PlayLayer(layer, dice)};
        // A layer measured at -18 with level -6 is raised by 12 decibels.
        Add(track, played[0], Frames(layer.start), GainOf(layer.level - HighestLoudness(played)));
    }
    if (family.dull) Dull(track);
    if (family.room) AddRoom(track);
    CutLeadIn(track);
    FadeOut(track, std::min(track.size() / 4, Frames(0.25)));
    track.resize(track.size() + Frames(0.01));
    // Comes last, since dulling, room and fade all change the loudness. The smaller gain wins: the
    // family's loudness is reached unless the peak would pass -6.7 dBFS.
    Amplify(effect, std::min(family.loudness - HighestLoudness(effect), PEAK - PACKING_ROOM - Peak(effect)));
    return effect;
}

Samples Recipe::PlayLand() const
{
    constexpr float NEAREST_CALLS = 3, FARTHEST_CALLS = 8; // seconds
    Dice dice(name);
    const size_t length = Frames(family.shortest + dice.Between(0.5f, 2));
    Samples land(2, Track(length));
    std::vector<Layer> calls;
    for (const Layer& layer : layers) {
        // A swell above 0 makes the layer a bed, whatever its kind.
        if (layer.swell <= 0) {
            calls.push_back(layer);
            continue;
        }
        const Samples bed = PlayBed(layer, length, dice);
        const float gain = GainOf(family.loudness + layer.level - Loudness(bed));
        for (const int side : {0, 1}) Add(land[side], bed[side], 0, gain);
    }
    // Calls are set against the beds as mixed so far. A land without beds is silent here, and
    // Loudness throws.
    const double beds = Loudness(land);
    size_t turn = 0;
    for (float at = 2; !calls.empty() && at < Seconds(length) - 2; at += dice.Between(NEAREST_CALLS, FARTHEST_CALLS)) {
        Layer call = calls[turn++ % calls.size()];
        const float pitch = dice.Between(0.92f, 1.08f);
        call.from *= pitch, call.to *= pitch, call.spacing *= dice.Between(0.85f, 1.2f);
        // With 5 repetitions, a draw of 2.4 gives 5 + 2 - 1 = 6. One or two are left alone, so a
        // single one cannot drop to none.
        if (call.times > 2) call.times += static_cast<int>(dice.Between(0, 3)) - 1;
        Samples played{PlayLayer(call, dice)};
        // Silence for the echo to die in.
        played[0].resize(played[0].size() + Frames(0.8));
        AddRoom(played[0]);
        const double level = beds + call.level - dice.Between(0, 2);
        Place(land, played[0], Frames(at), GainOf(level - HighestLoudness(played)), dice.Between(-0.8f, 0.8f));
    }
    // Calls near the end may have made the tracks longer. What rings over goes to the beginning,
    // and only then is the loudness final.
    Fold(land, length);
    Amplify(land, std::min(family.loudness - Loudness(land), PEAK - PACKING_ROOM - Peak(land)));
    return land;
}

} // namespace Composer
