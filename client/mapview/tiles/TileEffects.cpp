// What happens on a tile: smoke, fire, numbers, and a town that grows.

#include "client/mapview/tiles/Building.h"
#include "client/mapview/tiles/Tile.h"

void Tile::OnExplored(uint8_t, float) { Render(); }

void Tile::LevelUpCity(const Completion& onComplete)
{
    if (improvement) improvement->UpdateObject();
    onComplete();
}

void Tile::OnDestroyed() { LeaveHoveredCounter(); }
