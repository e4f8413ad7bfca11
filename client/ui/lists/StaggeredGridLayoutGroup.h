#pragma once

#include "stage/canvas/layout/Layout.h"

/// Lets children of different widths flow into centred rows, as words do: chips, the abilities of a unit.
class StaggeredGridLayoutGroup final : public Kind<StaggeredGridLayoutGroup, Arranger> {
public:
    float maxRowWidth = 0; // 0: as wide as its box
    float rowHeight = 44;
    float spacingX = 8, spacingY = 8;
    FIELDS_OF(StaggeredGridLayoutGroup, maxRowWidth, rowHeight, spacingX, spacingY)

    /// At once; else it follows its children by itself.
    void RebuildGrid() { Layout::Now(*object.Get<Box>()); }

    DesiredSize Measure(int axis) const override;
    void Place(int axis) override;

private:
    struct Line {
        std::vector<Box*> members;
        float width = 0;
    };
    std::vector<Line> Lines() const;
    float WidthOf(const Box& member) const;
    float RowWidth() const;
};
