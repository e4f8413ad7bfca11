#pragma once

#include "stage/core/Kind.h"

/// Stands at the top of a clip: how long it lasts and what is heard with it. The clip itself is a canvas whose objects move by
/// themselves. Its units are such that the shorter side of the window has 720.
class Film : public Kind<Film> {
public:
    float length = 3;  // seconds
    std::string sound; // its name; may be empty
    FIELDS_OF(Film, length, sound)
};
