/*
 * Looks up a preset's text key by its number, so KEYS must follow the order of the enumeration.
 */
#include "backend/records/MapPreset.h"

std::string_view MapPresetExtensions::GetLocalizationName(MapPreset preset)
{
    constexpr std::string_view KEYS[] = {
        "gamesettings.unknown",         "gamesettings.map.dryland",    "gamesettings.map.lakes", "gamesettings.map.continents",
        "gamesettings.map.archipelago", "gamesettings.map.waterworld", "gamesettings.map.pangea"};
    // Unsigned turns -1 into 4294967295, so one comparison catches both ends.
    const auto place = static_cast<uint32_t>(preset);
    return KEYS[place < std::size(KEYS) ? place : 0];
}
