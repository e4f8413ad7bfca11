/*
 * Reports to Scenery whenever a group is switched on or off, moves, or gets another layer or
 * order.
 */
#include "stage/draw/DrawGroup.h"

#include "stage/draw/Scenery.h"

void DrawGroup::SetLayer(Layer to)
{
    Scenery::Change(*this); // the old one, too
    layer = to;
    Scenery::Change(*this);
}

void DrawGroup::SetOrder(int to)
{
    order = to;
    Scenery::Change(*this);
}

void DrawGroup::OnEnabled() { Scenery::Add(*this); }
void DrawGroup::OnDisabled() { Scenery::Remove(*this); }
void DrawGroup::OnMoved() { Scenery::Change(*this); }
