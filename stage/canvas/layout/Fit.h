/*
 * Sets the length of its own object's box, for either axis by itself, from what
 * Layout::DesiredSizeOf finds there. The setters mark a new layout only when the value differs.
 */
#pragma once

#include "stage/canvas/layout/Layout.h"

ENUMERATION(FitTo, uint8_t, Free, Min, Preferred);

/// Makes its object as large as its content wants to be.
class Fit final : public Kind<Fit, Arranger> {
public:
    FitTo width = FitTo::Free, height = FitTo::Free;
    Vec2 max{-1, -1}; // it never grows beyond; below 0 there is no such end
    FIELDS_OF(Fit, width, height, max)

    void SetWidth(FitTo to)
    {
        if (std::exchange(width, to) != to) Changed();
    }
    void SetHeight(FitTo to)
    {
        if (std::exchange(height, to) != to) Changed();
    }
    void SetMax(Vec2 to)
    {
        if (std::exchange(max, to) != to) Changed();
    }

    // Layout::DesiredSizeOf asks this component too, so it wants nothing and leaves the answer to
    // the rest of the content.
    DesiredSize Measure(int) const override { return {}; }
    bool SizesItself() const override { return true; }
    void Place(int axis) override
    {
        const FitTo to = axis ? height : width;
        Box* const box = object.Get<Box>();
        if (to == FitTo::Free || !box) return;
        const DesiredSize desired = Layout::DesiredSizeOf(object, axis);
        const float length = to == FitTo::Min ? desired.min : desired.preferred, cap = Along(max, axis);
        // With a max of 200 by -1, a wanted width of 260 becomes 200 while the height stays uncut;
        // 0 is a real cap.
        box->SetLength(axis, cap < 0 ? length : std::min(length, cap));
    }
};
