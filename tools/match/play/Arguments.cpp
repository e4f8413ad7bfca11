/*
 * Takes a program's options by removing words from a list, so whatever is left has not been
 * understood. The Take methods can run in any order as long as options with values are gone before
 * TakeWord looks for a free word. Finish comes last and refuses the rest.
 */
#include "tools/match/play/Arguments.h"

#include "base/Format.h"

#include <algorithm>
#include <charconv>

// Removes every copy, so a repeated flag does no harm. TakeText removes just the first pair, and
// Finish then refuses a second one.
bool Arguments::Take(std::string_view option) { return std::erase(words, option) > 0; }

bool Arguments::Take(std::string_view option, std::string_view value)
{
    const auto place = std::find(words.begin(), words.end(), option);
    // Another value leaves the words untouched, so the option can still be read with TakeText.
    if (place == words.end() || place + 1 == words.end() || *(place + 1) != value) return false;
    words.erase(place, place + 2);
    return true;
}

std::optional<std::string> Arguments::TakeText(std::string_view option)
{
    const auto place = std::find(words.begin(), words.end(), option);
    if (place == words.end()) return std::nullopt;
    // Two dashes mark the next option, not a value; "-5" with one dash passes.
    if (place + 1 == words.end() || (place + 1)->starts_with("--")) throw Error(Format("{0} needs a value", option));
    std::string value = std::move(*(place + 1));
    words.erase(place, place + 2);
    return value;
}

std::optional<int32_t> Arguments::TakeNumber(std::string_view option, int32_t least, int32_t most)
{
    const std::optional<std::string> text = TakeText(option);
    if (!text) return std::nullopt;
    int32_t number = 0;
    const char* end = text->data() + text->size();
    const auto [stop, error] = std::from_chars(text->data(), end, number);
    // The number has to fill the whole text: "12x" stops early and is refused, as is one too large
    // for 32 bits.
    if (error != std::errc() || stop != end || number < least || number > most)
        throw Error(Format("{0} is a number from {1} to {2}, not {3}", option, least, most, *text));
    return number;
}

// The result is an index, so the names must stand in the order of the values they were made from.
size_t Arguments::FindName(std::string_view option, std::string_view name, const std::vector<std::string>& names)
{
    std::string known;
    for (size_t place = 0; place < names.size(); ++place) {
        if (EqualIgnoringAsciiCase(names[place], name)) return place;
        known += (place == 0 ? "" : ", ") + ToLowerAscii(names[place]);
    }
    throw Error(Format("{0} is one of {1}, not {2}", option, known, name));
}

std::optional<std::string> Arguments::TakeWord()
{
    // Looks only at the front, so an option left there hides the words behind it.
    if (words.empty() || words.front().starts_with("--")) return std::nullopt;
    std::string word = std::move(words.front());
    words.erase(words.begin());
    return word;
}

void Arguments::Finish() const
{
    if (!words.empty()) throw Error(Format("What does {0} mean?", words.front()));
}
