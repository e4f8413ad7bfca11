#pragma once

#include "stage/canvas/Box.h"

/// Gives boxes the sizes that their contents want.
class Layout {
public:
    /// Something there has another size, or has come or gone.
    static void Mark(const Object&) {}
};
