#pragma once

#include "logic/model/players/AvatarState.h"

class SubtractiveRandom;

/// Faces from the catalogue of this program. Where the catalogue lacks something, a layer has no part and the colour 0.
namespace AvatarExtensions {

AvatarPartState GetDefaultAvatarPartState(AvatarCategory::Type category);
void SetDefaultState(AvatarState& avatar);

/// Without a generator nobody can foretell the part.
AvatarPartState CreateRandomPartState(AvatarCategory::Type category, int32_t version, SubtractiveRandom* random = nullptr);
/// The same seed gives the same face; −1 gives another one each time.
AvatarState CreateRandomState(int32_t version, int32_t seed);

} // namespace AvatarExtensions
