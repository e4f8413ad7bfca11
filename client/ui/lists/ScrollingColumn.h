#pragma once

#include "stage/canvas/layout/Layout.h"

class Graphic;
class Scroller;

/// Stands beside a Scroller (kit/surfaces/List) and wants to be as high as its content. Where it gets less, it shows its
/// scrollbar, and fades at each end behind which there is more.
class ScrollingColumn final : public Kind<ScrollingColumn, Arranger> {
public:
    /// On both sides of its rows, so that no frame and no lifted row is clipped.
    static constexpr float AIR = 16;

    std::vector<Ref<Object>> scrollingItems; // seen only while it scrolls
    Ref<Graphic> upperFade, lowerFade;
    bool restsWhenShort = false; // then it leaves drags to whatever lies around it
    FIELDS_OF(ScrollingColumn, scrollingItems, upperFade, lowerFade, restsWhenShort)

    bool IsScrolling() const { return isScrolling; }
    void ScrollToTop();

    DesiredSize Measure(int axis) const override;
    void Place(int axis) override;
    void LateUpdate() override { ShowFades(); }

    static constexpr int ORDER = 1; // after the scroller has moved

private:
    Scroller& GetScroller() const;
    void ShowFades();

    bool isScrolling = false;
};
