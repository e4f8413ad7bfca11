#pragma once

#include "client/mapview/QuennoriaSpriteRenderer.h"
#include "logic/model/map/GridDirection.h"

#include <array>

/// The border of a player's land around a tile: the far sides behind everything that stands there, the near ones in front.
class BorderContainer : public Kind<BorderContainer> {
public:
    Ref<QuennoriaSpriteRenderer> northBorder, eastBorder, southBorder, westBorder;
    FIELDS_OF(BorderContainer, northBorder, eastBorder, southBorder, westBorder)

    /// Shows exactly the sides in the set.
    void Render(GridDirectionFlag directions);
    /// Two of the sides lie in the shade.
    void SetColor(Color color);
    int Depth() const { return depth; }
    void SetDepth(int depth);
    std::array<QuennoriaSpriteRenderer*, 2> GetBackSpriteRenderers() const { return {northBorder.Get(), eastBorder.Get()}; }
    std::array<QuennoriaSpriteRenderer*, 2> GetFrontSpriteRenderers() const { return {southBorder.Get(), westBorder.Get()}; }

private:
    int depth = 0;
};
