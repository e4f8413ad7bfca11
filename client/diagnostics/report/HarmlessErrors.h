#pragma once

#include <algorithm>
#include <string_view>

/// What the map generator says of attempts that it throws away.
inline bool IsHarmlessError(std::string_view text)
{
    constexpr std::string_view OF_ATTEMPTS[] = {"OMG not even possible to squeeze a city in!", "INVALID MAP FOUND",
                                                "Crash occured trying to generating map", "no capital found on this continent",
                                                "Failed to add capitals normally"};
    return std::ranges::any_of(OF_ATTEMPTS, [&](std::string_view part) { return text.find(part) != text.npos; });
}
