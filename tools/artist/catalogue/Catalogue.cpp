/*
 * Turns the short lines of the catalogue into full lists of picture names and checks each atlas
 * against the count in its heading. ReadCatalogue goes line by line: a heading opens an atlas, and
 * an indented line goes to ReadLine, which spreads number ranges with Range, asks Members what
 * fills the ‹places› and puts it in with Filled. Repeated names and wrong counts are looked for
 * only after the last line has been read. In between, string views into the text are passed
 * around; the names in the result are copies.
 */
#include "tools/artist/catalogue/Catalogue.h"

#include "base/Format.h"

#include <algorithm>
#include <charconv>
#include <set>
#include <stdexcept>

namespace {

constexpr std::string_view OPEN = "‹", CLOSE = "›", OUTLINE = "_Outline";

// Gives views into text, so they hold only as long as its characters do. There is always at least
// one part: an empty text gives one empty part. The separator must not be empty, or the loop would
// find it at 0 for ever.
std::vector<std::string_view> Split(std::string_view text, std::string_view separator)
{
    std::vector<std::string_view> parts;
    for (size_t at; (at = text.find(separator)) != text.npos; text.remove_prefix(at + separator.size()))
        parts.push_back(text.substr(0, at));
    parts.push_back(text);
    return parts;
}

// Shortens the caller's view only when the end is there, so a call both tests and strips.
bool TakeEnd(std::string_view& text, std::string_view end)
{
    bool found = text.ends_with(end);
    if (found) text.remove_suffix(end.size());
    return found;
}

bool TakeStart(std::string_view& text, std::string_view start)
{
    bool found = text.starts_with(start);
    if (found) text.remove_prefix(start.size());
    return found;
}

/// "roads0000 to roads0007" counts on in the first number that differs.
std::vector<std::string> Range(std::string_view text)
{
    auto ends = Split(text, " to ");
    if (ends.size() != 2) return {std::string(text)};
    std::string_view first = ends[0], last = ends[1];
    size_t start = 0;
    while (start < first.size() && start < last.size() && first[start] == last[start]) start++;
    while (start > 0 && std::isdigit(static_cast<unsigned char>(first[start - 1]))) start--;
    // Reads the digits from start on and reports how many there were, so that the text behind the
    // number can be found again.
    auto number = [&](std::string_view name, size_t& length) {
        int value = 0;
        length = size_t(std::from_chars(name.data() + start, name.data() + name.size(), value).ptr - name.data()) - start;
        return value;
    };
    size_t width, ignored;
    int from = number(first, width), to = number(last, ignored);
    std::vector<std::string> names;
    // Both ends are included, and a last number below the first gives no names. The text behind
    // the number comes from the first name.
    for (int i = from; i <= to; i++) {
        std::string digits = std::to_string(i);
        // Zeros are filled in only when the first number begins with one: "roads0000 to roads0007"
        // has width 4, so 7 becomes "0007", while "a9 to a12" runs on from "a9" to "a10".
        if (first[start] == '0' && digits.size() < width) digits.insert(0, width - digits.size(), '0');
        names.push_back(std::string(first.substr(0, start)) + digits + std::string(first.substr(start + width)));
    }
    return names;
}

/// "every tribe and skins arty, ninja", or pairs such as "zovodazu and swamp" where a name has two places.
std::vector<std::vector<std::string>> Members(std::string_view text, bool pairs)
{
    std::vector<std::vector<std::string>> members;
    for (std::string_view part : Split(text, ", ")) {
        if (pairs) {
            auto two = Split(part, " and ");
            if (two.size() != 2) throw std::runtime_error("two names belong together: " + std::string(part));
            members.push_back({std::string(two[0]), std::string(two[1])});
            continue;
        }
        if (TakeStart(part, "every tribe")) {
            for (auto& tribe : TribeNames()) members.push_back({tribe});
            // What follows " and " in the same part is one more member. "every tribe and skins
            // arty, ninja" gives the sixteen tribes, then "arty" from the rest of the first part
            // and "ninja" from the second.
            if (!TakeStart(part, " and ")) continue;
        }
        for (std::string_view kind : {"skins ", "skin ", "tribes ", "tribe "}) TakeStart(part, kind);
        members.push_back({std::string(part)});
    }
    return members;
}

// Puts the strings of a member into the places from left to right; the words between ‹ and › are
// not looked at. A name with more places than the member has strings makes at() throw.
std::string Filled(std::string_view name, const std::vector<std::string>& member)
{
    std::string filled;
    for (size_t place = 0;; place++) {
        size_t open = name.find(OPEN);
        filled += name.substr(0, open);
        if (open == name.npos) return filled;
        filled += member.at(place);
        name.remove_prefix(name.find(CLOSE) + CLOSE.size());
    }
}

void ReadLine(std::string_view line, std::vector<std::string>& pictures)
{
    size_t colon = line.find(": ");
    std::string_view names = line.substr(0, colon);
    auto add = [&](std::string_view names, std::string_view members, std::string_view end) {
        for (std::string_view entry : Split(names, "; ")) {
            bool outlined = TakeEnd(entry, " (also _Outline)");
            for (const std::string& name : Range(entry)) {
                size_t first = name.find(OPEN);
                // One member without strings, so that a name without places is still added once.
                std::vector<std::vector<std::string>> all{{}};
                // A second ‹ in the name means that each entry of the list must be a pair.
                if (first != name.npos) all = Members(members, name.find(OPEN, first + 1) != name.npos);
                for (auto& member : all) {
                    pictures.push_back(Filled(name, member) + std::string(end));
                    if (outlined) pictures.push_back(Filled(name, member) + std::string(OUTLINE));
                }
            }
        }
    };
    if (colon == line.npos) return add(names, {}, {});
    // Members behind "; with _Outline: " are for outlines alone: their names are added with the
    // ending and not without it.
    auto members = Split(line.substr(colon + 2), "; with _Outline: ");
    add(names, members[0], {});
    if (members.size() > 1) add(names, members[1], OUTLINE);
}

} // namespace

