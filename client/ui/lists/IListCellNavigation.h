#pragma once

#include <span>

class Control;

/// A row of a list, as keys and pads see it.
struct IListCellNavigation {
    virtual ~IListCellNavigation() = default;

    /// Null for one that takes no focus.
    virtual Control* GetMainSelectable() = 0;
    /// A second control to the right of the main one; the main one where there is none.
    virtual Control* GetAccessorySelectable() = 0;
};

namespace UIUtils {
/// Chains the rows from the control above the list to the one below it; both may be null.
void UpdateNavigationOnListCells(std::span<IListCellNavigation* const> cells, Control* up, Control* down);
} // namespace UIUtils
