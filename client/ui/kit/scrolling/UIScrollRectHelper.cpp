/*
 * Runs once, at creation: with a touch interface it hides both bars of the Scroller on its object
 * and cuts their ties to it.
 */
#include "client/ui/kit/scrolling/UIScrollRectHelper.h"

#include "client/core/settings/SystemManager.h"
#include "client/ui/lists/ScrollingColumn.h"
#include "stage/canvas/controls/Scroller.h"

void UIScrollRectHelper::OnCreated()
{
    Scroller* const scroller = object.Get<Scroller>();
    if (!scroller || !SystemManager::ShouldUseTouchInterface()) return;
    ScrollingColumn* const column = object.Get<ScrollingColumn>();
    for (Ref<Scrollbar>* const bar : {&scroller->verticalBar, &scroller->horizontalBar}) {
        const Ref<Scrollbar> taken = std::exchange(*bar, nullptr);
        if (!taken) continue;
        taken->object.SetActive(false);
        // The column switches its listed items on again at each vertical layout, which would bring
        // the bar back.
        if (column) std::erase(column->scrollingItems, &taken->object);
    }
}
