#pragma once

#include "base/Event.h"
#include "logic/model/map/WorldCoordinates.h"

/// Where the camera is sent.
struct CameraEvents {
    /// Somebody wants this tile in view, where it may be already.
    static inline Event<WorldCoordinates> OnTileWanted;
};
