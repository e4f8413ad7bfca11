#pragma once

#include <string>
#include <string_view>

/// Takes the next letter off a text in UTF-8; 0 for what is none.
inline char32_t TakeLetter(std::string_view& text)
{
    constexpr uint8_t FIRST_BITS[] = {0x7F, 0, 0x1F, 0x0F, 0x07};
    size_t length = 1;
    while (length < text.size() && (text[length] & 0xC0) == 0x80) ++length;
    char32_t letter = static_cast<uint8_t>(text[0]);
    const bool isOne = length == 1 ? letter < 0x80 : length <= 4 && letter >= 0xC0;
    letter &= isOne ? FIRST_BITS[length == 1 ? 0 : length] : 0;
    for (size_t i = 1; isOne && i < length; ++i) letter = letter << 6 | (text[i] & 0x3F);
    text.remove_prefix(length);
    return letter;
}

/// The same as the overlay can show it: 32 to 255, and a question mark for every other.
inline char32_t ShownLetter(char32_t letter) { return letter < ' ' || letter > 255 ? U'?' : letter; }

inline void AppendLetter(std::string& text, char32_t letter)
{
    const auto append = [&](char32_t bits) { text += static_cast<char>(bits); };
    if (letter < 0x80) return append(letter);
    const int more = letter < 0x800 ? 1 : letter < 0x10000 ? 2 : 3;
    append((0xFF00u >> (more + 1) & 0xFF) | letter >> 6 * more);
    for (int i = more - 1; i >= 0; --i) append(0x80 | (letter >> 6 * i & 0x3F));
}
