#pragma once

#include "client/assets/audio/SFXTypes.h"
#include "logic/model/map/WorldCoordinates.h"

/// Chooses among effects of which there are several.
namespace AudioUtils {

/// A cloud answers each tap with the same sound.
SFXTypes GetCloudForCoordinate(WorldCoordinates coordinates);
SFXTypes RandomCoin();
SFXTypes RandomCloud();

} // namespace AudioUtils
