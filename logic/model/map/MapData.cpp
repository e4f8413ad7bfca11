/*
 * Builds a map of a given size, saves it, reads it back and works out its shorelines. Width and
 * height come before the tiles in the bytes, so reading can check the size, build a fresh map and
 * then fill it tile by tile. A ReadError on the way leaves the map partly filled.
 */
#include "logic/model/map/MapData.h"

#include "logic/model/map/MapDataExtensions.h"

namespace {
constexpr size_t LEAST_TILE_BYTES = 30;
}

// One side is widened before multiplying, because 65535 * 65535 does not fit an int.
MapData::MapData(uint16_t width, uint16_t height) : width(width), height(height), tiles(size_t(width) * height)
{
    for (size_t i = 0; i < tiles.size(); ++i) tiles[i].coordinates = WorldCoordinates::FromIndex(static_cast<int32_t>(i), width);
}

// The tiles need no count of their own.

void MapData::Serialize(ByteWriter& writer, int32_t version) const
{
    WriteFields(writer, *this, version, Except(&MapData::tiles, [&](const std::vector<TileData>& tiles) {
                    for (const TileData& tile : tiles) WriteFields(writer, tile, version);
                }));
}

void MapData::Deserialize(ByteReader& reader, int32_t version)
{
    ReadFields(reader, *this, version, Except(&MapData::tiles, [&](std::vector<TileData>&) {
                   if (std::max(width, height) > reader.longestSide) throw ReadError("The map is too large");
                   // Checked before the tiles get their memory: a map of 11 by 11 needs at least
                   // 121 * 30 = 3630 bytes still to be read.
                   if (size_t(width) * height > reader.Left() / LEAST_TILE_BYTES)
                       throw ReadError("The map is larger than its bytes");
                   *this = MapData(width, height);
                   for (TileData& tile : tiles) {
                       // Kept aside because ReadFields overwrites the coordinates that the
                       // constructor set from the index.
                       const WorldCoordinates place = tile.coordinates;
                       ReadFields(reader, tile, version);
                       if (tile.coordinates != place) throw ReadError("A tile lies in the wrong place of the map");
                       if (tile.unit && tile.unit->coordinates != place) throw ReadError("A unit is not where it stands");
                   }
               }));
    // Shorelines are not saved and depend on neighbours, so all tiles must have been read by now.
    MapDataExtensions::GenerateShoreLines(*this);
}

void MapDataExtensions::GenerateShoreLines(MapData& map)
{
    const auto edge = [&](WorldCoordinates place) -> TileData::Shoreline {
        const TileData* land = GetTile(map, place);
        if (!land || !land->IsLand()) return {};
        return {true, land->skin == SkinType::Swamp || land->HasEffect(TileData::EffectType::Swamped)};
    };
    for (TileData& tile : map.tiles) {
        // Cleared before the check below, so that a tile that is no longer water loses its old
        // shores.
        TileData::Shorelines& shores = tile.shorelines = {};
        if (tile.terrain != TerrainData::Type::Water || tile.IsFrozen()) continue;
        const WorldCoordinates c = tile.coordinates;
        shores.N = edge({c.x, c.y + 1});
        shores.S = edge({c.x, c.y - 1});
        shores.E = edge({c.x + 1, c.y});
        shores.W = edge({c.x - 1, c.y});
        shores.any = shores.N.visible || shores.S.visible || shores.E.visible || shores.W.visible;
    }
}
