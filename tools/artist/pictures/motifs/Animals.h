#pragma once

#include "tools/artist/pictures/motifs/Land.h"

/// The animal of a tribe's land, its feet at the spot. It looks to the right.
void DrawAnimal(Spot d, const Look& look);
