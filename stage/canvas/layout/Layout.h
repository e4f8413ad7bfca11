#pragma once

#include "stage/canvas/Box.h"

/// How much room something wants along an axis.
struct DesiredSize {
    float min = 0;
    float preferred = 0;
    float share = 0; // of the room that is left over; 0 wants none
};

/// Inherited by components that know how large their object wants to be, as a text does. The axis is 0 for widths and 1 for
/// heights; widths hold when heights are asked for.
struct Measurable {
    virtual ~Measurable() = default;
    virtual DesiredSize Measure(int axis) const = 0;
};

/// Sizes or places boxes: those of its object's children, or its own. Row, Column, Grid and Fit are some; a screen with an
/// arrangement of its own writes another one.
class Arranger : public Component, public Measurable {
public:
    virtual void Place(int axis) = 0;
    /// It sizes its own object, so it comes before those who place the children.
    virtual bool SizesItself() const { return false; }

    void OnEnabled() override;
    void OnDisabled() override;

protected:
    /// The active children that take part, in their order.
    std::vector<Box*> Members() const;
    /// Its settings are others.
    void Changed() const;
};

/// Once a frame, for what has been marked: widths are measured from below and given from above, then heights in the same way, so
/// that a text's height knows its width.
class Layout {
public:
    /// At once, for all below the box and for itself, also when it is hidden.
    static void Now(Box& box);
    /// Something there has another size, or wants one, or has come or gone.
    static void Mark(const Object& object);

    /// What an object wants; its Sizes count for more than its content.
    static DesiredSize DesiredSizeOf(const Object& object, int axis);
    /// As long as it is, or will be when it has sized itself.
    static float LengthOf(const Box& box, int axis);
    /// Puts a box at a distance from the left (0) or upper (1) edge of the one above.
    static void Put(Box& box, int axis, float distance, float length);

private:
    static void Run();
    static void LayOut(Object& root);
};
