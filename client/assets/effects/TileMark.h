#pragma once

#include "stage/core/Kind.h"

class Tile;

/// Lies on the tile that keys or a pad have come to. Its template is map/effects/TileMark.
class TileMark : public Kind<TileMark> {
public:
    void Show(const Tile& tile);
    void Hide();
};
