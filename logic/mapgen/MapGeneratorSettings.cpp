#include "logic/mapgen/MapGeneratorSettings.h"

#include "logic/NotBuilt.h"

MapGeneratorSettings MapGeneratorSettings::CreateFromPreset(MapPreset)
{
    throw NotBuilt("MapGeneratorSettings::CreateFromPreset");
}

std::string MapGeneratorSettings::ToString() const { throw NotBuilt("MapGeneratorSettings::ToString"); }
