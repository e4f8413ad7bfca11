/*
 * Copies a name letter by letter without its control and format characters, then trims and
 * shortens it, and gives an empty string if nothing visible is left.
 */
#include "backend/server/accounts/Names.h"

#include <unicode/uchar.h>
#include <unicode/unistr.h>

#include <utility>

namespace Server {

static constexpr char16_t JOINER = 0x200D, EMOJI_FORM = 0xFE0F, EMPTY_BRAILLE = 0x2800;

static bool IsEmoji(UChar32 letter)
{
    return u_hasBinaryProperty(letter, UCHAR_EXTENDED_PICTOGRAPHIC) || u_hasBinaryProperty(letter, UCHAR_EMOJI_MODIFIER);
}

static bool IsSeen(UChar32 letter)
{
    return !u_isUWhiteSpace(letter) && !u_hasBinaryProperty(letter, UCHAR_DEFAULT_IGNORABLE_CODE_POINT) &&
           letter != EMPTY_BRAILLE;
}

std::string PlainName(std::string_view name, int32_t maxLetters)
{
    const icu::UnicodeString given = icu::UnicodeString::fromUTF8(name);
    icu::UnicodeString plain;
    bool endsInEmoji = false, isJoined = false;
    for (int32_t at = 0; at < given.length(); at = given.moveIndex32(at, 1)) {
        const UChar32 letter = given.char32At(at);
        isJoined |= letter == JOINER && endsInEmoji;
        if (u_iscntrl(letter)) continue; // format characters too
        // The joiner is itself a format character and was skipped above. It is put back only
        // between two emoji, so one between ordinary letters vanishes.
        if (std::exchange(isJoined, false) && IsEmoji(letter)) plain.append(JOINER);
        plain.append(letter);
        endsInEmoji = IsEmoji(letter) || (endsInEmoji && letter == EMOJI_FORM);
    }
    plain.trim();
    // Counts code points, not UTF-16 units, so no surrogate pair is cut in half. The cut may leave
    // a joiner or a blank at the end, which the next steps remove.
    plain.truncate(plain.moveIndex32(0, maxLetters));
    if (plain.endsWith(JOINER)) plain.truncate(plain.length() - 1);
    plain.trim();
    std::string seen;
    for (int32_t at = 0; at < plain.length(); at = plain.moveIndex32(at, 1))
        if (IsSeen(plain.char32At(at))) return plain.toUTF8String(seen);
    return seen;
}

} // namespace Server
