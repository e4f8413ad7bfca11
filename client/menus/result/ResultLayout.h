#pragma once

#include "stage/canvas/Box.h"
#include "stage/canvas/layout/Layout.h"

/// Puts the feast to the left of the account, or above it in an upright window. The emblem shrinks as a whole where it must, and
/// the panel is as long as its list, as far as the window allows.
class ResultLayout final : public Kind<ResultLayout, Arranger> {
public:
    Ref<Box> emblem, description, panel, list;
    FIELDS_OF(ResultLayout, emblem, description, panel, list)

    DesiredSize Measure(int) const override { return {}; }
    void Place(int axis) override;
};
