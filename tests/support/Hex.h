#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

/// Bytes as a reader sees them: "0F00 01" and back. Blanks are for the eye.

inline std::vector<uint8_t> FromHex(std::string_view text)
{
    std::string digits(text);
    std::erase(digits, ' ');
    std::vector<uint8_t> bytes;
    for (size_t place = 0; place < digits.size(); place += 2)
        bytes.push_back(static_cast<uint8_t>(std::stoi(digits.substr(place, 2), nullptr, 16)));
    return bytes;
}

inline std::string ToHex(std::span<const uint8_t> bytes)
{
    std::string text;
    for (const uint8_t byte : bytes) {
        text += "0123456789ABCDEF"[byte >> 4];
        text += "0123456789ABCDEF"[byte & 15];
    }
    return text;
}
