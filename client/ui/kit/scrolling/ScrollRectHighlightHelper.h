#pragma once

#include "client/ui/screens/UIBasicComponent.h"
#include "stage/canvas/controls/OnReach.h"
#include "stage/motion/Tween.h"

/// Stands beside a Scroller and lets it glide until something in it is seen whole. Controls ask for that when they get the focus.
class ScrollRectHighlightHelper final : public Kind<ScrollRectHighlightHelper, UIBasicComponent>, public OnReach {
public:
    float scrollTime = 0.2f; // seconds; 0 jumps
    bool log = false;
    Edges scrollInset; // stays free between it and the edges
    FIELDS_OF(ScrollRectHighlightHelper, scrollTime, log, scrollInset)

    void ScrollToObject(const Box* target);

    void Reached(const Box& box) override { ScrollToObject(&box); }
    void OnDisabled() override;

private:
    Tween scrollTweens[2]; // by axis
};
