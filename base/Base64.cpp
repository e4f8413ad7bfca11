/*
 * Turns bytes into Base64 text and back, three bytes to four letters, by way of a 24-bit group.
 * The bytes 4D 61 give the group 4D6100 and so the values 19, 22 and 4, which is "TWE="; reading
 * it gives 4D 61 00, and the one "=" takes the last byte off again.
 */
#include "base/Base64.h"

#include <algorithm>
#include <array>

static constexpr std::string_view LETTERS = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";

std::string ToBase64(std::span<const uint8_t> bytes)
{
    std::string text;
    text.reserve((bytes.size() + 2) / 3 * 4);
    for (; !bytes.empty(); bytes = bytes.subspan(std::min<size_t>(3, bytes.size()))) {
        const auto at = [&](size_t place) -> uint32_t { return place < bytes.size() ? bytes[place] : 0; };
        const uint32_t group = at(0) << 16 | at(1) << 8 | at(2);
        text += LETTERS[group >> 18];
        text += LETTERS[group >> 12 & 63];
        text += bytes.size() > 1 ? LETTERS[group >> 6 & 63] : '=';
        text += bytes.size() > 2 ? LETTERS[group & 63] : '=';
    }
    return text;
}

std::optional<std::vector<uint8_t>> FromBase64(std::string_view text)
{
    static constexpr auto VALUES = [] {
        std::array<uint8_t, 256> values;
        // 64 lies just above the real values and marks what is no letter, including a "=" before
        // the filling.
        values.fill(64);
        for (size_t i = 0; i < LETTERS.size(); ++i) values[static_cast<uint8_t>(LETTERS[i])] = static_cast<uint8_t>(i);
        return values;
    }();
    if (text.size() % 4) return {};
    const size_t filling = text.ends_with("==") ? 2 : text.ends_with('=') ? 1 : 0;
    std::vector<uint8_t> bytes;
    bytes.reserve(text.size() / 4 * 3);
    uint32_t group = 0;
    for (size_t i = 0; i < text.size(); ++i) {
        const bool filled = i >= text.size() - filling;
        const uint8_t value = filled ? 0 : VALUES[static_cast<uint8_t>(text[i])];
        if (value == 64) return {};
        group = group << 6 | value;
        if (i % 4 < 3) continue;
        // The group is not cleared between rounds; the casts keep its lowest 24 bits, which are
        // the latest four letters.
        bytes.push_back(static_cast<uint8_t>(group >> 16));
        bytes.push_back(static_cast<uint8_t>(group >> 8));
        bytes.push_back(static_cast<uint8_t>(group));
    }
    bytes.resize(bytes.size() - filling);
    return bytes;
}
