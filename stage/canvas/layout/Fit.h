#pragma once

#include "stage/canvas/layout/Layout.h"

ENUMERATION(FitTo, uint8_t, Free, Min, Preferred);

/// Makes its object as large as its content wants to be.
class Fit final : public Kind<Fit, Arranger> {
public:
    FitTo width = FitTo::Free, height = FitTo::Free;
    FIELDS_OF(Fit, width, height)

    void SetWidth(FitTo to)
    {
        width = to;
        Changed();
    }
    void SetHeight(FitTo to)
    {
        height = to;
        Changed();
    }

    DesiredSize Measure(int) const override { return {}; }
    bool SizesItself() const override { return true; }
    void Place(int axis) override
    {
        const FitTo to = axis ? height : width;
        Box* const box = object.Get<Box>();
        if (to == FitTo::Free || !box) return;
        const DesiredSize desired = Layout::DesiredSizeOf(object, axis);
        box->SetLength(axis, to == FitTo::Min ? desired.min : desired.preferred);
    }
};