// The order counts: "every tribe" is spread in it, and so are the pictures in the atlas.
const std::vector<std::string>& TribeNames()
{
    static const std::vector<std::string> NAMES{"ovaro",    "zovodazu", "dravik",   "doruvuv", "vavezod", "rodevan",
                                                "zizerazo", "vizodu",   "rezurude", "zumedi",  "vazorav", "tezavari",
                                                "revivu",   "zaraz",    "khadav",   "zevaru"};
    return NAMES;
}

std::vector<CatalogueAtlas> ReadCatalogue(std::string_view text)
{
    std::vector<CatalogueAtlas> atlases;
    // Runs beside atlases, one count for each heading, until the check at the end.
    std::vector<size_t> counts;
    for (std::string_view line : Split(text, "\n")) {
        if (line.empty() || line.starts_with('#')) continue;
        try {
            if (line.starts_with("  ")) {
                // An indented line before the first heading fails here: size() - 1 wraps round to
                // a huge index and at() throws.
                ReadLine(line.substr(2), atlases.at(atlases.size() - 1).pictures);
                continue;
            }
            auto words = Split(line, " (");
            atlases.push_back({std::string(words[0]), {}});
            // A heading such as "Heads (18)" leaves "18)", of which stoul reads the digits and
            // ignores the rest. Without " (" at() throws.
            counts.push_back(std::stoul(std::string(words.at(1))));
        } catch (const std::exception& e) {
            throw std::runtime_error(Format("catalogue: {0}: {1}", e, line.substr(0, 80)));
        }
    }
    for (size_t i = 0; i < atlases.size(); i++) {
        std::set<std::string_view> known;
        for (auto& name : atlases[i].pictures)
            if (!known.insert(name).second)
                throw std::runtime_error(Format("catalogue: {0} stands twice in {1}", name, atlases[i].name));
        if (known.size() != counts[i])
            throw std::runtime_error(Format("catalogue: {0} has {1} names, not {2}", atlases[i].name, known.size(), counts[i]));
    }
    return atlases;
}
