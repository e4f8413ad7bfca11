/*
 * Finds the motif that claims a picture's name and has it drawn. Fits compares pattern and name
 * from left to right and calls itself for the rest, going back to try another choice when the rest
 * does not fit; what the places stand for is collected in a Match. DrawNamed walks through all
 * tables, turns the first Match into an Order and calls that motif's function, so the order of
 * tables and motifs decides between patterns that fit the same name.
 */
#include "tools/artist/pictures/Motif.h"

#include <cctype>
#include <stdexcept>

namespace {

struct Place {
    std::string_view name;
    bool (*fits)(std::string_view text, const Looks& looks, Match& match);
};

// Like the other functions in PLACES, this may only be given a Match that can be thrown away,
// since some of them write to it before they know whether the text fits.
bool FitsStyle(std::string_view text, const Looks& looks, Match& match)
{
    const Look* look = looks.Find(text);
    if (!look)
        for (const Look& skin : looks.All()) // "zovodazu_swamp"
            if (skin.IsSkin() && text == skin.tribe + "_" + skin.name) look = &skin;
    if (!look) return false;
    match.look = look;
    if (look->IsSkin()) match.skin = look->name;
    return true;
}

bool FitsLevel(std::string_view text, const Looks&, Match& match)
{
    match.level = 0;
    for (char c : text) {
        // The cast is needed because isdigit is undefined for negative values, which a plain char
        // can hold.
        if (!std::isdigit(static_cast<unsigned char>(c))) return false;
        match.level = match.level * 10 + c - '0';
    }
    return !text.empty() && text.size() < 6;
}

bool FitsTint(std::string_view text, const Looks&, Match& match)
{
    match.tint = !text.empty();
    return text.empty() || text == "tint" || text == "_tint" || text == "-tint";
}

bool FitsWord(std::string_view text, const Looks&, Match& match)
{
    match.word = text;
    return !text.empty();
}

bool FitsWind(std::string_view text, const Looks&, Match& match)
{
    match.word = text;
    for (std::string_view wind : {"Center", "N", "NE", "E", "SE", "S", "SW", "W", "NW"})
        if (text == wind) return true;
    return false;
}

constexpr Place PLACES[] = {
    {"{style}", FitsStyle}, {"{level}", FitsLevel}, {"{tint}", FitsTint}, {"{wind}", FitsWind}, {"{word}", FitsWord}};

bool Fits(std::string_view pattern, std::string_view name, const Looks& looks, Match& match)
{
    if (pattern.empty()) return name.empty();
    if (pattern.front() == '[') {
        size_t end = pattern.find(']');
        // Tries the pattern with the bracketed part first, then without it. The search takes the
        // first closing bracket, so brackets can't be nested. Match keeps its texts as strings of
        // its own, so nothing points into this temporary one afterwards.
        std::string with = std::string(pattern.substr(1, end - 1)) + std::string(pattern.substr(end + 1));
        Match before = match;
        if (Fits(with, name, looks, match)) return true;
        match = before;
        return Fits(pattern.substr(end + 1), name, looks, match);
    }
    // A bar counts only if it stands before the first closing brace; otherwise it belongs to a
    // later place. In {_front|_tint} the first word gives tint = false and the second true.
    size_t either = pattern.find('|'), close = pattern.find('}');
    if (pattern.front() == '{' && either < close) {
        for (bool tint : {false, true}) {
            std::string_view word = tint ? pattern.substr(either + 1, close - either - 1) : pattern.substr(1, either - 1);
            Match attempt = match;
            attempt.tint = tint;
            if (name.starts_with(word) && Fits(pattern.substr(close + 1), name.substr(word.size()), looks, attempt)) {
                match = attempt;
                return true;
            }
        }
        return false;
    }
    for (const Place& place : PLACES) {
        if (!pattern.starts_with(place.name)) continue;
        // Shortest text first, longer if the rest fails: for "tentacle{wind}" and tentacleNE, N
        // fits but leaves an E over, so NE is taken.
        for (size_t length = 0; length <= name.size(); length++) {
            Match attempt = match;
            if (place.fits(name.substr(0, length), looks, attempt) &&
                Fits(pattern.substr(place.name.size()), name.substr(length), looks, attempt)) {
                match = attempt;
                return true;
            }
        }
        return false;
    }
    return !name.empty() && name.front() == pattern.front() && Fits(pattern.substr(1), name.substr(1), looks, match);
}

} // namespace

std::optional<Match> MatchName(std::string_view pattern, std::string_view name, const Looks& looks)
{
    Match match;
    if (!Fits(pattern, name, looks, match)) return {};
    return match;
}

const std::vector<std::span<const Motif>>& AllMotifs()
{
    // The spans own nothing, so the tables behind them must live as long as the program.
    static const std::vector<std::span<const Motif>> ALL{
        LandMotifs(),   NatureMotifs(),   HouseMotifs(),    HeadMotifs(),   PeopleMotifs(), ShipMotifs(),
        BeastMotifs(),  BuildingMotifs(), MonumentMotifs(), EffectMotifs(), SignMotifs(),   SurfaceMotifs(),
        AvatarMotifs(), PanoramaMotifs(), SkyMotifs(),      KitMotifs(),    WeeklyMotifs(), ExtraMotifs()};
    return ALL;
}

void DrawNamed(Spot d, const Order& o, std::string_view name)
{
    // o.looks must be set, although an Order starts with a null pointer there. A name without a
    // style is drawn in the look of the calling order. The skin handed on is a view into the
    // match, valid only until draw returns.
    for (auto table : AllMotifs())
        for (const Motif& motif : table)
            if (auto match = MatchName(motif.names, name, *o.looks))
                return motif.draw({.d = d,
                                   .look = match->look ? *match->look : o.look,
                                   .level = match->level,
                                   .word = match->word,
                                   .styled = match->look != nullptr,
                                   .skin = match->skin,
                                   .looks = o.looks,
                                   .names = motif.names});
    throw std::runtime_error("nobody draws " + std::string(name));
}
