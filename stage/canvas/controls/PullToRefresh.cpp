/*
 * Watches the Scroller on its own object, raises an event whenever the pull crosses the distance,
 * and after a release beyond it keeps room open until End.
 */
#include "stage/canvas/controls/PullToRefresh.h"

void PullToRefresh::End() { SetOpen(false); }

void PullToRefresh::OnDisabled()
{
    isFar = wasDragging = false;
    SetOpen(false);
}

void PullToRefresh::SetOpen(bool open)
{
    isOpen = open;
    if (Scroller* const scroller = object.Get<Scroller>()) scroller->SetRoomAbove(open ? room : 0);
}

void PullToRefresh::LateUpdate()
{
    const Scroller* const scroller = object.Get<Scroller>();
    if (!scroller || isOpen) return;
    const bool isReleased = std::exchange(wasDragging, scroller->IsDragging()) && !scroller->IsDragging();
    // By now nothing is dragged, so isFar from the last dragged frame decides.
    if (isReleased && std::exchange(isFar, false)) {
        SetOpen(true);
        return OnReleased.Raise();
    }
    const bool isNowFar = scroller->IsDragging() && scroller->PulledDown() >= distance;
    if (std::exchange(isFar, isNowFar) != isNowFar) (isNowFar ? OnFarEnough : OnCancelled).Raise();
}
