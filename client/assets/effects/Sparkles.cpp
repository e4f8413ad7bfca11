/*
 * Lets particles come from a tile for a given time, and asks in Update whether they are gone
 * before it returns to its pool.
 */
#include "client/assets/effects/Sparkles.h"

#include "client/mapview/tiles/Tile.h"

void Sparkles::StartAnimation(const Tile& tile, float animTime)
{
    IsUsed = true;
    object.SetWorldPosition(tile.VisualCenter());
    for (const Ref<Particles>& scraps : particles) scraps->duration = animTime;
    object.SetActive(true);
}

void Sparkles::Update()
{
    const auto isOver = [](const Ref<Particles>& scraps) { return !scraps->IsPlaying() && !scraps->AnyAlive(); };
    // An empty list counts as over, too.
    if (std::ranges::all_of(particles, isOver)) ReturnToPool();
}
