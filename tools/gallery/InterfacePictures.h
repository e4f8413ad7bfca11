#pragma once

#include "stage/draw/PackAtlas.h"

/// White paper for the canvas page, to be tinted: Panel, Button, Frame and Outline with borders, Disc, Star.
std::vector<PictureToPack> MakeInterfacePictures();
