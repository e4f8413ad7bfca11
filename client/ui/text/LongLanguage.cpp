/*
 * Stretches an English text to show how a translation might fill its place. The text is first cut
 * into pieces, so that places and tags pass through whole; then the missing letters are shared out
 * among the vowels, which are repeated with accents.
 */
#include "client/ui/text/LongLanguage.h"

#include "base/Text.h"

#include <algorithm>

namespace {

constexpr std::string_view VOWELS = "aeiouyAEIOUY";
// In the order of VOWELS, because a vowel's position there picks its accented form here.
constexpr std::string_view ACCENTED[] = {"á", "é", "î", "ö", "ü", "ý", "Å", "É", "Î", "Ö", "Ü", "Ý"};

bool IsOneLetter(std::string_view piece) { return CountLetters(piece) == 1; }
bool IsVowel(std::string_view piece) { return piece.size() == 1 && VOWELS.find(piece[0]) != VOWELS.npos; }

} // namespace

std::vector<std::string_view> LongLanguage::PiecesOf(std::string_view text)
{
    std::vector<std::string_view> pieces;
    for (size_t at = 0; at < text.size(); at += pieces.back().size()) {
        size_t end = text[at] == '{' ? text.find('}', at) : text[at] == '<' ? text.find('>', at) : at;
        // A bracket that is never closed counts as a single letter.
        if (end == text.npos) end = at;
        // Steps over the first byte or the closing bracket, then over the UTF-8 bytes that
        // continue a letter.
        while (++end < text.size() && (text[end] & 0xC0) == 0x80) {
        }
        pieces.push_back(text.substr(at, end - at));
    }
    return pieces;
}

std::string LongLanguage::Lengthen(std::string_view english)
{
    constexpr ptrdiff_t BRACKETS = 2;
    const std::vector<std::string_view> pieces = PiecesOf(english);
    const ptrdiff_t letters = std::ranges::count_if(pieces, IsOneLetter);
    const bool isOneWord = std::ranges::find(pieces, " ") == pieces.end();
    ptrdiff_t vowels = std::ranges::count_if(pieces, IsVowel);
    // The brackets count towards the length: "Play" misses 4 - 2 = 2 letters and becomes
    // "[Plááýý]".
    ptrdiff_t missing = std::max<ptrdiff_t>((isOneWord ? letters : (letters * 2 + 4) / 5) - BRACKETS, 0);

    std::string text = "[";
    for (const std::string_view piece : pieces) {
        if (!IsVowel(piece)) {
            text += piece;
            continue;
        }
        // The last vowel takes all that is left, so tildes appear only in a text without vowels.
        const ptrdiff_t more = (missing + vowels / 2) / vowels; // each takes its share
        missing -= more;
        --vowels;
        for (ptrdiff_t i = 0; i <= more; ++i) text += ACCENTED[VOWELS.find(piece[0])];
    }
    return text.append(size_t(missing), '~') + ']';
}
