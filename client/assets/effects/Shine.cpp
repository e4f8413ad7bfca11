/*
 * Grows a pooled picture in 0.12 seconds while it fades over animTime; the end of the fade returns
 * it.
 */
#include "client/assets/effects/Shine.h"

#include "client/mapview/tiles/Tile.h"
#include "client/ui/kit/motion/TweenUtils.h"

void Shine::StartAnimation(const Tile& tile, float animTime)
{
    IsUsed = true;
    object.SetWorldPosition(tile.VisualCenter());
    object.SetActive(true);
    object.SetScale(0);
    ScaleTo(object, 1, 0.12f);
    spriteRenderer->SetTint(WHITE);
    FadeTo(*spriteRenderer, 0, animTime, TweenUtils::GetRoughEase().value_or(Ease::OutQuad)).Then([this] { OnAnimComplete(); });
}

void Shine::ReturnToPool()
{
    StopTweens(object);
    // The growth runs on the object and the fade on its picture, so each is stopped by itself.
    StopTweens(*spriteRenderer);
    ObjectPool::ReturnObject(*this);
}
