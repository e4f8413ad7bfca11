/*
 * Turns a preset into settings by using its number as an index into a table, then writes the
 * preset itself into them.
 */
#include "logic/mapgen/MapGeneratorSettings.h"

#include "base/Format.h"

#include <iterator>

// The rows must stand in the order of the MapPreset values. A field left out keeps its default
// from the struct: Lakes smooths twice, as its row gives no smoothIterations.
constexpr MapGeneratorSettings PRESETS[] = {
    {.wetness = 0.5f, .smoothIterations = 1, .surroundingSpaceValue = 1, .equalityIterations = 5},               // None
    {.wetness = 0, .smoothIterations = 0, .preTerrainCityDensity = 0, .minSuburbCount = 0, .maxSuburbCount = 0}, // Dryland
    {.wetness = 0.3f, .surroundingSpaceValue = 1},                                                               // Lakes
    {.wetness = 0.5f, .smoothIterations = 1, .surroundingSpaceValue = 1, .equalityIterations = 5},               // Continents
    {.wetness = 0.65f, .smoothIterations = 0},                                                                   // Archipelago
    {.wetness = 0.85f, .preTerrainCityDensity = 0.1f, .minSuburbCount = 0, .maxSuburbCount = 0},                 // WaterWorld
    {.wetness = 0.5f, .smoothIterations = 1, .surroundingSpaceValue = 0},                                        // Pangea
};

MapGeneratorSettings MapGeneratorSettings::CreateFromPreset(MapPreset preset)
{
    // As unsigned, a negative preset becomes a huge number, so one comparison sends values off
    // either end to the default settings.
    const auto place = static_cast<uint32_t>(preset);
    MapGeneratorSettings settings = place < std::size(PRESETS) ? PRESETS[place] : MapGeneratorSettings();
    settings.mapType = preset;
    return settings;
}

std::string MapGeneratorSettings::ToString() const
{
    return Format("MapGeneratorSettings: wetness {0}, richness {1}, smoothIterations {2}", wetness, richness, smoothIterations);
}
