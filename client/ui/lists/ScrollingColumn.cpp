/*
 * Sizes the scroller's content in the vertical layout pass and decides there whether it is longer
 * than the view, which governs the bars and the scroller itself. The fades depend on the position
 * too, so they are also updated in each LateUpdate.
 */
#include "client/ui/lists/ScrollingColumn.h"

#include "stage/canvas/Graphic.h"
#include "stage/canvas/controls/Scroller.h"

Scroller& ScrollingColumn::GetScroller() const { return *Ref(object.Get<Scroller>()); }

void ScrollingColumn::ScrollToTop()
{
    // Otherwise the swing would carry the content away from the top again.
    GetScroller().velocity = {};
    GetScroller().content->SetPosition({});
}

DesiredSize ScrollingColumn::Measure(int axis) const
{
    return {0, axis ? Layout::DesiredSizeOf(GetScroller().content->object, axis).preferred : 0, 0};
}

void ScrollingColumn::Place(int axis)
{
    if (axis == 0) return;
    const float length = Measure(1).preferred;
    GetScroller().content->SetLength(1, length);
    isScrolling = length > object.Get<Box>()->Local().height + 0.01f;
    for (const Ref<Object>& item : scrollingItems) item->SetActive(isScrolling);
    if (restsWhenShort) {
        GetScroller().SetEnabled(isScrolling);
        // A resting scroller could not bring back content that was left scrolled.
        if (!isScrolling) ScrollToTop();
    }
    ShowFades();
}

void ScrollingColumn::ShowFades()
{
    const Box& content = *GetScroller().content;
    // With content of 1000 in a view of 400 at position 592, 592 lie above and 8 below: the upper
    // fade is full, the lower at 8 / 16 = 0.5.
    const float above = content.position.y, below = content.Local().height - object.Get<Box>()->Local().height - above;
    for (const auto& [fade, hidden] : {std::pair{upperFade, above}, {lowerFade, below}})
        if (const float alpha = std::clamp(hidden / AIR, 0.0f, 1.0f); alpha != fade->tint.a) fade->SetAlpha(alpha);
}
