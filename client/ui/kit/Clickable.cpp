/*
 * Looks for a Clickable on the box first, so repeated calls share one signal.
 */
#include "client/ui/kit/Clickable.h"

#include "stage/canvas/Box.h"

Signal& RectTransformClickSignalFactory::GetOrCreateClickableSignal(Box& box)
{
    Clickable* const there = box.object.Get<Clickable>();
    return (there ? *there : box.object.Add<Clickable>()).onClickedSignal;
}
