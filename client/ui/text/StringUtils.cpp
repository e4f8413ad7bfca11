/*
 * Cuts, counts, trims and changes text by way of ICU. UTF-8 is turned into UTF-16, worked on there
 * and turned back; cuts fall on the borders that LettersOf finds, and upper and lower case follow
 * the language that Localization names. Random choice, joining and the MD5 digits work on the
 * strings as they are.
 */
#include "client/ui/text/StringUtils.h"

#include "base/Format.h"
#include "client/ui/text/Localization.h"
#include "stage/system/Chance.h"

#include <openssl/evp.h>
#include <unicode/brkiter.h>
#include <unicode/uchar.h>

namespace {

std::string ToUtf8(const icu::UnicodeString& text)
{
    std::string bytes;
    return text.toUTF8String(bytes);
}

/// Walks from letter to letter as people see them. The text has to stay.
std::unique_ptr<icu::BreakIterator> LettersOf(const icu::UnicodeString& text)
{
    UErrorCode status = U_ZERO_ERROR;
    std::unique_ptr<icu::BreakIterator> letters(icu::BreakIterator::createCharacterInstance(icu::Locale::getRoot(), status));
    if (U_FAILURE(status)) throw std::runtime_error(Format("Cannot tell letters apart: {0}", u_errorName(status)));
    letters->setText(text);
    return letters;
}

std::string ChangeFirstLetter(std::string_view input, bool raises)
{
    UErrorCode status = U_ZERO_ERROR;
    // The language matters: in Turkish a small "i" is raised to "İ".
    const icu::Locale locale = icu::Locale::forLanguageTag(Localization::GetCultureInfo(), status);
    const auto text = icu::UnicodeString::fromUTF8(input);
    // Takes a whole code point, so a surrogate pair stays together; an empty input gives an empty
    // first part.
    icu::UnicodeString first(text, 0, text.moveIndex32(0, 1));
    // Cut by the length before the change, because the changed letter may be longer: "ß" is raised
    // to "SS".
    const icu::UnicodeString rest(text, first.length());
    return ToUtf8((raises ? first.toUpper(locale) : first.toLower(locale)) + rest);
}

} // namespace

std::string StringUtils::ToUpper(std::string_view input)
{
    UErrorCode status = U_ZERO_ERROR;
    return ToUtf8(
        icu::UnicodeString::fromUTF8(input).toUpper(icu::Locale::forLanguageTag(Localization::GetCultureInfo(), status)));
}

std::string StringUtils::Truncate(std::string_view value, size_t maxLength)
{
    const auto text = icu::UnicodeString::fromUTF8(value);
    if (size_t(text.length()) <= maxLength) return std::string(value);
    // Finds the last border at or before maxLength. With a limit of 4, three letters and an emoji
    // of two units are cut to the three letters, since the emoji would end at 5.
    return ToUtf8(text.tempSubString(0, LettersOf(text)->preceding(int32_t(maxLength) + 1)));
}

std::string StringUtils::TruncateFront(std::string_view value, size_t maxLength)
{
    const auto text = icu::UnicodeString::fromUTF8(value);
    if (size_t(text.length()) <= maxLength) return std::string(value);
    // Finds the first border that leaves no more than maxLength behind it. Of 10 units with a
    // limit of 3 it looks beyond 6, so it keeps from 7, or from later if 7 lies inside a letter.
    return ToUtf8(text.tempSubString(LettersOf(text)->following(text.length() - int32_t(maxLength) - 1)));
}

size_t StringUtils::CountLetters(std::string_view value)
{
    const auto text = icu::UnicodeString::fromUTF8(value);
    const std::unique_ptr<icu::BreakIterator> letters = LettersOf(text);
    // Each border after the start closes one letter, so an empty text counts 0.
    size_t count = 0;
    while (letters->next() != icu::BreakIterator::DONE) ++count;
    return count;
}

std::string StringUtils::TrimBlanks(std::string_view value)
{
    const auto text = icu::UnicodeString::fromUTF8(value);
    // Single units are enough here, as no Unicode blank needs a surrogate pair. A text of nothing
    // but blanks lets the two ends meet and comes back empty.
    int32_t from = 0, to = text.length();
    while (from < to && u_isUWhiteSpace(text[from])) ++from;
    while (from < to && u_isUWhiteSpace(text[to - 1])) --to;
    return ToUtf8(text.tempSubStringBetween(from, to));
}

std::string StringUtils::ToLowerFirstChar(std::string_view input) { return ChangeFirstLetter(input, false); }
std::string StringUtils::ToUpperFirstChar(std::string_view input) { return ChangeFirstLetter(input, true); }

const std::string& ArrayStringExt::GetRandomElement(const std::vector<std::string>& array)
{
    return array.at(size_t(Chance::Below(int(array.size()))));
}

std::string HashGenerator::GenerateMd5Hash(std::string_view input)
{
    std::string ascii;
    // Bytes that continue a letter are dropped and its first byte becomes "?", so "é" counts as
    // one "?", not two.
    for (const char byte : input)
        if ((byte & 0xC0) != 0x80) ascii += byte & 0x80 ? '?' : byte;
    uint8_t digest[16];
    if (!EVP_Digest(ascii.data(), ascii.size(), digest, nullptr, EVP_md5(), nullptr)) throw std::runtime_error("There is no MD5");
    std::string digits;
    // Two digits for each byte, with a leading zero where needed; without it the hash could be
    // shorter than 32.
    for (const uint8_t byte : digest) digits += Format("{0:X2}", byte);
    return digits;
}

std::string StringUtils::Join(const std::vector<std::string>& pieces, std::string_view separator)
{
    std::string text;
    // Empty pieces keep their separators: "a", "" and "b" with a comma give "a,,b".
    for (size_t i = 0; i < pieces.size(); ++i) text.append(i ? separator : "").append(pieces[i]);
    return text;
}
