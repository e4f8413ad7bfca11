/*
 * Makes, reads and writes identifiers of 16 bytes; reading and writing walk the same pattern,
 * which fixes where the dashes stand, and take the high half of each byte first.
 */
#include "base/Guid.h"

#include <random>

static constexpr std::string_view PATTERN = "xxxxxxxx-xxxx-xxxx-xxxx-xxxxxxxxxxxx";

Guid Guid::New()
{
    static thread_local std::random_device source;
    Guid id;
    for (uint8_t& byte : id.bytes) byte = static_cast<uint8_t>(source());
    // Version 4 goes into the high half of byte 6 and the variant bits 10 on top of byte 8, so
    // 0xFF would become 0x4F and 0xBF.
    id.bytes[6] = (id.bytes[6] & 0x0F) | 0x40; // made of random bits,
    id.bytes[8] = (id.bytes[8] & 0x3F) | 0x80; // in the usual arrangement
    return id;
}

std::optional<Guid> Guid::Parse(std::string_view text)
{
    if (text.size() != PATTERN.size()) return {};
    Guid id;
    size_t digits = 0;
    for (size_t i = 0; i < text.size(); ++i) {
        if (PATTERN[i] == '-') {
            if (text[i] != '-') return {};
            continue;
        }
        const char c = text[i];
        const int digit = c >= '0' && c <= '9'   ? c - '0'
                          : c >= 'a' && c <= 'f' ? c - 'a' + 10
                          : c >= 'A' && c <= 'F' ? c - 'A' + 10
                                                 : -1;
        if (digit < 0) return {};
        // Two digits share a byte that starts as zero: for "a7" it is first 0x0a, then 0xa7.
        uint8_t& byte = id.bytes[digits++ / 2];
        byte = static_cast<uint8_t>(byte << 4 | digit);
    }
    return id;
}

std::string Guid::ToString() const
{
    std::string text(PATTERN);
    size_t digits = 0;
    for (char& c : text) {
        if (c == '-') continue;
        const int digit = bytes[digits / 2] >> (digits % 2 == 0 ? 4 : 0) & 0xF;
        c = "0123456789abcdef"[digit];
        ++digits;
    }
    return text;
}
