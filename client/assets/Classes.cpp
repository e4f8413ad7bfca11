#include "client/assets/Classes.h"

#include "client/assets/LevelManager.h"
#include "client/assets/ObjectPool.h"

void KnowAssets() { Know<LevelManager, ObjectPool>(); }
