/*
 * Makes the component classes of this folder known by type, after those of sound, and then fetches
 * the atlas manager. A class that templates are to name needs its place in one of the two lists.
 */
#include "client/assets/Classes.h"

#include "client/assets/LevelManager.h"
#include "client/assets/ObjectPool.h"
#include "client/assets/SpriteAtlasManager.h"
#include "client/assets/audio/AudioManager.h"
#include "client/assets/backdrops/BgStarContainer.h"
#include "client/assets/backdrops/BgStarContainerParalax.h"
#include "client/assets/backdrops/StartSceneBg.h"
#include "client/assets/backdrops/SunriseBg.h"
#include "client/assets/effects/DamageIndicator.h"
#include "client/assets/effects/Fire.h"
#include "client/assets/effects/Puff.h"
#include "client/assets/effects/ScoutFader.h"
#include "client/assets/effects/Shine.h"
#include "client/assets/effects/Sparkles.h"
#include "client/assets/effects/TileMark.h"
#include "client/assets/effects/WeaponGFX.h"
#include "client/assets/pictures/RendererToTexture.h"
#include "client/assets/pictures/UIBuildingRenderer.h"
#include "client/assets/pictures/UIDuplicatedSprites.h"
#include "client/assets/preview/UIWorldPreview.h"
#include "stage/sound/Classes.h"

void KnowAssets()
{
    KnowSound();
    // UICityRenderer, UITile and UIUnitRenderer have no include of their own name above; they come
    // in with the other headers.
    Know<AudioManager, BgStarContainer, BgStarContainerParalax, LevelManager, ObjectPool, RendererToTexture, StartSceneBg,
         SunriseBg, UIBuildingRenderer, UICityRenderer, UIDuplicatedSprites, UITile, UIUnitRenderer, UIWorldPreview>();
    Know<DamageIndicator, Fire, Puff, ScoutFader, Shine, Sparkles, TileMark, WeaponGFX>();
    // The result is dropped, for only the effect of the call matters here.
    SpriteAtlasManager::Get(); // loads what templates want to show from here on
}
