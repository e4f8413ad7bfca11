#pragma once

#include "stage/canvas/layout/Layout.h"
#include "stage/canvas/text/Label.h"

/// What rows and columns have in common. They place their children one after the other; only when asked do they size them as they
/// want to be, or stretch them over the room that is left.
class LinearLayout : public Arranger {
public:
    Edges padding;
    float spacing = 0;
    Align align = Align::UpperLeft; // of all children within it
    bool sizesWidth = false, sizesHeight = false;
    bool stretchesWidth = false, stretchesHeight = false;
    FIELDS_OF(LinearLayout, padding, spacing, align, sizesWidth, sizesHeight, stretchesWidth, stretchesHeight)

    void SetSpacing(float spacing);

    DesiredSize Measure(int axis) const override;
    void Place(int axis) override;

protected:
    /// Along which its children follow each other.
    virtual int MainAxis() const = 0;

private:
    DesiredSize DesiredSizeOf(const Box& child, int axis) const;
    bool Sizes(int axis) const { return axis ? sizesHeight : sizesWidth; }
    bool Stretches(int axis) const { return axis ? stretchesHeight : stretchesWidth; }
    void PlaceInLine(int axis, float inner, const std::vector<Box*>& members);
};

/// From the left to the right.
class Row final : public Kind<Row, LinearLayout> {
protected:
    int MainAxis() const override { return 0; }
};

/// From above downwards.
class Column final : public Kind<Column, LinearLayout> {
protected:
    int MainAxis() const override { return 1; }
};
