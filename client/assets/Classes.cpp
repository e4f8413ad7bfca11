#include "client/assets/Classes.h"

#include "client/assets/LevelManager.h"
#include "client/assets/ObjectPool.h"
#include "client/assets/SpriteAtlasManager.h"
#include "client/assets/audio/AudioManager.h"
#include "stage/sound/Classes.h"

void KnowAssets()
{
    KnowSound();
    Know<AudioManager, LevelManager, ObjectPool>();
    SpriteAtlasManager::Get(); // loads what templates want to show from here on
}
