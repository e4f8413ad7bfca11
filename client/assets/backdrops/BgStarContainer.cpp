/*
 * Strews a fixed number of star objects over a sheet around the map's centre, then shifts and
 * scales that sheet after the camera in every late update. Loading a map strews them anew, and so
 * does a change of screen size on mobile. The star objects are made once and reused.
 */
#include "client/assets/backdrops/BgStarContainer.h"

#include "client/core/events/GameEvents.h"
#include "client/core/events/SystemEvents.h"
#include "client/core/settings/SystemManager.h"
#include "client/mapview/MapRenderer.h"
#include "stage/core/Object.h"
#include "stage/system/Chance.h"

void BgStarContainer::Show()
{
    if (instance) instance->object.SetActive(true);
}

void BgStarContainer::Hide()
{
    if (instance) instance->object.SetActive(false);
}

void BgStarContainer::OnCreated()
{
    instance = this;
    stars.resize(size_t(starCount));
    originalCameraSize = cam->size;
    mapLoaded = GameEvents::OnMapLoaded.Add(*this, [this] { Generate(); });
    screenChanged = SystemEvents::OnScreenSizeChanged.Add(*this, [this](Vec2) {
        if (SystemManager::IsMobile()) Generate(); // it has been turned
    });
}

void BgStarContainer::Generate()
{
    const MapRenderer* const map = MapRenderer::Current();
    worldCenter = map ? map->GetWorldBounds().Center() : Vec2();
    object.SetWorldPosition(worldCenter);
    // The margin is shared by both sides: a view 20 wide with margin 10 puts x between -15 and 15.
    const Vec2 half = (cam->Seen().Size() + Vec2{margin, margin}) / 2;
    for (Ref<Object>& star : stars) {
        if (!star) star = starPrefab->Make(object);
        star->SetPosition({Chance::Between(-half.x, half.x), Chance::Between(-half.y, half.y)});
        star->SetScale(0.2f);
    }
}

void BgStarContainer::LateUpdate()
{
    if (!movementEnabled) return;
    // With a multiplier of 0.1, a camera 10 units from the centre draws the sheet along by 1.
    object.SetWorldPosition(Mix(worldCenter, cam->object.WorldPosition(), moveMultiplier));
    object.SetScale(cam->size / originalCameraSize);
}
