/*
 * Fits its box and solidTop to the margins of the safe area, on enabling and whenever that area
 * changes until it is disabled.
 */
#include "client/ui/lists/ScrollerGradient.h"

#include "client/core/events/SystemEvents.h"
#include "client/ui/overlays/ScreenManager.h"
#include "client/ui/screens/UICanvasScalerHelper.h"

void ScrollerGradient::OnEnabled()
{
    heard = SystemEvents::OnSafeAreaChanged.Add(*this, [this](Rect) { Refresh(); });
    Refresh();
}

void ScrollerGradient::Refresh()
{
    const float units = UICanvasScalerHelper::GetInvertedUIScale();
    Box& box = rectTransform();
    solidTop->SetLength(1, ScreenManager::SafeTop() * units);
    // Only the sides move; a left margin of 40 at 0.5 units gives -20, outside the parent's edge.
    box.SetEdges({-ScreenManager::SafeLeft() * units, box.LowerLeftEdge().y},
                 {ScreenManager::SafeRight() * units, box.UpperRightEdge().y});
}
