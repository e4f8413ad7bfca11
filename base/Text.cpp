/*
 * Checks, changes, splits and compares text byte by byte, without asking the system's locale. The
 * lower-case copy, the comparison and the search for a near word all fold capitals through Lower,
 * so they agree on what is equal. Nothing is kept between calls. Trim and FindNearest return views
 * into what they were given, which has to outlive the result.
 */
#include "base/Text.h"

#include <algorithm>
#include <cstdint>
#include <utility>

bool IsUtf8(std::string_view text)
{
    for (size_t i = 0; i < text.size();) {
        const auto lead = static_cast<uint8_t>(text[i]);
        // The top bits of the lead byte tell the length; 0 means that it cannot start a letter, as
        // a stray 0x80.
        const size_t length = lead < 0x80 ? 1 : lead >> 5 == 0b110 ? 2 : lead >> 4 == 0b1110 ? 3 : lead >> 3 == 0b11110 ? 4 : 0;
        if (length == 0 || i + length > text.size()) return false;
        // Keeps the lead's own bits: for C3 A9, 0xC3 & 0x1F is 3, and 3 << 6 | 0x29 gives 0xE9.
        uint32_t letter = length == 1 ? lead : lead & (0x7F >> length);
        for (size_t k = 1; k < length; ++k) {
            const auto next = static_cast<uint8_t>(text[i + k]);
            if (next >> 6 != 0b10) return false;
            letter = letter << 6 | (next & 0x3F);
        }
        // By length: a smaller value was written longer than it needs, as C0 80 for 0.
        constexpr uint32_t SMALLEST[] = {0, 0, 0x80, 0x800, 0x10000};
        if (letter < SMALLEST[length] || letter > 0x10FFFF || (letter >= 0xD800 && letter < 0xE000)) return false;
        i += length;
    }
    return true;
}

static char Lower(char letter) { return letter >= 'A' && letter <= 'Z' ? static_cast<char>(letter + ('a' - 'A')) : letter; }

std::string ToLowerAscii(std::string_view text)
{
    std::string lower(text);
    std::transform(lower.begin(), lower.end(), lower.begin(), Lower);
    return lower;
}

bool EqualIgnoringAsciiCase(std::string_view a, std::string_view b)
{
    return std::equal(a.begin(), a.end(), b.begin(), b.end(), [](char x, char y) { return Lower(x) == Lower(y); });
}

std::string RaiseFirstLetter(std::string_view text)
{
    std::string raised(text);
    if (raised.empty()) return raised;
    if (raised[0] >= 'a' && raised[0] <= 'z') raised[0] -= 'a' - 'A';
    // à to þ are C3 A0 to C3 BE, with the capitals 0x20 lower; B7 is the sign ÷, which has none.
    if (raised.size() > 1 && raised[0] == '\xC3' && raised[1] >= '\xA0' && raised[1] <= '\xBE' && raised[1] != '\xB7')
        raised[1] -= 'a' - 'A';
    return raised;
}

size_t CountLetters(std::string_view text)
{
    return std::count_if(text.begin(), text.end(), [](char byte) { return static_cast<uint8_t>(byte) >> 6 != 0b10; });
}

std::vector<std::string> Split(std::string_view text, char separator)
{
    std::vector<std::string> pieces;
    // "a,,b" gives "a", "" and "b"; the rest after the last separator follows below, even when
    // empty.
    for (size_t end; (end = text.find(separator)) != std::string_view::npos; text.remove_prefix(end + 1))
        pieces.emplace_back(text.substr(0, end));
    pieces.emplace_back(text);
    return pieces;
}

std::string_view Trim(std::string_view text)
{
    constexpr std::string_view BLANKS = " \t\r\n";
    const size_t first = text.find_first_not_of(BLANKS);
    if (first == std::string_view::npos) return {};
    return text.substr(first, text.find_last_not_of(BLANKS) - first + 1);
}

/// How many letters have to be changed, added or left out, without looking at capitals.
static size_t Distance(std::string_view a, std::string_view b)
{
    std::vector<size_t> row(b.size() + 1);
    for (size_t k = 0; k <= b.size(); ++k) row[k] = k;
    for (size_t i = 1; i <= a.size(); ++i) {
        size_t diagonal = std::exchange(row[0], i);
        for (size_t k = 1; k <= b.size(); ++k) {
            // Here row[k] is still from the previous row, row[k - 1] already from this one, and
            // diagonal is the previous row's value at k - 1.
            const size_t changed = diagonal + (Lower(a[i - 1]) != Lower(b[k - 1]));
            diagonal = std::exchange(row[k], std::min({changed, row[k] + 1, row[k - 1] + 1}));
        }
    }
    return row.back();
}

std::string_view FindNearest(std::string_view word, const std::vector<std::string_view>& known)
{
    std::string_view nearest;
    // Longer words may differ more: 6 bytes give 4, so up to 3 changes are near. Among equals the
    // earlier name stays.
    size_t least = word.size() / 3 + 2;
    for (const std::string_view name : known)
        if (const size_t distance = Distance(word, name); distance < least) {
            nearest = name;
            least = distance;
        }
    return nearest;
}
