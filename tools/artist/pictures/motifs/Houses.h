#pragma once

#include "tools/artist/pictures/motifs/Land.h"

constexpr double FLOOR = 0.0965; // the houses of a plot stand on each other, one floor higher each

/// The roof that tells the tribe, on walls whose corners lie the half width away. The spot is the middle of their top.
void DrawRoof(Spot r, const Look& look, double halfWidth);
/// A window is a hole with a warm light behind it. It lies in the left wall (side -1) or the right one (1) of a box with this half
/// width, starts at a share of the wall from its outer corner, and stands so high.
void DrawWindow(Spot d, double halfWidth, int side, double from, double width, double up, double height);
/// Two walls of a box, lit and shaded.
void DrawWalls(Spot d, double halfWidth, double height, Colour wall);
/// Types 1 to 5 are dwellings, 7 is the palace, 9 a tower.
void DrawHouse(Spot d, const Look& look, int type);

/// A town on its diamond of plots, from the back to the front. Every floor is a house of its own on the one below.
struct TownHouse {
    Point at; // from the middle of the tile
    int type;
};
std::vector<TownHouse> PlanTown(int level, uint32_t seed, bool capital);
