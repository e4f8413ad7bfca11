/*
 * Lets other motifs draw trees, woods, mountains and harvests straight onto a Spot.
 */
#pragma once

#include "tools/artist/pictures/motifs/Land.h"

void DrawTree(Spot d, const Look& look, uint32_t seed);
void DrawForest(Spot d, const Look& look);
void DrawMountain(Spot d, const Look& look);
void DrawFruit(Spot d, const Look& look);
void DrawCrop(Spot d);
void DrawMetal(Spot d);
