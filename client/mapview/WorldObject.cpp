/*
 * Gives things on a tile their default behaviour: owner and depth come from the tile, the picture
 * from a renderer that may be missing.
 */
#include "client/mapview/WorldObject.h"

#include "base/Log.h"
#include "client/mapview/MapRenderer.h"
#include "client/mapview/tiles/Tile.h"

void WorldObject::DestroyView() { object.Destroy(); }

PlayerState* WorldObject::Owner() const { return tile ? tile->Owner() : nullptr; }

void WorldObject::SetTile(Tile& to)
{
    tile = to;
    SetDepth(to.Depth());
}

const Sprite* WorldObject::GetSprite() const { return spriteRenderer ? spriteRenderer->GetSprite() : nullptr; }

void WorldObject::SetSprite(const Sprite* sprite)
{
    if (!sprite)
        Log::Warning("Trying to assign null value sprite");
    else if (spriteRenderer)
        spriteRenderer->SetSprite(sprite);
}

// Undoes the offset that SetDepth adds: depth 100 is stored as order 102 and read back as 100.
int WorldObject::Depth() const { return spriteRenderer ? spriteRenderer->order - MapRenderer::WORLD_OBJECT_SORT_OFFSET : 0; }

void WorldObject::SetDepth(int depth)
{
    if (spriteRenderer) spriteRenderer->SetOrder(depth + MapRenderer::WORLD_OBJECT_SORT_OFFSET);
}
