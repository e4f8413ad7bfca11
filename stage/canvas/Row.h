#pragma once

#include "stage/canvas/Label.h"
#include "stage/canvas/Layout.h"

/// What rows and columns have in common. They place their children one after the other; only when asked do they size them as they
/// want to be, or stretch them over the room that is left.
class Lineup : public Arranger {
public:
    Edges padding;
    float spacing = 0;
    Align align = Align::UpperLeft; // of all children within it
    bool sizesWidth = false, sizesHeight = false;
    bool stretchesWidth = false, stretchesHeight = false;
    FIELDS_OF(Lineup, padding, spacing, align, sizesWidth, sizesHeight, stretchesWidth, stretchesHeight)

    void SetPadding(Edges padding);
    void SetSpacing(float spacing);

    Room Measure(int axis) const override;
    void Place(int axis) override;

protected:
    /// Along which its children follow each other.
    virtual int Direction() const = 0;

private:
    Room RoomOf(const Box& child, int axis) const;
    bool Sizes(int axis) const { return axis ? sizesHeight : sizesWidth; }
    bool Stretches(int axis) const { return axis ? stretchesHeight : stretchesWidth; }
    void PlaceInLine(int axis, float inner, const std::vector<Box*>& members);
};

/// From the left to the right.
class Row final : public Kind<Row, Lineup> {
protected:
    int Direction() const override { return 0; }
};

/// From above downwards.
class Column final : public Kind<Column, Lineup> {
protected:
    int Direction() const override { return 1; }
};
