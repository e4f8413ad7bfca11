/*
 * Switches looping flames and an optional shadow on and off for a pooled object. StopAnimation
 * lets both die down and schedules RemoveFire, which hands the object to its pool through
 * ReturnToPool.
 */
#include "client/assets/effects/Fire.h"

#include "client/mapview/tiles/Tile.h"
#include "stage/motion/Tween.h"

void Fire::StartAnimation(const Tile& tile)
{
    isStopping = false;
    IsUsed = true;
    object.SetWorldPosition(tile.VisualCenter());
    object.SetActive(true);
    for (const Ref<Particles>& flames : particles) {
        flames->loop = true;
        if (!flames->IsPlaying()) flames->Play();
    }
    if (!shadow) return;
    shadow->SetAlpha(0);
    FadeTo(*shadow, 1, 0.6f);
}

void Fire::StopAnimation()
{
    constexpr float DYING = 0.5f;
    // The first call raises the flag, so further ones do not schedule a second removal.
    if (std::exchange(isStopping, true)) return;
    for (const Ref<Particles>& flames : particles) flames->StopWithin(DYING);
    if (shadow) {
        StopTweens(*shadow);
        FadeTo(*shadow, 0, 0.4f);
    }
    After(*this, DYING, [this] { RemoveFire(); });
}

void Fire::ReturnToPool()
{
    isStopping = false;
    StopTweens(*this);
    if (shadow) StopTweens(*shadow);
    ObjectPool::ReturnObject(*this);
}
