#pragma once

#include "stage/canvas/Box.h"

// What templates put on an object to steer the pad's cursor.

/// The cursor settles here, though it is no button.
class CustomOmnicursorSnapTarget : public Kind<CustomOmnicursorSnapTarget> {};

/// The cursor does not settle here, and finds the tiles behind it.
class IgnoredByOmnicursorRaycast : public Kind<IgnoredByOmnicursorRaycast> {
public:
    bool ignore = true;
    FIELDS_OF(IgnoredByOmnicursorRaycast, ignore)
};
