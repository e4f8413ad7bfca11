#pragma once

#include "stage/canvas/layout/Layout.h"
#include "stage/canvas/text/Label.h"

/// Places its children row by row in cells of one size.
class Grid final : public Kind<Grid, Arranger> {
public:
    Edges padding;
    Vec2 cell{100, 100}, spacing;
    int columns = 0; // 0: as many as find room
    Align align = Align::UpperLeft;
    FIELDS_OF(Grid, padding, cell, spacing, columns, align)

    void SetCell(Vec2 cell);
    void SetColumns(int columns);

    DesiredSize Measure(int axis) const override;
    void Place(int axis) override;

private:
    int ColumnsIn(float width, int count) const;
    Vec2 SizeOf(int columns, int rows) const;
};
