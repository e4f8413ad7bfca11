#include "client/assets/Classes.h"

#include "client/assets/LevelManager.h"
#include "client/assets/ObjectPool.h"
#include "client/assets/SpriteAtlasManager.h"
#include "client/assets/audio/AudioManager.h"
#include "client/assets/backdrops/BgStarContainer.h"
#include "client/assets/backdrops/BgStarContainerParalax.h"
#include "client/assets/backdrops/StartSceneBg.h"
#include "client/assets/backdrops/SunriseBg.h"
#include "client/assets/pictures/RendererToTexture.h"
#include "client/assets/pictures/UIBuildingRenderer.h"
#include "client/assets/pictures/UIDuplicatedSprites.h"
#include "client/assets/preview/UIWorldPreview.h"
#include "stage/sound/Classes.h"

void KnowAssets()
{
    KnowSound();
    Know<AudioManager, BgStarContainer, BgStarContainerParalax, LevelManager, ObjectPool, RendererToTexture, StartSceneBg,
         SunriseBg, UIBuildingRenderer, UICityRenderer, UIDuplicatedSprites, UITile, UIUnitRenderer, UIWorldPreview>();
    SpriteAtlasManager::Get(); // loads what templates want to show from here on
}
