#pragma once

#include "stage/draw/PackAtlas.h"

/// White paper for the canvas page, to be tinted: Panel, Button and Frame with borders, Disc, Star.
std::vector<PictureToPack> MakeInterfacePictures();
