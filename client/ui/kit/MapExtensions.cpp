/*
 * Finds the tile at a place by undoing ToPosition: across is x - y and away is x + y, so half
 * their sum and half their difference give the tile. Across 2 and away 4 is tile 3, 1.
 */
#include "client/ui/kit/MapExtensions.h"

#include <cmath>

static WorldCoordinates TileAt(float across, float away)
{
    // Half-way between two tiles it is the even one.
    return {int32_t(std::nearbyint((across + away) / 2)), int32_t(std::nearbyint((away - across) / 2))};
}

WorldCoordinates MapExtensions::ToWorldCoordinates(Vec2 position)
{
    constexpr float LIFT = 0.223f;
    return TileAt(position.x / TILE_STEP.x, position.y / TILE_STEP.y - LIFT);
}

WorldCoordinates MapExtensions::ScreenToWorldCoordinates(Vec2 position)
{
    return TileAt(position.x / TILE_STEP.x, position.y / TILE_STEP.y);
}
