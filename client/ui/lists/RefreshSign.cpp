/*
 * Derives the place, size and angle of the sign in each LateUpdate from how far the list is pulled
 * down; a gap of one unit or less hides it.
 */
#include "client/ui/lists/RefreshSign.h"

#include "client/ui/paper/Spinning.h"

void RefreshSign::LateUpdate()
{
    const PullToRefresh& pull = *Ref(object.Get<PullToRefresh>());
    const float gap = object.Get<Scroller>()->PulledDown();
    sign->object.SetActive(gap > 1);
    if (!sign->object.IsActive()) return;
    sign->SetPosition({0, -gap / 2});
    sign->object.SetScale(std::min(gap / pull.room, 1.0f));
    sign->object.Get<Spinning>()->SetEnabled(pull.IsOpen());
    // Half of pull.distance gives half a turn, -180 degrees. Once open, Spinning has the angle to
    // itself.
    if (!pull.IsOpen()) sign->object.SetAngle(-360 * gap / pull.distance);
}
