#include "client/assets/Classes.h"

#include "client/assets/LevelManager.h"
#include "client/assets/ObjectPool.h"
#include "client/assets/SpriteAtlasManager.h"

void KnowAssets()
{
    Know<LevelManager, ObjectPool>();
    SpriteAtlasManager::Get(); // loads what templates want to show from here on
}
