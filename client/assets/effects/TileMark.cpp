/*
 * Puts a mark on a tile or hides it; on water that is not hidden, the mark is shifted by an
 * offset.
 */
#include "client/assets/effects/TileMark.h"

#include "client/mapview/tiles/Tile.h"
#include "logic/model/map/TileData.h"

void TileMark::Show(const Tile& tile)
{
    const bool isAtSea = tile.Data()->IsWater() && !tile.IsHidden();
    object.SetActive(true);
    object.SetWorldPosition(tile.Position() + Vec2{0, isAtSea ? Tile::WATER_SELECTION_Y_OFFSET : 0});
}

void TileMark::Hide() { object.SetActive(false); }
