#pragma once

#include "logic/model/map/TileData.h"

#include <memory>

/// The map: its tiles row by row from the south, the tile on (x, y) at x + y * width. It owns all that stands on them. Questions
/// about the whole map are in MapDataExtensions.
struct MapData {
    uint16_t width = 0;
    uint16_t height = 0;
    std::vector<TileData> tiles;
    std::vector<std::shared_ptr<WorldContinent>> continents; // only while the map is made

    MapData() = default;
    /// Water everywhere.
    MapData(uint16_t width, uint16_t height);

    FIELDS_OF(MapData, width, height, tiles)
    void Serialize(ByteWriter& writer, int32_t version) const;
    void Deserialize(ByteReader& reader, int32_t version);
};
