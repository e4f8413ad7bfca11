/*
 * Both components listen for changes of the safe area while they are enabled, and apply the
 * current area once on enabling, since no event tells them of it. One fits its box to the area by
 * anchors, the other moves chosen edges outwards again.
 */
#include "client/ui/screens/UISafeArea.h"

#include "client/core/events/SystemEvents.h"
#include "stage/draw/Window.h"

void UISafeArea::Refresh(Rect area)
{
    const Vec2 low = area.LowerLeft(), high = area.UpperRight(), window = Window::Size();
    // Anchors are fractions of the window: an area from 50 to 950 in a width of 1000 gives 0.05
    // and 0.95.
    const Vec2 min{ConformX ? low.x / window.x : 0, ConformY ? low.y / window.y : 0};
    const Vec2 max{ConformX ? high.x / window.x : 1, ConformY ? high.y / window.y : 1};
    if (std::exchange(LastSafeArea, area) != area) rectTransform().SetAnchors(min, max);
}

void UISafeArea::OnEnabled()
{
    SystemEvents::OnSafeAreaChanged.Add(*this, &UISafeArea::Refresh);
    Refresh(Window::SafeArea());
}

void UISafeArea::OnDisabled() { SystemEvents::OnSafeAreaChanged.Remove(*this, &UISafeArea::Refresh); }

void UISafeAreaPreventer::Refresh(Rect area)
{
    using enum SafeAreaPreventFlags;
    // The flags are bits, so All, being -1, matches each edge.
    const auto reaches = [this](SafeAreaPreventFlags edge) { return int32_t(preventType) & int32_t(edge); };
    Box& box = rectTransform();
    const Vec2 low = box.LowerLeftEdge(), high = box.UpperRightEdge(), beyond = Window::Size() - area.UpperRight();
    box.SetEdges({reaches(Left) ? -area.x : low.x, reaches(Bottom) ? -area.y : low.y},
                 {reaches(Right) ? beyond.x : high.x, reaches(Top) ? beyond.y : high.y});
}

void UISafeAreaPreventer::OnEnabled()
{
    SystemEvents::OnSafeAreaChanged.Add(*this, &UISafeAreaPreventer::Refresh);
    Refresh(Window::SafeArea());
}

void UISafeAreaPreventer::OnDisabled() { SystemEvents::OnSafeAreaChanged.Remove(*this, &UISafeAreaPreventer::Refresh); }
