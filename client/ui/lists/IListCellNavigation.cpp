/*
 * Links the rows in one pass, each with the last row before it that has a main control, and ties
 * both ends to the controls outside.
 */
#include "client/ui/lists/IListCellNavigation.h"

#include "client/ui/kit/PadWiring.h"

void UIUtils::UpdateNavigationOnListCells(std::span<IListCellNavigation* const> cells, Control* up, Control* down)
{
    IListCellNavigation* previous = nullptr;
    for (IListCellNavigation* const cell : cells) {
        UpdateInternalNavigation(*cell);
        Control* const main = cell->GetMainSelectable();
        // Its inner links are set by now, but previous stays, so the chain bridges this row.
        if (!main) continue;
        if (previous) {
            SetSelectOnUp(*cell, previous->GetMainSelectable(), previous->GetAccessorySelectable());
            SetSelectOnDown(*previous, main, cell->GetAccessorySelectable());
        } else {
            if (up) SetSelectOnDown(*up, main);
            SetSelectOnUp(*cell, up, up);
        }
        previous = cell;
    }
    // With no row to focus, the two outer controls are linked with each other.
    if (previous)
        SetSelectOnDown(*previous, down, down);
    else if (up)
        SetSelectOnDown(*up, down);
    if (down) SetSelectOnUp(*down, previous ? previous->GetMainSelectable() : up);
}
