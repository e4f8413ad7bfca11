#pragma once

#include "base/Enumeration.h"

#include <string_view>

/// How land and water lie on a map.
ENUMERATION(MapPreset, int32_t, None = 0, Dryland = 1, Lakes = 2, Continents = 3, Archipelago = 4, WaterWorld = 5, Pangea = 6);

namespace MapPresetExtensions {
constexpr int32_t COUNT = 6;

/// The key of its name in the player's language.
std::string_view GetLocalizationName(MapPreset preset);
} // namespace MapPresetExtensions
