#pragma once

#include "base/SubtractiveRandom.h"
#include "logic/model/bytes/VersionManager.h"
#include "logic/model/players/AvatarExtensions.h"
#include "stage/system/Chance.h"

#include <limits>

/// What is drawn for samples. Scripted runs always get the same.
namespace Samples {

inline int32_t Seed() { return 1 + Chance::Below(std::numeric_limits<int32_t>::max() - 1); }
inline SubtractiveRandom Random() { return SubtractiveRandom(Seed()); }
inline AvatarState Avatar() { return AvatarExtensions::CreateRandomState(VersionManager::AVATAR_DATA_VERSION, Seed()); }

} // namespace Samples
