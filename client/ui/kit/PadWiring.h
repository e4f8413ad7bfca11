#pragma once

#include "stage/canvas/controls/Control.h"

class Box;
struct IListCellNavigation;

/// Names the neighbours of controls, so that the focus stays within a panel and goes where one expects it.
namespace UIUtils {

/// For all from the parent downwards, by where they lie now. Distances count between the middles or from the edge; the greater the
/// weight, the more the near one is preferred to the one straight ahead.
void SetExplicitNavigation(const Object& parent, bool useCenter, float distanceWeight);

/// Each names one neighbour, which may be null, and keeps the others.
void SetSelectOnLeft(Control& control, Control* target);
void SetSelectOnUp(Control& control, Control* target);
void SetSelectOnRight(Control& control, Control* target);
void SetSelectOnDown(Control& control, Control* target);

/// Between the two controls of a row.
void UpdateInternalNavigation(IListCellNavigation& cell);
void SetSelectOnUp(IListCellNavigation& cell, Control* mainTarget, Control* accessoryTarget);
void SetSelectOnDown(IListCellNavigation& cell, Control* mainTarget, Control* accessoryTarget);

/// In the box's own places.
Vec2 GetPointOnRectEdge(const Box& box, Vec2 direction);

} // namespace UIUtils
