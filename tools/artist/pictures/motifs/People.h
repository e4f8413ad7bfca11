#pragma once

#include "tools/artist/pictures/motifs/Land.h"

/// People are paper dolls: a bell-shaped coat in the player's colour, a large head, a hat that tells the tribe. Boots, mittens and
/// trim are the same for everybody, so one set of bodies serves all tribes; a skin changes what is sewn on the coat.
///
/// The parts of a unit share one frame with the pivot between the feet. Only heads have one of their own, the middle of the face, and
/// the object template says where it goes:
constexpr Point FACE{0, -0.285}, RIDING_FACE{0, -0.395}, GIANT_FACE{0.010, -0.500};

inline const Colour CREAM = Hex(0xFFF3DC), BOOT = Hex(0x4A3142), WOOD = Hex(0xB07A4C), STEEL = Hex(0xE4EBF4),
                    GOLD = Hex(0xFFCF5A);

/// The same for everybody.
Shape FaceOutline();
void DrawHead(Spot h, const Look& look);
/// Only what covers the brow.
void DrawHat(Spot h, const Look& look);
