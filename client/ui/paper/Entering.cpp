#include "client/ui/paper/Entering.h"

#include "stage/canvas/Group.h"

void Entering::OnEnabled()
{
    Show(0);
    motion = Animate(
                 *this, 0.0f, 1.0f, seconds, [this](float share) { Show(share); }, Ease::OutQuad)
                 .After(delay);
}

void Entering::Show(float share)
{
    // The object moves and not its box, which is the layout's to place.
    if (Box* const box = object.Get<Box>()) {
        box->SetPivot(box->pivot); // puts the object back
        object.SetPosition(object.position + from * (1 - share));
    }
    if (Group* const group = object.Get<Group>()) group->SetAlpha(share);
}
