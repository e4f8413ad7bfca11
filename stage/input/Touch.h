#pragma once

#include "base/Enumeration.h"
#include "stage/core/Geometry.h"

/// One finger on the screen, in one frame. Places are pixels from the lower left corner.
struct Touch {
    NESTED_ENUMERATION(Phase, int32_t, Began = 0, Moved = 1, Stationary = 2, Ended = 3, Canceled = 4);

    int finger = 0; // the same number until it is lifted
    Phase phase = Phase::Began;
    Vec2 position;
    Vec2 moved; // since the frame before
};
