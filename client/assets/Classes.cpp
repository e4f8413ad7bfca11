#include "client/assets/Classes.h"

#include "client/assets/ObjectPool.h"

void KnowAssets() { Know<ObjectPool>(); }
