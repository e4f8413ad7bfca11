#pragma once

#include "client/mapview/QuennoriaSpriteRenderer.h"
#include "logic/model/map/GridDirection.h"

#include <array>

/// The border of a player's land around a tile: the far sides behind everything that stands there, the near ones in front. It keeps
/// the height of the land over water too, where a shore in front would hide it.
class BorderContainer : public Kind<BorderContainer> {
public:
    struct Ribbon {
        SpriteRef paper, stitches; // only the paper takes the player's colour
        FIELDS_OF(Ribbon, paper, stitches)
    };

    Ref<QuennoriaSpriteRenderer> northBorder, eastBorder, southBorder, westBorder;
    Ribbon alongX, alongY;
    SpriteRef cornerPatch;
    FIELDS_OF(BorderContainer, northBorder, eastBorder, southBorder, westBorder, alongX, alongY, cornerPatch)

    /// Closes the land against the neighbours in the set, of all eight. Two of the sides lie in the shade.
    void Render(GridDirectionFlag directions, Color color);
    int Depth() const { return depth; }
    void SetDepth(int depth);
    std::array<QuennoriaSpriteRenderer*, 2> GetBackSpriteRenderers() const { return {northBorder.Get(), eastBorder.Get()}; }
    std::array<QuennoriaSpriteRenderer*, 2> GetFrontSpriteRenderers() const { return {southBorder.Get(), westBorder.Get()}; }

private:
    int depth = 0;
};
