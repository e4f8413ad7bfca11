#include "backend/client/names/QuenUsernameGenerator.h"

#include "base/Format.h"
#include "base/SubtractiveRandom.h"

#include <bit>

/// The seed is made of UTF-16 units, not of bytes. A text that is not UTF-8 gives some units all the same.
static std::u16string ToUtf16(std::string_view text)
{
    std::u16string units;
    for (size_t i = 0; i < text.size();) {
        const auto lead = static_cast<uint8_t>(text[i++]);
        const int length = std::countl_one(lead);
        uint32_t letter = lead & (0x7F >> length);
        for (int k = 1; k < length && i < text.size(); ++k) letter = letter << 6 | (text[i++] & 0x3F);
        if (letter < 0x10000)
            units += static_cast<char16_t>(letter);
        else {
            units += static_cast<char16_t>(0xD800 + ((letter - 0x10000) >> 10));
            units += static_cast<char16_t>(0xDC00 + (letter & 0x3FF));
        }
    }
    return units;
}

int32_t QuenUsernameGenerator::GetRandomSeedFromUsername(std::string_view userName)
{
    uint32_t seed = 0;
    for (const char16_t unit : ToUtf16(userName)) seed = seed * 17 + unit;
    return static_cast<int32_t>(seed);
}

std::string QuenUsernameGenerator::GetGeneratedUsername(std::string_view userName)
{
    SubtractiveRandom random(GetRandomSeedFromUsername(userName));
    const std::string_view adjective = adjectives[random.Next(adjectives.size())];
    const std::string_view noun = nouns[random.Next(nouns.size())];
    return Format("{0} {1}{2}", adjective, noun, random.Next(1, 1000));
}

bool QuenUsernameGenerator::ShouldScrambleUserName(Platform own, Platform other)
{
    return (own == Platform::AppleArcade) != (other == Platform::AppleArcade);
}

std::string QuenUsernameGenerator::ScrambleIfNeeded(std::string_view userName, Platform own, Platform other)
{
    return ShouldScrambleUserName(own, other) ? GetGeneratedUsername(userName) : std::string(userName);
}
