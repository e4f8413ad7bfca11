#pragma once

#include "stage/draw/PackAtlas.h"

/// The few pictures of the drawing page, cut from plain paper. A tile is 0.9622 wide and 0.576 high, as the game's own.
std::vector<PictureToPack> MakeGroundPictures(); // Grass, Sand, Snow
std::vector<PictureToPack> MakeNaturePictures(); // Tree, Bush, Rock, House
std::vector<PictureToPack> MakePeoplePictures(); // Coat, Doll, Shadow, Flame, Smoke, Shine

constexpr float TILE_WIDTH = 0.9622f, TILE_HEIGHT = 0.576f; // of the diamonds that these pictures make
