#include "client/ui/kit/scrolling/UIScrollRectHelper.h"

#include "client/core/settings/SystemManager.h"
#include "stage/canvas/controls/Scroller.h"

void UIScrollRectHelper::OnCreated()
{
    Scroller* const scroller = object.Get<Scroller>();
    if (!scroller || !SystemManager::ShouldUseTouchInterface()) return;
    for (Ref<Scrollbar>* const bar : {&scroller->verticalBar, &scroller->horizontalBar})
        if (const Ref<Scrollbar> taken = std::exchange(*bar, nullptr)) taken->object.SetActive(false);
}
